#include "tests/support/test_database.h"

namespace {

class DatabaseFunctionsTest : public testing::Test {
protected:
    // The rows of a question as one text.
    QString Rows(const QString &columns, const QString &from)
    {
        return db.Value("select string_agg(concat_ws(' ', " + columns + "), '; ') from " + from);
    }

    const TestDatabase database{TestDatabase::Demonstration};
    const std::unique_ptr<Database> connection = database.Connect();
    Database &db = *connection;
};

} // namespace

TEST_F(DatabaseFunctionsTest, SplitStaff)
{
    struct Case {
        const char *list, *pieces;
    };
    for (const Case &c : {Case{"", ""}, Case{"0001", "[0001]"}, Case{"0001,0002, 0003", "[0001][0002][0003]"},
                          Case{"0001,,0002", "[0001][][0002]"}, Case{"0001, ", "[0001]"}})
        EXPECT_EQ(db.Value("select string_agg('[' || s || ']', '') from SplitStaff($1) s", c.list), c.pieces) << c.list;
}

TEST_F(DatabaseFunctionsTest, StaffReportsCountWhatIsSettled)
{
    db.ExecuteScript(R"sql(
        insert into c_bkkd (bkkd_bh, bkkd_zctmc, bkkd_fwy, bkkd_sfzd, bkkd_jzdbh, bkkd_jzsj) values
          ('KD1', 'A1', '1001,1002', 0, 'JZ1', '2025-03-14 12:00'),
          ('KD2', 'A2', '1001,1001', 0, 'JZ1', '2025-03-14 12:00'),
          ('KD3', 'A3', '1001', 1, '', ''),
          ('KD4', 'A4', '7777', 0, 'JZ2', '2025-03-15 12:00');
        insert into c_bkjz (bkjz_bh, bkjz_jzrq, bkjz_ysje)
        values ('JZ1', '2025-03-14 12:00', 100), ('JZ2', '2025-03-15 12:00', 50);
        insert into c_bkkdmx (bkkdmx_bh, bkkdmx_cpbh, bkkdmx_cpsl, bkkdmx_cphcsl, bkkdmx_cpdzdj, bkkdmx_zdjsbh,
            bkkdmx_zdlx, bkkdmx_zdjssj) values
          ('KD1', '0201', 2, 2, 16, '1001,1002', '点钟', '2025-03-14 11:00'),
          ('KD1', '0202', 1, 1, 18, '1001', '点钟', '2025-03-14 11:00'),
          ('KD3', '0201', 1, 1, 16, '1001', '点钟', '2025-03-14 11:00');
        insert into c_ygtc (ygtc_famc, ygtc_yglxbh, ygtc_tcfs, ygtc_tcjebl, ygtc_cpbh, ygtc_szfs)
          select '提成', yglx_bh, way, amount, dish, '点钟' from c_yglx, (values (0, 0.1, '0201'), (1, 5,
              '0202')) rule (way, amount, dish);
    )sql");
    const QString days = "'2025-03-14', '2025-03-15 23:59', ";
    // Each waiter once with each table that he served; who has left the house keeps a row without a name.
    EXPECT_EQ(
        Rows("bkjz_bh, bkkd_zctmc, ygxx_bh", "(select * from c_p_waiter(" + days + "'', '') order by 1, 2, 4) served"),
        "JZ1 A1 1001; JZ1 A1 1002; JZ1 A2 1001; JZ2 A4 ");
    EXPECT_EQ(Rows("bkjz_bh, ygxx_bh", "c_p_waiter(" + days + "'李小强', '')"), "JZ1 1002");
    EXPECT_EQ(Rows("sbh", "c_p_waiter2(" + days + "'', '')"), "1001; 1002; 1001; 1001; 7777");
    EXPECT_EQ(Rows("sbh, cpxx_bh, round(cpjetc, 2), round(cpcstc, 2)", "c_p_techer(" + days + "'提成', '')"),
              "1001 0201 3.20 0.00; 1002 0201 3.20 0.00; 1001 0202 0.00 5.00");
}

TEST_F(DatabaseFunctionsTest, ChangesOfMembersWaitForTheHeadOffice)
{
    db.Execute("update c_hygl set m_knje = m_knje - 30 where m_kh in ('800001', '000000')");
    db.Execute("update c_hygl set m_knje = m_knje + 10, m_zt = 3, m_jf = 0 where m_kh = '800001'");
    db.Execute("update c_hygl set m_mc = '王先生' where m_kh = '800002'");
    Transaction told(db);
    told.Query("select set_config('cy.told', 'yes', true)");
    told.Execute("update c_hygl set m_knje = 0 where m_kh = '800001'");
    told.Commit();
    EXPECT_EQ(Rows("hybd_hybh, round(hybd_knje), hybd_zt", "c_hybd"), "0000000001 -20 3; 0000000002 0");
}

TEST_F(DatabaseFunctionsTest, CountCardsOfAnOlderBranchAreItsOwn)
{
    db.Execute("insert into c_fdxx values ('01', '东店')");
    const auto hear = [this](const QString &cards) {
        EXPECT_EQ(db.Value("select HearFromBranch(gen_random_uuid(), $1, '[]')", "{\"c_hyjcjl\": " + cards + '}'), "");
    };
    hear(R"([{"hyjcjl_hybh": "0000000001", "hyjcjl_hyczbh": "2612280100010001"},
             {"hyjcjl_hybh": "0100000001", "hyjcjl_hyczbh": "26122800010001"},
             {"hyjcjl_hybh": "0000000001", "hyjcjl_hyczbh": "26122800010001"}])");
    hear(R"([{"hyjcjl_hybh": "0000000001", "hyjcjl_hyczbh": "2612280100010002", "hyjcjl_fdmc": "西店"}])");
    hear("[]");
    EXPECT_EQ(Rows("hyjcjl_fdmc", "(select * from c_hyjcjl order by id) cards"), "东店; 东店; 分店; 西店");
}

// The test can't wait for the night: the house moves to where it is.
TEST_F(DatabaseFunctionsTest, ACardsLastDayEndsWithTheEvening)
{
    const int hour = db.Value("select extract(hour from now() at time zone 'UTC')::integer").toInt();
    struct Case {
        int localHour;
        const char *states;
    };
    for (const Case &c : {Case{3, "0 0 2"}, Case{4, "0 2 2"}, Case{12, "0 2 2"}}) {
        const int ahead = (c.localHour - hour + 36) % 24 - 12;
        db.Execute(QString("set time zone interval '%1 hours'").arg(ahead));
        EXPECT_EQ(
            db.Value("select string_agg(StateToday(0, (current_date - day)::text::citext)::text, ' ' order by day) "
                     "from generate_series(0, 2) day"),
            c.states)
            << c.localHour;
    }
}

TEST_F(DatabaseFunctionsTest, OnlyNamedStationsAreLoggedOffFromOutside)
{
    db.Query("select p_LineData('小张', '餐饮前台', '10.0.0.1', '0002')");
    EXPECT_EQ(db.Value("select outdata from c_p_poslogout('')"), "0");
    db.Execute("update c_online set pos_id = ' POS1'");
    EXPECT_EQ(db.Value("select outdata from c_p_poslogout('pos1')"), "1");
    EXPECT_EQ(db.Value("select linedata from c_p_isonLine('', '餐饮前台', '', '0002')"), "0");
}
