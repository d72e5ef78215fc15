#pragma once

#include "rules/catalogue/output_plan_setup.h"
#include "ui/forms/edit_dialog.h"

class OutputDepartments;

// One output plan with all its categories.
class tfgoodsoutedit : public EditDialog {
public:
    tfgoodsoutedit(OutputPlanSetup &plans, const OutputDepartments &departments, const Row *row); // no row: a new one
};
