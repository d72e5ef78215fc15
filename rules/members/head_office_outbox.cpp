#include "rules/members/head_office_outbox.h"

#include "core/debug_log.h"
#include "rules/members/head_office_link.h"

#include <QScopeGuard>

#include <mutex>

namespace {

// Threads share the program's link. A push that was told in the middle of another one's trial would be undone with it.
std::mutex oneAtATime;

Push PushOf(const Row &row) { return {row.Text("hyfs_bz"), row.Text("hyfs_yj"), row.Text("hyfs_bd")}; }

// Why the head office refused the records; empty when it took them.
QString Tell(TRmoHelper &link, const Push &push)
{
    const QVariantMap values{{"mark", push.hyfs_bz}, {"statements", push.hyfs_yj}, {"changes", push.hyfs_bd}};
    return link.OpenQuery("select HearFromBranch(:mark, :statements, :changes)", values).TextAt(0);
}

} // namespace

Push HeadOfficeOutbox::Add(Transaction &change, const QStringList &members, const QString &statements)
{
    return PushOf(*change.First("with taken as (delete from c_hybd where hybd_hybh = any($1::citext[]) returning *) "
                                "insert into c_hyfs (hyfs_yj, hyfs_bd) select $2, coalesce(jsonb_agg(taken), '[]') from taken returning *",
                                members, statements));
}

void HeadOfficeOutbox::AddAllThatWaits(Transaction &change)
{
    // The first push is made even when it is empty: it shows that the branch has joined the chain.
    change.Execute(R"(
        with bills as (
            update c_bkjz set bkjz_fdzt = 1
             where id in (select id from c_bkjz where bkjz_fdzt = 0 and bkjz_hybh not in ('', '000000') for update skip locked)
            returning bkjz_hybh, bkjz_xfzje, bkjz_hybcjf),
        noted as (delete from c_hybd where id in (select id from c_hybd for update skip locked) returning *),
        taken as (
            select hybd_hybh, sum(hybd_knje) hybd_knje, sum(hybd_xfje) hybd_xfje, sum(hybd_jf) hybd_jf, max(hybd_zt) hybd_zt
              from (select hybd_hybh, hybd_knje, hybd_xfje, hybd_jf, hybd_zt from noted
                    union all select bkjz_hybh, 0, bkjz_xfzje, bkjz_hybcjf, null from bills) waiting
             group by hybd_hybh)
        insert into c_hyfs (hyfs_bd)
        select coalesce(jsonb_agg(taken), '[]') from taken having count(*) > 0 or not exists (select from c_hyfs))");
}

bool HeadOfficeOutbox::IsWelcome(const Push &push, TRmoHelper &link)
{
    const std::lock_guard alone(oneAtATime);
    const auto undo = qScopeGuard([&] { link.RollbackTrans(); });
    try {
        link.BeginTrans();
        const QString refusal = Tell(link, push);
        if (refusal.isEmpty()) return true;
        DebugLog("总店拒绝了本店的记录：" + refusal);
    } catch (const Error &error) {
        DebugLog("更新远程服务器数据失败：" + error.Text());
    }
    return false;
}

HeadOfficeOutbox::HeadOfficeOutbox(Database &db) : db_(db), hasTurn_(db.Value("select pg_try_advisory_lock(hashtext('c_hyfs'))") == "t") {}

HeadOfficeOutbox::~HeadOfficeOutbox()
{
    try {
        if (hasTurn_) db_.Query("select pg_advisory_unlock(hashtext('c_hyfs'))");
    } catch (const Error &) { // the connection is gone, and the turn with it
    }
}

bool HeadOfficeOutbox::Send(TRmoHelper &link)
{
    bool allTaken = true;
    while (const auto row = db_.First("select * from c_hyfs where hyfs_zt = 0 order by id limit 1")) {
        std::unique_lock alone(oneAtATime);
        const QString refusal = Tell(link, PushOf(*row));
        alone.unlock();
        db_.Execute("update c_hyfs set hyfs_zt = 1, hyfs_yj = '', hyfs_bd = '[]' where id = $1", row->Id());
        if (refusal.isEmpty()) continue;
        DebugLog("总店拒绝了本店的记录：" + refusal);
        allTaken = false;
    }
    return allTaken;
}

bool DeliverToHeadOffice(Database &db)
{
    try {
        bool allTaken = true;
        // Asked again after the turn: another station may have left its push to this one.
        while (db.First("select 1 from c_hyfs where hyfs_zt = 0 limit 1")) {
            const auto link = ConnectHeadOfficeFromIni();
            if (!link) return false;
            HeadOfficeOutbox outbox(db);
            if (!outbox.HasTurn()) return false;
            allTaken &= outbox.Send(*link);
        }
        return allTaken;
    } catch (const Error &error) {
        DebugLog("更新远程服务器数据失败：" + error.Text());
        return false;
    }
}
