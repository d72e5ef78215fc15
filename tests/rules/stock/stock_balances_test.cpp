/*
 * Checks the running quantity and average cost of goods in a warehouse. A StockBalances is built
 * inside a transaction from the rows it will touch, each with an optional cost for a row that
 * doesn't exist yet. Receive and Issue then work in memory until Save writes the result, and the
 * caller commits. The last test runs two transactions against each other.
 */
#include "rules/stock/stock_balances.h"

#include "tests/support/test_database.h"

#include <future>

class StockBalancesTest : public DataModuleTest {
protected:
    const QString main = "00000000000001";
    QString Row(const char *goods) // "quantity cost"
    {
        return Value(
            "select concat(trim_scale(kc_sl), ' ', trim_scale(kc_cbj)) from s_kc where kc_ckbh = $1 and kc_spbh = $2",
            main, goods);
    }
};

TEST_F(StockBalancesTest, ReceiptsAverageTheCost)
{
    struct Case {
        const char *quantity, *cost, *received, *amount, *after;
    };
    for (const Case &c : {
             // (10 × 2 + 20) / 15 = 2.6667. In the next case the formula gives (-5 × 2 + 54) / 1 =
             // 44, so the cost is held between the old 2 and the received 9.
             Case{"10", "2", "5", "20", "15 2.6667"}, Case{"-5", "2", "6", "54", "1 9"}, // not 44
             Case{"-5", "2", "3", "27", "-2 2"}, Case{"-5", "10", "6", "54", "1 9"},
             Case{"-5", "10", "5", "60", "0 10"},                      // nothing to divide by
             Case{"15", "2.6667", "3", "9.99", "18 2.7772"},           // 2.77725: halves to even
             Case{"0", "2", "4", "10", "4 2.5"},                       // an old row without goods
             Case{"9000000", "99999", "1", "1", "9000001 99998.9889"}, // beyond 64 bits
         }) {
        dm.db.Execute("update s_kc set kc_sl = $1, kc_cbj = $2 where kc_spbh = '101'", c.quantity, c.cost);
        Transaction change(dm.db);
        StockBalances stock(change, {{{main, "101"}, {}}});
        const StockBalance after = stock.Receive({main, "101"}, Quantity(c.received), Money(c.amount));
        stock.Save();
        change.Commit();
        EXPECT_EQ(Row("101"), c.after);
        // What Receive returns has to be rounded just like the stored row, as callers go on with
        // it.
        EXPECT_EQ(after.quantity.Shortest() + " " + after.cost.Shortest(), c.after);
    }
}

TEST_F(StockBalancesTest, MissingRowsAreMadeAtACostOrLeftAlone)
{
    dm.db.Execute("delete from s_kc where kc_spbh in ('101', '102', '103', '104')");
    Transaction change(dm.db);
    // 101, 102 and 104 have no row and are made at the cost given; 103 has neither row nor cost,
    // so its issue passes without a trace. 105 has a row, and the 9 offered for it is ignored.
    StockBalances stock(change, {{{main, "101"}, Money("3.5")},
                                 {{main, "102"}, Money("3.5")},
                                 {{main, "103"}, {}},
                                 {{main, "104"}, Money("1")},
                                 {{main, "105"}, Money("9")}});
    stock.Issue({main, "101"}, Quantity("2"));
    // The first receipt sets the cost, whatever its amount was rounded to.
    stock.Receive({main, "102"}, Quantity("3"), Money("10.49"));
    // 3 at 3.5 and 3 more for 7.5 make 18 / 6 = 3.
    stock.Receive({main, "102"}, Quantity("3"), Money("7.5"));
    stock.Issue({main, "103"}, Quantity("2"));
    stock.Issue({main, "105"}, Quantity("30"));
    EXPECT_EQ(stock.Find({main, "103"}), nullptr);
    stock.Save();
    change.Commit();
    EXPECT_EQ(Row("101"), "-2 3.5");
    EXPECT_EQ(Row("102"), "6 3");
    EXPECT_EQ(Row("103"), "");
    EXPECT_EQ(Row("104"), "0 1");
    EXPECT_EQ(Row("105"), "-5 5") << "it had its own cost";
}

TEST_F(StockBalancesTest, TwoReceiptsAtOnceBothCount)
{
    // Two rows are named although one is changed, so both transactions ask for the same set.
    const auto receive = [&](Transaction &change, const char *amount) {
        StockBalances stock(change, {{{main, "101"}, {}}, {{main, "102"}, {}}}); // 20 at 12
        stock.Receive({main, "101"}, Quantity("10"), Money(amount));
        stock.Save();
    };
    Transaction first(dm.db);
    receive(first, "240");
    auto second = std::async(std::launch::async, [&] {
        // A connection of its own is needed, since a lock doesn't hold up the transaction that
        // owns it.
        const auto station = database.Connect();
        Transaction change(*station);
        receive(change, "360");
        change.Commit();
    });
    // Still waiting after 200 ms means that the second receipt is held up by the first,
    // uncommitted one.
    EXPECT_EQ(second.wait_for(std::chrono::milliseconds(200)), std::future_status::timeout);
    first.Commit();
    second.get();
    // (20 × 12 + 240 + 360) / 40 = 21. Had the second started from the old row, 30 at 20 would be
    // left.
    EXPECT_EQ(Row("101"), "40 21");
}
