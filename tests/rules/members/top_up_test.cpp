#include "rules/members/top_up.h"

#include "tests/support/refusal.h"
#include "tests/support/test_database.h"

using TopUpTest = DataModuleTest;

TEST_F(TopUpTest, APresetGoesBeforeTheRatio)
{
    dm.db.ExecuteScript("truncate c_hycz, c_hyczqtsz; "
                        "insert into c_hycz (hycz_bh, hycz_czje, hycz_zsje) values ('b', 100, 20), ('a', 100, 99), ('c', 500, 0)");
    EXPECT_EQ(CreditForTopUp(dm.db, Money("50")), Money("50"));
    dm.db.Execute("insert into c_hyczqtsz default values");
    struct Case {
        const char *ratio, *paid, *credited;
    };
    for (const Case &c : {Case{"1.1", "100", "120"}, Case{"1.1", "500.00", "500"}, Case{"1.1", "99.99", "109.989"}, Case{"0", "200", "200"},
                          Case{"1.1", "-100", "-110"}, Case{"1.005", "10.01", "10.06"}, Case{"1.005", "10.03", "10.0802"}}) {
        dm.db.Execute("update c_hyczqtsz set qtsz_zdbl = $1", c.ratio);
        EXPECT_EQ(CreditForTopUp(dm.db, Money(c.paid)), Money(c.credited)) << c.paid;
    }
}

TEST_F(TopUpTest, MovementsCountInTheirOwnSeriesAndNeverOverdraw)
{
    dm.db.Execute("update c_hygl set m_knje = 30");
    dm.db.Execute("delete from c_hyczjl");
    const auto save = [&](const char *operatorCode, const char *branch, const char *credit, const char *member = "0000000001") {
        dm.login.OperatorCode = operatorCode;
        Transaction change(dm.db);
        const TopUp saved = SaveTopUp(change, {.hycz_hybh = member, .hycz_sjcrje = Money(credit)}, branch);
        change.Commit();
        return saved.hycz_bh.mid(6) + ' ' + saved.hycz_dqje.Shortest();
    };
    EXPECT_EQ(save("0100", "00", "120"), "0001000001 150");
    EXPECT_EQ(save("0001", "", "-50"), "00010001 100"); // its first ten characters are those of the number before
    EXPECT_EQ(save("0100", "00", "1"), "0001000002 101");
    EXPECT_EQ(RefusalOf([&] { save("0001", "", "-101.01"); }), "会员卡内余额不足！");
    EXPECT_EQ(RefusalOf([&] { save("0001", "", "5", "gone"); }), "该会员已经不存在，请重新查询！");
    EXPECT_EQ(Value("select count(*) from c_hyczjl"), "3");
}
