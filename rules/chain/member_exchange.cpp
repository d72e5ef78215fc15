#include "rules/chain/member_exchange.h"

#include "core/debug_log.h"
#include "core/remote/sql_text.h"
#include "rules/chain/chain_entry.h"
#include "rules/chain/head_office.h"
#include "rules/chain/head_office_link.h"
#include "rules/chain/head_office_outbox.h"
#include "rules/chain/member_numbers.h"

namespace {

const QString linkFailure = "更新会员信息出错，请检查网络或远程服务器是否正常！";
constexpr int membersInBlock = 500; // a settlement waits for one block at most

// Two JSON lists: the numbers of deleted members, and all that this branch has given to its members.
RecordSet DownloadNumbers(TRmoHelper &link, const QString &branchId)
{
    return link.OpenSql(
        "select (select coalesce(json_agg(hysc_hybh), '[]') from c_hysc), (select coalesce(json_agg(m_bh), '[]') "
        "from (select m_bh from c_hygl union select hysc_hybh from c_hysc) known where m_bh like " +
        QuotedText(branchId + '%') + ')');
}

// As blocks of JSON. A deleted one who still owes is there, but goes nowhere.
RecordSet DownloadMembers(TRmoHelper &link, const QString &columns)
{
    const QString all =
        "select json_agg(m) from (select (row_number() over (order by id) - 1) / %1 as block, %2, "
        "(select coalesce(json_agg(m_zbh order by id), '[]') from c_hyzid z where z.m_bh = c_hygl.m_bh) as m_zbh "
        "from c_hygl where m_bh <> '000000' and m_bh not in (select hysc_hybh from c_hysc)) m "
        "group by block order by block";
    return link.OpenSql(all.arg(QString::number(membersInBlock), columns));
}

// Returns the cards of those who can't be added, because another member has that card here.
QStringList AddNewMembers(Transaction &change, const QString &block, const QString &columns)
{
    const QString statement = R"sql(
        with strangers as (
            select %1 from json_populate_recordset(null::c_hygl, $1) t
             where not exists (select from c_hygl m where m.m_bh = t.m_bh) -- nor was he deleted just now:
               and not exists (select from c_hyfs where hyfs_zt = 0 and strpos(hyfs_jl::text, t.m_bh::text) > 0)),
        added as (insert into c_hygl (%1) select * from strangers on conflict do nothing returning m_bh)
        select m_kh from strangers where m_bh not in (select m_bh from added))sql";
    return TextsOf(change.QueryPeriod(statement.arg(columns), block), "m_kh");
}

// The head office's values, and on top of them what it hasn't heard yet. The newest state that waits wins.
void TakeOverValues(Transaction &change, const QString &block)
{
    // First the locks, and only then a look at what waits: a settlement may come in between.
    change.QueryPeriod(
        "select from c_hygl where m_bh = any(array(select m_bh from json_to_recordset($1) t(m_bh citext))) "
        "order by m_bh for update",
        block);
    change.QueryPeriod(R"sql(
        with unheard as (
            select hybd_hybh member, hybd_knje knje, hybd_sfje sfje, hybd_xfje xfje, hybd_jf jf, hybd_zt zt,
                   null::bigint push from c_hybd
            union all select hybd_hybh, hybd_knje, hybd_sfje, hybd_xfje, hybd_jf, hybd_zt, p.id
                        from c_hyfs p, jsonb_populate_recordset(null::c_hybd, hyfs_bd) where hyfs_zt = 0
            union all select bkjz_hybh, 0, 0, 0, bkjz_hybcjf, null, null
                        from c_bkjz where bkjz_fdzt = 0 and bkjz_hybh not in ('', '000000')),
        waiting as (
            select member, sum(knje) knje, sum(sfje) sfje, sum(xfje) xfje, sum(jf) jf,
                   (array_agg(zt order by push desc nulls first) filter (where zt is not null))[1] zt
              from unheard group by member),
        due as (
            select m_bh, m_knje + coalesce(knje, 0) knje, m_sfje + coalesce(sfje, 0) sfje,
                   m_xfje + coalesce(xfje, 0) xfje, m_jf + coalesce(jf, 0) jf, coalesce(zt, m_zt) zt
              from json_populate_recordset(null::c_hygl, $1) left join waiting on member = m_bh)
        update c_hygl m set (m_knje, m_sfje, m_xfje, m_jf, m_zt) = (knje, sfje, xfje, jf, zt)
          from due where m.m_bh = due.m_bh and (m_knje, m_sfje, m_xfje, m_jf, m_zt) <> (knje, sfje, xfje, jf, zt))sql",
                       block);
}

// Card, validity, password, phones and all else that is edited, but for what was edited here and the head office hasn't
// heard yet. Returns the cards that belong to another member here.
QStringList TakeOverEdits(Transaction &change, const QString &block, const QString &edited)
{
    const QString statement = R"sql(
        with unheard as (
            select hybd_hybh member, hybd_xg edits, null::bigint push from c_hybd
            union all select hybd_hybh, hybd_xg, p.id
                        from c_hyfs p, jsonb_populate_recordset(null::c_hybd, hyfs_bd) where hyfs_zt = 0),
        waiting as (
            select member, jsonb_object_agg(key, value order by push nulls last) edits
              from unheard, jsonb_each(edits) group by member),
        due as (
            select m.m_bh, theirs || coalesce(edits, '{}') edited
              from jsonb_array_elements($1) theirs join c_hygl m on m_bh = (theirs ->> 'm_bh')::citext
              left join waiting on member = m_bh),
        differing as materialized (
            select due.m_bh, edited
              from due join c_hygl m on m.m_bh = due.m_bh, jsonb_populate_record(null::c_hygl, edited) t
             where (%1) is distinct from (%2) or edited -> 'm_zbh' <>
                   (select coalesce(jsonb_agg(m_zbh order by id), '[]') from c_hyzid z where z.m_bh = m.m_bh))
        select edited ->> 'm_kh' m_kh from differing where not EditMember(m_bh, edited))sql";
    const auto columnsOf = [&](const QString &table) {
        return table + '.' + QString(edited).replace(", ", ", " + table + '.');
    };
    const auto cardsInTheWay = [&] {
        return TextsOf(change.QueryPeriod(statement.arg(columnsOf("m"), columnsOf("t")), block), "m_kh");
    };
    const QStringList cards = cardsInTheWay();
    return cards.isEmpty() ? cards : cardsInTheWay(); // a card may have passed from one member to another
}

// Each block is planned anew: the first ones may meet an empty table.
QStringList TakeOver(Database &db, const QString &block, const QString &shared, const QString &edited)
{
    Transaction change(db);
    change.Query("select set_config('cy.told', 'yes', true)");
    QStringList sharedCards = AddNewMembers(change, block, shared);
    TakeOverValues(change, block);
    sharedCards << TakeOverEdits(change, block, edited);
    change.Commit();
    return sharedCards;
}

void RemoveDeleted(Database &db, const QString &numbers)
{
    Transaction change(db);
    change.Query("select set_config('cy.told', 'yes', true)");
    change.Query("select RemoveMember(m_bh) from c_hygl where m_bh in (select json_array_elements_text($1)::citext) "
                 "order by m_bh",
                 numbers);
    change.Commit();
}

// Members of this branch whom the head office hasn't got: they came in without its consent.
void TellOfUnknownMembers(Database &db, const QString &branchId, const QString &knownNumbers)
{
    Transaction change(db);
    const Rows unknown = change.Query(
        "select m_bh from c_hygl where m_bh ~ $1 and m_bh not in (select json_array_elements_text($2)::citext) "
        "and not exists (select from c_hyfs where hyfs_zt = 0 and strpos(hyfs_jl::text, m_bh::text) > 0) order by m_bh "
        "for update",
        OwnMemberNumbers(branchId), knownNumbers);
    for (const Row &member : unknown) HeadOffice().PushNewMemberToHeadOffice(change, member.Text("m_bh"));
    change.Commit();
}

QString Named(const QStringList &all)
{
    constexpr int mostNamed = 5;
    return all.mid(0, mostNamed).join("、") + (all.size() > mostNamed ? "等" : "");
}

QString WarningOf(const QStringList &sharedCards, Database &db)
{
    QStringList warnings;
    if (!sharedCards.isEmpty())
        warnings << QString("总店有%1位会员未能下载：卡号%2在本店属于另一位会员，请为本店的会员换卡。")
                        .arg(QString::number(sharedCards.size()), Named(sharedCards));
    const QStringList withoutCard = // they hold one that means somebody else now
        TextsOf(db.Query("select m_mc from c_hygl where m_kh like '~%' order by m_bh"), "m_mc");
    if (!withoutCard.isEmpty())
        warnings << QString("会员%1手中的卡属于另一位会员，已不能使用，请收回并为其换卡。").arg(Named(withoutCard));
    return warnings.join("");
}

void MustHaveJoined(Database &db)
{
    if (!ChainEntry::HasJoined(db)) throw Error("本店还没有加入连锁，请先在远程连接设置中核对本店的编号并保存！");
}

// While this station has the turn nothing else is sent, so what is stored later isn't in the values that it reads.
QString Exchange(Database &db, std::optional<HeadOfficeOutbox> &outbox, std::stop_token end)
{
    const QString began = db.Value("select now()");
    const LinkSettings settings = LinkSettings::Read();
    const auto link = settings.Qy ? ConnectHeadOffice(settings, end) : nullptr;
    if (!link) throw Error(linkFailure);
    const std::stop_callback giveUp(end, [&] { link->Client().Abort(); });
    const auto ask = [&](auto question) { return AtHeadOffice(*link, db, linkFailure, question); };
    Transaction change(db);
    HeadOfficeOutbox::AddAllThatWaits(change);
    change.Commit();
    const bool isOtherHouse = ask([&] {
        outbox->Send(*link);
        return !LeadsToOwnHouse(*link, db);
    });
    QStringList sharedCards;
    if (isOtherHouse) {
        const RecordSet numbers = ask([&] { return DownloadNumbers(*link, settings.FdID); });
        RemoveDeleted(db, numbers.TextAt(0, 0));
        TellOfUnknownMembers(db, settings.FdID, numbers.TextAt(0, 1));
        const QString shared = SharedMemberColumns(db), edited = EditedMemberColumns(db);
        const RecordSet blocks = ask([&] {
            outbox->Send(*link);
            return DownloadMembers(*link, shared);
        });
        // Once more if a card was in the way: its owner's block may have come later.
        for (int time = 0; time < 2 && (time == 0 || !sharedCards.isEmpty()); ++time) {
            sharedCards.clear();
            for (size_t block = 0; block < blocks.records.size() && !end.stop_requested(); ++block)
                sharedCards << TakeOver(db, blocks.TextAt(block), shared, edited);
        }
    }
    if (!end.stop_requested()) db.Execute("update c_bdxx set bdxx_gxsj = $1", began);
    outbox.reset();
    DeliverToHeadOffice(db, *link); // what was stored meanwhile
    return WarningOf(sharedCards, db);
}

} // namespace

QString SyncMembersWithHeadOffice(Database &db, std::stop_token end)
{
    MustHaveJoined(db);
    std::optional<HeadOfficeOutbox> outbox(std::in_place, db, HeadOfficeOutbox::Awaited);
    return Exchange(db, outbox, end);
}

std::optional<QString> SyncMembersWhenDue(Database &db, std::chrono::minutes interval, std::stop_token end)
{
    MustHaveJoined(db);
    std::optional<HeadOfficeOutbox> outbox(db);
    if (!outbox->HasTurn() || UntilMembersAreDue(db, interval) > std::chrono::seconds::zero()) return {};
    return Exchange(db, outbox, end);
}

QString LastExchange(Database &db, const std::optional<QString> &warning)
{
    const QString time = db.Value("select to_char(max(bdxx_gxsj), 'HH24:MI') from c_bdxx");
    if (time.isEmpty()) return {};
    return ("会员信息更新于" + time + ' ' + (warning ? *warning : WarningOf({}, db))).trimmed();
}

// A moment still to come was noted while the server's clock was wrong.
std::chrono::seconds UntilMembersAreDue(Sql &sql, std::chrono::minutes interval)
{
    return std::chrono::seconds(
        sql.Value("select coalesce(ceil(extract(epoch from max(bdxx_gxsj) + $1::interval - now())), 0) from c_bdxx "
                  "where bdxx_gxsj between now() - $1::interval and now()",
                  QString("%1 minutes").arg(interval.count()))
            .toLongLong());
}
