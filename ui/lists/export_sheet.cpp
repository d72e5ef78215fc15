#include "ui/lists/export_sheet.h"

#include "core/debug_log.h"
#include "ui/forms/boxes.h"
#include "ui/lists/grid.h"

#include <QFileDialog>

namespace {

// Each above its first column.
QStringList BandsOf(const Grid &grid)
{
    QStringList bands;
    QString last;
    for (const Column &column : grid.Columns()) {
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

void ExportGridToXls(const Grid &grid)
{
    ExportSheet([&] { return SheetOf(grid); }, "数据导出成功！");
}

void ExportSheet(const std::function<SheetWriter()> &makeSheet, const QString &done)
{
    QFileDialog dialog(nullptr, "请选择电子表格文档的保存位置", {}, "电子表格文档（*.XLS）(*.xls *.XLS)");
    dialog.setOption(QFileDialog::HideNameFilterDetails);
    dialog.setAcceptMode(QFileDialog::AcceptSave);
    dialog.setOption(QFileDialog::DontConfirmOverwrite); // the name isn't complete yet
    if (dialog.exec() != QDialog::Accepted) return;
    const QString path = dialog.selectedFiles().front() + ".xls";
    if (QFileInfo::exists(path) &&
        ShowConfirmBox("文件[" + QFileInfo(path).fileName() + "]已经存在，确定要覆盖吗？") != BoxAnswer::Confirmed)
        return;
    QString result = done;
    try {
        makeSheet().Save(path);
    } catch (const Error &error) {
        DebugLog(error.Text());
        result = "数据导出失败！";
    }
    ShowMessageBox(result);
}
