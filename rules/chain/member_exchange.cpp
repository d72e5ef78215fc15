#include "rules/chain/member_exchange.h"

#include "core/debug_log.h"
#include "rules/chain/head_office.h"
#include "rules/chain/head_office_link.h"
#include "rules/chain/head_office_outbox.h"

namespace {

const QString linkFailure = "更新会员信息出错，请检查网络或远程服务器是否正常！";
constexpr int membersInBlock = 500; // a settlement waits for one block at most

// Each record is a block of members as JSON.
RecordSet DownloadMembers(TRmoHelper &link)
{
    return link.OpenSql(QString("select json_agg(m) from (select (row_number() over (order by id) - 1) / %1 as block, %2 "
                                "from c_hygl where m_bh <> '000000') m group by block order by block")
                            .arg(QString::number(membersInBlock), sharedMemberColumns));
}

// Returns the cards of those who can't be added, because another member has that card here.
QStringList AddNewMembers(Transaction &change, const QString &block)
{
    const QString statement = R"(
        with strangers as (
            select %1 from json_populate_recordset(null::c_hygl, $1) t where not exists (select from c_hygl m where m.m_bh = t.m_bh)
               and not exists (select from c_hyfs where hyfs_zt = 0 and strpos(hyfs_yj, t.m_bh) > 0)), -- he was deleted just now
        added as (insert into c_hygl (%1) select * from strangers on conflict do nothing returning m_bh)
        select m_kh from strangers where m_bh not in (select m_bh from added))";
    QStringList cards;
    for (const Row &member : change.Query(statement.arg(sharedMemberColumns), block)) cards << member.Text("m_kh");
    return cards;
}

// The head office's values, and on top of them what it hasn't heard yet. The newest state that waits wins.
void TakeOverValues(Transaction &change, const QString &block)
{
    // First the locks, and only then a look at what waits: a settlement may come in between.
    change.Execute("select from c_hygl where m_bh = any(array(select m_bh from json_to_recordset($1) t(m_bh citext))) "
                   "order by m_bh for update",
                   block);
    change.Execute(R"(
        with unheard as (
            select hybd_hybh member, hybd_knje knje, hybd_xfje xfje, hybd_jf jf, hybd_zt zt, null::bigint push from c_hybd
            union all select hybd_hybh, hybd_knje, hybd_xfje, hybd_jf, hybd_zt, p.id
                        from c_hyfs p, jsonb_populate_recordset(null::c_hybd, hyfs_bd) where hyfs_zt = 0
            union all select bkjz_hybh, 0, bkjz_xfzje, bkjz_hybcjf, null, null
                        from c_bkjz where bkjz_fdzt = 0 and bkjz_hybh not in ('', '000000')),
        waiting as (
            select member, sum(knje) knje, sum(xfje) xfje, sum(jf) jf,
                   (array_agg(zt order by push desc nulls first) filter (where zt is not null))[1] zt
              from unheard group by member),
        due as (
            select m_bh, m_knje + coalesce(knje, 0) knje, m_xfje + coalesce(xfje, 0) xfje, m_jf + coalesce(jf, 0) jf, coalesce(zt, m_zt) zt
              from json_to_recordset($1) t(m_bh citext, m_knje numeric, m_xfje numeric, m_jf numeric, m_zt integer)
              left join waiting on member = m_bh)
        update c_hygl m set (m_knje, m_xfje, m_jf, m_zt) = (knje, xfje, jf, zt)
          from due where m.m_bh = due.m_bh and (m_knje, m_xfje, m_jf, m_zt) <> (knje, xfje, jf, zt))",
                   block);
}

QStringList TakeOver(Database &db, const QString &block)
{
    Transaction change(db);
    change.Query("select set_config('cy.told', 'yes', true)");
    const QStringList sharedCards = AddNewMembers(change, block);
    TakeOverValues(change, block);
    change.Commit();
    return sharedCards;
}

QString WarningOf(const QStringList &sharedCards)
{
    constexpr int mostNamed = 5;
    if (sharedCards.isEmpty()) return {};
    return QString("总店有%1位会员未能下载：卡号%2%3在本店属于另一位会员，请为本店的会员换卡。")
        .arg(QString::number(sharedCards.size()), sharedCards.mid(0, mostNamed).join("、"), sharedCards.size() > mostNamed ? "等" : "");
}

} // namespace

QString SyncMembersWithHeadOffice(Database &db, std::stop_token end)
{
    // While this station has the turn nothing else is sent, so what is stored later isn't in the values that it reads.
    std::optional<HeadOfficeOutbox> outbox(db);
    if (!outbox->HasTurn()) return {};
    const LinkSettings settings = LinkSettings::Read();
    const auto link = settings.Qy ? ConnectHeadOffice(settings, end) : nullptr;
    if (!link) throw Error(linkFailure);
    const std::stop_callback giveUp(end, [&] { link->Client().Abort(); });

    Transaction change(db);
    HeadOfficeOutbox::AddAllThatWaits(change);
    change.Commit();
    RecordSet blocks;
    try {
        outbox->Send(*link);
        if (!LeadsToOwnHouse(*link, db)) blocks = DownloadMembers(*link);
    } catch (const Error &error) {
        DebugLog("更新会员信息出错：" + error.Text());
        throw Error(linkFailure);
    }
    QStringList sharedCards;
    for (size_t block = 0; block < blocks.records.size() && !end.stop_requested(); ++block)
        sharedCards << TakeOver(db, blocks.TextAt(block));

    outbox.reset();
    DeliverToHeadOffice(db, *link); // what was stored meanwhile
    return WarningOf(sharedCards);
}
