/*
 * Brings a database to the newest version with numbered scripts from the program's resources, and
 * makes new databases the same way. The table c_dbver records the finished steps, and
 * UpgradeDatabase goes on behind the last of them. CreateStoredProcs follows and leaves a remark
 * by which IsDone sees whether there is work left. Turn keeps stations from doing this at the same
 * time.
 */
#include "core/schema_upgrade.h"

#include "core/debug_log.h"
#include "core/moment_text.h"
#include "core/sql_states.h"

#include <QCryptographicHash>
#include <QDir>
#include <QFile>
#include <QRegularExpression>

namespace {

// From this step on databases are kept: the scripts up to it stay as they are.
constexpr int lastStepOfBase = 16;
// What Shape() answers then. Databases that were made before are different, each in its own way.
const QString shapeOfBase = "0e3d717bf6b764ff29ec2409dbf1d9ea";

QString Script(const QString &name)
{
    QFile file(":/database/" + name + ".sql");
    if (!file.open(QFile::ReadOnly)) throw std::logic_error("no such script: " + name.toStdString());
    return QString::fromUtf8(file.readAll());
}

// Step 7 is "upgrade/07"; the files have to be named with two digits.
QString Step(int version) { return QString("upgrade/%1").arg(version, 2, 10, QChar('0')); }

int VersionOf(Database &db)
{
    // Asked first, because a select from a missing table would be an error. A missing and an empty
    // table both mean version 0.
    if (db.Value("select to_regclass('c_dbver')").isEmpty()) return 0;
    return db.Value("select coalesce(max(dbver_bh), 0) from c_dbver").toInt();
}

// The functions that a database of that version has; the reports have others, which are made anew.
QStringList FunctionsAt(int version)
{
    // Only statements that begin a line, in lower case, are seen. A script that indents "create
    // function" or writes it in capitals hides that function from the checks.
    static const QRegularExpression change(R"(^(create|drop)(?: or replace)? function (?:if exists )?(\w+))",
                                           QRegularExpression::MultilineOption);
    QString scripts = Script("functions");
    for (int step = 1; step <= version; ++step) scripts += Script(Step(step));
    QStringList names;
    for (const QRegularExpressionMatch &found : change.globalMatch(scripts)) {
        // Removed before a create as well, so a function that is replaced stands in the list once.
        names.removeAll(found.captured(2));
        if (found.captured(1) == "create") names << found.captured(2);
    }
    return names;
}

// Columns and functions in one short text.
QString Shape(Database &db)
{
    // The order by collation "C" doesn't depend on the locale of the database. Names, types and
    // function bodies all go into the sum, so a change to this query would no longer match
    // shapeOfBase.
    return db.Value("select md5(string_agg(part, ',' order by part collate \"C\")) from ("
                    "select concat_ws(' ', relname, attname, typname) from pg_attribute "
                    "join pg_class on pg_class.oid = attrelid join pg_type on pg_type.oid = atttypid "
                    "where relnamespace = 'public'::regnamespace and relkind = 'r' and relname ~ '^[cs]_' "
                    "and attnum > 0 and not attisdropped "
                    "union all select concat_ws(' ', proname, proargnames::text, prosrc) from pg_proc "
                    "where oid = any($1::regproc[])) parts (part)",
                    FunctionsAt(lastStepOfBase));
}

// A remark on a function of the reports tells which steps and which reports a database has. It goes with the function
// when another program makes that anew.
QString Remark()
{
    // With the hash in the remark, a changed reports script is noticed even when no step was
    // added.
    const QByteArray reports = QCryptographicHash::hash(Script("reports").toUtf8(), QCryptographicHash::Sha256);
    return QString("%1 %2").arg(SchemaUpgrade::NewestVersion()).arg(QString::fromLatin1(reports.toHex()));
}

// While it lives, no other station changes the schema. It ends with the connection, too.
class Turn {
public:
    explicit Turn(Database &db) : db_(db)
    {
        // The lock belongs to the session and outlasts the script, while the setting ends with it:
        // only this wait is without a limit.
        db_.ExecuteScript("set local lock_timeout to 0; select pg_advisory_lock(hashtextextended('schema', 0))");
    }
    ~Turn()
    {
        // An exception that left the destructor would end the program.
        try {
            db_.Query("select pg_advisory_unlock(hashtextextended('schema', 0))");
        } catch (const DatabaseError &) { // the connection is gone, and the lock with it
        }
    }
    Turn(const Turn &) = delete;

private:
    Database &db_;
};

} // namespace

void MustBeUsable(Database &db)
{
    const QString name = "数据库[" + db.Value("select current_database()") + "]";
    if (db.Value("select to_regclass('c_czy')").isEmpty()) throw Error(name + "中没有本系统的数据！");
    const int version = VersionOf(db);
    // This has to come before FunctionsAt, which would look for step scripts that this program
    // doesn't have and fail with a logic_error.
    if (version > SchemaUpgrade::NewestVersion()) throw OutdatedProgram(programIsOutdated);
    // to_regproc gives null for an unknown name instead of an error. Shape() casts the names
    // without that leniency, so it has to come after this test.
    const Rows missing = db.Query("select name from unnest($1::text[]) name where to_regproc(name) is null",
                                  FunctionsAt(version));
    if (!missing.empty())
        throw Error(name + "缺少程序需要的函数（" + TextsOf(missing, "name").join("、") +
                    "），不能使用。请用备份恢复，或创建新的数据库！");
    // The expected shape is known for step 16 only; at other versions it isn't compared.
    if (version == lastStepOfBase && Shape(db) != shapeOfBase)
        throw Error(name + "是由早期的试用版本创建的，不能升级到现在的版本。请创建新的数据库！");
}

// Counts the files, so the steps must run from 1 without a gap and nothing else may lie in that
// folder.
int SchemaUpgrade::NewestVersion() { return int(QDir(":/database/upgrade").count()); }

bool SchemaUpgrade::IsDone()
{
    return db_.Value("select obj_description(to_regproc('SplitStaff'), 'pg_proc')") == Remark();
}

void SchemaUpgrade::UpgradeDatabase(const QString &operatorCode)
{
    // The version is read only under the lock; otherwise two stations could run the same step.
    const Turn turn(db_);
    MustBeUsable(db_);
    if (db_.Value("select to_regclass('c_dbver')").isEmpty())
        db_.ExecuteScript("create table c_dbver (dbver_bh integer primary key, dbver_rq citext not null default ''); "
                          "insert into c_dbver values (0)");
    for (int version = VersionOf(db_) + 1; version <= NewestVersion(); ++version) {
        UpgradeSchemaStep(version, operatorCode);
        // A database from before step 16 can be compared only now. If it is refused, its steps
        // stay, and the next attempt ends at the first check.
        if (version == lastStepOfBase) MustBeUsable(db_);
    }
}

void SchemaUpgrade::UpgradeSchemaStep(int version, const QString &operatorCode)
{
    Transaction step(db_);
    // The last argument, true, limits the setting to this transaction.
    step.Query("select set_config('cy.operator', $1, true)", operatorCode); // the numbers of new rows carry it
    try {
        db_.ExecuteScript(Script(Step(version)));
    } catch (const DatabaseError &error) {
        if (error.IsConnectionLost()) throw;
        DebugLog(QString("数据库升级第 %1 步失败：").arg(version) + error.Text());
        const QString failed = "数据库没有升级成功。";
        // In these cases an update of the other stations wouldn't help, so the server's own reason
        // is shown instead of that advice. The state is passed on either way.
        if (IsDiskFull(error.SqlState()) || WaitedInVain(error.SqlState()))
            throw DatabaseError(failed + "<br>" + error.Text(), error.SqlState());
        throw DatabaseError(failed + "请把所有电脑上的程序更新到同一版本，再重新登录！", error.SqlState());
    }
    // Recorded in the transaction of the step itself: a version number never stands there without
    // its changes.
    step.Execute("insert into c_dbver values ($1, $2)", version, MinuteText());
    step.Commit();
}

QString SchemaUpgrade::CreateStoredProcs()
{
    try {
        // Declared before the transaction, so it ends after it. The unlocking is a query, which
        // PostgreSQL would refuse inside a failed transaction.
        const Turn turn(db_);
        Transaction all(db_);
        db_.ExecuteScript(Script("reports"));
        // Committed together with the functions, so the remark can't stand for a half-made set.
        db_.ExecuteScript("comment on function SplitStaff is '" + Remark() + "'");
        all.Commit();
        return {};
    } catch (const DatabaseError &error) {
        if (IsDiskFull(error.SqlState())) throw;
        return error.Text();
    }
}

void BringDemonstrationToLife(Database &db, const QDateTime &now)
{
    Transaction all(db);
    all.Query("select set_config('cy.now', $1, true)", MinuteText(now));
    // The file names decide the order of the chapters.
    for (const QFileInfo &chapter : QDir(":/database/demonstration").entryInfoList(QDir::Files, QDir::Name))
        db.ExecuteScript(Script("demonstration/" + chapter.baseName()));
    all.Commit();
}

bool CreateDatabase(const ConnectionSettings &settings, bool demonstration, const std::optional<QDateTime> &livingAt)
{
    ConnectionSettings anyDatabase = settings, unfinished = settings;
    anyDatabase.Database = "postgres";
    unfinished.Database += "_unfinished";
    const QString name = QuotedName(settings.Database.toLower()),
                  unfinishedName = QuotedName(unfinished.Database.toLower());

    // Works from the database "postgres", because none can be renamed or dropped over a connection
    // to itself.
    const auto server = MakeConnection(anyDatabase);
    // Advisory locks count per database. This one holds off other stations that create, and
    // doesn't block the Turn that UpgradeDatabase takes in the new database over its own
    // connection.
    const Turn turn(*server);
    if (!server->Query("select 1 from pg_database where datname = $1", settings.Database.toLower()).empty())
        return false;

    // It gets its name last, so nobody ever finds half a database. What a broken attempt left is cleared away first.
    server->ExecuteScript("drop database if exists " + unfinishedName + " with (force)");
    // template0 allows an encoding and a locale that differ from those of the server's usual
    // template.
    server->ExecuteScript("create database " + unfinishedName + " template template0 encoding 'UTF8' locale 'C'");
    try {
        // Lives only inside this block: the renaming below fails while somebody is connected.
        const auto db = MakeConnection(unfinished);
        for (const char *script : {"schema", "functions", "first_rows"}) db->ExecuteScript(Script(script));
        SchemaUpgrade upgrade(*db);
        upgrade.UpgradeDatabase();
        if (const QString problem = upgrade.CreateStoredProcs(); !problem.isEmpty()) throw Error(problem);
        if (demonstration) db->ExecuteScript(Script("demonstration"));
        if (demonstration && livingAt) BringDemonstrationToLife(*db, *livingAt);
    } catch (...) {
        server->ExecuteScript("drop database " + unfinishedName + " with (force)");
        throw;
    }
    server->ExecuteScript("alter database " + unfinishedName + " rename to " + name);
    return true;
}
