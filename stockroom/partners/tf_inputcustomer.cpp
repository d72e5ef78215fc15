/*
 * Imports partners from a worksheet: the user picks a file, matches its columns to the partner
 * fields and names the kind. CheckColumns refuses to go on without a column for the name, and
 * Import turns the choices into column numbers for ImportPartners.
 */
#include "stockroom/partners/tf_inputcustomer.h"

#include "core/tdm.h"
#include "rules/stock/sheet_imports.h"
#include "stockroom/common/choices.h"

namespace stockroom {

constexpr int mostColumns = 50;

TF_InputCustomer::TF_InputCustomer()
    : ImportDialog({"导入客户信息", "打开EXCEL失败,错误信息:", "导入", "退出", "第三步：导入完成", "完成"}, mostColumns)
{
    AddFileChoice(AddStep("第一步：选择要导入的Excel文件"), "请选择文件：");

    QGridLayout *fields = AddStep("第二步：选择Excel文件中的字段与数据库中对应的字段");
    fields->addWidget(new ShownText("数据库中的字段", "header"), 0, 0);
    fields->addWidget(new ShownText("Excel中的字段", "header"), 0, 1);
    // Even the name is optional here; CheckColumns demands it with a message that also points to
    // the file.
    const auto add = [&](const QString &field) { return AddColumnChoice(fields, field, field, Need::Optional); };
    name_ = add("单位名称");
    person_ = add("联系人");
    phone_ = add("联系电话");
    address_ = add("联系地址");
    remark_ = add("备注");
    debt_ = add("期初金额");

    // One kind holds for the whole sheet, since no column is asked for it.
    kind_ = ListOnFirst(PartnerKindOptions());
    AddRow(AddStep("第三步：选择本次导入的单位类型"), "单位类型：", kind_);
}

void TF_InputCustomer::CheckColumns() const
{
    if (ColumnIn(name_) == noColumn) RefuseAt(name_, "请选择文件，并选择“单位名称”对应的字段！");
}

QStringList TF_InputCustomer::Import(const SheetReader &sheet)
{
    Partners partners(DM().db);
    // A field left unmatched goes in as noColumn. The initialisers go by position, so their order
    // must stay that of PartnerSheetColumns.
    const PartnerSheetColumns columns{ColumnIn(name_),    ColumnIn(person_), ColumnIn(phone_),
                                      ColumnIn(address_), ColumnIn(remark_), ColumnIn(debt_)};
    return ImportPartners(partners, sheet, columns, Partner::Kind(kind_->Value().toInt()));
}

} // namespace stockroom
