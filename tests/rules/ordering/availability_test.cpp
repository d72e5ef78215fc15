/*
 * Tests whether a dish can still be sold, and at what price, against a seeded PostgreSQL database.
 * Each question opens a transaction, loads a DishSupply, puts an Availability on top of it and
 * commits. The answers depend on tables that the stations share: counts of dishes, stock of goods,
 * saved lines and reservations for orders not yet sent. The tests change these with plain SQL or
 * through StockReservations, then compare the results word for word. The last test runs two
 * connections at once, to show that checking and reserving form one step.
 */
#include "rules/ordering/availability.h"

#include "rules/ordering/order_on_screen.h"
#include "rules/ordering/stock_reservations.h"
#include "tests/support/test_database.h"

#include <future>

class AvailabilityTest : public DataModuleTest {
protected:
    // After KD a bill number holds its day: 261226 is 26 December 2026. Daily limits tell the
    // day's bills by it, so the number and the day passed to a question must agree.
    const QString menu = "00000000000001", bill = "KD26122600010001", otherBill = "KD26122600010002";
    const QDate friday{2026, 12, 25}, saturday{2026, 12, 26};

    QString Code(const char *dish) { return Value("select cpxx_bh from c_cpxx where cpxx_mc = $1", dish); }

    // Asks in a transaction of its own.
    template <class Question> auto Ask(const char *dish, Question question, const PendingOrder *order = nullptr,
                                       const QDate &day = {2026, 12, 26})
    {
        Transaction change(dm.db);
        DishSupply supply(change, dm.login, menu, {Code(dish)}, order, day);
        // The Availability is a temporary that ends with this statement, so a question has to
        // return a value of its own and nothing that points into it.
        const auto answer = question(Availability(supply), supply);
        change.Commit();
        return answer;
    }

    QStringList Check(const char *dish, const char *quantity, const QDate &day = {2026, 12, 26})
    {
        const QString code = Code(dish);
        return Ask(
            dish,
            [&](const Availability &available, const DishSupply &) {
                return available.CheckDishAvailable({code, Quantity(quantity)});
            },
            nullptr, day);
    }

    // Holds portions without asking Availability first. It commits at once, so that later
    // questions see them from their own transactions. A negative quantity stands for a return that
    // isn't saved.
    void Reserve(const QString &forBill, const char *dish, const char *quantity, const QString &by = "admin")
    {
        LoginState login = dm.login;
        login.OperatorName = by;
        Transaction change(dm.db);
        StockReservations(change, login).Reserve(forBill, {{Code(dish), Quantity(quantity)}});
        change.Commit();
    }
};

// The cases share one database and build on each other, so their order matters: rice marked as
// sold out by one case stays so for the later ones. While the set menu has no count of its own, it
// passes in spite of the rice. With a count of 200, asking for 201 brings the set menu's refusal
// alone. For 126, the chicken is named and the rice isn't, as the first part refused ends that
// round, but the goods are still checked: 126 portions at 0.2 egg need 25.2.
TEST_F(AvailabilityTest, DishesThatTheSystemAdds)
{
    struct Case {
        const char *prepare, *dish, *quantity;
        QStringList refusals;
    };
    // A select without columns is valid in PostgreSQL and changes nothing.
    const char *nothing = "select";
    for (const Case &c : {
             Case{nothing, "宫保鸡丁", "100", {}}, // its goods may run out
             Case{nothing, "春卷", "1", {"菜品[春卷]已经临时沽清。不允许再进行消费！"}},
             Case{nothing, "老鸭汤", "5", {}},
             Case{nothing, "老鸭汤", "5.5", {"菜品[老鸭汤]的消费数量不能大于它的沽清数量[5]！"}},
             Case{"update c_cpxx set cpxx_gqsl = 0 where cpxx_mc = '老鸭汤'",
                  "老鸭汤",
                  "0.5",
                  {"菜品[老鸭汤]已经沽清。不允许再进行消费！"}},
             Case{nothing, "可乐", "8", {}},
             Case{nothing,
                  "可乐",
                  "8.1",
                  {"菜品[可乐]包含的成份[可乐]的消费数量大于在仓库[默认仓库]中的库存，该菜品将不能消费！"}},
             // Parts are only tested one by one when the set menu itself is sold against a count; their goods always
             // are.
             Case{"update c_cpxx set cpxx_sflsgq = 1 where cpxx_mc = '米饭'", "双人套餐", "1", {}},
             Case{"update s_spxx set spxx_fkcck = 1 where spxx_mc = '鸡蛋'",
                  "双人套餐",
                  "126",
                  {"菜品[番茄蛋汤]包含的成份[鸡蛋]的消费数量大于在仓库[默认仓库]中的库存，该菜品将不能消费！"}},
             Case{"update c_cpxx set cpxx_sfgq = 1, cpxx_gqsl = 200 where cpxx_mc = '双人套餐'",
                  "双人套餐",
                  "201",
                  {"套餐[双人套餐]的消费数量不能大于它的沽清数量[200]！"}},
             Case{nothing, "双人套餐", "1", {"菜品[米饭]已经临时沽清。不允许再进行消费！"}},
             Case{"update c_cpxx set cpxx_sflsgq = 1 where cpxx_mc = '宫保鸡丁'",
                  "双人套餐",
                  "126",
                  {"菜品[宫保鸡丁]已经临时沽清。不允许再进行消费！",
                   "菜品[番茄蛋汤]包含的成份[鸡蛋]的消费数量大于在仓库[默认仓库]中的库存，该菜品将不能消费！"}},
             // Only the dish's own warehouse counts.
             Case{"insert into s_ckxx (ckxx_bh, ckxx_mc) values ('2', '酒窖')", "可乐", "1", {}},
             Case{"insert into s_kc (kc_ckbh, kc_spbh, kc_sl) values ('2', '108', 50)",
                  "可乐",
                  "8.1",
                  {"菜品[可乐]包含的成份[可乐]的消费数量大于在仓库[默认仓库]中的库存，该菜品将不能消费！"}},
             Case{nothing, "可乐", "8", {}},
             Case{"delete from s_kc where kc_spbh = '108' and kc_ckbh <> '2'",
                  "可乐",
                  "1",
                  {"菜品[可乐]包含的成份[可乐]在仓库[默认仓库]中不存在，该菜品将不能消费！"}},
         }) {
        dm.db.Execute(c.prepare);
        EXPECT_EQ(Check(c.dish, c.quantity), c.refusals) << c.dish << " " << c.quantity;
    }
    // The last case deleted the row of the dish's own warehouse, so the one left is that of
    // warehouse 2; a second would mean that a check had written stock.
    EXPECT_EQ(Value("select count(*) from s_kc where kc_spbh = '108'"), "1")
        << "a check makes no stock of controlled goods";
}

// Sell splits a quantity by price: as many portions as the special still allows at 58, the rest at
// the usual 78. The seeded special allows two a table and ten a day, so 3 on a Friday become 2×58
// and 1×78.
TEST_F(AvailabilityTest, ASpecialPriceHoldsOnItsDaysAndPeriodAsFarAsItsLimitsReach)
{
    const auto sold = [&](const char *quantity, const QDate &day) {
        return Ask(
            "水煮鱼",
            [&](const Availability &, DishSupply &supply) {
                QStringList sales;
                for (const Sale &sale : supply.Sell({Code("水煮鱼"), Quantity(quantity)}))
                    sales << sale.quantity.Shortest() + "×" + sale.price.price.Shortest();
                return sales.join(' ');
            },
            nullptr, day);
    };
    EXPECT_EQ(sold("2", friday), "2×58");
    EXPECT_EQ(sold("3", friday), "2×58 1×78") << "two a table";
    EXPECT_EQ(sold("2", saturday), "2×78") << "Monday to Friday";
    // tjcp_xq lists weekdays as digits, from 1 for Monday to 7 for Sunday. A table limit of 0
    // means none, so of 11 portions the daily limit alone lets 10 through at 58.
    dm.db.Execute("update c_tjcp set tjcp_xq = '7', tjcp_zxgsl = 0"); // Sunday
    EXPECT_EQ(sold("11", saturday.addDays(1)), "10×58 1×78") << "ten a day";
    dm.db.Execute("update c_tjcp set tjcp_xq = '5', tjcp_sdbh = 'lunch'");
    EXPECT_EQ(sold("1", friday), "1×78");
    dm.login.DiningSlotCode = "lunch";
    EXPECT_EQ(sold("1", friday), "1×58");
}

// No order is passed to the check, so the operator's own reservation counts too. Of 10 portions 6
// + 3 are held: 1 more just fits, 2 would make 11. Were the return of 3 set against them, only 6
// would be held and the 2 would pass.
TEST_F(AvailabilityTest, OrdersOnOtherScreensCount)
{
    dm.db.Execute("update c_cpxx set cpxx_gqsl = 10 where cpxx_mc = '老鸭汤'");
    Reserve(otherBill, "老鸭汤", "6", "小张");
    Reserve(bill, "老鸭汤", "3");
    EXPECT_EQ(Check("老鸭汤", "1"), QStringList());
    Reserve("KD26122600010003", "老鸭汤", "-3"); // a return that isn't saved yet may be taken back
    EXPECT_EQ(Check("老鸭汤", "2"),
              QStringList("菜品[老鸭汤]的消费数量不能大于它的沽清数量[10]！<br>其它未送的点菜单上已有9份。"));

    Reserve(otherBill, "可乐", "5", "小张"); // 8 are there
    EXPECT_EQ(Check("可乐", "3"), QStringList());
    EXPECT_EQ(Check("可乐", "4").size(), 1);
    Reserve(bill, "可乐", "-2"); // likewise
    EXPECT_EQ(Check("可乐", "4").size(), 1);
}

TEST_F(AvailabilityTest, LimitsCountWhatTheOrderHasAndWhatTheDayHad)
{
    const QString fish = Code("水煮鱼");
    // Another menu has a special at the same price; 2 of the lines are from before lines knew their special.
    const qint64 special = Value("update c_tjcp set tjcp_xq = '6', tjcp_zxgsl = 5 returning id").toLongLong();
    const QString roomSpecial = Value("insert into c_tjcp (tjcp_cdbh, tjcp_cpbh, tjcp_bzdj, tjcp_txgsl, tjcp_xq) "
                                      "values ('rooms', $1, 58, 3, '6') returning id",
                                      fish);
    // These rows are told apart by why they count. The 50 are this bill's own, which the order on
    // the screen stands for. The 100 are from the day before, by their bill number. The 20 had the
    // usual price, the first 9 belong to the other menu's special, and the last 9 cost 58 without
    // being a special. That leaves 1 + 2.
    dm.db.Execute(
        "insert into c_bkkdmx (bkkdmx_bh, bkkdmx_cpbh, bkkdmx_cpsl, bkkdmx_cpdj, bkkdmx_tjdj, bkkdmx_tjid) "
        "values ($1, $4, 50, 58, 58, $5), ($2, $4, 1, 58, 58, $5), ($2, $4, 2, 58, 58, null), "
        "($3, $4, 100, 58, 58, $5), ($2, $4, 20, 78, null, 0), ($2, $4, 9, 58, 58, $6), ($2, $4, 9, 58, null, 0)",
        bill, otherBill, "KD26122500010001", fish, special, roomSpecial);
    dm.db.Execute("insert into c_bkkdtc (bkkdtc_bh, bkkdtc_tccpbh, bkkdtc_tccpsl) values ($1, $2, 2)", otherBill, fish);
    Reserve(otherBill, "水煮鱼", "30");
    // Only tjsl counts towards a special; the 30 portions reserved above were given none. With
    // this 0.5 the day has used 3.5 of 10, which leaves 6.5.
    dm.db.Execute("insert into c_tempa (djbh, cpbh, czy, tjid, tjsl) values ($1, $2, 'admin', $3, 0.5)", otherBill,
                  fish, special);
    Reserve(bill, "水煮鱼", "70"); // stands on the order already

    const auto limits = [&](const PendingOrder *order, const char *quantity) {
        return Ask(
            "水煮鱼",
            [&](const Availability &available, const DishSupply &) {
                const Portion portion{fish, Quantity(quantity)};
                const DishPrice atSpecial{.price = Money("58"), .special = special};
                return QStringList{available.DailyLimit(portion, atSpecial), available.TableLimit(portion, atSpecial),
                                   available.DailyLimit(portion, {Money("58")})};
            },
            order);
    };
    PendingOrder order{.bill = bill};
    EXPECT_EQ(limits(&order, "6.5").first(), "");
    EXPECT_TRUE(limits(&order, "7").first().contains("目前剩余6.5份")) << "the first dish of a table";

    const Money price("58");
    // The gift of 4 less the return of 1 makes 3 specials on this table, though the return doesn't
    // name its special. That leaves 5 - 3 = 2 for the table and 6.5 - 3 = 3.5 for the day, so 2
    // pass and 4 fail both limits.
    order.lines = {
        {.dish = fish, .quantity = Quantity("4"), .kind = LineKind::Gift, .specialPrice = price, .special = special},
        {.dish = fish, .quantity = Quantity("-1"), .kind = LineKind::Return, .specialPrice = price, .special = {}},
        {.dish = fish, .quantity = Quantity("8")},
        {.dish = fish, .quantity = Quantity("9"), .specialPrice = price, .special = roomSpecial.toLongLong()}};
    order.parts = {{.dish = fish, .quantity = Quantity("1")}};
    EXPECT_EQ(limits(&order, "2"), QStringList({"", "", ""}));
    EXPECT_EQ(
        limits(&order, "4"),
        QStringList(
            {"菜品[水煮鱼]每天最多可消费10份。目前剩余3.5份可以消费。<br>新添加数量不允许大于可消费数量！",
             "菜品[水煮鱼]每个餐台最多可消费5份，本餐台最多还可以消费2份。<br>新添加数量不允许大于每张餐台的可消费数量！",
             ""}));
    EXPECT_EQ(order.OrderedQuantity(order.lines[0]), Quantity("16")) << "without the gift and the part";
}

TEST_F(AvailabilityTest, ReservationsAddUpAndAreGivenBack)
{
    const auto held = [&] {
        return Value("select concat((select string_agg(concat(djbh, ' ', trim_scale(cpsl)), ', ' order by djbh) "
                     "from c_tempa), ' | ', (select string_agg(concat(wlbh, ' ', trim_scale(wlsl)), ', ' "
                     "order by djbh, wlbh) from c_tempb))");
    };
    Reserve("K1", "米饭", "2");
    Reserve("K1", "米饭", "3");
    Reserve("K2", "米饭", "1");
    EXPECT_EQ(held(), "K1 5, K2 1 | 106 1, 106 0.2");
    // Giving back all 5 leaves the rows at 0; it is Release that removes them.
    Reserve("K1", "米饭", "-5");
    EXPECT_EQ(held(), "K1 0, K2 1 | 106 0, 106 0.2");

    // Rows are kept per bill and operator, so K1 now has two. Release takes away only that of the
    // logged-in operator, leaving 2 rows of 3.
    Reserve("K1", "米饭", "1", "小张");
    Transaction change(dm.db);
    StockReservations mine(change, dm.login);
    mine.Release("K1");
    EXPECT_EQ(change.Value("select count(*) from c_tempa"), "2");
    mine.ReleaseAll();
    change.Commit();
    EXPECT_EQ(held(), "K1 1 | 106 0.2") << "another operator's";

    const auto hisTill = database.Connect();
    hisTill->Query("select p_LineData('小张', '餐饮前台', '', '0002')");
    OpenOrder(dm, "K2");
    EXPECT_EQ(held(), "K1 1 | 106 0.2") << "he is still at work";
    database.Cut(*hisTill);
    // Opening K2 also clears what the broken connection held for K1, so the sweep isn't limited to
    // the bill that is opened.
    OpenOrder(dm, "K2");
    EXPECT_EQ(held(), " | ") << "his program was killed";
}

TEST_F(AvailabilityTest, TwoScreensNeverReserveTheLastPortionTwice)
{
    const QString soup = Code("老鸭汤"); // 5 are left
    const auto add = [&](Database &station, const QString &forBill, const std::function<void()> &before) {
        Transaction change(station);
        const DishSupply supply(change, dm.login, menu, {soup}, nullptr, saturday);
        const QString refusal = Availability(supply).SoldOutCount({soup, Quantity("3")});
        if (refusal.isEmpty()) StockReservations(change, dm.login).Reserve(forBill, {{soup, Quantity("3")}});
        before();
        change.Commit();
        return refusal;
    };
    // Declared outside the callback, because a future from std::async waits in its destructor.
    // Inside, it would wait for the second station, which waits for a commit that comes only after
    // the callback, and neither would get on.
    std::future<QString> second;
    EXPECT_EQ(add(dm.db, bill,
                  [&] {
                      second = std::async(std::launch::async,
                                          [&] { return add(*database.Connect(), otherBill, [] {}); });
                      // A timeout is the wanted result: the second station is held up by the first
                      // one's open transaction. After the commit it finds 3 reserved, and 3 + 3 is
                      // more than 5.
                      EXPECT_EQ(second.wait_for(std::chrono::milliseconds(200)), std::future_status::timeout);
                  }),
              "");
    EXPECT_EQ(second.get(), "菜品[老鸭汤]的消费数量不能大于它的沽清数量[5]！<br>其它未送的点菜单上已有3份。");
}
