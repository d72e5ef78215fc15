/*
 * Saves what was entered at the touch front desk as a top-up or a payout. A top-up locks the
 * member, changes his balance through SaveTopUp and writes the log in one transaction.
 */
#include "rules/members/till_top_up.h"

#include "core/presence.h"
#include "core/system_log.h"
#include "rules/members/payout.h"

TopUp SaveTillTopUp(Database &db, TopUp entered, const QString &password)
{
    entered.kind = MovementKind::TouchTopUp;
    entered.remark = "餐饮触摸屏端充值";
    // Comes before the transaction and the check of the card's state: PayOut does its own saving,
    // and an expired card can still be paid out.
    if (IsPayout(entered.paid, entered.credited)) return PayOut(db, entered, password, {frontDeskModule});
    Transaction change(db);
    const auto member = change.First(
        "select m_mc from c_hygl where m_bh = $1 and StateToday(m_zt, m_yxq) = 0 for update", entered.member);
    if (!member) throw Error("该会员卡已经不可用，不能充值！");
    const TopUp saved = SaveTopUp(change, entered);
    WriteSystemLog(change, "会员充值",
                   "会员姓名：[" + member->Trimmed("m_mc") + "]，充值金额：[" + saved.paid.Shortest() +
                       "]，实际存入：[" + saved.credited.Shortest() + "]" + WayInLog(saved.paymentMethod),
                   frontDeskModule);
    change.Commit();
    return saved;
}
