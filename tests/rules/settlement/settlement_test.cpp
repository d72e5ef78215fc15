/*
 * Settles one bill against the real tables and follows each amount from the order to the stored
 * row. The settings and orders are written first, because loading works out minimum consumption,
 * service charge and plan from them. Then the bill is waived in part, paid and committed, and the
 * columns are compared with sums worked out by hand.
 */
#include "tests/rules/settlement/settlement_test.h"

// Every amount of one settlement, each with the rounding that belongs to it.
TEST_F(SettlementTest, EveryAmountIsExact)
{
    dm.db.Execute("update c_ctlx set ctlx_zdxfje = 150, ctlx_yhfabh = 'P88', ctlx_fwfabh = 'F' where ctlx_bh = '002'");
    dm.db.Execute(
        "insert into c_fwffa (fwffa_bh, fwffa_jflx, fwffa_jfje, fwffa_fdje) values ('F', '按消费金额', 0.1, 50)");
    Plan("P88", "0.88");
    // Rounds the amount due to whole yuan, which gives the 0.4792 further down.
    dm.printer.WriteFlag("five", "autoround", true);
    Seat("1", "A1");
    dm.db.Execute("update c_bkkd set bkkd_yjje = 50");
    Order("1", "宫保鸡丁", "3", "28");
    Order("1", "清蒸鲈鱼", "0.755", "68.50");
    Order("1", "啤酒", "1", "8", 2);
    Order("1", "宫保鸡丁", "-1", "28", 1);

    Settlement settlement = Load("1");
    // 84 + 51.7175 - 28; the gift adds nothing.
    EXPECT_EQ(settlement.Bills()[0].consumption, Money("107.7175"));
    // 42.2825 are missing from the minimum of 150, and the service charge is a tenth of the
    // consumption, 10.7718. Both are discounted like dishes.
    EXPECT_EQ(
        Priced(settlement),
        "最低消费差额 0.88 37.2086, 服务费用 0.88 9.4792, 宫保鸡丁 0.88 73.92, 清蒸鲈鱼 0.88 45.5114, 啤酒 0.88 0, "
        "宫保鸡丁 0.88 -24.64");
    settlement.Waive({Money("10"), "店庆"}, "0001");
    PayCash(settlement, "100");
    ASSERT_EQ(Commit(settlement), "");

    const auto row = dm.db.First("select * from c_bkjz");
    // The total of 168.7718 contains the gift at its price of 8. Discounts of 27.2926 leave
    // 141.4792, and deposit and waiver leave 81.4792, rounded to 81. The 100 in cash gives 19
    // back.
    for (const auto &[column, amount] :
         std::initializer_list<std::pair<const char *, const char *>>{{"bkjz_xfzje", "168.7718"},
                                                                      {"bkjz_zkyhje", "27.2926"},
                                                                      {"bkjz_cskcje", "0"},
                                                                      {"bkjz_yjje", "50"},
                                                                      {"bkjz_mdyhje", "10"},
                                                                      {"bkjz_mlyhje", "0.4792"},
                                                                      {"bkjz_yhzje", "37.7718"},
                                                                      {"bkjz_ysje", "81"},
                                                                      {"bkjz_ssje", "81"},
                                                                      {"bkjz_xjfk", "81"},
                                                                      {"bkjz_zlje", "19"},
                                                                      {"bkjz_fwfzje", "9.4792"},
                                                                      {"bkjz_zdxfbzje", "37.2086"}})
        EXPECT_EQ(row->Amount(column), Money(amount)) << column;
    // The bill keeps both extra amounts before the discount.
    EXPECT_EQ(Value("select concat(trim_scale(bkkd_fwf), ' ', trim_scale(bkkd_fwfdzl), ' ', trim_scale(bkkd_zdxfbzje)) "
                    "from c_bkkd"),
              "10.7718 0.88 42.2825");
    // 81 paid now and the deposit of 50.
    EXPECT_EQ(Value("select trim_scale(m_xfje) from c_hygl where m_bh = '000000'"), "131");
}
