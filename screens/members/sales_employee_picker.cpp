/*
 * Offers the employees for choice and narrows them to those whose number, name or third search
 * column contains the typed text. The list is read once when the picker is built, and each search
 * runs over that copy. Pick reduces the chosen row to a name.
 */
#include "screens/members/sales_employee_picker.h"

#include "core/tdm.h"
#include "rules/staff/employees.h"

namespace {

RowPicker::Find AmongEmployees()
{
    return [all = Employees(DM().db).List()](const QString &typed) {
        Rows found;
        // Case is ignored. Each text contains the empty one, so an empty search gives the whole
        // list.
        for (const Row &row : all)
            if (std::ranges::any_of(std::array{"ygxx_bh", "ygxx_mc", "ygxx_mcjm"}, [&](const char *column) {
                    return row.Text(column).contains(typed, Qt::CaseInsensitive);
                }))
                found.push_back(row);
        return found;
    };
}

} // namespace

SalesEmployeePicker::SalesEmployeePicker(const QString &title)
    : RowPicker(title, "员工信息",
                {{"员工编号", "ygxx_bh", PlainText{}, Footer::Count},
                 {"员工名称", "ygxx_mc"},
                 {"员工类型", "yglx_mc"},
                 {"所在部门", "ygbm_mc"},
                 {"职务", "ygxx_zw"}},
                AmongEmployees())
{
}

std::optional<QString> SalesEmployeePicker::Pick()
{
    const auto row = PickRow();
    return row ? std::optional(row->Trimmed("ygxx_mc")) : std::nullopt;
}
