/*
 * Declares the settings page for operating points and holds the four rule objects its list and
 * edit dialog work with, all on one database.
 */
#pragma once

#include "rules/catalogue/output_plan_setup.h"
#include "rules/staff/employee_groups.h"
#include "rules/tables/areas.h"
#include "rules/tables/operating_points.h"
#include "screens/setup_page.h"

// The operating points.
class tfsys_operatingpoint : public SetupPage {
public:
    explicit tfsys_operatingpoint(Database &db);

private:
    ListPage::Description EditPoint();

    OperatingPoints points_;
    Areas areas_;
    EmployeeGroups departments_;
    OutputPlanSetup plans_;
};
