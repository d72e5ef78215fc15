/*
 * Checks what a bill costs once it is loaded: which tables are settled together, what minimum
 * charges and fees are added, and which of several prices and rates wins. Seat and Order write the
 * rows, and SQL updates give them the state a test needs; these must come before Load, which reads
 * them. Priced puts the lines into one text, each with name, rate and amount. Some tests commit
 * and then reopen the bill with ReopenSettlement, to see what the stored rows bring back at the
 * next Load.
 */
#include "rules/accounts/settlement_undo.h"
#include "rules/settlement/any_discount.h"
#include "tests/rules/settlement/settlement_test.h"

TEST_F(SettlementTest, AGroupIsSettledTogether)
{
    // For each of the 4 guests.
    dm.db.Execute("update c_ctlx set ctlx_zdxfje = 50, ctlx_zdxflx = 1 where ctlx_bh = '003'");
    Seat("1", "A1", "2");
    Seat("2", "B1", "2");
    Seat("3", "A2", "2");
    Seat("4", "A3");
    dm.db.Execute("update c_bkkd set bkkd_yjje = 10, bkkd_jdsj = '2026-01-01 1' || bkkd_bh || ':00'");
    Order("3", "米饭", "1");
    Order("2", "红烧肉", "2");
    Order("1", "啤酒", "3");
    Order("2", "啤酒", "1");
    Order("4", "啤酒", "9");

    // Whichever bill of the group is chosen, the same three are loaded, in the order of their
    // numbers and not of the orders. Bill 4 stands alone.
    for (const char *chosen : {"1", "2", "3"}) {
        const Settlement settlement = Load(chosen);
        EXPECT_EQ(settlement.TableNames(), "A1、牡丹、A2");
        // B1 has to reach 4 × 50 = 200 and has 116 + 8 = 124, so 76 is added. The fee is a tenth
        // of the 124, without the 76. Both lines come first, and neither counts in the quantity of
        // 7 below.
        EXPECT_EQ(Priced(settlement),
                  "最低消费差额 1 76, 服务费用 1 12.4, 啤酒 1 24, 红烧肉 1 116, 啤酒 1 8, 米饭 1 2");
        EXPECT_EQ(settlement.Sums().deposit, Money("30"));
        EXPECT_EQ(settlement.Guests(), 12);
        EXPECT_EQ(settlement.TotalQuantity(), Quantity("7"));
        // The earliest of the group; bills 2 and 3 began at 12:00 and 13:00.
        EXPECT_EQ(settlement.Arrival(), "2026-01-01 11:00");
    }
    dm.db.Execute("update c_cpxx set cpxx_sfcyzdxf = 1 where cpxx_mc = '啤酒'"); // doesn't count towards the minimum
    EXPECT_EQ(Load("2").Lines()[0].amount, Money("84"));
    EXPECT_EQ(Load("4").TableNames(), "A3");
    // A settled bill leaves the group and can't be loaded any more.
    dm.db.Execute("update c_bkkd set bkkd_sfzd = 0 where bkkd_bh = '1'");
    EXPECT_EQ(Load("2").TableNames(), "牡丹、A2");
    EXPECT_FALSE(SettlementLoader(dm).Load("1"));
}

// 120 were eaten in a room for at least 300, which also takes a fee of a tenth. What is typed for the room counts.
TEST_F(SettlementTest, WhatAnOperatorRaisesCountsAndWhatHeLowersDoesNot)
{
    Seat("1", "B1");
    Order("1", "红烧肉", "1", "120");
    Order("1", "米饭", "1", "0");
    struct Case {
        const char *food, *room, *rate, *lines;
    };
    // Minimum and fee ignore a lowered price: with 100 typed for the food, 300 - 120 = 180 is
    // still missing and the fee stays at 12. Raising counts: 180 for the room reaches 300, so no
    // difference is left and the fee is 30. A plan comes last and lowers the added lines as well:
    // 100 × 0.9 = 90.
    for (const Case &c : {
             Case{"120", "0", "1", "最低消费差额 1 180, 服务费用 1 12, 红烧肉 1 120, 米饭 1 0"},
             Case{"120", "80", "1", "最低消费差额 1 100, 服务费用 1 20, 红烧肉 1 120, 米饭 1 80"},
             Case{"120", "180", "1", "服务费用 1 30, 红烧肉 1 120, 米饭 1 180"},
             Case{"100", "0", "1", "最低消费差额 1 180, 服务费用 1 12, 红烧肉 1 100, 米饭 1 0"},
             Case{"100", "180", "1", "服务费用 1 30, 红烧肉 1 100, 米饭 1 180"},
             Case{"120", "80", "0.9", "最低消费差额 0.9 90, 服务费用 0.9 18, 红烧肉 0.9 108, 米饭 0.9 72"},
         }) {
        Settlement settlement = Load("1");
        settlement.ApplyDiscountPlan({"P", "P", Rate(c.rate), {}}, "");
        const auto type = [&](const char *dish, const char *price) {
            AnyDiscount discount(settlement.Lines(), {});
            std::ranges::find(discount.lines, QString(dish), &SettlementLine::name)->price = Money(price);
            ASSERT_FALSE(discount.Accept());
            settlement.Take(discount);
        };
        // The last price typed counts, not the highest: if 500 were remembered, no difference
        // would be left in the first case.
        type("米饭", "500"); // by mistake
        type("米饭", c.room);
        type("红烧肉", c.food);
        EXPECT_EQ(Priced(settlement), c.lines);
    }
}

TEST_F(SettlementTest, HoursCountWhole)
{
    dm.db.Execute("update c_fwffa set fwffa_jflx = '按消费小时', fwffa_jfje = 20");
    Seat("1", "B1");
    Order("1", "油焖大虾", "10");
    dm.db.Execute("update c_bkkd set bkkd_jdsj = '2026-01-01 21:30'");
    // From 21:30 to 0:29:59 is a second short of three hours, so two are charged at 20 each.
    const auto settlement = SettlementLoader(dm).Load("1", QDateTime({2026, 1, 2}, {0, 29, 59}));
    // The prawns reach the minimum, so no difference stands before the fee.
    EXPECT_EQ(settlement->Lines()[0].amount, Money("40"));
}

TEST_F(SettlementTest, TablesBringTheirPlans)
{
    Plan("TYPE", "0.9");
    Plan("PRESET", "0.5");
    Plan("OLD", "0.1");
    dm.db.Execute("update c_yhfa set yhfa_sfjy = 1 where yhfa_bh = 'OLD'");
    Rule("TYPE", 2, Dish("啤酒"), "0.8", "100");
    Rule("TYPE", 2, Dish("啤酒"), "0.7", "", Dish("米饭"));

    struct Case {
        const char *typePlan, *preset, *beerAtA1, *names;
    };
    // A plan promised to the table goes before the one of its type. Without a promise, or with a
    // code that doesn't exist, the type's plan applies. OLD is out of use: it still holds as a
    // promise, but gives nothing as the plan of a type, though its name is listed.
    for (const Case &c : {
             Case{"TYPE", "", "0.7", "TYPE"},
             Case{"TYPE", "*", "0.7", "TYPE"},
             Case{"TYPE", "PRESET", "0.5", "PRESET|TYPE"},
             Case{"TYPE", "OLD", "0.1", "OLD|TYPE"}, // it was promised while it was in use
             Case{"TYPE", "GONE", "0.7", "TYPE"},
             Case{"OLD", "*", "1", "OLD"},
             Case{"", "*", "1", ""},
         }) {
        dm.db.Execute("delete from c_bkkd");
        dm.db.Execute("delete from c_bkkdmx");
        dm.db.Execute("update c_ctlx set ctlx_yhfabh = $1", c.typePlan);
        Seat("1", "A1", "1");
        Seat("2", "A2", "1");
        dm.db.Execute("update c_bkkd set bkkd_yhfabh = $1 where bkkd_bh = '1'", c.preset);
        Order("1", "啤酒", "5");
        Order("1", "米饭", "1");
        Order("2", "啤酒", "20"); // worth more than 100, but without rice
        const Settlement settlement = Load("1");
        EXPECT_EQ(settlement.Lines()[0].rate, Rate(c.beerAtA1)) << c.typePlan << c.preset;
        // Rules are judged bill by bill: the rice on bill 1 doesn't give bill 2 the 0.7. The
        // promise for bill 1 doesn't reach it either.
        EXPECT_EQ(settlement.Lines()[2].rate, Rate(QString(c.typePlan) == "TYPE" ? "0.8" : "1"));
        EXPECT_EQ(settlement.PlanNames(), c.names);
    }
}

// Cards replace the menu's price and its special ones; what was agreed or typed holds. A reversal undoes what the card
// did.
TEST_F(SettlementTest, AMembersCardKeepsWhatWasAgreed)
{
    const QString menu = Value(
        "select ctlx_cdbh from c_ctxx join c_ctlx on ctlx_bh = ctxx_ctlxbh where ctxx_bh = 'A1'");
    dm.db.Execute("update c_cdmx set cdmx_cpbzdj = 38, cdmx_cphydj = 34 where cdmx_cdbh = $1", menu);
    dm.db.Execute(
        "insert into c_tjcp (tjcp_cdbh, tjcp_cpbh, tjcp_bzdj, tjcp_hydj) values ($1, $2, 20, 18), ($1, $3, 20, 0)",
        menu, Dish("啤酒"), Dish("红烧肉"));
    Seat("1", "A1");
    Order("1", "米饭", "1", "38");     // as on the menu
    Order("1", "啤酒", "1", "20");     // special, also for members
    Order("1", "红烧肉", "1", "20");   // special, the same for all
    Order("1", "宫保鸡丁", "1", "30"); // typed
    Order("1", "清蒸鲈鱼", "1", "38"); // the price of the day
    Order("1", "老鸭汤", "1", "38");   // agreed for a booking, when the menu said something else
    dm.db.ExecuteScript("update c_bkkdmx set bkkdmx_sfsjc = 1 where bkkdmx_cpmc = '清蒸鲈鱼';"
                        "update c_bkkdmx set bkkdmx_sfxy = 1 where bkkdmx_cpmc = '老鸭汤'");

    const QString ordered = "米饭 1 38, 啤酒 1 20, 红烧肉 1 20, 宫保鸡丁 1 30, 清蒸鲈鱼 1 38, 老鸭汤 1 38";
    Settlement settlement = Load("1");
    settlement.SelectMember(SettlementLoader(dm).Member("0000000003"));
    // Rice goes to the menu's 34 and beer to the special's 18. The pork stays at 20, since the 0
    // in its special means that it has no member price, not that it is free.
    EXPECT_EQ(Priced(settlement), "米饭 1 34, 啤酒 1 18, 红烧肉 1 20, 宫保鸡丁 1 30, 清蒸鲈鱼 1 38, 老鸭汤 1 38");
    settlement.SelectMember(SettlementLoader(dm).Member(SettlementMember::walkIn));
    EXPECT_EQ(Priced(settlement), ordered);
    settlement.SelectMember(SettlementLoader(dm).Member("0000000003"));
    PayCash(settlement, "178");
    ASSERT_EQ(Commit(settlement), "");

    Transaction change(dm.db);
    // The bill was stored with the card's prices, 178 in all. After reopening, Load must give the
    // prices from before the card.
    ReopenSettlement(change, settlement.number, Value("select id from c_bkjz").toLongLong());
    change.Commit();
    EXPECT_EQ(Priced(Load("1")), ordered);
}

// Another special costs as much, and has a price for members.
TEST_F(SettlementTest, ASpecialWithoutAMemberPriceGivesNone)
{
    dm.db.Execute("insert into c_tjcp (tjcp_cdbh, tjcp_cpbh, tjcp_bzdj, tjcp_hydj) "
                  "select ctlx_cdbh, $1, 20, 12 from c_ctxx join c_ctlx on ctlx_bh = ctxx_ctlxbh where ctxx_bh = 'A1'",
                  Dish("红烧肉"));
    Seat("1", "A1");
    Order("1", "红烧肉", "1", "20");
    for (const auto &[special, price] : {std::pair{"null", "12"}, {"99", "20"}}) { // an older line doesn't name its own
        // With null the special is found by its price of 20, which gives 12. With 99 the line
        // names another special, and the member price of this one must not be used.
        dm.db.Execute(QString("update c_bkkdmx set bkkdmx_tjid = %1").arg(special));
        Settlement settlement = Load("1");
        settlement.SelectMember(SettlementLoader(dm).Member("0000000003"));
        EXPECT_EQ(settlement.Lines()[0].price, Money(price));
    }
}

// 800 instead of 888. What comes by itself lowers only the rice.
TEST_F(SettlementTest, AnAgreedPriceIsLoweredOnlyBySomebodyAtTheTill)
{
    Plan("HALF", "0.5");
    Plan("TENTH", "0.9");
    dm.db.Execute("update c_hyjb set hyjb_yhfabh = 'HALF'");
    const auto load = [&](const char *ofType, const char *preset) {
        dm.db.Execute("update c_ctlx set ctlx_yhfabh = $1", ofType);
        dm.db.Execute("update c_bkkd set bkkd_yhfabh = $1", preset);
        return Load("1");
    };
    Seat("1", "A1");
    Order("1", "双人套餐", "1", "800");
    Order("1", "米饭", "10");
    dm.db.Execute("update c_bkkdmx set bkkdmx_sfxy = 1 where bkkdmx_cpmc = '双人套餐'");
    // The agreed 800 stays, whether a plan comes from the table type, the table or the member's
    // level, while the rice goes from 20 to 18 or 10.
    EXPECT_EQ(Priced(load("TENTH", "*")), "双人套餐 1 800, 米饭 0.9 18");
    EXPECT_EQ(Priced(load("", "HALF")), "双人套餐 1 800, 米饭 0.5 10");

    Settlement settlement = load("", "*");
    settlement.SelectMember(SettlementLoader(dm).Member("0000000003"));
    EXPECT_EQ(Priced(settlement), "双人套餐 1 800, 米饭 0.5 10");
    EXPECT_GT(settlement.Sums().points, Quantity("700")) << "its points come all the same";
    // A plan chosen at the till lowers the agreed price too, to 720. The rice keeps 0.5, which is
    // better than the plan's 0.9.
    settlement.ApplyDiscountPlan("TENTH");
    EXPECT_EQ(Priced(settlement), "双人套餐 0.9 720, 米饭 0.5 10");
    AnyDiscount discount(settlement.Lines(), {});
    discount.lines[0].isTicked = true;
    EXPECT_EQ(discount.SetRate(Rate("0.8")), "");
    // The rate of 0.8 replaces the 0.9, which gives 640 and not 576. The rice isn't ticked and
    // stays as it is.
    settlement.Take(discount);
    EXPECT_EQ(Priced(settlement), "双人套餐 0.8 640, 米饭 0.5 10");
}

// However often it is lowered, at the table or at the till.
TEST_F(SettlementTest, AnOperatorsLimitHoldsAgainstThePriceThatWasFirstSaved)
{
    Seat("1", "A1");
    Order("1", "红烧肉", "1", "100");
    // Lowers the dish and takes the bill through commit and reopening, so that the next call finds
    // the new price saved. A refusal returns before anything is written.
    const auto lower = [&](const char *price) {
        Settlement settlement = Load("1");
        AnyDiscount discount(settlement.Lines(), Rate("0.8"));
        discount.lines[0].price = Money(price);
        if (discount.Accept()) return false;
        settlement.Take(discount);
        PayCash(settlement, "100");
        EXPECT_EQ(Commit(settlement), "");
        Transaction change(dm.db);
        ReopenSettlement(change, settlement.number, Value("select id from c_bkjz").toLongLong());
        change.Commit();
        return true;
    };
    EXPECT_FALSE(lower("1"));
    EXPECT_TRUE(lower("90"));
    // The limit is 0.8 of the first 100. Measured from the 90 saved since, the lowest would be 72,
    // and 79 would pass.
    EXPECT_FALSE(lower("79"));
    EXPECT_TRUE(lower("80"));

    Plan("P", "0.9"); // promised to the guests before or after
    dm.db.Execute("update c_bkkd set bkkd_yhfabh = 'P'");
    // 80 × 0.9 = 72 is below that limit, so the plan gives nothing. With the limit saved in the
    // line at 0, it does.
    EXPECT_EQ(Load("1").Sums().due, Money("80"));
    dm.db.Execute("update c_bkkdmx set bkkdmx_dzxx = 0"); // by somebody who may give anything
    EXPECT_EQ(Load("1").Sums().due, Money("72"));
}

TEST_F(SettlementTest, LoadingTakesAHandfulOfStatements)
{
    Seat("1", "B1", "1");
    Seat("2", "B2", "1");
    for (int i = 0; i < 30; ++i) Order(i % 2 ? "1" : "2", "啤酒", "1");
    // There are 30 lines on two bills, and the number of statements must not grow with them.
    EXPECT_LE(Statements([&] { Load("1"); }), 7);
    Settlement settlement = Load("1");
    // The plans were loaded with the bill, so paying and applying one is done in memory.
    EXPECT_EQ(Statements([&] {
                  PayCash(settlement, "500");
                  settlement.ApplyDiscountPlan(settlement.Plans()[0].code);
              }),
              0);

    Plan("P", "0.9");
    Plan("Q", "0.8");
    dm.db.Execute("update c_bkkd set bkkd_yhfabh = case bkkd_bh when '1' then 'P' else 'Q' end");
    EXPECT_LE(Statements([&] { EXPECT_EQ(Load("1").PlanNames(), "P|Q"); }), 9) << "however many tables bring a plan";
}
