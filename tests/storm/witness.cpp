/*
 * Notes by trigger which deed changed which row, and adds the notes up. Announce puts the deed's
 * name into a setting of the session, the triggers copy it into the table witness along with the
 * transaction and an amount, and Read groups by it. Install has to run before the first change
 * that is to be seen, and Announce before the changes of each deed, or they go under the former
 * name.
 */
#include "tests/storm/witness.h"

namespace {

struct Watch {
    // Empty in watches that only prove that a transaction took place.
    QString trace;
    // Pasted into the trigger's SQL as they are. The amount is an expression over the changed row,
    // so it may use new only where there is one, and old likewise.
    QString event, table, amount;
};

// Any change of these belongs to a deed, and to its one transaction.
const QStringList watchedTables = {"c_bkkd", "c_bkkdmx", "c_bkkdtc", "c_bkkdwl", "c_ctxx",   "c_cpxx",   "c_xpdl",
                                   "c_bkjz", "c_hyfk",   "c_hyfkmx", "c_hygl",   "c_hyczjl", "c_hyjcjl", "c_hyzz",
                                   "s_kc",   "s_djxx",   "s_djmx",   "s_kcpd",   "c_ydxx",   "c_jbgl"};

std::vector<Watch> Watches()
{
    // A row that fails the condition is still noted, with 0, which alters no sum.
    const auto ifSo = [](const QString &condition, const QString &amount = "1") {
        return "case when " + condition + " then " + amount + " else 0 end";
    };
    // A trace may have several watches whose amounts add up: 5 portions inserted and 2 deleted
    // leave 3.
    std::vector<Watch> watches = {
        {Trace::Opened, "insert", "c_bkkd", "1"},
        {Trace::Cancelled, "delete", "c_bkkd", "1"},
        {Trace::Moved, "update", "c_bkkd", ifSo("new.bkkd_zctmc <> old.bkkd_zctmc")},
        {Trace::Linked, "update", "c_bkkd", ifSo("old.bkkd_sfbd = '*' and new.bkkd_sfbd = 'D'")},
        // What a table brings along comes and goes with its opening.
        {Trace::Portions, "insert", "c_bkkdmx",
         ifSo("new.bkkdmx_sfzdjd = 0 or new.bkkdmx_cpsl < 0", "new.bkkdmx_cpsl")},
        {Trace::Portions, "delete", "c_bkkdmx",
         ifSo("old.bkkdmx_sfzdjd = 0 or old.bkkdmx_cpsl < 0", "-old.bkkdmx_cpsl")},
        {Trace::Gifts, "update", "c_bkkdmx", ifSo("new.bkkdmx_cpywzt <> old.bkkdmx_cpywzt")},
        {Trace::LinesMoved, "update", "c_bkkdmx", ifSo("new.bkkdmx_bh <> old.bkkdmx_bh")},
        {Trace::Settled, "insert", "c_bkjz", "new.bkjz_ssje + new.bkjz_gzje"},
        {Trace::Settlements, "insert", "c_bkjz", "1"},
        {Trace::Settlements, "delete", "c_bkjz", "-1"},
        {Trace::Repaid, "insert", "c_hyfk", "new.hyfk_fkzje"},
        {Trace::Credited, "insert", "c_hyczjl", "new.hycz_sjcrje"},
        {Trace::Transferred, "insert", "c_hyzz", "new.hyzz_zrje"},
        {Trace::Received, "insert", "s_djmx", ifSo("new.djmx_lx = 1", "new.djmx_zsl")},
        {Trace::Counted, "insert", "s_kcpd", "1"},
        {Trace::Booked, "insert", "c_ydxx", "1"},
        {Trace::Unbooked, "update", "c_ydxx", "1"},
        {Trace::Shifts, "insert", "c_jbgl", "1"},
    };
    // These catch changes that no trace describes. Their amount of 0 stays out of the sums but
    // lets the transaction be counted.
    for (const QString &table : watchedTables) watches.push_back({"", "insert or update or delete", table, "0"});
    return watches;
}

} // namespace

void Witness::Install(Database &db)
{
    db.Execute("create table witness (deed text, transaction xid8, trace text, amount numeric)");
    // Makes the names unique, as each watch gets a function and trigger of its own with trace and
    // amount written into it. The true in current_setting yields null instead of an error in a
    // session that has announced nothing.
    int number = 0;
    for (const Watch &watch : Watches())
        db.ExecuteScript(
            QString("create function witness_%1() returns trigger language plpgsql as $$ begin insert into witness "
                    "values (current_setting('storm.deed', true), pg_current_xact_id(), '%2', %3); return null; end $$;"
                    "create trigger witness_%1 after %4 on %5 for each row execute function witness_%1()")
                .arg(QString::number(++number), watch.trace, watch.amount, watch.event, watch.table));
}

void Witness::Announce(Database &station, const QString &deed)
{
    // The false keeps the setting for the whole session rather than for one transaction. A new
    // connection has to announce again.
    station.Query("select set_config('storm.deed', $1, false)", deed);
}

std::map<QString, Witness::Seen> Witness::Read(Database &db)
{
    std::map<QString, Seen> seen;
    // Asked apart from the sums, so that a deed whose amounts cancel out, such as 2 and -2, still
    // shows its transactions.
    for (const Row &row :
         db.Query("select deed, count(distinct transaction) as transactions from witness group by deed"))
        seen[row.Text("deed")].transactions = row.Int("transactions");
    for (const Row &row : db.Query(
             "select deed, trace, sum(amount) as amount from witness group by deed, trace having sum(amount) <> 0"))
        seen[row.Text("deed")].traces[row.Text("trace")] = row.Amount("amount");
    return seen;
}
