#include "dbrelay/service/branch_role.h"

#include "core/sa_password.h"

#include <condition_variable>

namespace {

const QString changedTables = "c_hygl, c_hyzid, c_hyczjl, c_hyjcjl, c_hyjfjl, c_hyhk, c_hyzz, c_hybd, c_hyjs";
const QString readTables =
    "c_hyjb, c_hycz, c_hyczqtsz, c_hyjffa, c_hyjffamx, c_hyjc, c_hyjcmx, c_yhfa, c_yhfamx, c_jcsd, c_hysc";
constexpr int mostConnections = 30; // the others are for the house's own stations

} // namespace

BranchRole::BranchRole(const ConnectionSettings &owner) : owner_(owner), login_(owner)
{
    login_.ServerUser = "branches_of_" + owner.Database.toLower();
    login_.ServerPass = MakeUpPassword();
    Renew();
}

void BranchRole::Renew()
{
    const auto db = MakeConnection(owner_);
    const QString role = QuotedName(login_.ServerUser);
    Transaction change(*db);
    if (!change.First("select 1 from pg_roles where rolname = $1", login_.ServerUser))
        change.Execute("create role " + role);
    change.Execute(QString("alter role %1 login connection limit %2 password '%3'")
                       .arg(role, QString::number(mostConnections), ServerDigest(login_.ServerPass)));
    change.Execute("alter role " + role + " set statement_timeout = '30s'"); // the branch has stopped waiting by then
    change.Execute("grant select, insert, update, delete on " + changedTables + " to " + role);
    change.Execute("grant select on " + readTables + " to " + role);
    change.Execute("grant usage on all sequences in schema public to " + role);
    change.Commit();
}

std::unique_ptr<Database> BranchRole::Connect()
{
    try {
        return MakeConnection(login_, LoginWay::WithPassword);
    } catch (const DatabaseError &) { // a restored backup, for one, knows neither the role nor its password
        const std::lock_guard lock(guard_);
        Renew();
        return MakeConnection(login_, LoginWay::WithPassword);
    }
}

void BranchRole::Watch(std::stop_token end, std::chrono::seconds longestCall) const
{
    std::unique_ptr<Database> db;
    std::mutex guard;
    std::condition_variable_any pause;
    std::unique_lock lock(guard);
    while (!pause.wait_for(lock, end, std::chrono::seconds(1), [&] { return end.stop_requested(); })) {
        try {
            if (!db) db = MakeConnection(owner_);
            db->Query(
                "select pg_terminate_backend(pid) from pg_stat_activity one where usename = $1 and datname = current_database()"
                " and (xact_start < clock_timestamp() - make_interval(secs => $2)"
                " or exists (select from pg_locks held where held.pid = one.pid and locktype = 'advisory'))",
                login_.ServerUser, int(longestCall.count()));
        } catch (const Error &) { // the server is away for a moment
            db.reset();
        }
    }
}
