/*
 * Wraps actions on the chosen row into Command values, which get a button only through AddCommand.
 * The wrappers build on each other: RemovingRow uses ChangingRow, which uses OnRow, so a deletion
 * also has the check for a row and the new reading of the list. AddChoosing gives one command to
 * the button, Enter and the double click.
 */
#include "stockroom/common/stock_report.h"

#include "stockroom/common/choices.h"

namespace stockroom {

StockReport::StockReport(const QString &title, ReportPage::Description page) : ReportScreen({title, {std::move(page)}})
{
    setFocusProxy(&Page());
}

void StockReport::Print()
{
    if (!GetGrid().GetRows().empty()) printgrid(GetGrid(), windowTitle(), Page().Period());
}

void StockReport::Export()
{
    if (!GetGrid().GetRows().empty()) ReportScreen::Export();
}

Command StockReport::OnRow(const QString &caption, const QString &icon, RowAction action)
{
    return {caption, icon, [this, action = std::move(action)] {
                // Without a row for the command the action isn't called.
                if (const auto row = GetGrid().ForCommand()) action(*row);
            }};
}

Command StockReport::ChangingRow(const QString &caption, const QString &icon, RowAction action)
{
    return OnRow(caption, icon, [this, action = std::move(action)](const Row &row) {
        try {
            action(row);
        } catch (const Error &) {
            Query();
            // Thrown on after the reading, so that the caller still learns of the refusal.
            throw;
        }
        Query();
    });
}

Command StockReport::RemovingRow(RowAction remove)
{
    Command command = ChangingRow("删除", "bin", std::move(remove));
    // The old run is copied into the capture before it is replaced; calling command.run from
    // inside would call itself. GoOnAfter surrounds both the deletion and the new reading.
    command.run = [this, run = command.run] { GetGrid().GoOnAfter(run); };
    return command;
}

QPushButton *StockReport::AddCommand(const Command &command)
{
    return ReportScreen::AddCommand(command.caption, command.icon, command.run);
}

Command StockReport::ExportCommand()
{
    return {.caption = "导出", .run = [this] { Export(); }};
}

Command StockReport::PrintCommand()
{
    return {.caption = "打印", .run = [this] { Print(); }};
}

Command StockReport::AddChoosing(RowAction take)
{
    const Command choose = OnRow("选中", "tick", [this, take = std::move(take)](const Row &row) {
        take(row);
        // Reached only when `take` returns, so an error in it keeps the window open.
        accept();
    });
    AddCommand(choose);
    GetGrid().OnDoubleClick(choose.run);
    GetGrid().OnKey(Qt::Key_Return, choose.run);
    return choose;
}

void StockReport::HideOutput()
{
    printButton->hide();
    exportButton->hide();
}

ReportFilters::Range Days(const QString &caption) { return {caption, Precision::Day, OfficeRanges()}; }

ReportFilters::List WarehouseList(const QString &caption) { return {caption, "所有仓库", WarehouseOptions()}; }

} // namespace stockroom
