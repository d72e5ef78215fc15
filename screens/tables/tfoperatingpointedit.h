#pragma once

#include "rules/catalogue/output_plan_setup.h"
#include "rules/staff/employee_groups.h"
#include "rules/tables/areas.h"
#include "rules/tables/operating_points.h"
#include "ui/forms/edit_dialog.h"

// One operating point and the areas it works on.
class tfoperatingpointedit : public EditDialog {
public:
    tfoperatingpointedit(OperatingPoints &points, const Areas &areas, EmployeeGroups &departments,
                         OutputPlanSetup &plans,
                         const Row *row); // no row: a new one
};
