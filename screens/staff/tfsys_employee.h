/*
 * Declares the staff page, which owns the stores that its lists work on; each Edit method
 * describes one list for the constructor.
 */
#pragma once

#include "rules/staff/commission_plans.h"
#include "rules/staff/employee_groups.h"
#include "rules/staff/employees.h"
#include "screens/setup_page.h"

// Who works here, and how the staff is sorted.
class tfsys_employee : public SetupPage {
public:
    explicit tfsys_employee(Database &db, const SetupVariant &variant = {});

    void FormShow() override;

private:
    ListPage::Description EditEmployee();
    ListPage::Description EditEmployeeType();
    ListPage::Description EditDepartment();
    // Takes db because the page doesn't keep it, and the plan's dialog and detail lists need it.
    ListPage::Description EditCommissionPlan(Database &db);

    Employees employees_;
    EmployeeGroups types_, departments_;
    CommissionPlans plans_;
};
