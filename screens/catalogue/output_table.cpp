/*
 * Shows one row for each small category, with a department and a warehouse that are chosen in the
 * grid itself. The rows hold only the codes: the columns turn them into names for display, and
 * Value turns them into codes with ids for saving. The constructor first empties codes that aren't
 * among the options, and the columns depend on that. WhatIsMissing finds a category for which the
 * choice is half done.
 */
#include "screens/catalogue/output_table.h"

#include "core/made_row.h"

namespace {

// Points into the given vector, so it is valid only as long as that vector is; null when no option
// has the code.
const Option *Find(const std::vector<Option> &options, const QString &code)
{
    const auto found = std::ranges::find(options, code, &Option::code);
    return found == options.end() ? nullptr : &*found;
}

Column ChoiceColumn(const QString &caption, const QByteArray &field, std::vector<Option> options)
{
    // The empty option lets a choice be taken back, and gives a row without a code something to
    // find. The format below uses the result of Find unchecked, so each code in a row has to be
    // among these options.
    options.insert(options.begin(), Option());
    return {.caption = caption,
            .field = field,
            .format = Computed{[=](const Row &row) { return Find(options, row.Text(field))->name; }},
            .rewritten =
                [=](const Row &row, const QString &code) {
                    return ChangedRow(row, {{field, code}});
                },
            .options = [=](const Row &) { return options; },
            .widest = "菜品类型（小类）"};
}

} // namespace

OutputTable::OutputTable(const Rows &categories, std::vector<Option> departments, std::vector<Option> warehouses)
    : Grid({{"菜品类型（小类）", "cpxl_mc", PlainText{}, Footer::Count},
            ChoiceColumn("出品部门", "cpbm_bh", departments),
            ChoiceColumn("出品仓库", "ckxx_bh", warehouses)},
           "cpxl_bh"),
      departments_(departments), warehouses_(warehouses)
{
    // A stored code that is no longer offered becomes empty, so that the row shows as not chosen.
    const auto offered = [](const std::vector<Option> &options, const QString &code) {
        return Find(options, code) ? code : QString();
    };
    Rows rows;
    for (const Row &row : categories)
        rows.push_back(ChangedRow(row, {{"cpbm_bh", offered(departments, row.Trimmed("cpbm_bh"))},
                                        {"ckxx_bh", offered(warehouses, row.Trimmed("ckxx_bh"))}}));
    SetRows(std::move(rows));
}

std::vector<PlannedOutput> OutputTable::Value() const
{
    const auto chosen = [](const std::vector<Option> &options, const QString &code) {
        const Option *option = Find(options, code);
        // departments_ and warehouses_ don't contain the empty option, so an empty code gives an
        // empty SeenRow.
        return option ? SeenRow{code, option->id} : SeenRow();
    };
    std::vector<PlannedOutput> outputs;
    for (const Row &row : AllRows())
        outputs.push_back({SeenRow::From(row, "cpxl_bh"), chosen(departments_, row.Text("cpbm_bh")),
                           chosen(warehouses_, row.Text("ckxx_bh"))});
    return outputs;
}

QString OutputTable::WhatIsMissing() const
{
    for (const Row &row : AllRows()) {
        const bool hasDepartment = !row.Text("cpbm_bh").isEmpty(), hasWarehouse = !row.Text("ckxx_bh").isEmpty();
        // Both or neither is fine. With a department but no warehouse, the message names the
        // warehouse.
        if (hasDepartment != hasWarehouse)
            return "该类菜品[" + row.Text("cpxl_mc") + "]的出品" + (hasDepartment ? "仓库" : "部门") + "尚未选择！";
    }
    return {};
}
