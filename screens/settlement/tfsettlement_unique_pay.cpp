/*
 * Asks for an amount and a note in one dialog and answers with them as a Payment. The two public
 * constructors only choose captions, preset values and a function that names the reason against an
 * amount; the private one builds the fields and checks from these.
 */
#include "screens/settlement/tfsettlement_unique_pay.h"

// If nothing is paid yet, the amount due is preset: due 80 and paid 0 gives 80, while paid 30
// gives 30. The lambda keeps its own copy of the task.
tfsettlement_unique_pay::tfsettlement_unique_pay(const TenderTask &task)
    : tfsettlement_unique_pay(
          {"联合结账支付(" + task.way.name + ')', "支付金额：", "支付备注："},
          task.paid.amount == Money{} ? Payment{task.due, task.paid.note} : task.paid,
          [=](Money amount) { return WhyNotPay(task.way.tender, amount, task.due, task.cardBalance); })
{
}

tfsettlement_unique_pay::tfsettlement_unique_pay(Record record, Money preset)
    : tfsettlement_unique_pay(record == Invoice ? Captions{"开具消费发票", "发票金额：", "开票备注："}
                                                : Captions{"发放赠券", "赠券金额：", "赠券备注："},
                              {preset, ""}, [](Money) { return QString(); })
{
}

tfsettlement_unique_pay::tfsettlement_unique_pay(const Captions &captions, const Payment &preset,
                                                 std::function<QString(Money)> whyNot)
    : AnswerDialog(captions.title, "支付信息")
{
    auto *amount = AddField(captions.amount, new MoneyEdit(preset.amount));
    auto *note = AddField(captions.note, new TextEdit(preset.note, Payment::longestNote));
    OnEnterIn(note);
    // The reason depends on the typed amount, so it goes through Refuse instead of a fixed
    // message.
    Check(amount, [=] {
        Refuse(amount, whyNot(amount->Value()));
        return true;
    });
    MustBeNumber(amount, "支付金额填写不正确。请重新输入！");
    OnAnswer([=] { return Payment{amount->Value(), note->Value()}; });
}
