#include "dbrelay/service/branch_role.h"

#include "core/remote/protocol.h"
#include "core/sa_password.h"
#include "core/this_computer.h"
#include "rules/chain/head_office.h"

#include <condition_variable>
#include <sys/resource.h>

namespace {

const QString readTables =
    "c_hyzid, c_hyjb, c_hycz, c_hyczqtsz, c_hyjffa, c_hyjffamx, c_hyjc, c_hyjcmx, c_yhfa, c_yhfamx, c_jcsd, c_hysc, "
    "c_dbver";
const QString patience = "set statement_timeout = '8s'"; // the tills wait 10 s for a member's row
constexpr int mostConnections = 30;                      // the others are for the house's own stations
constexpr rlim_t mostMemory = 96 * megabyte;             // of the server's process behind each

// What the server lets everybody do: take the locks that each login of the house needs, end other sessions, fill the
// disk. The house's own login is its administrator and keeps it all.
const QString closeOpenDoors = R"sql(
    do $$
    declare
      door text;
    begin
      for door in select oid::regprocedure from pg_proc
                   where proname ~ '^(pg_(try_)?advisory_|pg_(terminate|cancel)_backend$|lo_|lowrite$|pg_logical_emit)'
                       and (proacl is null or proacl::text ~ '[{,]=X')
      loop execute 'revoke execute on function ' || door || ' from public'; end loop;
      execute format('revoke temporary on database %I from public', current_database());
    end $$)sql";

// What a branch can't change for itself; but for the last one, which spares others a process that no limit holds.
const QStringList limits{"temp_file_limit = '256MB'", "log_min_messages = fatal", "log_min_error_statement = panic",
                         "max_parallel_workers_per_gather = 0"};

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
    change.Execute(closeOpenDoors);
    SetLimits(change);
    for (const char *rights : {"tables", "sequences"}) // it once had more
        change.Execute("revoke all on all " + QString(rights) + " in schema public from " + role);
    change.Execute("grant select on " + readTables + " to " + role);
    change.Execute("grant select (id, " + SharedMemberColumns(change) + ") on c_hygl to " + role);
    for (const QString table : {"cpdl", "cpxl", "cpxx"}) // what the schemes name
        change.Execute(QString("grant select (%1_bh, %1_mc) on c_%1 to ").arg(table) + role);
    change.Commit();
}

// A role may change its own settings, for all branches.
void BranchRole::SetLimits(Sql &sql) const
{
    const QString role = "alter role " + QuotedName(login_.ServerUser);
    sql.Execute(role + " reset all");
    sql.Execute(role + " in database " + QuotedName(sql.Value("select current_database()")) + " reset all");
    for (const QString &limit : limits) sql.Execute(role + " set " + limit);
}

std::unique_ptr<Database> BranchRole::Connect()
{
    std::unique_ptr<Database> db;
    try {
        db = MakeConnection(login_, LoginWay::WithPassword);
    } catch (const DatabaseError &) { // a restored backup, for one, knows neither the role nor its password
        const std::lock_guard lock(guard_);
        Renew();
        db = MakeConnection(login_, LoginWay::WithPassword);
    }
    if (IsThisComputer(login_.Server) || login_.Server.startsWith('/')) {
        const rlimit memory{mostMemory, mostMemory};
        prlimit(db->Value("select pg_backend_pid()").toInt(), RLIMIT_DATA, &memory, nullptr);
    }
    return db;
}

QString BranchRole::Call(const Sql::Statement &function)
{
    const std::unique_lock turn(callTurn_, std::chrono::seconds(10));
    if (!turn) throw Error("总店正忙，请稍后再试！");
    if (!caller_) {
        caller_ = MakeConnection(owner_);
        caller_->Execute(patience);
        caller_->onLost = [this] {
            caller_->Reconnect();
            caller_->Execute(patience);
            return true;
        };
    }
    return caller_->Query(function).front().Text("answer");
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
            db->Query("select pg_terminate_backend(pid) from pg_stat_activity "
                      "where usename = $1 and datname = current_database() and xact_start < clock_timestamp() - "
                      "make_interval(secs => $2)",
                      login_.ServerUser, int(longestCall.count()));
            if (db->First("select 1 from pg_db_role_setting where setrole = to_regrole(quote_ident($1)) "
                          "and (setdatabase <> 0 or cardinality(setconfig) <> $2)",
                          login_.ServerUser, int(limits.size())))
                SetLimits(*db);
        } catch (const Error &) { // the server is away for a moment
            db.reset();
        }
    }
}
