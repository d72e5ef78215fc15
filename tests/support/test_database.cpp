/*
 * Gives a test its own PostgreSQL database, copied from a template that is made when it is first
 * needed, and drops it at the end. Creating, dropping and cutting off go through server_, a
 * separate connection to the database postgres. DataModuleTest adds a program folder, a connection
 * to the copy and a login as operator 0001.
 */
#include "tests/support/test_database.h"

#include "core/rights.h"
#include "core/schema_upgrade.h"
#include "rules/tables/operating_points.h"

#include <QCoreApplication>

#include <atomic>

namespace {

ConnectionSettings OnTestServer(const QString &database)
{
    const QString server = qEnvironmentVariable("TEST_DATABASE_SERVER");
    if (server.isEmpty())
        throw std::runtime_error("no database server: run the tests through ./test or dev/with_database");
    return {.Server = server, .Load = ConnectionSettings::AsSystemUser, .Database = database};
}

const char *NameOf(TestDatabase::Contents contents)
{
    return contents == TestDatabase::Empty ? "template_empty" : "template_demonstration";
}

// The program folder comes first: everything else reads its settings there.
std::unique_ptr<Database> ConnectFrom(const QTemporaryDir &folder, const ConnectionSettings &settings)
{
    SetProgramFolder(folder.path());
    settings.Write();
    Settings("DataServer.ini").WriteText("DataServer", "Database", settings.Database);
    return MakeConnection(settings);
}

} // namespace

TestDatabase::TestDatabase(Contents contents) : server_(MakeConnection(OnTestServer("postgres")))
{
    // The first test that needs the template makes it; the others, in other processes, wait for it.
    if (server_->Query("select 1 from pg_database where datname = $1", NameOf(contents)).empty())
        CreateDatabase(OnTestServer(NameOf(contents)), contents == Demonstration);

    static std::atomic<int> copies = 0;
    // Process id and counter keep the names of parallel tests apart: process 4711 makes
    // test_4711_1, then test_4711_2.
    settings = OnTestServer(QString("test_%1_%2").arg(QCoreApplication::applicationPid()).arg(++copies));
    server_->ExecuteScript("create database " + settings.Database + " template " + NameOf(contents) +
                           " strategy file_copy");
}

// A database with open sessions can't be dropped; force ends them first.
TestDatabase::~TestDatabase() { server_->ExecuteScript("drop database " + settings.Database + " with (force)"); }

void TestDatabase::Cut(Database &station) const
{
    // The station tells the id of its own backend, and server_ ends that backend from outside,
    // waiting up to 5000 ms for it to be gone.
    server_->Query("select pg_terminate_backend($1, 5000)", station.Value("select pg_backend_pid()"));
}

// The connection is made from folder and database.settings, so the class must declare both before
// dm.
DataModuleTest::DataModuleTest(TestDatabase::Contents contents, Prompts *boxes)
    : database(contents), dm(ConnectFrom(folder, database.settings), boxes ? *boxes : prompts)
{
    // The login is filled in directly, without a password, and is complete before the operating
    // point is entered with it.
    dm.login.OperatorId = Value("select id from c_czy where czy_bh = '0001'").toLongLong();
    dm.login.OperatorCode = "0001";
    dm.login.OperatorName = "admin";
    dm.login.LastHandover = Value("select max(id) from c_jbgl").toLongLong();
    dm.login.OperatorRightsGroup = superGroup;
    dm.login.FreeAmountLimit = Money::Whole(9999999999);
    OperatingPoints(dm.db).Enter(dm.login, "");
}

// This runs before the members are destroyed, so the program folder no longer names the temporary
// one when that is removed.
DataModuleTest::~DataModuleTest() { SetProgramFolder(""); }

int DataModuleTest::Statements(const std::function<void()> &action) const
{
    // The difference of two readings is taken, so the running count needs no reset.
    const int before = Database::StatementCount();
    action();
    return Database::StatementCount() - before;
}
