#include "core/schema_upgrade.h"

#include "tests/support/refusal.h"
#include "tests/support/test_database.h"

#include <QFile>

#include <thread>

namespace {

void RunScript(Database &db, const QString &name)
{
    QFile file(":/database/" + name + ".sql");
    ASSERT_TRUE(file.open(QFile::ReadOnly)) << name.toStdString();
    db.ExecuteScript(QString::fromUtf8(file.readAll()));
}

// A database as an older program left it. Version -1 doesn't even know that there are versions.
class OldDatabase : public TestDatabase {
public:
    explicit OldDatabase(int version) : TestDatabase(Empty), db_(Connect()), db(*db_)
    {
        db.ExecuteScript("drop schema public cascade; create schema public");
        for (const char *script : {"schema", "functions", "first_rows"}) RunScript(db, script);
        if (version < 0) return;
        db.ExecuteScript("create table c_dbver (dbver_bh integer primary key, dbver_rq citext not null default ''); "
                         "insert into c_dbver values (0)");
        for (int step = 1; step <= version; ++step) {
            RunScript(db, QString("upgrade/%1").arg(step, 2, 10, QChar('0')));
            db.Execute("insert into c_dbver values ($1)", step);
        }
    }

private:
    std::unique_ptr<Database> db_;

public:
    Database &db;
};

QString Columns(Database &db)
{
    return db.Value(
        "select string_agg(concat_ws(' ', table_name, column_name, udt_name, column_default, is_nullable), '; ' "
        "order by table_name, column_name) from information_schema.columns where table_schema = 'public'");
}

} // namespace

TEST(SchemaUpgrade, BringsEveryOldDatabaseToTheSameTables)
{
    const TestDatabase fresh(TestDatabase::Empty);
    const QString expected = Columns(*fresh.Connect());
    for (const int version : {-1, 7, 12}) {
        OldDatabase old(version);
        SchemaUpgrade(old.db).UpgradeDatabase();
        EXPECT_EQ(Columns(old.db), expected) << version;
        EXPECT_EQ(old.db.Value("select concat(count(*), ' ', max(dbver_bh)) from c_dbver"),
                  QString("%1 %2").arg(SchemaUpgrade::NewestVersion() + 1).arg(SchemaUpgrade::NewestVersion()))
            << version;
        EXPECT_EQ(old.db.Value("select count(*) from c_ctxx where ctxx_mc = '吧台零售'"), "1") << version;
        EXPECT_EQ(old.db.Value("select count(*) from c_hygl where m_kh = '000000' and m_xtnz = 1"), "1") << version;
    }
}

TEST(SchemaUpgrade, NumbersTheRetailTableAfterThePresentOnes)
{
    const QString today = QDate::currentDate().toString("yyMMdd");
    OldDatabase old(6);
    struct Case {
        QString code, table, nextCode, nextTable;
    };
    for (const Case &c : {
             Case{"9", "A1", "010", "0001"},
             Case{"099", today + "00020009", "100", "0010"},
             Case{"1000", today + "00010009", "1001", "0001"}, // another operator's
             Case{"VIP", today + "0002VIP1", "001", "0001"},
             Case{"24030500010007", today + "0002", "001", "0001"},
         }) {
        Transaction trial(old.db);
        trial.Execute("insert into c_ctqy (ctqy_bh) values ($1)", c.code);
        trial.Execute("insert into c_ctlx (ctlx_bh) values ($1)", c.code);
        trial.Execute("insert into c_ctxx (ctxx_bh, ctxx_dbh) values ($1, $2)", c.table, c.code);
        trial.Query("select set_config('cy.operator', '0002', true)");
        RunScript(old.db, "upgrade/07");
        EXPECT_EQ(
            trial.Value(
                "select concat_ws(' ', ctxx_ctqybh, ctxx_ctlxbh, ctxx_dbh, ctxx_bh) from c_ctxx where ctxx_xtnz = 1"),
            QString("%1 %1 %1 %2").arg(c.nextCode, today + "0002" + c.nextTable));
    }
}

TEST(SchemaUpgrade, AFailedStepLeavesNothingBehindAndIsTriedAgain)
{
    OldDatabase old(2);
    old.db.ExecuteScript("create table c_dyjxx (whatever integer)"); // the last thing that step 3 makes
    EXPECT_THROW(SchemaUpgrade(old.db).UpgradeDatabase(), DatabaseError);
    EXPECT_EQ(old.db.Value("select max(dbver_bh) from c_dbver"), "2");
    EXPECT_EQ(old.db.Value("select count(*) from information_schema.columns where column_name = 'bkjz_gzbz'"), "0");

    old.db.ExecuteScript("drop table c_dyjxx");
    SchemaUpgrade(old.db).UpgradeDatabase();
    EXPECT_EQ(old.db.Value("select max(dbver_bh) from c_dbver"), QString::number(SchemaUpgrade::NewestVersion()));
}

TEST(SchemaUpgrade, AnOlderProgramLeavesANewerDatabaseAlone)
{
    const TestDatabase database(TestDatabase::Empty);
    const auto db = database.Connect();
    db->Execute("insert into c_dbver values ($1)", SchemaUpgrade::NewestVersion() + 1);
    EXPECT_EQ(RefusalOf([&] { SchemaUpgrade(*db).UpgradeDatabase(); }),
              "数据库已由新版本的程序升级，请先更新这台电脑上的程序！");
}

TEST(SchemaUpgrade, TwoStationsTakeTurns)
{
    OldDatabase old(-1);
    const auto upgrade = [&] {
        const auto station = old.Connect();
        EXPECT_NO_THROW(SchemaUpgrade(*station).UpgradeDatabase());
        EXPECT_EQ(SchemaUpgrade(*station).CreateStoredProcs(), "");
    };
    std::thread first(upgrade), second(upgrade);
    first.join();
    second.join();
    EXPECT_EQ(old.db.Value("select count(*) from c_ctqy"), "1");
}

TEST(SchemaUpgrade, IsDoneUntilSomethingIsMissing)
{
    for (const char *change : {"drop function SplitStaff", "comment on function SplitStaff is '16 older reports'"}) {
        const TestDatabase database(TestDatabase::Empty);
        const auto db = database.Connect();
        SchemaUpgrade upgrade(*db);
        EXPECT_TRUE(upgrade.IsDone());
        db->ExecuteScript(change);
        EXPECT_FALSE(upgrade.IsDone()) << change;
        EXPECT_EQ(upgrade.CreateStoredProcs(), "");
        EXPECT_TRUE(upgrade.IsDone()) << change;
    }
    EXPECT_FALSE(SchemaUpgrade(OldDatabase(7).db).IsDone());
}

TEST(SchemaUpgrade, ReportsThatCanNotBeMadeAnewStayAsTheyWere)
{
    const TestDatabase database(TestDatabase::Empty);
    const auto db = database.Connect();
    db->ExecuteScript("create view in_use as select * from c_p_waiter2('', '', '', '')");
    EXPECT_TRUE(SchemaUpgrade(*db).CreateStoredProcs().contains("c_p_waiter2"));
    EXPECT_EQ(db->Value("select count(*) from c_p_waiter('', '', '', '')"), "0");
}

TEST(CreateDatabase, MakesItOnceAndClearsAwayABrokenAttempt)
{
    const TestDatabase neighbour(TestDatabase::Empty);
    ConnectionSettings settings = neighbour.settings;
    settings.Database = neighbour.settings.Database + "_New";
    const auto server = neighbour.Connect();
    server->Execute("create database " + settings.Database + "_unfinished");

    EXPECT_TRUE(CreateDatabase(settings, false));
    MakeConnection(settings)->Execute("update c_czy set czy_mc = '老板'");
    EXPECT_FALSE(CreateDatabase(settings, true));
    EXPECT_EQ(MakeConnection(settings)->Value("select czy_mc from c_czy"), "老板");
    EXPECT_EQ(server->Value("select count(*) from pg_database where datname like $1",
                            LikeText(settings.Database.toLower()) + "%"),
              "1");
    server->Execute("drop database " + settings.Database + " with (force)");
}

// Its parts name each other by code; what a typing error cut off would never show up on a screen.
TEST(Demonstration, HangsTogether)
{
    const TestDatabase database(TestDatabase::Demonstration);
    const auto db = database.Connect();
    struct Case {
        const char *what, *count, *expected;
    };
    for (const Case &c : {
             Case{"dishes on the menu",
                  "select count(*) from c_cdmx join c_cpxx on cpxx_bh = cdmx_cpbh join c_cpxl on cpxl_bh = cpxx_xlbh "
                  "join c_cpdl on cpdl_bh = cpxx_dlbh",
                  "39"},
             Case{"parts of set menus",
                  "select count(*) from c_cpcf join c_cpxx on cpxx_bh = cpcf_cfbh where cpcf_cflx = 1", "10"},
             Case{"goods in recipes",
                  "select count(*) from c_cpcf join s_spxx on spxx_bh = cpcf_cfbh join s_splx on splx_bh = spxx_lxbh "
                  "where cpcf_cflx = 0",
                  "11"},
             Case{"units that no list offers",
                  "select count(*) from (select cpxx_dw dw from c_cpxx union select spxx_dw from s_spxx union "
                  "select dwzh_ddw from c_dwzh) u where not exists (select 1 from c_dw where dw_mc = dw)",
                  "0"},
             Case{"categories that are made somewhere",
                  "select count(*) from c_cpfamx join c_cpbm on cpbm_bh = cpfamx_cpbmbh "
                  "join s_ckxx on ckxx_bh = cpfamx_cpckbh",
                  "9"},
             Case{"tables on the map",
                  "select count(*) from c_ctxx join c_ctlx on ctlx_bh = ctxx_ctlxbh "
                  "join c_yyzdqy on yyzdqy_qybh = ctxx_ctqybh join c_yyzd on yyzd_bh = yyzdqy_zdbh",
                  "20"},
             Case{"stock without its document",
                  "select count(*) from s_kc where kc_sl <> coalesce((select sum(djmx_zsl) from s_djmx "
                  "join s_djxx on djxx_bh = djmx_bh where djmx_spbh = kc_spbh and djmx_ckbh = kc_ckbh), 0)",
                  "0"},
             Case{"members with their plans",
                  "select count(*) from c_hygl join c_hyjb on hyjb_bh = m_lxbh "
                  "join c_hyjffa on hyjffa_bh = hyjb_jffabh left join c_yhfa on yhfa_bh = hyjb_yhfabh",
                  "4"},
             Case{"operators with rights",
                  "select count(*) from c_czy join c_czyqx on czyqx_bh = czy_qxzbh "
                  "join c_czyqxnr on czyqxnr_bh = czy_qxzbh where length(czyqxnr_cyqt) = 200",
                  "3"},
         })
        EXPECT_EQ(db->Value(c.count), c.expected) << c.what;
}
