#pragma once

#include "rules/staff/employee_groups.h"
#include "rules/staff/employees.h"
#include "ui/forms/edit_dialog.h"

// One employee.
class tfemployeeedit : public EditDialog {
public:
    tfemployeeedit(Employees &employees, EmployeeGroups &types, EmployeeGroups &departments, const Row *row); // no row: a new one

private:
    ChoiceEdit *AddChoice(const QString &caption, EmployeeGroups &groups, const QString &code); // with a "+" for more of them
};
