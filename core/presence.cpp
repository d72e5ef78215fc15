/*
 * Keeps track of which operator is online in which module, once in the database and once in the
 * list `here` of this process. CheckLoginPresence asks the database first and adds to the list
 * when it agrees; LeavePresence takes the pair out of both. RenewPresence replays the list on the
 * connection it is given. The other functions don't touch the list.
 */
#include "core/presence.h"

#include "core/this_computer.h"

namespace {

struct Online {
    QString name, code, module;
};
std::vector<Online> here; // who is online through this program

// The name isn't compared, so an operator who was renamed still replaces his old entry.
void Forget(const QString &code, const QString &module)
{
    std::erase_if(here, [&](const Online &who) { return who.code == code && who.module == module; });
}

// Exactly "1" is the refusal; whatever else the function returns, an empty text included, counts
// as entered.
bool Enter(Database &db, const Online &who)
{
    return db.Value("select linedata from p_LineData($1, $2, $3, $4)", who.name, who.module, GetLocalIP(false),
                    who.code) != "1";
}

} // namespace

bool CheckLoginPresence(Database &db, const QString &name, const QString &code, const QString &module)
{
    const Online who{name, code, module};
    if (!Enter(db, who)) return false;
    // Dropping an older entry first keeps one per code and module, so RenewPresence enters each
    // pair once.
    Forget(code, module);
    here.push_back(who);
    return true;
}

QString WhereOnline(Database &db, const QString &code, const QString &module)
{
    // The inner join yields no row when the lock has no holder among the sessions, hence the empty
    // result for someone who has just left.
    const QString computer = db.Value(
        "select coalesce(nullif(application_name, ''), ip_add::text) from c_online "
        "join pg_stat_activity on pid = LockHolder(2, c_online.id::text) where uid = $1 and soft_name = $2",
        code, module);
    if (computer.isEmpty()) return {};
    if (computer == GetComputerNameText()) return "<br>登录在这台电脑上。";
    return "<br>登录在电脑[" + computer + "]上，请先在那里退出。";
}

void LeavePresence(Database &db, const QString &code, const QString &module)
{
    Forget(code, module);
    db.Query("select LeaveLine($1, $2)", code, module);
}

QStringList OtherPresences(Database &db, const QString &code, const QString &module)
{
    return TextsOf(db.Query("select soft_name from c_online where uid = $1 and soft_name <> $2 and ip_add = $3 "
                            "and IsOnline(id) order by soft_name",
                            code, module, GetLocalIP(false)),
                   "soft_name");
}

QStringList AllPresences(ConnectionSettings server)
{
    // The settings are a copy, so the database name can be changed for each connection. A
    // PostgreSQL session can't query the tables of another database.
    server.Database = "postgres";
    const Rows inUse = MakeConnection(server)->Query(
        "select distinct datname from pg_stat_activity where datname <> current_database() order by datname");
    QStringList operators;
    for (const QString &database : TextsOf(inUse, "datname")) {
        server.Database = database;
        const auto db = MakeConnection(server);
        // to_regclass gives null for a table that doesn't exist, so a foreign database is skipped
        // and doesn't fail the query below.
        if (db->Value("select to_regclass('c_online')").isEmpty()) continue;
        operators << TextsOf(db->Query("select concat(u_name, '(', soft_name, ')') as operator from c_online "
                                       "where IsOnline(id) order by soft_name, uid"),
                             "operator");
    }
    return operators;
}

void RenewPresence(Database &db)
{
    // The first refusal ends the loop: entries behind it aren't entered again, and the list stays
    // as it was.
    for (const Online &who : here)
        if (!Enter(db, who)) throw Error("该用户已经登录系统！" + WhereOnline(db, who.code, who.module));
}

QString GiveOperator(Database &db, qint64 operatorId, const QString &pointCode, const QString &module)
{
    return db.Value("select GiveOperator(czy_bh, $2, $3) from c_czy where id = $1", operatorId, pointCode, module);
}

std::optional<HandedOver> TakeOperator(Database &db, const QString &token, const QString &module)
{
    const auto given = db.First("select * from TakeOperator($1, $2)", token, module);
    if (!given) return {};
    return HandedOver{given->Text("czy_bh"), given->Text("yyzd_bh")};
}
