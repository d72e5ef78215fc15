/*
 * Brings lines from an Excel sheet into a document's grid. The user says which columns hold the
 * goods' code, the price and the quantity, CheckColumns refuses while a required one is missing,
 * and Import appends the lines it could read and returns their report.
 */
#include "stockroom/documents/tf_excel_in.h"

#include "core/tdm.h"
#include "rules/stock/sheet_imports.h"
#include "ui/forms/boxes.h"

namespace stockroom {

constexpr int mostColumns = 30;

// Keeps a reference to the grid, which must therefore outlive the dialog.
TF_Excel_IN::TF_Excel_IN(LineGrid &target)
    : ImportDialog({"导入Excel文件", "打开EXCEL文件失败,错误信息:", "开始导入", "退出(Esc)", "导入信息", "退出(Esc)"},
                   mostColumns),
      TargetLines(target)
{
    SetBoxCaption(*this, "系统信息");
    QGridLayout *rows = AddStep("导入Excel文件");
    rows->addWidget(
        new QLabel("选择商品编码或条码、单价、数量在Excel文件中\n对应的字段。商品编码或条码、数量必选；单价可选。"), 0,
        0, 1, 2);
    AddFileChoice(rows, "选择导入文件：");
    code_ = AddColumnChoice(rows, "商品编码或条码：", "商品编码", Need::Required);
    price_ = AddColumnChoice(rows, "商品单价对应字段：", "单价", Need::Optional);
    quantity_ = AddColumnChoice(rows, "商品数量对应字段：", "数量", Need::Required);
}

void TF_Excel_IN::CheckColumns() const
{
    // Only code and quantity are tested. The price is optional, so Import may pass noColumn for
    // it.
    if (ColumnIn(code_) == noColumn) RefuseAt(code_, "请选商品编码对应字段！");
    if (ColumnIn(quantity_) == noColumn) RefuseAt(quantity_, "请选商品数量对应字段！");
}

QStringList TF_Excel_IN::Import(const SheetReader &sheet)
{
    const ImportedLines imported = ImportLines(DM().db, sheet,
                                               {ColumnIn(code_), ColumnIn(price_), ColumnIn(quantity_)});
    TargetLines.Append(imported.lines);
    return imported.report;
}

} // namespace stockroom
