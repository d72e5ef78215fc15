#include "tests/support/broken_cable.h"
#include "tests/support/refusal.h"
#include "tests/support/test_database.h"

namespace {

class DatabaseTest : public testing::Test {
protected:
    const TestDatabase database{TestDatabase::Empty};
    const std::unique_ptr<Database> connection = database.Connect();
    Database &db = *connection;
};

} // namespace

TEST_F(DatabaseTest, ReadsColumnsAsWhatTheyHold)
{
    const QByteArray picture("\0\\'\xff\n", 5);
    const Row row = *db.First(
        "select 'Ab'::citext as Name, null::citext as nothing, null::integer as none, 7 as seven, "
        "12.50::numeric(18,4) as price, 3 > 2 as greater, 3 < 2 as less, 9000000000 as big, $1::bytea as picture",
        picture);
    EXPECT_EQ(row.Text("NAME"), "Ab");
    EXPECT_EQ(row.Text("nothing"), "");
    EXPECT_TRUE(row.IsNull("nothing"));
    EXPECT_EQ(row.Int("none"), 0);
    EXPECT_EQ(row.Amount("price"), Money("12.5"));
    EXPECT_EQ(row.Id("big"), 9000000000);
    EXPECT_EQ(row.Bytes("picture"), picture);
    EXPECT_TRUE(row.Flag("greater") && row.Flag("seven"));
    EXPECT_FALSE(row.Flag("less") || row.Flag("none"));
    EXPECT_FALSE(row.Has("other"));
    EXPECT_THROW(row.Text("other"), DatabaseError);
    EXPECT_THROW(row.Int("price"), std::logic_error); // or 12.50 would quietly become 0
}

TEST_F(DatabaseTest, TakesValuesAsTheyAre)
{
    const QStringList names{"o'Brien", "a,b", "{x}", "\"quoted\"", "back\\slash", "", "null", "宫保鸡丁"};
    for (const QString &name : names) db.Execute("insert into c_cpbm (cpbm_bh, cpbm_mc) values ($1, $1)", name);
    EXPECT_EQ(db.Execute("delete from c_cpbm where cpbm_mc = any($1::citext[])", names), names.size());
    EXPECT_EQ(db.Value("select count(*) from c_cpbm where cpbm_mc = 'VIP' or $1", true), "1");
}

TEST_F(DatabaseTest, TypedSearchTextsStandForThemselves)
{
    struct Case {
        const char *typed, *name;
        bool found;
    };
    for (const Case &c : {Case{"b%", "ab%c", true}, Case{"b%", "abc", false}, Case{"a_c", "xa_c", true},
                          Case{"a_c", "abc", false}, Case{"a\\", "a\\b", true}, Case{"VIP", "vip1", true}})
        EXPECT_EQ(db.Value("select $1::citext like $2", c.name, '%' + LikeText(c.typed) + '%'), c.found ? "t" : "f")
            << c.typed << " in " << c.name;
}

TEST_F(DatabaseTest, ATransactionIsAllOrNothing)
{
    const auto names = [&] {
        return db.Value("select string_agg(cpbm_bh, ' ' order by id) from c_cpbm where cpbm_xtnz = 0");
    };
    const auto add = [](Sql &sql, const char *code) {
        return sql.Execute("insert into c_cpbm (cpbm_bh) values ($1)", code);
    };
    {
        Transaction dropped(db);
        add(dropped, "1");
        EXPECT_THROW(Transaction{db}, std::logic_error); // they never nest
        EXPECT_TRUE(Transaction::IsOpen());
    }
    EXPECT_FALSE(Transaction::IsOpen());
    EXPECT_EQ(names(), "");
    {
        Transaction kept(db);
        add(kept, "2");
        kept.Commit();
        EXPECT_FALSE(Transaction::IsOpen());
    }
    {
        Transaction broken(db);
        add(broken, "3");
        try {
            add(broken, "2");
            ADD_FAILURE() << "the code is taken";
        } catch (const DatabaseError &error) {
            EXPECT_TRUE(error.IsDuplicate());
        }
        EXPECT_THROW(broken.Commit(), DatabaseError); // or a failure would pass for a success
    }
    EXPECT_EQ(names(), "2");
}

TEST_F(DatabaseTest, AFullDiskIsToldInOurWords)
{
    const auto save = [this] {
        db.Execute("do $$ begin raise 'could not extend file: No space left' using errcode = 'disk_full'; end $$");
    };
    EXPECT_EQ(RefusalOf(save), "数据库服务器的磁盘已满，数据没有保存。请清理磁盘后重试！");
}

TEST_F(DatabaseTest, NoRefusalShowsTheServersOwnWords)
{
    const QString otherVersion = "数据库已由新版本的程序升级，请先更新这台电脑上的程序！"; // it was left running
    for (const auto &[statement, told] : {
             std::pair<QString, QString>{"select czy_new from c_czy", otherVersion},
             {"select 1 from c_new", otherVersion},
             {"select NewFunction()", otherVersion},
             {"insert into c_dbver values (0) on conflict (dbver_rq) do nothing", otherVersion}, // a key has changed
             {"insert into c_dbver values ('today'::date)", otherVersion},
             {"insert into c_dbver select * from c_dbver", "已有相同的记录，数据没有保存。请刷新后重试！"},
             {"select 99999 * 99999", "数据库拒绝了这次操作（错误代码 22003），数据没有保存！"},
         })
        EXPECT_EQ(RefusalOf([&] { db.Query(statement); }), told);
    EXPECT_EQ(RefusalOf([&] { db.First("select * from c_czy")->Text("czy_new"); }), otherVersion);
}

// It goes into the log, and to the other houses of a chain.
TEST_F(DatabaseTest, AScriptsErrorTellsNoValues)
{
    db.ExecuteScript("create temp table card (number text primary key, tries integer check (tries > 0))");
    for (const char *tries : {"0", "1), ('A1B2C3', 2"}) {
        const QString refusal = RefusalOf(
            [&] { db.ExecuteScript(QString("insert into card values ('A1B2C3', %1)").arg(tries)); });
        EXPECT_TRUE(refusal.contains("card_") && !refusal.contains("A1B2C3")) << qPrintable(refusal);
    }
}

TEST_F(DatabaseTest, AChangeThatNobodyWaitsForTravelsWithTheNextStatement)
{
    const auto add = [](Transaction &change) { change.ExecuteLater("insert into c_cpbm (cpbm_bh) values ($1)", "1"); };
    const QString count = "select count(*) from c_cpbm where cpbm_xtnz = 0";
    const int before = Database::StatementCount();
    {
        Transaction kept(db);
        add(kept);
        EXPECT_EQ(kept.Value(count), "1");
        kept.Commit();
    }
    EXPECT_EQ(Database::StatementCount() - before, 2);
    {
        Transaction refused(db); // the code is taken
        refused.Execute("update c_cpbm set cpbm_mc = 'changed'");
        add(refused);
        EXPECT_THROW(refused.Commit(), DatabaseError);
    }
    EXPECT_EQ(db.Value("select count(*) from c_cpbm where cpbm_mc = 'changed'"), "0");
}

TEST_F(DatabaseTest, EachQuestionThatTravelsWithOthersHasItsOwnAnswer)
{
    const int before = Database::StatementCount();
    const LaterRows seven = db.QueryLater("select 7 as seven where $1", true),
                    none = db.QueryLater("select 1 where false");
    EXPECT_EQ(db.Value("select 1"), "1");
    EXPECT_EQ(seven->front().Int("seven"), 7);
    EXPECT_TRUE(none->empty());
    EXPECT_EQ(Database::StatementCount() - before, 1);

    const LaterRows outside = db.QueryLater("select 8 as eight"); // a transaction that begins meanwhile loses nothing
    Transaction change(db);
    const LaterRows within = change.QueryLater("select 9 as nine");
    EXPECT_EQ(within->front().Int("nine") + outside->front().Int("eight"), 17);
    const LaterRows refused = change.QueryLater("select 1 / 0");
    EXPECT_THROW(change.Execute("delete from c_cpbm"), DatabaseError);
    EXPECT_THROW(*refused, std::logic_error);
}

TEST_F(DatabaseTest, KnowsAfterABrokenCommitWhetherItWentThrough)
{
    for (const auto where : {BrokenCable::BeforeTheServer, BrokenCable::BeforeTheAnswer}) {
        const bool arrived = where == BrokenCable::BeforeTheAnswer;
        const BrokenCable cable(database.settings, "commit", where);
        const auto station = cable.Connect();
        int asked = 0;
        station->onLost = [&] { return ++asked, station->Reconnect(), true; };

        db.Execute("delete from c_cpbm");
        Transaction change(*station);
        change.Execute("insert into c_cpbm (cpbm_bh) values ('1')");
        if (arrived) EXPECT_NO_THROW(change.Commit());
        else EXPECT_THROW(change.Commit(), Error);
        EXPECT_EQ(asked, 1);
        EXPECT_EQ(db.Value("select count(*) from c_cpbm"), arrived ? "1" : "0");
    }
}

TEST_F(DatabaseTest, ReconnectingEndsTheOldSessionFirst)
{
    const BrokenCable cable(database.settings, "now", BrokenCable::BeforeTheServer);
    const auto station = cable.Connect();
    station->Query("select pg_advisory_lock(1)");
    EXPECT_THROW(station->Query("select now()"), DatabaseError);
    EXPECT_EQ(db.Value("select pg_try_advisory_lock(1)"), "f"); // the server still believes in the old session
    station->Reconnect();
    EXPECT_EQ(station->Value("select pg_try_advisory_lock(1)"), "t");
}

TEST_F(DatabaseTest, AsksAgainAfterALostConnectionButNeverChangesTwice)
{
    const auto station = database.Connect();
    int asked = 0;
    station->onLost = [&] { return ++asked, station->Reconnect(), true; };

    database.Cut(*station);
    EXPECT_EQ(station->Value("select 1"), "1");
    database.Cut(*station);
    EXPECT_EQ(station->Value("\nwith one as (select 1) select * from one"), "1");
    database.Cut(*station);
    Transaction(*station).Commit();
    EXPECT_EQ(asked, 3);
    database.Cut(*station);
    EXPECT_THROW(station->Execute("delete from c_cpbm"), DatabaseError);
    database.Cut(*station);
    EXPECT_THROW(station->Execute("with gone as (delete from c_cpbm returning 1) select * from gone"), DatabaseError);
    EXPECT_EQ(asked, 5);
    database.Cut(*station);
    Transaction change(*station);
    EXPECT_EQ(change.Execute("delete from c_cpbm where false"), 0); // nothing has been changed yet
    EXPECT_EQ(asked, 6);
    database.Cut(*station);
    EXPECT_THROW(change.Query("select 1"), DatabaseError); // the rest of the change would be gone
    EXPECT_EQ(asked, 6);
}

TEST_F(DatabaseTest, EqualStatementsSurviveWhatHappensBetweenThem)
{
    const QString brands = "select * from c_cpbm where cpbm_bh = $1", notYetSent = "select 5 as five";
    const auto station = database.Connect();
    station->onLost = [&] { return station->Reconnect(), true; };
    const auto columns = [&](Sql &sql) { return sql.First(brands, "1")->ColumnNames().size(); };
    int added = 0;
    const auto widen = [&] { db.ExecuteScript(QString("alter table c_cpbm add added%1 integer").arg(++added)); };
    db.Execute("insert into c_cpbm (cpbm_bh) values ('1')");
    const qsizetype before = columns(*station);

    widen();
    EXPECT_EQ(columns(*station), before + 1);
    widen();
    {
        Transaction change(*station);
        EXPECT_EQ(columns(change), before + 2); // its first trip is simply made again
        db.Query("select 1");
        change.Commit();
    }
    widen();
    {
        Transaction change(*station);
        change.Execute("update c_cpbm set cpbm_mc = 'lost' where cpbm_bh = '1'");
        EXPECT_EQ(RefusalOf([&] { columns(change); }), "数据库刚刚升级，数据没有保存，请重试！");
    }
    EXPECT_EQ(columns(*station), before + 3);

    database.Cut(*station);
    EXPECT_EQ(columns(*station), before + 3);

    EXPECT_THROW((station->QueryLater("select 1 / $1::integer", 0), station->Query(notYetSent)), DatabaseError);
    EXPECT_EQ(station->Value(notYetSent), "5");
    {
        Transaction change(*station);
        change.Execute("savepoint before");
        EXPECT_THROW(change.Execute("insert into c_cpbm (cpbm_bh) values ('1')"), DatabaseError);
        change.Execute("rollback to savepoint before");
        EXPECT_EQ(columns(change), before + 3);
        change.Commit();
    }
    EXPECT_EQ(station->Value("select cpbm_mc from c_cpbm where cpbm_bh = '1'"), "");
}

TEST_F(DatabaseTest, OnlyStatementsOfDailyWorkArePlannedOnce)
{
    const auto plansOf = [&](const QString &statement) {
        return db.Value("select sum(generic_plans) from pg_prepared_statements where statement = $1", statement)
            .toInt();
    };
    const QString daily = "select * from c_bkkd where bkkd_bh = $1",
                  ofPeriod = "select * from c_bkkd where bkkd_jdsj between $1 and $2";
    for (int day = 0; day < 10; ++day) {
        db.Query(daily, day);
        db.QueryPeriod(ofPeriod, day, day + 1);
    }
    EXPECT_GT(plansOf(daily), 0);
    EXPECT_EQ(plansOf(ofPeriod), 0);

    const QString held = "select count(*) from pg_prepared_statements";
    for (int number = 0; number < 1000; ++number) db.Value("select " + QString::number(number));
    EXPECT_LE(db.Value(held).toInt(), 400); // or each search would cost the server memory until the evening
    EXPECT_EQ(db.Query(daily, 1).size(), 0u);
}

// What the screens ask all the time must not read a whole table.
TEST_F(DatabaseTest, HotQuestionsUseAnIndex)
{
    struct Case {
        QString table, columns;
        QStringList questions; // what follows "where"
    };
    for (const Case &c : {
             Case{"c_bkkd",
                  "bkkd_bh, bkkd_ctbh, bkkd_zctmc, bkkd_zdbh, bkkd_jzdbh, bkkd_jdsj, bkkd_jzsj",
                  {"bkkd_bh = $1", "bkkd_ctbh = $1 and bkkd_sfzd = 1", "bkkd_zctmc = $1 and bkkd_sfzd = 1",
                   "bkkd_zdbh = $1", "bkkd_jzdbh = $1", "bkkd_bh >= $1 and bkkd_bh < '1001'",
                   "bkkd_jdsj between $1 and '1001'", "bkkd_jzsj between $1 and '1001'"}},
             Case{"c_bkkdmx", "bkkdmx_bh, bkkdmx_cpbh", {"bkkdmx_bh = $1", "bkkdmx_cpbh = $1"}},
             Case{"c_bkkdtc", "bkkdtc_bh, bkkdtc_mxid", {"bkkdtc_bh = $1", "bkkdtc_mxid = $1"}},
             Case{"c_bkjz",
                  "bkjz_bh, bkjz_hybh, bkjz_jzrq",
                  {"bkjz_hybh = $1", "bkjz_jzrq > $1 order by bkjz_jzrq desc, id desc limit 25"}},
             Case{"c_tempa", "djbh, cpbh, czy", {"cpbh = $1", "djbh = $1"}},
             Case{"c_tempb", "djbh, czy, ckckbh, wlbh", {"wlbh = $1 and ckckbh = $1", "djbh = $1"}},
             Case{"c_cdmx", "cdmx_cdbh, cdmx_cpbh", {"cdmx_cdbh = $1 and cdmx_cpbh = $1"}},
             Case{"c_hygl",
                  "m_bh, m_kh, m_mc, m_yddh, m_gddh",
                  {"m_kh = $1", "m_mc = $1", "m_yddh = $1 or m_gddh = $1"}},
             Case{"s_kc", "kc_ckbh, kc_spbh", {"kc_ckbh = $1 and kc_spbh = $1", "kc_spbh = $1"}},
             Case{"s_djmx",
                  "djmx_bh, djmx_spbh, djmx_ckbh, djmx_rq",
                  {"djmx_bh = $1", "djmx_spbh = $1 and djmx_ckbh = $1", "djmx_rq = $1"}},
             Case{"c_ydxx",
                  "ydxx_id, ydxx_ydsj, ydxx_zh",
                  {"ydxx_zt = 0 and ydxx_ydsj between $1 and '1001'", "ydxx_zh = $1"}},
             Case{"c_xpdl",
                  "xpdl_sxh, xpdl_tjsj",
                  {"xpdl_lx = 0 and xpdl_sxh >= $1 order by xpdl_sxh desc limit 1",
                   "xpdl_dyzt = 0 and xpdl_tjsj between $1 and '1001'"}},
             Case{"c_xtrz", "xtrz_rq", {"xtrz_rq between $1 and '1001'"}},
         }) {
        const QString numbers = QString("n, ").repeated(c.columns.count(',')) + "n";
        db.ExecuteScript(QString("insert into %1 (%2) select %3 from generate_series(1, 5000) n; analyze %1")
                             .arg(c.table, c.columns, numbers));
        for (const QString &question : c.questions) {
            QString plan;
            for (const Row &line : db.Query("explain select * from " + c.table + " where " + question, 1000))
                plan += line.Text("\"QUERY PLAN\"") + '\n';
            EXPECT_TRUE(plan.contains("Index") && !plan.contains("Seq Scan")) << question.toStdString() << '\n'
                                                                              << plan.toStdString();
        }
    }
}
