/*
 * Runs the table, sales, staff and other reports over a fixed history of bills and compares chosen
 * columns with expected figures. The database tests hand the fixture's db and a period, march or
 * ever, to the reports, and Shown turns the rows into text, with a semicolon between rows and a
 * dash for a missing value. Rows changed by SQL stay changed for the checks further down in the
 * same test, so the order of statements matters.
 */
#include "core/made_row.h"
#include "rules/reports/marked_lines.h"
#include "rules/reports/period_reports.h"
#include "rules/reports/sales_reports.h"
#include "rules/reports/staff_reports.h"
#include "rules/reports/table_reports.h"
#include "tests/rules/reports/history_test.h"

using ReportsTest = HistoryTest;

// In March came the 68 that a member owed since February, and 20 on a bill that is still open.
TEST_F(ReportsTest, TotalsAndTrendCountEachSettlementOnceAndMoneyWhenItCame)
{
    db.Execute("insert into c_hyczjl (hycz_bh, hycz_rq, hycz_czje, hycz_fdmc) "
               "values ('2403010200001', '2024-03-01 09:00', 300, '东店')"); // came in at a branch
    const char *all = "xfzje sszje yhzje qkzje zkyhhj mdhj mlhj xscb kfpje ffdjqje hyczje zdsl bkrs ktzcs xzhysl";
    // sszje is the 200 paid on March's own bills plus the two other sums: 200 + 68 + 20 = 288.
    // yhzje is zkyhhj plus mdhj, 45.96 + 2, and hyczje reaches 500 only with the 300 inserted
    // above.
    EXPECT_EQ(Shown({BusinessTotals(db, march)}, all), "517.6 288 47.96 269.64 45.96 2 0 141.6 200 20 500 2 11 3 1");
    EXPECT_EQ(Shown({BusinessTotals(db, {"2024-03-01 12:00", "2024-03-01 11:00"})}, "xfzje hyczje zdsl xzhysl"),
              "- - 0 0");

    EXPECT_EQ(Shown(DailyTrend(db, march), "bkjz_ctmclb bkrs xfje ysje ssje yhje qkje"),
              "牡丹 5 299.6 269.64 0 29.96 269.64; A2、A3 6 218 200 200 18 0");
    // The 68 is due in February's row but received in March's, and February no longer shows it as
    // owed.
    EXPECT_EQ(
        Shown(MonthlyTrend(db, ever), "rq bkrs xfje ysje ssje yhje qkje"),
        "2024-04 0 2 2 2 0 0; 2024-03 11 517.6 469.64 288 47.96 269.64; 2024-02 2 68 68 0 0 0; 2023-03 2 38 38 38 0 0");
}

TEST_F(ReportsTest, ADayIsComparedWithTheSameDayEarlier)
{
    const char *all = "mc jr yc ycbz sy sybz sn snbz bn sntq";
    // Shares are jr in percent of the earlier amount: 169.6 / 68 gives 249.41 and 169.6 / 38 gives
    // 446.32. Where the earlier amount is 0, the share is 0 as well.
    EXPECT_EQ(
        Shown(DayAnalysis(db, {2024, 3, 31}, DayAnalysisBy::Category, ""), all),
        "套餐 68 68 100 0 0 0 0 68 0; 水产 58 58 100 0 0 0 0 58 0; 热菜 169.6 169.6 100 68 249.41 38 446.32 237.6 38; "
        "酒水 0 0 0 0 0 0 0 0 0");
    EXPECT_EQ(Shown(DayAnalysis(db, {2024, 3, 31}, DayAnalysisBy::Dish, "gbjd"), all),
              "宫保鸡丁 76 76 100 68 111.76 38 200 144 38");
    // February 2024 ends on the 29th, yet its 68 shows for 30 March as it does for the 31st. The
    // 38 of the year before doesn't, and bn leaves out what was sold a day later.
    EXPECT_EQ(Shown(DayAnalysis(db, {2024, 3, 30}, DayAnalysisBy::Category, "03"), all), "热菜 0 0 0 68 0 0 0 68 0");
}

TEST_F(ReportsTest, TheMonthHasAColumnPairForEachCategoryItKnows)
{
    const Rows days = MonthAnalysis(db, {"2024-02-01 00:00", march.to}, {{"03", "热菜"}, {"04", "水产"}});
    // The set menu has no column pair here, but its 68 is in yyehj: 169.6 + 58 + 68 = 295.6. dxcbz
    // sets both extra amounts against that: (10.44 + 165.6) / 295.6 = 59.55%.
    EXPECT_EQ(Shown(days, "rq yyehj yye03 bz03 yye04 bz04 fwfje zdxfbcje dxcbz"),
              "2024-03-31 295.6 169.6 57.37 58 19.62 10.44 165.6 59.55; 2024-02-29 68 68 100 - - 0 0 0");

    db.Execute("delete from c_bkkdmx");
    // The fee doesn't come from the dish lines, so the day keeps its row. With 0 to divide by,
    // dxcbz must be 0.
    EXPECT_EQ(Shown(MonthAnalysis(db, march, {}), "rq yyehj fwfje dxcbz"), "2024-03-31 0 10.44 0");
}

TEST_F(ReportsTest, TablesGoByWhenTheyWereOpened)
{
    EXPECT_EQ(Shown(TablesInUse(db, march, "散台", "大厅"), "bkkd_ctbh ctlx_mc ctqy_mc bkkd_bkrs xfje bkkd_yjje"),
              "A5 散台 大厅 1 - 0; A4 散台 大厅 3 24 20");
    EXPECT_EQ(Shown(TablesInUse(db, march, "包厢", ""), "bkkd_ctbh"), "");

    // A1 was opened twice, for 4 guests in all: 106 / 4 = 26.5 for each guest and 106 / 2 = 53 for
    // each opening. A6 has no guests, which must not end in a division by zero.
    EXPECT_EQ(Shown(TableTurnover(db, ever, "", ""), "ctxx_mc ktzcs bkzs xfze rjxf tjxf"),
              "A1 2 4 106 26.5 53; A2 1 4 76 19 76; A3 1 2 126 63 126; A6 1 0 2 0 2; 牡丹 1 5 93.6 18.72 93.6");
    EXPECT_EQ(Shown(TableTurnover(db, march, "包厢", "md"), "bkkd_ctbh"), "B1");

    // A6 was opened in March but settled in April, so its rice is listed here and is missing from
    // the March sales ranking below.
    EXPECT_EQ(
        Shown(ConsumptionLines(db, march, Guests::All, ""), "bkkd_zctmc bkkdmx_cpmc bkkdmx_cpsl je"),
        "A6 米饭 1 2; A4 麻婆豆腐 1 24; 牡丹 红烧肉 2 93.6; A3 双人套餐 1 68; A3 水煮鱼 1 58; A2 啤酒 2 0; A2 宫保鸡丁 3 114; "
        "A2 宫保鸡丁 -1 -38");
    EXPECT_EQ(Shown(ConsumptionLines(db, march, Guests::Present, ""), "bkkdmx_cpmc"), "麻婆豆腐");
    // To LIKE the first two are wildcards and the backslash is an escape, and a quote ends an SQL
    // string. Searched for as plain characters, they match nothing here.
    for (const char *sign : {"%", "_", "'", "\\"})
        EXPECT_EQ(Shown(ConsumptionLines(db, march, Guests::All, sign), "je"), "") << sign;

    // 37 is the mean of the four line prices 38, 38, 38 and 34, the return included, and not 182 /
    // 5 = 36.4.
    EXPECT_EQ(
        Shown(ConsumptionByCategory(db, ever, Guests::Gone, "热菜", ""), "cpdl_mc cpxl_mc bkkdmx_cpmc pjdj xfsl xfje"),
        "菜品 热菜 宫保鸡丁 37 5 182; 菜品 热菜 红烧肉 46.8 2 93.6");
}

TEST(StayOf, CountsFromTheMinuteOfArrival)
{
    for (const auto &[arrival, stay] : {std::pair{"2024-03-31 23:50", "0小时20分"},
                                        {"2024-03-31 22:10", "2小时"},
                                        {"2024-03-30 22:05", "26小时5分"},
                                        {"2024-04-01 00:12", "0小时"},
                                        {"", "0小时"}})
        EXPECT_EQ(StayOf(MakeRow({{"bkkd_jdsj", arrival}, {"now", "2024-04-01 00:10"}})), stay) << arrival;
}

TEST_F(ReportsTest, SalesGoByWhenTheyWereSettled)
{
    // The order follows the money, not the portions: one set menu for 68 stands above two beers,
    // which were given away and leave 0.
    EXPECT_EQ(
        Shown(SalesRanking(db, march, "", ""), "autoid xmmc dj xssl xsje yhje hhje"),
        "1 红烧肉 52 2 104 10.4 93.6; 2 宫保鸡丁 38 2 76 0 76; 3 双人套餐 68 1 68 0 68; 4 水煮鱼 58 1 58 0 58; 5 啤酒 8 2 16 16 0");
    EXPECT_EQ(Shown(SalesRanking(db, ever, "热菜", "宫保"), "autoid dj xssl"), "1 38 3; 2 34 2");

    EXPECT_EQ(Shown(CostOfSales(db, march, "", "热菜", ""), "bkkdmx_cpmc pjcb xssl xsje xscb xslr lrl"),
              "宫保鸡丁 15.2 2 76 30.4 45.6 60; 红烧肉 23.2 2 93.6 46.4 47.2 50.43");
    EXPECT_EQ(Shown(CostOfSales(db, march, "吧台", "", ""), "bkkdmx_cpmc"), "啤酒");

    // The set menu brings one more 宫保鸡丁, and potatoes, eggs and rice. What a recipe says later doesn't matter.
    db.Execute("update c_cpcf set cpcf_cfsl = 9");
    EXPECT_EQ(Shown(GoodsUsed(db, march, "", "", ""), "spxx_mc llsl tlsl xhsl"),
              "啤酒 2 0 2; 五花肉 2 0 2; 土豆 0.8 0 0.8; 大米 0.4 0 0.4; 鸡胸肉 2 0.5 1.5; 鸡蛋 0.2 0 0.2");
    EXPECT_EQ(Shown(GoodsUsed(db, march, "吧台", "酒水", "pj"), "cpbm_mc wlbh"), "吧台 107");
}

TEST_F(ReportsTest, ReturnsGiftsAndSpecialPrices)
{
    // The fish now has two specials. A join that matched both would count its one portion twice,
    // and the summary below would say 2.
    db.Execute(
        // A second one.
        "insert into c_tjcp (tjcp_cpbh, tjcp_bzdj, tjcp_xq) select tjcp_cpbh, tjcp_bzdj, '67' from c_tjcp");
    struct Case {
        MarkedLines lines;
        const char *summary, *detail;
    };
    for (const Case &c : {
             Case{MarkedLines::Returns, "餐厅部 热菜 宫保鸡丁 1", "A2 宫保鸡丁 38 1 38 点错了"},
             Case{MarkedLines::Gifts, "餐厅部 酒水 啤酒 2", "A2 啤酒 8 2 16 老顾客"},
             Case{MarkedLines::SpecialPrices, "餐厅部 水产 水煮鱼 1", "A3 水煮鱼 58 1 58 -"},
         }) {
        EXPECT_EQ(
            Shown(MarkedLinesSummary(db, march, c.lines, MarkedBy::Department, ""), "place cpxl_mc bkkdmx_cpmc sl"),
            c.summary);
        EXPECT_EQ(Shown(MarkedLinesDetail(db, march, c.lines, SearchIn::Settlement, "JZ"),
                        "bkkd_zctmc bkkdmx_cpmc bkkdmx_cpdj sl je bkkdmx_yy"),
                  c.detail);
    }
    EXPECT_EQ(Shown(MarkedLinesSummary(db, march, MarkedLines::Gifts, MarkedBy::Point, "0801"), "place"),
              "默认营业站点");
    db.Execute("update c_tjcp set tjcp_bzdj = tjcp_bzdj - 10"); // the fish was sold all the same
    const auto specials = [&] {
        return MarkedLinesSummary(db, march, MarkedLines::SpecialPrices, MarkedBy::Point, "");
    };
    EXPECT_EQ(Shown(specials(), "place"), "默认营业站点");
    // This changes the price on every line, so it no longer tells which one was a special. The
    // fish is still found because its line keeps the special's id in bkkdmx_tjid.
    db.Execute("update c_bkkdmx set bkkdmx_cpdj = 40"); // a cashier has lowered it once more
    EXPECT_EQ(Shown(specials(), "bkkdmx_cpmc"), "水煮鱼");
    db.Execute("update c_bkkdmx set bkkdmx_tjid = null");
    EXPECT_EQ(Shown(specials(), "place"), "") << "older lines don't name their special: only the price tells";
    // Searching by dish also looks at the reason for the return, here 点错了. The settlement number,
    // which contains JZ, is matched only by SearchIn::Settlement.
    for (const auto &[in, text] :
         {std::pair{SearchIn::Dish, "点错"}, {SearchIn::Point, "默认"}, {SearchIn::Department, "餐厅"}}) {
        EXPECT_EQ(MarkedLinesDetail(db, march, MarkedLines::Returns, in, text).size(), 1u) << text;
        EXPECT_EQ(MarkedLinesDetail(db, march, MarkedLines::Returns, in, "JZ").size(), 0u) << text;
    }
}

TEST_F(ReportsTest, WaitersAndTheirCommissions)
{
    EXPECT_EQ(Shown(WaiterPerformance(db, march, ""), "ygxx_mc cs je"), "王小梅 1 76; 李小强 2 202; 陈小静 1 269.64");
    EXPECT_EQ(Shown(WaiterPerformance(db, ever, "王小梅"), "ygxx_bh cs je"), "1001 3 182");
    EXPECT_EQ(Shown(SettlementsOfWaiter(db, ever, "1001"), "bkkd_zctmc bkjz_ysje"), "A2 76; A1 68; A1 38");

    // 王小梅 manages and serves A2, and ordered three portions of which one came back.
    const char *sums = "ygxx_mc zdje zdcs zdxj cpje cpcs cpxj ajetc acstc tczje";
    // On A2 李小强 gets 1.52, which is 2% of 76. 王小梅 has two roles there and gets it twice, 3.04,
    // plus 5 for the dish: 8.04 in tczje.
    EXPECT_EQ(
        Shown(Commissions(db, march, "甲", ""), sums),
        "王小梅 3.04 0 3.04 0 5 5 3.04 5 8.04; 李小强 4.04 0 4.04 0 0 0 4.04 0 4.04; 陈小静 1.87 0 1.87 0 0 0 1.87 0 1.87");
    // The same total is split in two ways: by bill and dish, 6 + 7.6, and by amount and count, 7.6
    // + 6. Both must give 13.6.
    EXPECT_EQ(Shown(Commissions(db, march, "乙", "王小梅"), sums), "王小梅 0 6 6 7.6 0 7.6 7.6 6 13.6");
    EXPECT_EQ(Shown(BillCommissions(db, march, "甲", "1002"), "bkkd_zctmc xfje tcje"), "A2 76 1.52; A3 126 2.52");
    EXPECT_EQ(Shown(DishCommissions(db, march, "乙", "1001"), "bkkdmx_cpsl xfje tcje"), "3 114 11.4; -1 -38 -3.8");
    db.Execute("update c_bkkdmx set bkkdmx_cphcsl = 0 where bkkdmx_jdr = '王小梅'"); // all three came back
    EXPECT_EQ(Shown(Commissions(db, march, "甲", "王小梅"), "zdje cpcs"), "3.04 0");
}

TEST_F(ReportsTest, AnEmployeeKeepsHisWorkUnderANewNameAndLeavesNoneToHisSuccessor)
{
    db.Execute("update c_ygxx set ygxx_mc = '王梅' where ygxx_bh = '1001'");
    EXPECT_EQ(Shown(Commissions(db, march, "乙", "王梅"), "zdcs cpje"), "6 7.6");
    EXPECT_EQ(Shown(WaiterPerformance(db, march, "王梅"), "cs je"), "1 76");

    db.Execute("delete from c_ygxx where ygxx_bh = '1001'");
    // The successor takes over both the number and the name, so a report that linked work by
    // either would credit the old bills to the wrong person. The old work stays in
    // WaiterPerformance without a name.
    db.Execute("insert into c_ygxx (ygxx_bh, ygxx_mc, ygxx_yglxbh) select '1001', '王小梅', min(yglx_bh) from c_yglx");
    EXPECT_EQ(Shown(Commissions(db, march, "乙", "王小梅"), "tczje"), "");
    EXPECT_EQ(Shown(WaiterPerformance(db, march, ""), "ygxx_mc cs"), "- 1; 李小强 2; 陈小静 1");
    EXPECT_EQ(Shown(BillCommissions(db, march, "乙", "1001"), "tcje"), "");
    EXPECT_EQ(Shown(DishCommissions(db, march, "乙", "1001"), "tcje"), "");
    EXPECT_EQ(Shown(SettlementsOfWaiter(db, march, "1001"), "bkkd_zctmc"), "");
}

TEST_F(ReportsTest, WhatWasDeletedSinceStillCounts)
{
    // An inner join to one of these tables would now lose lines. The sums must still reach 295.6 +
    // 68 + 38 + 2 = 403.6.
    db.ExecuteScript(
        "delete from c_cpxx; delete from c_cpxl; delete from c_ctxx; delete from c_ygxx; delete from c_yyzd");
    const auto sum = [](const Rows &rows, const char *column) {
        Money all;
        for (const Row &row : rows) all += row.Amount(column);
        return all.Shortest().toStdString();
    };
    const std::string sold = "403.6";
    EXPECT_EQ(sum(MonthAnalysis(db, ever, {}), "yyehj"), sold);
    EXPECT_EQ(sum(TableTurnover(db, ever, "", ""), "xfze"), sold);
    EXPECT_EQ(sum(ConsumptionLines(db, ever, Guests::Gone, ""), "je"), sold);
    EXPECT_EQ(sum(ConsumptionByCategory(db, ever, Guests::Gone, "", ""), "xfje"), sold);
    EXPECT_EQ(sum(SalesRanking(db, ever, "", ""), "hhje"), sold);
    EXPECT_EQ(sum(CostOfSales(db, ever, "", "", ""), "xsje"), sold);
    EXPECT_EQ(sum(DayAnalysis(db, {2024, 3, 31}, DayAnalysisBy::Dish, ""), "jr"), "295.6");
    EXPECT_EQ(Shown(MarkedLinesSummary(db, ever, MarkedLines::Returns, MarkedBy::Point, ""), "place bkkdmx_cpmc sl"),
              "- 宫保鸡丁 1");
    EXPECT_EQ(Shown(WaiterPerformance(db, march, ""), "ygxx_mc cs"), "- 4");
    EXPECT_EQ(Shown(Commissions(db, march, "甲", ""), "tczje"), "");
}
