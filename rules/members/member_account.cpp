#include "rules/members/member_account.h"

std::optional<AccountState> MemberAccount::Change(const QString &member, const AccountChange &by)
{
    const auto row = change_.First("update c_hygl set m_knje = m_knje + $2::numeric, m_xfje = m_xfje + $3, m_jf = m_jf + $4, "
                                   "m_zhxfrq = coalesce(nullif($5::citext, ''), m_zhxfrq) "
                                   "where m_bh = $1 and ($2::numeric >= 0 or m_knje + $2::numeric >= 0) returning m_knje, m_jf",
                                   member, by.balance, by.spending, by.points, by.lastSpent);
    if (!row) return {};
    return AccountState{row->Amount("m_knje"), row->Amount("m_jf")};
}
