#pragma once

#include "rules/staff/employee_groups.h"
#include "rules/staff/employees.h"
#include "screens/setup_variant.h"
#include "ui/forms/edit_dialog.h"

// One employee.
class tfemployeeedit : public EditDialog {
public:
    tfemployeeedit(Employees &employees, EmployeeGroups &types, EmployeeGroups &departments, const Row *row,
                   const SetupVariant &variant = {}); // no row: a new one

private:
    // With a "+" for more of them.
    ChoiceEdit *AddChoice(const QString &caption, EmployeeGroups &groups, const QString &code,
                          const SetupVariant &variant);
};
