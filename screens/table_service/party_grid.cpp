/*
 * Shows the tables of a party in a grid and changes them in place. The rows are only pictures made
 * by RowOf; the caller's vector holds the values. An edit finds its table there by code, changes
 * it and returns a fresh row. Codes must therefore be unique, and the vector and the employees
 * must outlive the grid, which keeps references to both.
 */
#include "screens/table_service/party_grid.h"

#include "core/made_row.h"
#include "screens/staff/employee_edit.h"
#include "ui/touch/touch_screen.h"

namespace {

Row RowOf(const PartyTable &table, const Rows &employees)
{
    return MakeRow({{"code", table.code},
                    {"name", table.name},
                    {"guests", table.guests},
                    {"waiters", EmployeeNames(employees, table.waiters)},
                    {"manager", EmployeeNames(employees, table.manager)}});
}

std::vector<Column> PartyColumns(std::vector<PartyTable> &tables, const Rows &employees)
{
    // Looks the table up at each edit, so that no pointer is kept into a vector that may grow. The
    // row's code must still be among the tables, hence ShowTables() after each change.
    const auto tableOf = [&tables](const Row &row) -> PartyTable & {
        return *std::ranges::find(tables, row.Text("code"), &PartyTable::code);
    };
    // employees is captured by reference, as [=] would copy all its rows.
    const auto seat = [=, &employees](const Row &row, Money guests) {
        tableOf(row).guests = guests.Shortest().toInt();
        return RowOf(tableOf(row), employees);
    };
    // The pointer to member lets one lambda serve both waiters and manager. Codes are stored
    // joined by commas: picking 01 and 02 stores "01,02". If nothing comes back from the picker,
    // the old codes stay.
    const auto pick = [=, &employees](const char *title, EmployeePicker::Many many, QString PartyTable::*codes) {
        return [=, &employees](const Row &row, const QString &typed) {
            QStringList chosen; // waiters are ticked anew each time
            if (many == EmployeePicker::One) chosen = (tableOf(row).*codes).split(',', Qt::SkipEmptyParts);
            if (const auto picked = EmployeePicker(title, many, employees, chosen).Run(typed))
                tableOf(row).*codes = picked->codes.join(',');
            return RowOf(tableOf(row), employees);
        };
    };
    return {
        {"餐台", "name", PlainText{}, Footer::Count},
        {.caption = "宾客人数", .field = "guests", .format = Number{}, .retyped = seat},
        {.caption = "服务员工",
         .field = "waiters",
         .picked = pick("选择服务员工", EmployeePicker::Several, &PartyTable::waiters)},
        {.caption = "营销经理",
         .field = "manager",
         .picked = pick("选择营销经理", EmployeePicker::One, &PartyTable::manager)},
    };
}

} // namespace

PartyGrid::PartyGrid(std::vector<PartyTable> &tables, const Rows &employees)
    : Grid(PartyColumns(tables, employees), "code"), tables_(tables), employees_(employees)
{
    SetEmptyText(IsTouchScreen() ? "在左侧选中的餐台列在这里" : "在左侧选中的餐台列在这里。\n点击餐台，或按空格键。");
}

void PartyGrid::ShowTables()
{
    Rows rows;
    for (const PartyTable &table : tables_) rows.push_back(RowOf(table, employees_));
    SetRows(std::move(rows));
}

void PartyGrid::GoToWaiters()
{
    // If each table has a waiter, the cursor stays where it is.
    const auto unserved = std::ranges::find_if(tables_,
                                               [](const PartyTable &table) { return table.waiters.isEmpty(); });
    if (unserved != tables_.end()) GoTo(unserved->code, "waiters");
}
