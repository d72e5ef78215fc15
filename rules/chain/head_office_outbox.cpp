/*
 * Stores what the head office must hear as rows of c_hyfs and sends them later, oldest first. Add
 * and AddAllThatWaits move waiting changes into a push within the caller's transaction; Send reads
 * the unsent rows (hyfs_zt = 0), tells each one and marks it. An advisory lock on the database
 * connection lets one station send at a time, and DeliverToHeadOffice takes it, sends and looks
 * again until nothing is left.
 */
#include "rules/chain/head_office_outbox.h"

#include "core/debug_log.h"
#include "rules/chain/head_office_link.h"

namespace {

// False when the head office refuses the records.
bool Tell(TRmoHelper &link, const QString &question, const Push &push, const QString &payers = {})
{
    const QVariantMap values{
        {"mark", push.mark}, {"records", push.records}, {"changes", push.changes}, {"payers", payers}};
    const QString refusal = link.OpenQuery(question, values).TextAt(0);
    if (!refusal.isEmpty()) DebugLog("总店拒绝了本店的记录：" + refusal);
    return refusal.isEmpty();
}

bool TakeTurn(Database &db, HeadOfficeOutbox::Turn turn)
{
    // This lock belongs to the session, not to a transaction: it outlasts commits and goes when it
    // is unlocked or the connection ends.
    if (turn == HeadOfficeOutbox::IfFree) return db.Value("select pg_try_advisory_lock(hashtext('c_hyfs'))") == "t";
    db.ExecuteScript("set local lock_timeout to '60s'; select pg_advisory_lock(hashtext('c_hyfs'))");
    return true;
}

Push PushOf(const Row &row) { return {row.Text("hyfs_bz"), row.Text("hyfs_jl"), row.Text("hyfs_bd")}; }

} // namespace

// The aggregate gives one row even when nothing waits for these members, so records alone still
// make a push, with '[]' as changes. When c_bdxx is empty no push is stored, yet the waiting rows
// are deleted all the same.
void HeadOfficeOutbox::Add(Transaction &change, const QStringList &members, const QString &records)
{
    // A house that hasn't joined has nothing to tell, whatever its settings say.
    change.Execute("with taken as (delete from c_hybd where hybd_hybh = any($1::citext[]) returning *) "
                   "insert into c_hyfs (hyfs_jl, hyfs_bd) select $2, coalesce(jsonb_agg(taken), '[]') from taken "
                   "having exists (select from c_bdxx)",
                   members, records);
}

Push HeadOfficeOutbox::JustAdded(Transaction &change)
{
    // currval belongs to this session, so pushes of other stations don't disturb it. It needs an
    // insert into c_hyfs by this session beforehand.
    return PushOf(
        *change.First("select * from c_hyfs where id = (select currval(pg_get_serial_sequence('c_hyfs', 'id')))"));
}

void HeadOfficeOutbox::AddAllThatWaits(Transaction &change)
{
    // Bills and notes are added up by member: a note of 5 points and a bill of 3 become one row
    // with 8. The count at the end keeps an empty push from being stored.
    change.Execute(R"sql(
        with bills as (
            update c_bkjz set bkjz_fdzt = 1
             where id in (select id from c_bkjz where bkjz_fdzt = 0 and bkjz_hybh not in ('', '000000')
                             for update skip locked)
            returning bkjz_hybh, bkjz_hybcjf),
        noted as (delete from c_hybd where id in (select id from c_hybd for update skip locked) returning *),
        taken as (
            select hybd_hybh, sum(hybd_knje) hybd_knje, sum(hybd_sfje) hybd_sfje, sum(hybd_xfje) hybd_xfje,
                   sum(hybd_jf) hybd_jf, max(hybd_zt) hybd_zt,
                   coalesce((array_agg(hybd_xg) filter (where hybd_xg is not null))[1], '{}') hybd_xg
              from (select hybd_hybh, hybd_knje, hybd_sfje, hybd_xfje, hybd_jf, hybd_zt, hybd_xg from noted
                    union all select bkjz_hybh, 0, 0, 0, bkjz_hybcjf, null, null from bills) waiting
             group by hybd_hybh)
        insert into c_hyfs (hyfs_bd)
        select coalesce(jsonb_agg(taken), '[]') from taken having count(*) > 0)sql");
}

bool HeadOfficeOutbox::IsWelcome(const Push &push, const QStringList &payers, TRmoHelper &link)
{
    return Tell(link, "select WouldHearFromBranch(:mark, :records, :changes, :payers)", push, payers.join(','));
}

HeadOfficeOutbox::HeadOfficeOutbox(Database &db, Turn turn) : db_(db), hasTurn_(TakeTurn(db, turn)) {}

HeadOfficeOutbox::~HeadOfficeOutbox()
{
    try {
        if (hasTurn_) db_.Query("select pg_advisory_unlock(hashtext('c_hyfs'))");
    } catch (const Error &) { // the connection is gone, and the turn with it
    }
}

bool HeadOfficeOutbox::Send(TRmoHelper &link)
{
    const bool isOwnHouse = LeadsToOwnHouse(link, db_);
    if (!isOwnHouse) MustHaveMemberColumns(link, db_);
    bool allTaken = true;
    while (const auto row = db_.First("select * from c_hyfs where hyfs_zt = 0 order by id limit 1")) {
        // A line that breaks throws here, before the update, so the push stays unsent and comes
        // again with the same mark. A refused one is marked like the others, or it would block
        // those behind it.
        if (!isOwnHouse) allTaken &= Tell(link, "select HearFromBranch(:mark, :records, :changes)", PushOf(*row));
        db_.Execute("update c_hyfs set hyfs_zt = 1, hyfs_jl = '{}', hyfs_bd = '[]' where id = $1", row->Id());
    }
    return allTaken;
}

bool DeliverToHeadOffice(Database &db, TRmoHelper &link)
{
    try {
        bool allTaken = true;
        // Asked again after the turn: another station may have left its push to this one.
        while (db.First("select 1 from c_hyfs where hyfs_zt = 0 limit 1")) {
            // Gives the turn back at the end of each round, before the loop looks again. That
            // catches a push whose station found the turn taken after Send had read its last row.
            HeadOfficeOutbox outbox(db);
            if (!outbox.HasTurn()) return false;
            allTaken &= outbox.Send(link);
        }
        return allTaken;
    } catch (const Error &error) {
        DebugLog("更新远程服务器数据失败：" + error.Text());
        return false;
    }
}
