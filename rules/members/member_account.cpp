#include "rules/members/member_account.h"

#include "core/clock.h"

std::optional<AccountState> MemberAccount::Change(const QString &member, const AccountChange &by)
{
    const auto row = change_.First("update c_hygl set m_knje = m_knje + $2::numeric, m_xfje = m_xfje + $3, m_jf = m_jf + $4, "
                                   "m_zhxfrq = coalesce(nullif($5::citext, ''), m_zhxfrq) "
                                   "where m_bh = $1 and ($2::numeric >= 0 or m_knje + $2::numeric >= 0) returning m_knje, m_jf, m_zt",
                                   member, by.balance, by.spending, by.points, by.lastSpent);
    if (!row) return {};
    if (const int state = row->Int("m_zt"); by.usesCard && MemberState(state) != MemberState::Usable)
        throw Error("该会员卡已" + memberStateNames.value(state) + "，不能用于付款！");
    return AccountState{row->Amount("m_knje"), row->Amount("m_jf")};
}

void MemberAccount::SetState(const QString &member, MemberState state)
{
    change_.Execute("update c_hygl set m_zt = $2 where m_bh = $1", member, int(state));
}

Rows MemberAccount::Lock(const QStringList &members)
{
    const Rows rows = change_.Query(
        "select m_bh, m_kh, m_mc, m_knje, m_jf, m_zt, m_xtnz from c_hygl where m_bh = any($1::citext[]) order by m_bh for update", members);
    if (std::ssize(rows) < members.size()) throw Error(memberIsGone);
    return rows;
}

void ExpireMemberCards(Database &db)
{
    Transaction change(db);
    change.Query("select set_config('cy.told', 'yes', true)"); // no news for the head office: another branch may have prolonged the card
    change.Execute("update c_hygl set m_zt = $1 where id in (select id from c_hygl where m_zt = $2 and m_yxq <> '' "
                   "and left(m_yxq, 10) <= $3 order by m_bh for update)",
                   int(MemberState::Expired), int(MemberState::Usable), Today().toString("yyyy-MM-dd"));
    change.Commit();
}
