/*
 * Turns the rows a grid shows into a sheet and saves it where the user chooses. The sheet comes
 * from a function that runs only once the file is settled, so a cancelled choice costs nothing,
 * and an Error in building it is reported like one in saving.
 */
#include "ui/lists/export_sheet.h"

#include "core/debug_log.h"
#include "ui/forms/boxes.h"
#include "ui/forms/file_choice.h"
#include "ui/lists/grid.h"

namespace {

// Each above its first column.
QStringList BandsOf(const Grid &grid)
{
    QStringList bands;
    QString last;
    for (const Column &column : grid.Columns()) {
        // Columns with the bands A, A, B give A, an empty text and B.
        bands << (column.band == last ? QString() : column.band);
        last = column.band;
    }
    return bands;
}

} // namespace

SheetWriter SheetOf(const Grid &grid)
{
    SheetWriter sheet;
    const auto addRow = [&](auto textOf) {
        std::vector<SheetCell> cells;
        for (const Column &column : grid.Columns()) cells.push_back({textOf(column), column.IsNumeric()});
        sheet.AddRow(cells);
    };
    QStringList captions;
    for (const Column &column : grid.Columns()) captions << column.caption;
    if (const QStringList bands = BandsOf(grid); !bands.join("").isEmpty()) sheet.AddHeader(bands);
    sheet.AddHeader(captions);
    for (const Row &row : grid.GetRows()) addRow([&](const Column &column) { return column.Text(row); });
    addRow([&](const Column &column) { return column.FooterText(grid.GetRows()); });
    return sheet;
}

void ExportGridToXls(const Grid &grid, const QString &title)
{
    ExportSheet([&] { return SheetOf(grid); }, title, "数据导出成功！");
}

void ExportSheet(const std::function<SheetWriter()> &makeSheet, const QString &title, const QString &done)
{
    const QString name = ChooseNewFile("请选择电子表格文档的保存位置", "电子表格文档（*.XLS）(*.xls *.XLS)",
                                       NameWithDay(title));
    // The ending is added here as well as on saving, so that the question is about the very file
    // that gets written.
    if (name.isEmpty() || !MayWriteOver(name + ".xls")) return;
    try {
        makeSheet().Save(name + ".xls");
    } catch (const Error &error) {
        DebugLog(error.Text());
        return ShowMessageBox("数据导出失败！");
    }
    ShowSuccessBox(done);
}
