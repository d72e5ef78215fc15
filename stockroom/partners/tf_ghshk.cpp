/*
 * Takes a payment on one purchase. The fields are gathered into a SupplierPayment, checked against
 * the debt, confirmed and then booked by SupplierAccounts. The check and the save use the same
 * closure, so the amount checked is built in the same way as the one booked.
 */
#include "stockroom/partners/tf_ghshk.h"

#include "core/tdm.h"
#include "rules/stock/supplier_accounts.h"
#include "stockroom/common/choices.h"
#include "stockroom/common/commands.h"

namespace stockroom {

TF_ghshk::TF_ghshk(const Row &purchase) : TillDialog("供货商还款", "还款信息", "保存(F5)", "退出(Esc)")
{
    const SeenRow document = SeenRow::From(purchase, "djxx_bh");
    const Money debt = purchase.Amount("qkje");
    AddField("供货商名称：", new ShownText(purchase.Text("djxx_ywdwmc")));
    AddField("欠款金额：", new ShownText(debt.Text(), "alarm"));
    auto *paid = AddField("还款金额：", new MoneyEdit(SupplierPayment::Shown(debt)));
    auto *discount = AddField("优惠金额：", new MoneyEdit);
    auto *date = AddField("还款日期：", new DateEdit);
    auto *handler = AddField("经办人：", ListOnFirst(EmployeeOptions()));
    auto *remark = AddField("备注信息：", new TextEdit);
    OnEnterIn(discount, [=] { handler->setFocus(Qt::TabFocusReason); });
    OnEnterIn(remark);
    // Copies the field pointers, not their values, so every call reads what the fields hold at
    // that moment.
    const auto payment = [=] {
        return SupplierPayment{document,      paid->Value(),          discount->Value(),
                               date->Value(), handler->currentText(), remark->Value()}
            .Against(debt);
    };

    // The payment's total is compared, not the paid field alone. An equal amount passes, so a debt
    // can be settled in full.
    Check(
        paid, [=] { return payment().Total() <= debt; }, SupplierAccounts::beyondDebt);
    Required(handler, "请选择经办人！");
    // The question is itself a check, so declining it counts as a failed one. The discount is
    // mentioned only when it is not zero.
    Check(paid, [=, supplier = purchase.Text("djxx_ywdwmc")] {
        const QString also = discount->Value() == Money{} ? QString() : "，优惠" + discount->Value().Text() + "元";
        return IsCautionConfirmed("确定向[" + supplier + "]还款" + paid->Value().Text() + "元" + also + "吗？");
    });
    LeaveLogToRule();
    OnSave([=] {
        SupplierAccounts(DM().db).Pay(payment());
        return document.code;
    });
}

} // namespace stockroom
