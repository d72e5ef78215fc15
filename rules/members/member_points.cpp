/*
 * Gives or takes a member's points by hand and reads such movements back for a period. Adjust puts
 * all its writes through one Transaction: it locks the member, changes his points, writes the
 * journal row and the log row, and hands the new points on to the head office. Record works inside
 * the caller's transaction, so that a journal row and the change it tells of stand or fall
 * together.
 */
#include "rules/members/member_points.h"

#include "core/contains_text.h"
#include "core/insert_rows.h"
#include "core/moment_text.h"
#include "core/system_log.h"
#include "rules/chain/head_office.h"
#include "rules/members/member_account.h"

void MemberPoints::Adjust(const QString &member, Quantity points, const QString &remark)
{
    if (points == Quantity{}) throw Error("积分不能为0！");
    const bool isTaken = points < Quantity{};
    const HeadOffice headOffice(variant_.mirrorsChanges);
    headOffice.SaveWithConsent(db_, [&](Transaction &change) {
        MemberAccount account(change);
        // Locked before the change, so that the name in the log comes from the row that is held.
        const Row before = account.Lock({member}).front();
        const Quantity after = account.Change(member, {.points = points})->points;
        // Checked on the balance that Change returned: 30 points less 50 leave -20 and throw.
        // Giving is let through even if the result stays below zero, as with -20 and 5 more.
        if (isTaken && after < Quantity{}) throw Error("要减少的积分大于会员现有积分，请重新输入！");
        Record(change, {{member, points, after, remark}});
        WriteSystemLog(change, isTaken ? "积分减少" : "积分增加",
                       "会员姓名：[" + before.Text("m_mc") + "]，积分：[" + std::max(points, -points).Shortest() + "]",
                       variant_.module);
        headOffice.PushPointsToHeadOffice(change, member);
    });
}

Rows MemberPoints::List(const QString &from, const QString &to, const QString &typed) const
{
    // The left joins keep movements whose member row is gone. Their searched text is then empty,
    // so a typed name does not find them.
    return db_.QueryPeriod(
        "select c_hyjfjl.*, m_kh, m_mc, hyjb_mc from c_hyjfjl left join c_hygl on m_bh = hyjfjl_hybh "
        "left join c_hyjb on hyjb_bh = m_lxbh where hyjfjl_rq between $1 and $2 "
        "and concat_ws(chr(10), m_kh, m_mc, m_mcjm) ilike $3 order by c_hyjfjl.id",
        from, to, ContainsText(typed));
}

void MemberPoints::Record(Transaction &change, const std::vector<PointsMovement> &movements, const LoginState &login)
{
    const QString now = MinuteText();
    QJsonArray rows;
    // Each movement fills one of two columns and leaves 0 in the other: -50 gives hyjfjl_jfzj 0
    // and hyjfjl_jfjs 50.
    for (const PointsMovement &movement : movements)
        rows << QJsonObject{{"hyjfjl_hybh", movement.member},
                            {"hyjfjl_rq", now},
                            {"hyjfjl_jfzj", Json(std::max(movement.points, Quantity{}))},
                            {"hyjfjl_jfjs", Json(std::max(-movement.points, Quantity{}))},
                            {"hyjfjl_dqjf", Json(movement.pointsAfter)},
                            {"hyjfjl_czy", login.OperatorName},
                            {"hyjfjl_bz", movement.remark}};
    InsertRows(change, "c_hyjfjl", rows);
}
