/*
 * Changes a member's balance, spending, points and state inside the caller's transaction, which is
 * never committed here. Each method locks the rows first, so what it tests is still true when it
 * writes.
 */
#include "rules/members/member_account.h"

std::optional<AccountState> MemberAccount::Change(const QString &member, const AccountChange &by)
{
    // The inner select locks the row and keeps the old values as "was". With 100 on the card, 80
    // of it paid in, a change of -25 leaves 80 * 75 / 100 = 60, so own is -20. The where clause
    // keeps an old balance of 0 from being divided by.
    const auto row = change_.First(
        "update c_hygl m set m_knje = round(was.m_knje + $2::numeric, 2), m_xfje = m.m_xfje + $3, m_jf = m.m_jf + $4, "
        "m_zhxfrq = coalesce(nullif($5::citext, ''), m.m_zhxfrq), "
        "m_sfje = case when $6::numeric is null and $2::numeric < 0 "
        "then was.m_sfje * (was.m_knje + $2::numeric) / was.m_knje else was.m_sfje + coalesce($6::numeric, 0) end "
        "from (select m_bh, m_knje, m_sfje from c_hygl where m_bh = $1 for update) was "
        "where m.m_bh = was.m_bh and ($2::numeric >= 0 or was.m_knje + $2::numeric >= 0) "
        "returning m.m_knje, m.m_jf, StateToday(m.m_zt, m.m_yxq) as state, m.m_sfje - was.m_sfje as own",
        member, by.balance, by.spending, by.points, by.lastSpent, by.own ? SqlValue(*by.own) : SqlValue(std::nullopt));
    if (!row) return {};
    // The update has already run by now, so the caller must not commit after this throw.
    if (const int state = row->Int("state"); by.usesCard && MemberState(state) != MemberState::Usable)
        throw Error("该会员卡已" + memberStateNames.value(state) + "，不能用于付款！");
    return AccountState{row->Amount("m_knje"), row->Quantity("m_jf"), row->Amount("own")};
}

void MemberAccount::SetState(const QString &member, MemberState state)
{
    if (state == MemberState::Expired) throw Error("会员卡是否到期由有效期决定，请修改有效期！");
    const auto before = change_.First("select m_zt from c_hygl where m_bh = $1 for update", member);
    if (before && MemberState(before->Int("m_zt")) == MemberState::Cancelled && state != MemberState::Cancelled)
        throw Error("该会员已经注销，不能重新启用！");
    change_.Execute("update c_hygl set m_zt = $2 where m_bh = $1", member, int(state));
}

Rows MemberAccount::Lock(const QStringList &members)
{
    const Rows rows = change_.Query(
        "select m_bh, m_kh, m_mc, m_mm, m_knje, m_jf, StateToday(m_zt, m_yxq) as m_zt, m_xtnz from c_hygl "
        "where m_bh = any($1::citext[]) order by m_bh for update",
        members);
    // A number that is given twice yields one row and would also count as gone.
    if (std::ssize(rows) < members.size()) throw Error(memberIsGone);
    return rows;
}
