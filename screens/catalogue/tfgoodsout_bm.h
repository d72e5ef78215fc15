#pragma once

#include "rules/catalogue/output_departments.h"
#include "ui/forms/edit_dialog.h"

// A kitchen or bar that makes dishes.
class tfgoodsout_bm : public EditDialog {
public:
    tfgoodsout_bm(OutputDepartments &departments, const Row *row); // no row: a new one
};
