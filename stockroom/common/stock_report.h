#pragma once

#include "rules/stock/stock_filter.h"
#include "stockroom/common/commands.h"
#include "ui/lists/report_screen.h"

namespace stockroom {

// A list of the inventory with its filters. It prints under its own title, and neither prints nor exports an empty
// list.
class StockReport : public ReportScreen {
public:
    StockReport(const QString &title, ReportPage::Description page);

    void Print() override;
    void Export() override;

protected:
    using RowAction = std::function<void(const Row &row)>;
    Command OnRow(const QString &caption, const QString &icon, RowAction action); // the chosen one of the list in front
    // The list is read anew after it, also after a refusal: another station may have changed or deleted the row.
    Command ChangingRow(const QString &caption, const QString &icon, RowAction action);
    Command RemovingRow(RowAction remove); // "删除", which goes on to the next row
    QPushButton *AddCommand(const Command &command);
    Command ExportCommand();
    Command PrintCommand();
    Command AddChoosing(RowAction take); // "选中", Enter or a double click takes the row and closes the window
    void HideOutput();                   // "打印" and "导出"
};

// Whole days with the inventory's quick ranges.
ReportFilters::Range Days(const QString &caption);
ReportFilters::List WarehouseList(const QString &caption);

} // namespace stockroom
