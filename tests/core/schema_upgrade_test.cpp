/*
 * Checks that databases of any earlier state become equal to a newly created one and keep their
 * data. Old states are built by running the first scripts and then the numbered steps up to a
 * version, or by loading a kept dump. UpgradeDatabase brings the tables up to date and
 * CreateStoredProcs then makes the functions; IsDone tells whether anything is left to do. Further
 * tests cover refusals, failed steps, stations working at the same time, the creation of databases
 * and the consistency of the demonstration data.
 */
#include "core/schema_upgrade.h"

#include "core/debug_log.h"
#include "tests/support/books.h"
#include "tests/support/refusal.h"
#include "tests/support/test_database.h"

#include <QFile>

#include <gmock/gmock.h>

#include <thread>
#include <zlib.h>

namespace {

void RunScript(Database &db, const QString &name)
{
    QFile file(":/database/" + name + ".sql");
    // A failed ASSERT leaves just this function; the caller goes on without the script.
    ASSERT_TRUE(file.open(QFile::ReadOnly)) << name.toStdString();
    db.ExecuteScript(QString::fromUtf8(file.readAll()));
}

// A database as an older program left it. Version -1 doesn't even know that there are versions.
class OldDatabase : public TestDatabase {
public:
    // The base class must exist before Connect() can be called, and db_ has to be declared before
    // the reference that is bound to it.
    explicit OldDatabase(int version) : TestDatabase(Empty), db_(Connect()), db(*db_)
    {
        // The test database comes with the present tables, so these are cleared away before the
        // old ones are made.
        db.ExecuteScript("drop schema public cascade; create schema public");
        for (const char *script : {"schema", "functions", "first_rows"}) RunScript(db, script);
        if (version < 0) return;
        // Version 0 gets a row of its own, so a database at version n holds n + 1 rows.
        db.ExecuteScript("create table c_dbver (dbver_bh integer primary key, dbver_rq citext not null default ''); "
                         "insert into c_dbver values (0)");
        // Runs each step and notes it, as the upgrade itself leaves it. Step 3 is read from
        // upgrade/03.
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

// A restaurant in the middle of an evening, as the first build left it whose databases are kept.
class KeptDatabase : public TestDatabase {
public:
    KeptDatabase() : TestDatabase(Empty)
    {
        Connect()->ExecuteScript("drop schema public cascade; create schema public");
        // One gzread fills the buffer once, so the unpacked script has to fit in 8 MiB. The buffer
        // is then cut to the bytes that were read.
        QByteArray script(8 << 20, '\0');
        const gzFile file = gzopen(KEPT_DATABASE, "rb");
        script.truncate(gzread(file, script.data(), unsigned(script.size())));
        gzclose(file);
        Connect()->ExecuteScript(QString::fromUtf8(script));
    }
};

// The statement has to name its column "line".
QStringList Lines(Database &db, const QString &statement) { return TextsOf(db.Query(statement), "line"); }

// Those of the first that the second lacks.
std::string Missing(const QStringList &lines, const QStringList &others)
{
    const QSet<QString> known(others.begin(), others.end());
    QStringList missing;
    for (const QString &line : lines)
        if (!known.contains(line)) missing << line;
    return missing.join('\n').toStdString();
}

// Tables, keys, indexes, functions and triggers.
QStringList Definitions(Database &db)
{
    // Each definition becomes one line of text, so two databases can be compared as sets. Triggers
    // that PostgreSQL makes itself for foreign keys are left out, as are functions that belong to
    // an extension. The limit to prokind 'f' is needed because pg_get_functiondef fails on
    // aggregates.
    return Lines(db, R"sql(
        select concat_ws(' ', table_name, column_name, udt_name, column_default, is_nullable) as line
          from information_schema.columns where table_schema = 'public'
        union all select conrelid::regclass || ' ' || pg_get_constraintdef(oid) from pg_constraint
                   where connamespace = 'public'::regnamespace
        union all select indexdef from pg_indexes where schemaname = 'public'
        union all select pg_get_triggerdef(oid) from pg_trigger where not tgisinternal
        union all select pg_get_functiondef(p.oid) from pg_proc p
                   where pronamespace = 'public'::regnamespace and prokind = 'f'
                     and not exists (select from pg_depend where objid = p.oid and deptype = 'e')
    )sql");
}

// What a database starts with, but for what every house changes: its name, its point, what guests without a card spend.
// The code of the bar counter begins with the day on which it was made.
QStringList FirstRows(Database &db)
{
    // Works in two stages: the inner query writes one select for each table, and these are joined
    // with "union all" and run as the outer query. Each row becomes its table's name and its
    // content as JSON, without the id and the table code, which differ between databases.
    return Lines(
        db,
        Lines(
            db,
            "select format('select concat(%L, to_jsonb(t) - ''{id, ctxx_bh}''::text[]) as line from %1$I t', relname) "
            "as line from pg_class where relnamespace = 'public'::regnamespace and relkind = 'r' "
            "and relname not in ('c_dbver', 'c_tjbz', 'c_xtxx', 'c_yyzd', 'c_hygl')")
            .join(" union all "));
}

QString Columns(Database &db)
{
    // A fixed order makes the text comparable as a whole.
    return db.Value(
        "select string_agg(concat_ws(' ', table_name, column_name, udt_name, column_default, is_nullable), '; ' "
        "order by table_name, column_name) from information_schema.columns where table_schema = 'public'");
}

} // namespace

TEST(SchemaUpgrade, BringsEveryOldDatabaseToTheSameTables)
{
    const TestDatabase fresh(TestDatabase::Empty);
    const QString expected = Columns(*fresh.Connect());
    // One database without a version table and two stopped halfway.
    for (const int version : {-1, 7, 12}) {
        OldDatabase old(version);
        SchemaUpgrade(old.db).UpgradeDatabase();
        EXPECT_EQ(Columns(old.db), expected) << version;
        // The count is one above the newest version because of the row for version 0; it also
        // shows that no step was skipped or noted twice.
        EXPECT_EQ(old.db.Value("select concat(count(*), ' ', max(dbver_bh)) from c_dbver"),
                  QString("%1 %2").arg(SchemaUpgrade::NewestVersion() + 1).arg(SchemaUpgrade::NewestVersion()))
            << version;
        // The built-in retail table and the built-in member must be there exactly once, whichever
        // step they came from.
        EXPECT_EQ(old.db.Value("select count(*) from c_ctxx where ctxx_mc = '吧台零售'"), "1") << version;
        EXPECT_EQ(old.db.Value("select count(*) from c_hygl where m_kh = '000000' and m_xtnz = 1"), "1") << version;
    }
}

TEST(SchemaUpgrade, AKeptDatabaseBecomesLikeANewOneAndKeepsItsBusiness)
{
    const KeptDatabase kept;
    const auto db = kept.Connect();
    MustBeUsable(*db);
    SchemaUpgrade upgrade(*db);
    upgrade.UpgradeDatabase();
    // The functions come after the tables that they use. An empty text means that all of them
    // could be made.
    EXPECT_EQ(upgrade.CreateStoredProcs(), "");
    EXPECT_TRUE(upgrade.IsDone());

    const TestDatabase empty(TestDatabase::Empty);
    const auto fresh = empty.Connect();
    // Compared in both directions, so the upgraded database neither lacks a definition nor has one
    // too many.
    EXPECT_EQ(Missing(Definitions(*fresh), Definitions(*db)), "");
    EXPECT_EQ(Missing(Definitions(*db), Definitions(*fresh)), "");
    // Compared in one direction only, because the kept database has rows of its own business
    // besides the first ones.
    EXPECT_EQ(Missing(FirstRows(*fresh), FirstRows(*db)), "");

    EXPECT_EQ(
        Books(*db).Disagreements(Books::Accounts | Books::Recipes | Books::Bookings | Books::Reports).toStdString(),
        "");
    struct Case {
        const char *what, *question, *answer;
    };
    // The counts and sums belong to the kept dump and have to survive the upgrade unchanged. A new
    // dump would need new numbers here.
    for (const Case &c : {
             Case{"guests at tables",
                  "select concat_ws(' ', count(*), sum(bkkd_bkrs), sum(bkkd_yjje)) from c_bkkd "
                  "join c_ctxx on ctxx_bh = bkkd_ctbh and ctxx_ctzt = 1 where bkkd_sfzd = 1",
                  "7 35 500.0000"},
             Case{"their dishes",
                  "select concat_ws(' ', count(*), sum(bkkdmx_cpzje)) from c_bkkdmx "
                  "join c_bkkd on bkkd_bh = bkkdmx_bh where bkkd_sfzd = 1",
                  "59 1945.0000"},
             Case{"settlements", "select concat_ws(' ', count(*), sum(bkjz_ssje), sum(bkjz_gzje)) from c_bkjz",
                  "211 49322.6000 573.5000"},
             Case{"members", "select concat_ws(' ', count(*), sum(m_knje), sum(m_jf)) from c_hygl",
                  "41 16377.8000 12116.0000"},
             Case{"bookings",
                  "select concat_ws(' ', count(*), sum(ydxx_ydyj), (select count(*) from c_ydcp)) "
                  "from c_ydxx where ydxx_zt = 0",
                  "42 1700.0000 6"},
             Case{"stock", "select concat_ws(' ', count(*), sum(kc_sl)) from s_kc", "14 912.2000"},
             Case{"handovers", "select concat_ws(' ', count(*), sum(jbgl_jbzje)) from c_jbgl", "23 35906.8000"},
         })
        EXPECT_EQ(db->Value(c.question).toStdString(), c.answer) << c.what;
}

TEST(SchemaUpgrade, SaysWhyADatabaseCanNotBeUsed)
{
    struct Case {
        const char *change, *reason;
    };
    // Each change turns a usable database into one that must be refused. LockKey keeps its name
    // and arguments and gets another body, so it isn't enough that a function of that name exists.
    for (const Case &c : {
             Case{"drop function LeaveLine",
                  "缺少程序需要的函数（LeaveLine），不能使用。请用备份恢复，或创建新的数据库！"},
             Case{"alter table c_czy drop czy_kqdje",
                  "是由早期的试用版本创建的，不能升级到现在的版本。请创建新的数据库！"},
             Case{"create or replace function LockKey(kind integer, name text) returns bigint language sql "
                  "as 'select 1::bigint'",
                  "是由早期的试用版本创建的，不能升级到现在的版本。请创建新的数据库！"},
             Case{"drop table c_czy cascade", "中没有本系统的数据！"},
         }) {
        OldDatabase old(16);
        old.db.ExecuteScript(c.change);
        const QString expected = "数据库[" + old.settings.Database + "]" + c.reason;
        // The check alone and the upgrade must give the same reason.
        EXPECT_EQ(RefusalOf([&] { MustBeUsable(old.db); }), expected);
        EXPECT_EQ(RefusalOf([&] { SchemaUpgrade(old.db).UpgradeDatabase(); }), expected);
    }
}

TEST(SchemaUpgrade, NumbersTheRetailTableAfterThePresentOnes)
{
    const QString today = QDate::currentDate().toString("yyMMdd");
    // Version 6 is the state just before step 7, which makes the retail table.
    OldDatabase old(6);
    struct Case {
        QString code, table, nextCode, nextTable;
    };
    // The step counts on from codes of the right shape: 9 leads to 010 and 099 to 100. Letters and
    // long dated codes are passed over, so counting starts at 001. Table numbers count for today
    // and operator 0002 alone.
    for (const Case &c : {
             Case{"9", "A1", "010", "0001"},
             Case{"099", today + "00020009", "100", "0010"},
             Case{"1000", today + "00010009", "1001", "0001"}, // another operator's
             Case{"VIP", today + "0002VIP1", "001", "0001"},
             Case{"24030500010007", today + "0002", "001", "0001"},
         }) {
        // Never committed, so each case ends with the database back at version 6 and the step can
        // run again.
        Transaction trial(old.db);
        trial.Execute("insert into c_ctqy (ctqy_bh) values ($1)", c.code);
        trial.Execute("insert into c_ctlx (ctlx_bh) values ($1)", c.code);
        trial.Execute("insert into c_ctxx (ctxx_bh, ctxx_dbh) values ($1, $2)", c.table, c.code);
        // The third argument limits the setting to this transaction. The operator's code shows up
        // in the new table number.
        trial.Query("select set_config('cy.operator', '0002', true)");
        RunScript(old.db, "upgrade/07");
        EXPECT_EQ(
            trial.Value(
                "select concat_ws(' ', ctxx_ctqybh, ctxx_ctlxbh, ctxx_dbh, ctxx_bh) from c_ctxx where ctxx_xtnz = 1"),
            QString("%1 %1 %1 %2").arg(c.nextCode, today + "0002" + c.nextTable));
    }
}

// Both were 1 before: a party at A1 and A2 sits, the guests of A3 have moved to another day, those of A4 are late.
TEST(SchemaUpgrade, TellsGuestsWhoHaveComeFromLateOnes)
{
    OldDatabase old(23);
    // The bill at A1 names booking 1. A2 shares the party and the time, so it counts as arrived
    // too; A3 shares the party but has another day, and A4 belongs to no party.
    old.db.ExecuteScript(
        "insert into c_ydxx (ydxx_id, ydxx_zh, ydxx_ctbh, ydxx_ydsd, ydxx_ydsj, ydxx_zt) values "
        "('1', '1', 'A1', '晚餐', '2026-05-01 18:00', 1), ('2', '1', 'A2', '晚餐', '2026-05-01 18:00', 1), "
        "('3', '1', 'A3', '晚餐', '2026-05-02 18:00', 1), ('4', '', 'A4', '晚餐', '2026-05-01 18:00', 1);"
        "insert into c_bkkd (bkkd_bh, bkkd_ctbh, bkkd_ydbh) values ('K', 'A1', '1')");
    SchemaUpgrade(old.db).UpgradeDatabase();
    // 3 now stands for guests who have come, while 1 stays with those who haven't.
    EXPECT_EQ(old.db.Value("select string_agg(ydxx_zt::text, ' ' order by id) from c_ydxx"), "3 3 1 1");
}

TEST(SchemaUpgrade, AFailedStepLeavesNothingBehindAndIsTriedAgain)
{
    OldDatabase old(2);
    old.db.ExecuteScript("create table c_dyjxx (whatever integer)"); // the last thing that step 3 makes
    EXPECT_THROW(SchemaUpgrade(old.db).UpgradeDatabase(), DatabaseError);
    // The log names the step and PostgreSQL's own message.
    EXPECT_THAT(DebugLogEntries().last().toStdString(),
                testing::ContainsRegex("数据库升级第 3 步失败：.*\"c_dyjxx\" already exists"));
    // The step made its other changes before it failed. Neither the version nor the new column is
    // there, so the whole step was rolled back.
    EXPECT_EQ(old.db.Value("select max(dbver_bh) from c_dbver"), "2");
    EXPECT_EQ(old.db.Value("select count(*) from information_schema.columns where column_name = 'bkjz_gzbz'"), "0");

    old.db.ExecuteScript("drop table c_dyjxx");
    // With the obstacle gone, the same database goes on from version 2 to the newest.
    SchemaUpgrade(old.db).UpgradeDatabase();
    EXPECT_EQ(old.db.Value("select max(dbver_bh) from c_dbver"), QString::number(SchemaUpgrade::NewestVersion()));
}

// No other program helps then.
TEST(SchemaUpgrade, AFullDiskOrAnotherStationIsNamed)
{
    OldDatabase old(2);
    const auto station = old.Connect();
    // Each call starts a new upgrade, so the same database serves for both obstacles.
    const auto refusal = [&] { return RefusalOf([&] { SchemaUpgrade(old.db).UpgradeDatabase(); }); };
    {
        Transaction report(*station);
        // Even a plain select holds a lock on the table until its transaction ends, and altering
        // the table has to wait for it. The short lock_timeout turns the waiting into an error.
        // The block ends the transaction before the next obstacle is set up.
        report.Execute("select 1 from c_bkjz");
        old.db.ExecuteScript("set lock_timeout = '100ms'");
        EXPECT_EQ(refusal(), "数据库没有升级成功。<br>其他站点正在处理这些数据，请稍后重试！");
    }
    // Every command that defines something now fails with the error code of a full disk, without
    // filling one.
    old.db.ExecuteScript("create function Full() returns event_trigger language plpgsql as $$ begin "
                         "raise 'No space left on device' using errcode = 'disk_full'; end $$;"
                         "create event trigger t_full on ddl_command_start execute function Full()");
    EXPECT_EQ(refusal(), "数据库没有升级成功。<br>数据库服务器的磁盘已满，数据没有保存。请清理磁盘后重试！");
    EXPECT_EQ(RefusalOf([&] { SchemaUpgrade(old.db).CreateStoredProcs(); }),
              "数据库服务器的磁盘已满，数据没有保存。请清理磁盘后重试！");
}

TEST(SchemaUpgrade, AnOlderProgramLeavesANewerDatabaseAlone)
{
    const TestDatabase database(TestDatabase::Empty);
    const auto db = database.Connect();
    // One version above what this program knows.
    db->Execute("insert into c_dbver values ($1)", SchemaUpgrade::NewestVersion() + 1);
    EXPECT_EQ(RefusalOf([&] { SchemaUpgrade(*db).UpgradeDatabase(); }),
              "数据库已由新版本的程序升级，请先更新这台电脑上的程序！");
}

TEST(SchemaUpgrade, TwoStationsTakeTurns)
{
    OldDatabase old(-1);
    const auto upgrade = [&] {
        // Each thread has its own connection, so the two meet in the database and not in a shared
        // object.
        const auto station = old.Connect();
        EXPECT_NO_THROW(SchemaUpgrade(*station).UpgradeDatabase());
        EXPECT_EQ(SchemaUpgrade(*station).CreateStoredProcs(), "");
    };
    std::thread first(upgrade), second(upgrade);
    first.join();
    second.join();
    // Had both stations run the step that adds the built-in area, there would be two.
    EXPECT_EQ(old.db.Value("select count(*) from c_ctqy"), "1");
}

TEST(SchemaUpgrade, IsDoneUntilSomethingIsMissing)
{
    // A function may be missing, or it may be there while the comment on SplitStaff tells of
    // another set of reports. Either must count as not done, and making the functions again must
    // cure both.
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
    // The temporary database lives until the end of the statement, long enough for the question.
    EXPECT_FALSE(SchemaUpgrade(OldDatabase(7).db).IsDone());
}

TEST(SchemaUpgrade, ReportsThatCanNotBeMadeAnewStayAsTheyWere)
{
    const TestDatabase database(TestDatabase::Empty);
    const auto db = database.Connect();
    // A view that depends on the function keeps PostgreSQL from dropping it.
    db->ExecuteScript("create view in_use as select * from c_p_waiter2('', '', '', '')");
    // The returned text names the function that couldn't be replaced. Its neighbour still answers
    // afterwards, so one failure doesn't take the other reports with it.
    EXPECT_TRUE(SchemaUpgrade(*db).CreateStoredProcs().contains("c_p_waiter2"));
    EXPECT_EQ(db->Value("select count(*) from c_p_waiter('', '', '', '')"), "0");
}

TEST(CreateDatabase, MakesItOnceAndClearsAwayABrokenAttempt)
{
    const TestDatabase neighbour(TestDatabase::Empty);
    ConnectionSettings settings = neighbour.settings;
    // PostgreSQL folds unquoted names to lower case, so the capital N tests that the name is
    // treated alike throughout; the query below looks for it in lower case.
    settings.Database = neighbour.settings.Database + "_New";
    const auto server = neighbour.Connect();
    // Stands for what an interrupted creation leaves behind.
    server->Execute("create database " + settings.Database + "_unfinished");

    EXPECT_TRUE(CreateDatabase(settings, false));
    // A changed name marks the database, so a second creation that replaced it would be noticed.
    MakeConnection(settings)->Execute("update c_czy set czy_mc = '老板'");
    EXPECT_FALSE(CreateDatabase(settings, true));
    EXPECT_EQ(MakeConnection(settings)->Value("select czy_mc from c_czy"), "老板");
    // One match is the database itself; the unfinished one must be gone.
    EXPECT_EQ(server->Value("select count(*) from pg_database where datname like $1",
                            LikeText(settings.Database.toLower()) + "%"),
              "1");
    // "force" ends connections that are still open, which would otherwise stop the drop.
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
    // Inner joins drop a row whose code has no partner, so a broken reference lowers the count.
    // The cases that expect 0 look for strays directly: units missing from the list, and stock
    // that differs from the sum of its documents. The left join keeps members whose level has no
    // discount plan. New demonstration rows need new counts here.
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

// The number of the payment tells which house sold a count card.
TEST(SchemaUpgrade, CountCardsAreAscribedToTheirHouses)
{
    // Builds a database at version 23, enters the houses, adds four count cards and returns the
    // house that the upgrade gives each one. Empty brackets mean the house itself.
    const auto cards = [](const char *houses) {
        OldDatabase old(23);
        old.db.ExecuteScript(houses);
        // A payment number of 16 digits holds the house after the day: 261228 01 0001 0001. One of
        // 14 digits has no house. The third card's payment is stored here, so the card is this
        // house's own; the fourth's isn't, and its member's number begins with 01.
        old.db.ExecuteScript(R"sql(
            insert into c_hyczjl (hycz_bh) values ('26122800010001');
            insert into c_hyjcjl (hyjcjl_hybh, hyjcjl_hyczbh) values
              ('0000000001', '2612280000010001'), ('0000000001', '2612280100010001'), ('0000000001', '26122800010001'),
              ('0100000001', '26122800010002'))sql");
        SchemaUpgrade(old.db).UpgradeDatabase();
        return old.db.Value("select string_agg('[' || hyjcjl_fdmc || ']', '' order by id) from c_hyjcjl");
    };
    EXPECT_EQ(cards("insert into c_fdxx values ('01', '东店')"), "[][东店][][东店]") << "the head office";
    // Seen from branch 01, house 00 is the head office, and cards of 01 are its own.
    EXPECT_EQ(cards("insert into c_bdxx values ('01', '东店')"), "[总店][][][]") << "a branch";
    // They joined before anybody noted their own number.
    EXPECT_EQ(cards("insert into c_bdxx values (''); insert into c_fdxx values ('00', '本店'), ('01', '东店')"),
              "[][东店][][东店]")
        << "a head office that had entered itself";
    // The branch has no number of its own here, so no card is ascribed to another house.
    EXPECT_EQ(cards("insert into c_bdxx values (''); insert into c_fdxx values ('01', '东店')"), "[][][][]")
        << "an old branch that has copied its head office's database";
}
