/*
 * Shows the dish that is to be given away and asks for the reason, which can't be left empty and
 * is the dialog's result.
 */
#include "screens/ordering/tfinputwhy.h"

#include "core/tdm.h"
#include "rules/catalogue/reasons.h"
#include "ui/forms/reason_edit.h"

tfinputwhy::tfinputwhy(const OrderLine &line) : EditDialog("原因", "菜品信息")
{
    AddField("菜品名称：", new ShownText(line.name));
    AddField("编号：", new ShownText(line.dish));
    AddField("点单数量：", new ShownText(line.quantity.Shortest()));
    AddField("单位：", new ShownText(line.unit));
    // Quantity 2, unit 份 and amount 56 read "2份全部赠送，56元".
    AddField("赠送：",
             new ShownText(line.quantity.Shortest() + line.unit + "全部赠送，" + line.amount.Shortest() + "元"));
    auto *reason = AddField("赠菜原因：", new ReasonEdit(Reasons(DM().db, ReasonFor::Gift).List()));
    Required(reason, "请填写原因！");
    OnSave([=] { return reason->Value(); });
}
