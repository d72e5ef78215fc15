/*
 * Asks for the amount to waive and its reason, starting from the preset of the task, and answers
 * with both as a Payment.
 */
#include "screens/settlement/tfsettlement_free_agio.h"

#include "rules/catalogue/reasons.h"
#include "ui/forms/reason_edit.h"

tfsettlement_free_agio::tfsettlement_free_agio(const WaiverTask &task) : AnswerDialog("消费免单", "免单信息")
{
    IgnorePageUp();
    AddField("会员卡号：", new ShownText(task.cardNumber));
    AddField("会员名称：", new ShownText(task.name));
    AddField("本单最多可免金额：", new ShownText(task.most.Shortest() + " 元"));
    AddField("免单操作员：", new ShownText(task.authoriser.name));
    auto *amount = AddField("免单金额：", (new MoneyEdit(task.preset))->AllowNegative());
    auto *reason = AddField("免单原因：", new ReasonEdit(Reasons(DM().db, ReasonFor::Waiver).List()));
    reason->setToolTip("选择免单原因");
    OnEnterIn(reason);
    MustBeNumber(amount, "免单金额填写不正确。请重新输入！");
    OnAnswer([=] {
        // The amount is checked before the reason, against what the bill allows and against the
        // authoriser's own limit. A missing reason is refused unless the task makes it optional.
        Refuse(amount, WhyNotWaive(amount->Value(), task.most, task.authoriser.limit));
        if (reason->Value().isEmpty() && !task.reasonIsOptional) Refuse(reason, "请填写本次免单的原因信息！");
        return Payment{amount->Value(), reason->Value()};
    });
}
