/*
 * Declares the dialog for one employee type or department; the shorter constructor picks the
 * name's caption by the kind of the groups and delegates to the longer one.
 */
#pragma once

#include "rules/staff/employee_groups.h"
#include "screens/setup_variant.h"
#include "ui/forms/edit_dialog.h"

// One employee type or department.
class tfemployee_lx_bm : public EditDialog {
public:
    tfemployee_lx_bm(EmployeeGroups &groups, const Row *row, const QString &nameCaption,
                     const SetupVariant &variant = {}); // no row: a new one
    tfemployee_lx_bm(EmployeeGroups &groups, const Row *row, const SetupVariant &variant = {})
        : tfemployee_lx_bm(groups, row, groups.Kind() == GroupedBy::Type ? "员工类型：" : "行政部门：", variant)
    {
    }
};
