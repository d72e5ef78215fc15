/*
 * Times how a branch and its head office exchange members, with a database for each of them. The
 * first line fills the branch from nothing; the second works on the members that it left there, so
 * their order matters.
 */
#include "rules/members/head_office_link.h"
#include "rules/members/member_exchange.h"
#include "tests/bench/bench.h"
#include "tests/support/served_database.h"

void MeasureChain(Bench &bench)
{
    const ServedDatabase office(TestDatabase::Empty);
    office.db->ExecuteScript("insert into c_hygl (m_bh, m_kh, m_mc, m_mcjm, m_xb, m_yddh, m_mm, m_knje, m_jf, m_csrq, m_jrrq, m_fdmc) "
                             "select '0' || 100000000 + n, 900000 + n, '会员' || n, 'HY' || n, '女', 13800000000 + n * 7, md5(n::text), "
                             "n % 977, n % 313, date '1970-01-01' + n % 15000, date '2020-01-01' + n % 2000, '东店' "
                             "from generate_series(1, 50000) n; analyze");
    const TestDatabase branch(TestDatabase::Empty);
    const auto db = branch.Connect();
    const QString before = ProgramFolder();
    const QTemporaryDir folder;
    // The link is written after this. The old folder has to come back at the end, because the
    // temporary one is deleted together with `folder`.
    SetProgramFolder(folder.path());
    office.Link().Write();

    const auto exchange = [&] { SyncMembersWithHeadOffice(*db); };
    bench.Measure("exchange of 50,000 new members", 10'000, exchange, {.before = [&] { db->Execute("truncate c_hygl"); }, .times = 3});
    db->Execute("analyze");
    // One id in 25 gets another point before each run, off the clock: 50,000 / 25 = 2,000 changes.
    bench.Measure("exchange of 50,000 members, 2,000 changed", 10'000, exchange,
                  {.before = [&] { office.db->Execute("update c_hygl set m_jf = m_jf + 1 where id % 25 = 0"); }, .times = 3});
    SetProgramFolder(before);
}
