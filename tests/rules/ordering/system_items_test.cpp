/*
 * Checks against a database what SystemItems puts on a bill by itself: the automatic items of a
 * table type and the dishes of a booking when a table opens, and the share of guests who join
 * later. A test first arranges dishes, stock and rules, then opens a table and reads back bill
 * lines, set menu parts, goods used, stock, counted portions and kitchen tickets. The opening
 * helper keeps the latest bill in the fixture and the reading helpers query that bill, so they
 * have to come after it.
 */
#include "rules/ordering/system_items.h"

#include "rules/tables/operating_points.h"
#include "tests/support/test_database.h"

#include <future>

// Table types of the demonstration: B1 has tea (茶位) for each guest, A1 nothing.
class SystemItemsTest : public DataModuleTest {
protected:
    SystemItemsTest() { dm.login.KitchenTicketPrintMode = 1; }

    // Writes just the bill header, in the caller's transaction, so a test can open two bills
    // before anything is committed. The counter keeps the numbers apart: the first bill of a test
    // ends in 0001, the second in 0002.
    OpenBill Open(Sql &sql, const QString &table, int guests)
    {
        const OpenBill bill{.number = "KD2612260001000" + QString::number(++bills_),
                            .table = table,
                            .guests = guests,
                            .tableName = table};
        sql.Execute("insert into c_bkkd (bkkd_bh, bkkd_ctbh, bkkd_bkrs, bkkd_zctmc) values ($1, $2, $3, $4)",
                    bill.number, table, guests, table);
        return bill;
    }

    // Header and items share one transaction, which is committed even when items were refused. The
    // member bill is replaced here, so Lines, Parts and Used afterwards read the new bill and no
    // longer the one before.
    AddedItems OpenTable(const QString &table, int guests, const QString &booking = {})
    {
        Transaction change(dm.db);
        bill = Open(change, table, guests);
        const AddedItems added = items.AddAtOpening(change, bill, booking, now);
        change.Commit();
        return added;
    }

    // Kind 0 adds nothing, 1 adds the quantity once for the table, 2 multiplies it by the guests.
    // The kind belongs to table type 002 as a whole, so the last call decides it for the dishes of
    // earlier calls too.
    void Automatic(const char *dish, const char *quantity, int kind = 1) // for tables like A1
    {
        dm.db.Execute("update c_ctlx set ctlx_zdjdlx = $1 where ctlx_bh = '002'", kind);
        dm.db.Execute("insert into c_zdjd (zdjd_ctlxbh, zdjd_cpbh, zdjd_cpsl) select '002', cpxx_bh, $2 from c_cpxx "
                      "where cpxx_mc = $1",
                      dish, quantity);
    }

    // Every dish goes into the same booking Y1, whose row the first call creates and later calls
    // leave alone. The price of 1 differs from the menu prices, so a line charged at it by mistake
    // shows up in Lines.
    void Book(const char *dish, const char *quantity)
    {
        dm.db.Execute(
            "insert into c_ydxx (ydxx_id, ydxx_ctbh, ydxx_ydcpbh) values ('Y1', 'A1', 'G1') on conflict do nothing");
        dm.db.Execute(
            "insert into c_ydcp (ydcp_bh, ydcp_cpbh, ydcp_sl, ydcp_dj) select 'G1', cpxx_bh, $2, 1 from c_cpxx "
            "where cpxx_mc = $1",
            dish, quantity);
    }

    QString Lines() // "name quantity amount, …"
    {
        // Ordering by id gives the lines in the order they were written, trim_scale turns 2.000
        // into 2, and coalesce makes a bill without lines an empty string instead of null.
        return Value("select coalesce(string_agg(concat(bkkdmx_cpmc, ' ', trim_scale(bkkdmx_cpsl), ' ', "
                     "trim_scale(bkkdmx_cpzje)), ', ' order by id), '') from c_bkkdmx where bkkdmx_bh = $1",
                     bill.number);
    }
    QString Parts()
    {
        // The join drops parts whose line does not exist or is no set menu, so a part hung on the
        // wrong line is noticed as absent.
        return Value("select coalesce(string_agg(concat(bkkdtc_tccpmc, ' ', trim_scale(bkkdtc_tccpsl)), ', ' "
                     "order by c_bkkdtc.id), '') from c_bkkdtc join c_bkkdmx on c_bkkdmx.id = bkkdtc_mxid "
                     "and bkkdmx_sftc = 1 where bkkdtc_bh = $1",
                     bill.number);
    }
    QString Used()
    {
        // Sums over all lines of the bill, so goods used by two dishes appear once with their
        // total, in the order of their codes.
        return Value("select coalesce(string_agg(concat(name, ' ', quantity), ', ' order by code), '') "
                     "from (select bkkdwl_wlbh as code, bkkdwl_wlmc as name, trim_scale(sum(bkkdwl_wlsl)) as quantity "
                     "from c_bkkdwl where bkkdwl_bh = $1 group by 1, 2) used",
                     bill.number);
    }
    Quantity Stock(const char *goods)
    {
        return Quantity(Value("select kc_sl from s_kc join s_spxx on spxx_bh = kc_spbh where spxx_mc = $1", goods));
    }
    Quantity Left(const char *dish) { return Quantity(Value("select cpxx_gqsl from c_cpxx where cpxx_mc = $1", dish)); }

    const QDateTime now{QDate(2026, 12, 26), QTime(18, 30)}; // a Saturday
    SystemItems items{dm.login, dm.printer};
    OpenBill bill;

private:
    int bills_ = 0;
};

TEST_F(SystemItemsTest, AutomaticItemsComeForTheTableOrForEachGuest)
{
    struct Case {
        int kind, guests;
        const char *lines;
    };
    Automatic("米饭", "2");
    for (const Case &c : {Case{0, 6, ""}, Case{1, 1, "米饭 2 4"}, Case{1, 6, "米饭 2 4"}, Case{2, 1, "米饭 2 4"},
                          Case{2, 6, "米饭 12 24"}}) {
        // Changes the kind directly, because another call of Automatic would insert the dish a
        // second time. With 2 portions at 2 each, kind 2 and 6 guests give 2 × 6 = 12 portions for
        // 24.
        dm.db.Execute("update c_ctlx set ctlx_zdjdlx = $1 where ctlx_bh = '002'", c.kind);
        EXPECT_EQ(OpenTable("A1", c.guests).refusals, QStringList());
        EXPECT_EQ(Lines(), c.lines) << c.kind << " " << c.guests;
    }
    dm.db.Execute("delete from c_cdmx where cdmx_cpbh = '0601'");
    EXPECT_EQ(OpenTable("A1", 6).refusals, QStringList("自动添加的菜品[米饭]不在该餐台的菜单中，没有加入账单！"));
    EXPECT_EQ(Lines(), "");
}

TEST_F(SystemItemsTest, LinesTakeGoodsAndCountsAndTellTheKitchen)
{
    Automatic("双人套餐", "2");
    Automatic("啤酒", "3");
    // Turns on counting for the set menu, one of its parts and a plain dish. From 10 each, two set
    // menus leave 8, the rice in them (2 a set) leaves 10 - 4 = 6, and three beers leave 7.
    dm.db.Execute("update c_cpxx set cpxx_sfgq = 1, cpxx_gqsl = 10 where cpxx_mc in ('双人套餐', '米饭', '啤酒')");
    dm.db.Execute("update s_kc set kc_cbj = 3.3 where kc_spbh = '107'");

    const AddedItems added = OpenTable("A1", 1);

    EXPECT_EQ(added.refusals, QStringList());
    EXPECT_EQ(Lines(), "双人套餐 2 136, 啤酒 3 24");
    EXPECT_EQ(Parts(), "宫保鸡丁 2, 酸辣土豆丝 2, 番茄蛋汤 2, 米饭 4");
    EXPECT_EQ(Used(), "鸡胸肉 1, 土豆 1.6, 鸡蛋 0.4, 大米 0.8, 啤酒 3");
    EXPECT_EQ(Stock("啤酒"), Quantity("117"));
    EXPECT_EQ(Stock("土豆"), Quantity("38.4"));
    EXPECT_EQ(Left("双人套餐"), Quantity("8"));
    EXPECT_EQ(Left("米饭"), Quantity("6"));
    EXPECT_EQ(Left("啤酒"), Quantity("7"));
    EXPECT_EQ(Value("select concat(bkkdwl_dbh, ' ', bkkdwl_wlcbj) from c_bkkdwl where bkkdwl_wlbh = '107'"),
              "00010100010001 3.3000")
        << "made by the bar, at its cost in stock";

    ASSERT_EQ(added.tickets.size(), 1u);
    const QString ticket = Value("select xpdl_dynr from c_xpdl where id = $1 and xpdl_xpbt = '增菜' and xpdl_dyzt = 0",
                                 added.tickets.front());
    EXPECT_TRUE(ticket.contains("宫保鸡丁") && ticket.contains("啤酒") && !ticket.contains("双人套餐"))
        << "the kitchen cooks the parts";
    // Four parts and the beer make five; the set menu itself is not counted.
    EXPECT_TRUE(ticket.contains("共5项"));
}

TEST_F(SystemItemsTest, ABookingTakesNothingOffTheBill)
{
    Book("宫保鸡丁", "-3");
    Book("老鸭汤", "0");
    Book("啤酒", "1");
    // Read before the opening: a line of -3 portions would put chicken back into stock, and the
    // comparison at the end would reveal it.
    const Quantity chicken = Stock("鸡胸肉");
    EXPECT_EQ(OpenTable("A1", 4, "Y1").refusals, QStringList({"预订菜品[宫保鸡丁]的数量不大于0，没有加入账单！",
                                                              "预订菜品[老鸭汤]的数量不大于0，没有加入账单！"}));
    EXPECT_EQ(Lines(), "啤酒 1 8");
    EXPECT_EQ(Stock("鸡胸肉"), chicken);
}

TEST_F(SystemItemsTest, WhatWasAgreedForABookedDishHolds)
{
    for (const char *dish : {"宫保鸡丁", "红烧肉", "老鸭汤", "啤酒", "双人套餐"}) Book(dish, "1");
    // Only the first dish has an agreed price, 30. The soup is stopped itself, the set menu
    // through its rice, and the beer is taken off the menu, which gives three different refusals.
    dm.db.ExecuteScript("update c_ydcp set ydcp_sfxy = 1, ydcp_dj = 30, ydcp_bz = '不要 葱' where ydcp_cpbh = '0301';"
                        "update c_cpxx set cpxx_sfjy = 1 where cpxx_mc in ('老鸭汤', '米饭');"
                        "delete from c_cdmx using c_cpxx where cdmx_cpbh = cpxx_bh and cpxx_mc = '啤酒'");
    const AddedItems added = OpenTable("A1", 4, "Y1");
    EXPECT_EQ(added.refusals, QStringList({"菜品[老鸭汤]已经停止供应。不允许再进行消费！",
                                           "预订菜品[啤酒]已不在该餐台的菜单中，没有加入账单！",
                                           "套餐[双人套餐]中的菜品[米饭]已经停止供应。<br>不允许再进行消费！"}));
    // The second dish is charged 58 from the menu although its booking says 1, since the booked
    // price counts only where ydcp_sfxy is 1.
    EXPECT_EQ(Lines(), "宫保鸡丁 1 30, 红烧肉 1 58");
    EXPECT_EQ(Value("select string_agg(bkkdmx_cpmc, ' ') from c_bkkdmx where bkkdmx_sfxy = 1"), "宫保鸡丁");
    EXPECT_TRUE(Value("select xpdl_dynr from c_xpdl where id = $1", added.tickets.front()).contains("不要 葱"));
}

TEST_F(SystemItemsTest, BookedDishesAreCountedLikeAllOthers)
{
    Book("老鸭汤", "2");
    Book("宫保鸡丁", "1");
    Book("宫保鸡丁", "2");
    Book("啤酒", "1");
    dm.db.Execute("update s_kc set kc_cbj = 3.3 where kc_spbh = '107'");
    EXPECT_EQ(OpenTable("A1", 4, "Y1").refusals, QStringList());
    EXPECT_EQ(Lines(), "老鸭汤 2 136, 宫保鸡丁 1 38, 宫保鸡丁 2 76, 啤酒 1 8") << "at the menu's price";
    // Both chicken lines stay separate on the bill but draw on the same goods: 3 portions at 0.5
    // make 1.5, which leaves 18.5 of 20.
    EXPECT_EQ(Used(), "鸡胸肉 1.5, 啤酒 1");
    EXPECT_EQ(Stock("鸡胸肉"), Quantity("18.5"));
    EXPECT_EQ(Left("老鸭汤"), Quantity("3"));
    EXPECT_EQ(Value("select concat(bkkdwl_dbh, ' ', bkkdwl_wlcbj) from c_bkkdwl where bkkdwl_wlbh = '107'"),
              "00010100010001 3.3000")
        << "made by the bar, at its cost in stock";
    EXPECT_EQ(Value("select concat(bkkdmx_kssj, ' ', bkkdmx_sfzdjd, ' ', bkkdmx_czy, ' ', trim_scale(bkkdmx_cphcsl)) "
                    "from c_bkkdmx where bkkdmx_cpmc = '老鸭汤'"),
              "2026-12-26 18:30 1 admin 2");
}

TEST_F(SystemItemsTest, EqualSetMenusKeepTheirOwnParts)
{
    Book("双人套餐", "1");
    Book("双人套餐", "2");
    OpenTable("A1", 4, "Y1");
    // Groups the parts by the line they hang on. One set has 1 + 1 + 1 + 2 = 5 portions, so the
    // lines get 5 and 10; matching by dish instead would mix the two.
    EXPECT_EQ(Value("select string_agg(concat(trim_scale(bkkdmx_cpsl), ' ', parts), ', ' order by id) from c_bkkdmx "
                    "join (select bkkdtc_mxid, trim_scale(sum(bkkdtc_tccpsl)) as parts from c_bkkdtc "
                    "group by bkkdtc_mxid) p on bkkdtc_mxid = id"),
              "1 5, 2 10");
}

TEST_F(SystemItemsTest, RefusedItemsLeaveNothingBehind)
{
    Automatic("可乐", "9"); // 8 are there
    Automatic("双人套餐", "1");
    Automatic("春卷", "1");
    Automatic("菊花茶", "1");
    Book("可乐", "9");
    dm.db.Execute("update c_cpxx set cpxx_sflsgq = 1 where cpxx_mc = '米饭'"); // the last part of the set menu

    EXPECT_EQ(OpenTable("A1", 1, "Y1").refusals,
              QStringList({
                  "菜品[春卷]已经临时沽清。不允许再进行消费！",
                  "套餐[双人套餐]中的菜品[米饭]已经临时沽清。<br>不允许再进行消费！",
                  "菜品[可乐]包含的成份[可乐]的消费数量大于在仓库[默认仓库]中的库存，该菜品将不能消费！",
                  "菜品[可乐]包含的成份[可乐]的消费数量大于在仓库[默认仓库]中的库存，该菜品将不能消费！",
              }));
    EXPECT_EQ(Lines(), "菊花茶 1 28");
    // The three parts before the rice could have been served, yet neither they nor their goods may
    // remain once the rice is refused. The tea that did get onto the bill uses no goods.
    EXPECT_EQ(Parts() + Used(), "");
    EXPECT_EQ(Stock("鸡胸肉"), Quantity("20"));
    EXPECT_EQ(Stock("可乐"), Quantity("8"));
}

TEST_F(SystemItemsTest, WhatOneItemTakesIsGoneForTheNext)
{
    Automatic("可乐", "5");
    Automatic("老鸭汤", "3");
    Book("可乐", "5");
    Book("老鸭汤", "3");
    // Automatic items are served before booked ones. The first 5 colas leave 3 of 8 and the first
    // 3 soups leave 2 of 5, so the booked ones fail against the reduced numbers, as the [2] in the
    // message shows.
    EXPECT_EQ(OpenTable("A1", 1, "Y1").refusals,
              QStringList({"菜品[可乐]包含的成份[可乐]的消费数量大于在仓库[默认仓库]中的库存，该菜品将不能消费！",
                           "菜品[老鸭汤]的消费数量不能大于它的沽清数量[2]！"}));
    EXPECT_EQ(Lines(), "可乐 5 30, 老鸭汤 3 204");
    EXPECT_EQ(Stock("可乐"), Quantity("3"));
    EXPECT_EQ(Left("老鸭汤"), Quantity("2"));
}

TEST_F(SystemItemsTest, WithoutAWarehouseNoneOfTheAutomaticItemsComes)
{
    Automatic("菊花茶", "1");
    Automatic("可乐", "1");
    Book("宫保鸡丁", "1");
    dm.db.Execute("delete from c_cpfamx where cpfamx_cpxlbh = '08'");
    OperatingPoints(dm.db).Enter(dm.login, "");
    // The tea needs nothing from the deleted rows and still stays off the bill, because one
    // automatic item without a warehouse holds back all of them. The booked dish is not affected.
    EXPECT_EQ(OpenTable("A1", 1, "Y1").refusals,
              QStringList("菜品[可乐]的小类[酒水]在出品方案[默认出品方案]中没有设置出品仓库，不能进行消费！"));
    EXPECT_EQ(Lines(), "宫保鸡丁 1 38");
}

TEST_F(SystemItemsTest, AnErrorCostsTheItemsNotTheBill)
{
    Automatic("可乐", "1");
    // The last but one thing written.
    dm.db.Execute("alter table c_bkkdwl add constraint broken check (bkkdwl_wlbh <> '108')");
    // PostgreSQL rejects further statements in a transaction after an error until a rollback, at
    // least to a savepoint. The header can be committed here only if the items are undone on their
    // own, with the stock they had taken.
    EXPECT_EQ(OpenTable("A1", 1).refusals.size(), 1);
    EXPECT_EQ(Lines(), "");
    EXPECT_EQ(Stock("可乐"), Quantity("8"));
    EXPECT_EQ(Value("select count(*) from c_bkkd"), "1");
    EXPECT_EQ(Value("select count(*) from c_xpdl"), "0");
}

TEST_F(SystemItemsTest, ATableHasItsSpecialsOnceHoweverManyGuestsJoin)
{
    dm.db.Execute("update c_tjcp set tjcp_xq = '1234567', tjcp_cpbh = (select cpxx_bh from c_cpxx "
                  "where cpxx_mc = '茶位'), tjcp_bzdj = 1, tjcp_txgsl = 0, tjcp_zxgsl = 2");
    OpenTable("B1", 1);
    // AddForGuests wants the new total in the bill and the number of joiners beside it. Two
    // portions per table cost 1: one went at the opening, so of three joiners one pays 1 and two
    // pay the usual 3.
    bill.guests = 4;
    Transaction change(dm.db);
    EXPECT_EQ(items.AddForGuests(change, bill, 3, now).refusals, QStringList());
    change.Commit();
    EXPECT_EQ(Lines(), "茶位 1 1, 茶位 1 1, 茶位 2 6");
}

TEST_F(SystemItemsTest, GuestsWhoJoinGetTheirShare)
{
    // Exactly enough for what follows: 4 at the opening, 10 booked, 2 for the first joiners and 2
    // for the later ones. The last guest finds none left.
    dm.db.Execute("update c_cpxx set cpxx_sfgq = 1, cpxx_gqsl = 18 where cpxx_mc = '茶位'");
    Book("茶位", "10"); // for whomever
    OpenTable("B1", 4, "Y1");
    const auto join = [&](int guests) {
        Transaction change(dm.db);
        bill.guests += guests;
        const AddedItems added = items.AddForGuests(change, bill, guests, now);
        change.Commit();
        return added;
    };
    EXPECT_EQ(join(2).tickets.size(), 1u);
    EXPECT_EQ(join(-1).tickets.size(), 0u);
    // The guests go 4, 6, 5, 8. Nothing is taken back when one leaves, so only the 2 beyond the
    // six already charged are added; the 10 booked portions do not count as anyone's share.
    EXPECT_EQ(join(3).refusals, QStringList()) << "six are charged already";
    EXPECT_EQ(Lines(), "茶位 4 12, 茶位 10 30, 茶位 2 6, 茶位 2 6");
    EXPECT_EQ(join(1).refusals, QStringList("菜品[茶位]已经沽清。不允许再进行消费！"));

    Automatic("米饭", "1"); // once for the table: nothing more for new guests
    OpenTable("A1", 1);
    EXPECT_TRUE(join(2).tickets.empty());
}

TEST_F(SystemItemsTest, TwoStationsNeverSellTheLastPortionTwice)
{
    Automatic("老鸭汤", "3"); // 5 are left
    Automatic("可乐", "5");   // 8 are there
    Transaction first(dm.db);
    const OpenBill one = Open(first, "A1", 1), two = Open(first, "A2", 1);
    EXPECT_EQ(items.AddAtOpening(first, one, {}, now).refusals, QStringList());

    auto second = std::async(std::launch::async, [&] {
        // Needs a connection of its own, since the fixture's one is inside the first transaction,
        // whose changes are not yet committed.
        const auto station = database.Connect();
        Transaction change(*station);
        const AddedItems added = items.AddAtOpening(change, two, {}, now);
        change.Commit();
        return added.refusals;
    });
    EXPECT_EQ(second.wait_for(std::chrono::milliseconds(200)), std::future_status::timeout)
        << "it waits until the first has decided";
    // Has to come before second.get(): the thread waits for this transaction, so getting its
    // result first would block both for good.
    first.Commit();
    EXPECT_EQ(second.get(),
              QStringList({"菜品[老鸭汤]的消费数量不能大于它的沽清数量[2]！",
                           "菜品[可乐]包含的成份[可乐]的消费数量大于在仓库[默认仓库]中的库存，该菜品将不能消费！"}));
    EXPECT_EQ(Left("老鸭汤"), Quantity("2"));
    EXPECT_EQ(Stock("可乐"), Quantity("3"));
}

TEST_F(SystemItemsTest, MoreItemsNeedNoMoreStatements)
{
    Automatic("双人套餐", "1");
    Automatic("可乐", "1");
    const int few = Statements([&] { OpenTable("A1", 1); });
    dm.db.Execute("insert into c_zdjd (zdjd_ctlxbh, zdjd_cpbh, zdjd_cpsl) select '002', cpxx_bh, 0.1 from c_cpxx "
                  "where cpxx_sflsgq = 0 on conflict do nothing");
    EXPECT_LE(Statements([&] { OpenTable("A1", 1); }), few);
    // Proves that the items really were added; had they been refused, the low number of statements
    // would say nothing.
    EXPECT_EQ(Value("select count(*) > 30 from c_bkkdmx where bkkdmx_bh = $1", bill.number), "t");

    dm.db.Execute("update c_ctlx set ctlx_zdjdlx = 0");
    EXPECT_LE(Statements([&] { OpenTable("A1", 1); }), 3) << "most openings add nothing";
}
