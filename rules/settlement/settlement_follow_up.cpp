/*
 * Runs the given steps, the SMS and the reminder of money to pay back one after another,
 * collecting the text of an Error instead of letting it stop the rest.
 */
#include "rules/settlement/settlement_follow_up.h"

#include "rules/messages/member_messages.h"

void FollowSettlement(tdm &dm, const Settlement &settled, const std::vector<std::function<void()>> &steps)
{
    QStringList problems;
    const auto run = [&](const std::function<void()> &step) {
        try {
            step();
        } catch (const Error &error) {
            problems << error.Text();
        }
    };
    for (const auto &step : steps) run(step);
    // A walk-in guest gets no SMS. The return leaves only this step.
    run([&] {
        const SettlementSums &sums = settled.Sums();
        if (settled.Member().IsWalkIn()) return;
        MemberMessages(dm.db).SendMemberConsumeSms({.member = settled.Member().number,
                                                    .storedValue = settled.Paid(Tender::StoredValue).amount,
                                                    .amount = sums.gross - sums.discounts,
                                                    .points = sums.points});
    });
    // Prepayment beyond the bill must be handed back by the operator, so he is told the amounts by
    // way of payment, unless all are zero.
    run([&] {
        const auto &back = settled.Sums().paidBack;
        if (std::ranges::all_of(back, [](Money amount) { return amount == Money{}; })) return;
        dm.prompts.Say("多收的预付款请按原付款方式退给宾客：" + TextOfWays(back, PaymentMethods::Names(dm.db)));
    });
    for (const QString &problem : std::as_const(problems)) dm.prompts.Say(problem);
}
