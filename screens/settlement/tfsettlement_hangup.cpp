/*
 * Asks how much of the bill goes on a member's account and answers with amount and note.
 */
#include "screens/settlement/tfsettlement_hangup.h"

TFsettlement_hangup::TFsettlement_hangup(const ChargeTask &task) : AnswerDialog("会员挂账金额", "挂账信息")
{
    AddField("会员卡号：", new ShownText(task.cardNumber));
    AddField("会员名称：", new ShownText(task.name));
    // With 80 due, 80 is offered at first, but 30 if 30 was charged before.
    auto *amount = AddField(
        "挂账金额：", (new MoneyEdit(task.paid.amount == Money{} ? task.due : task.paid.amount))->AllowNegative());
    auto *note = AddField("挂账备注：", new TextEdit(task.paid.note, Payment::longestNote));
    OnEnterIn(note);
    MustBeNumber(amount, "挂账金额填写不正确。请重新输入！");
    OnAnswer([=] {
        Refuse(amount, WhyNotCharge(amount->Value(), task.due));
        return Payment{amount->Value(), note->Value()};
    });
}
