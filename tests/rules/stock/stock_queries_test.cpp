/*
 * Posts documents into a test database, bends a few rows by SQL and compares what the stock
 * queries, the document queries and the goods search return with rows written out as text.
 * StockTest supplies the database, the posting helpers and Listed(), which turns a result into one
 * string. The expected figures are derived from the posted quantities, so a changed quantity in
 * the setup shifts several strings further down. The last two tests also take in purchase plans
 * and what becomes of rows that name a removed code.
 */
#include "rules/stock/stock_queries.h"

#include "rules/stock/document_queries.h"
#include "rules/stock/goods.h"
#include "rules/stock/goods_search.h"
#include "rules/stock/purchase_plans.h"
#include "rules/stock/warehouses.h"
#include "tests/rules/stock/stock_test.h"

class StockQueriesTest : public StockTest {
protected:
    // An empty warehouse or type sets no condition: without a warehouse, both sides of a transfer
    // are counted.
    StockFilter Today(const Named &warehouse, std::optional<int> type = {}, const QString &text = {}) const
    {
        return {.days = today.days, .type = type, .warehouse = warehouse.code, .text = text};
    }
    StockQueries queries{dm.db};
};

TEST_F(StockQueriesTest, EachTypeHasItsColumnInTheChanges)
{
    // Yesterday's 1000 belong to the opening quantity, 20 + 1000 = 1020, while tomorrow's must
    // turn up nowhere.
    for (const int days : {-1, 1}) {
        StockEntry entry = Entry(Doc::Purchase, {Line("101", "1000", "1")});
        entry.date = QDate::currentDate().addDays(days).toString(Qt::ISODate);
        PostStockEntry(dm.db, entry);
    }
    // Each type is posted with its own number as the quantity, so a figure in the wrong column
    // gives itself away. The loop ends at TransferOut, 11, because posting one also writes the
    // receiver's line of type 12.
    for (int type = Doc::Purchase; type <= Doc::TransferOut; ++type)
        Post(Doc::Code(type), {Line("101", qPrintable(QString::number(type)), "1")});
    dm.db.Execute("update s_djmx set djmx_rq = '2999-01-01 10:00' where djmx_lx = 0");
    // A line from the last minute of the day still has to count as today's.
    dm.db.Execute("update s_djmx set djmx_rq = djmx_rq || ' 23:59' where djmx_lx = 9");

    const auto columns = {"qcsl", "cgjh", "xsth", "llth", "xhth", "py",   "xsck", "cgth",
                          "llck", "xhll", "pk",   "dbck", "dbrk", "rkhj", "ckhj", "qmkc"};
    // In come 1 + 2 + 3 + 4 + 5 + 11 = 26, out go 6 + 7 + 8 + 9 + 10 + 11 = 51, which leaves 1020
    // + 26 - 51 = 995.
    EXPECT_EQ(Listed(queries.Changes(Today({}, {}, "jxr")), columns), "1020 1 2 3 4 5 6 7 8 9 10 11 11 26 51 995");
    EXPECT_EQ(Listed(queries.Changes(Today(bar, {}, "肉")), {"bh", "qcsl", "dbrk", "qmkc"}), "101 0 11 11, 102 0 0 0");
    EXPECT_EQ(Listed(queries.Movements("101", Today(bar)), {"djmx_lx", "rk", "ck", "djmx_dqsl"}), "12 11 0 11");
    EXPECT_EQ(Listed(queries.Movements("101", Today({}, Doc::Consumption)), {"rk", "ck"}), "0 9");
    EXPECT_EQ(Listed(queries.Purchases("101", today), {"djxx_ywdwmc", "zje"}), "城南粮油批发 1");
}

TEST_F(StockQueriesTest, TheStockIsAveragedOverTheWarehouses)
{
    dm.db.Execute("update s_kc set kc_sl = 15, kc_cbj = 2.6667 where kc_spbh = '101'");
    dm.db.Execute(
        "insert into s_kc (kc_ckbh, kc_spbh, kc_sl, kc_cbj) values ('B', '101', 3, 3.33), ('B', '102', -30, 19)");
    const auto stock = [&](const Named &warehouse, bool withEmpty) {
        return Listed(queries.Stock(Today(warehouse, {}, "肉"), withEmpty), {"sl", "cbj", "zje"});
    };
    // For 101 it is 15 × 2.6667 + 3 × 3.33 = 49.9905, spread over 18. For 102 it is 30 × 18 - 30 ×
    // 19 = -30 with a quantity of 0, where no average exists and the cost is given as 0.
    EXPECT_EQ(stock({}, true), "18 2.7772 49.9905, 0 0 -30"); // 2.77725: halves to even
    EXPECT_EQ(stock({}, false), "18 2.7772 49.9905");
    // A negative quantity is not an empty one, so 102 stays in the list.
    EXPECT_EQ(stock(bar, false), "3 3.33 9.99, -30 19 -570");
}

TEST_F(StockQueriesTest, DocumentsAreFoundByTheirWarehouse)
{
    Post(Doc::Sale, {Line("101", "2", "10")});
    dm.db.Execute("insert into s_djxx (djxx_bh, djxx_lx, djxx_kdrq, djxx_ckckbh) values ('settled', 9, $1, 'B')",
                  today.From() + " 23:59");
    dm.db.Execute("insert into s_djmx (djmx_bh, djmx_lx, djmx_spbh, djmx_spmc, djmx_dw, djmx_ckbh, djmx_zsl) "
                  "values ('settled', 9, '101', '货101', '斤', 'B', 5)");
    const DocumentQueries out(dm.db, StockSeries::Out);
    EXPECT_EQ(Listed(out.Documents(Today(bar)), {"djxx_bh", "ckxx_mc"}), "settled 吧台仓库");
    EXPECT_EQ(Listed(out.Documents({.days = today.days, .partner = customer.name}), {"djxx_lx"}), "6");
    // Though asked for the bar, the sum takes in the sale from the first warehouse: 2 + 5.
    EXPECT_EQ(Listed(out.Summary(Today(bar)), {"bh", "sl"}), "101 7") << "of all warehouses";
    EXPECT_EQ(Listed(out.LinesOfGoods(Today(bar), "101"), {"sl"}), "5");
    // The text is matched against the name the line carries, here the one made up by Line().
    EXPECT_EQ(Listed(out.Lines(Today({}, {}, "货101")), {"sl"}), "5, 2");

    Post(Doc::TransferOut, {Line("101", "4", "1")});
    const DocumentQueries transfers(dm.db, StockSeries::Transfer);
    EXPECT_EQ(transfers.Documents(Today(bar)).size(), 1u);
    // The bar is on the receiving side, so the same transfer is found as TransferIn but not as
    // TransferOut.
    EXPECT_EQ(transfers.Documents(Today(bar, Doc::TransferOut)).size(), 0u);
    EXPECT_EQ(transfers.Documents(Today(bar, Doc::TransferIn)).size(), 1u);
    // Both sides are stored, yet the quantity is 4 and not 8.
    EXPECT_EQ(Listed(transfers.Summary(Today(bar)), {"sl"}), "4");
    EXPECT_EQ(Listed(transfers.LinesOfGoods(Today({}, Doc::TransferIn), "101"), {"ckxx_mc"}), "吧台仓库");
    EXPECT_EQ(Listed(transfers.Lines(Today({})), {"djmx_lx"}), "12, 11");
}

TEST_F(StockQueriesTest, EachViewOffersItsGoods)
{
    // Disabled, without a type, never had, used up, at its limit; the last one is below it.
    dm.db.ExecuteScript(
        "delete from s_spxx where spxx_bh in ('106', '107'); update s_spxx set spxx_jy = 1 where spxx_bh = '101';"
        "update s_spxx set spxx_lxbh = '', spxx_txm = '103' where spxx_bh = '102'; delete from s_kc "
        "where kc_spbh = '103';update s_kc set kc_sl = 0 where kc_spbh = '104'; update s_kc set kc_sl = 5 "
        "where kc_spbh = '105';update s_spxx set spxx_txm = '690' where spxx_bh in ('101', '105');"
        "update s_spxx set spxx_txm = '91059' where spxx_bh = '104'");
    const GoodsSearch search(dm.db);
    using enum GoodsView;
    // InWarehouse keeps the disabled 101, but drops 102, which has no type, and 103, which has no
    // stock row. OutOfStock takes in both the used up and the never stocked.
    const std::pair<GoodsView, const char *> views[] = {
        {Usable, "102, 103, 104, 105, 108"},
        {OutOfStock, "103, 104"},
        {InStock, "102, 105, 108"},
        {AtOrBelowLimit, "104, 105, 108"},
        {UsedUp, "104"},
        {NeverStocked, "103"},
        {WithType, "103, 104, 105, 108"},
        {InWarehouse, "101, 104, 105, 108"},
        {UsableInWarehouse, "104, 105, 108"},
    };
    for (const auto &[view, goods] : views)
        EXPECT_EQ(Listed(search.Find({.view = view, .warehouse = main.code}), {"spxx_bh"}), goods);
    // The code goes before the barcode, which 102 shares with it. Of the two goods with barcode
    // 690 the disabled 101 is passed over.
    EXPECT_EQ(search.Scanned("103")->Text("spxx_bh"), "103");
    EXPECT_EQ(search.Scanned("690")->Text("spxx_bh"), "105");
    EXPECT_FALSE(search.Scanned(""));
    // The barcode 91059 of 104 contains the text too, but the matching code comes first.
    EXPECT_EQ(Listed(search.Find({.text = "105"}), {"spxx_bh"}), "105, 104");

    PurchasePlans plans(dm.db);
    const QString plan = plans.Save({"补货", {"1001"}, "", PurchasePlans::Refill(plans.BelowLimit({}))});
    // 105 lies exactly at its limit and therefore is not refilled.
    EXPECT_EQ(Listed(plans.LinesOf(plan), {"bh", "sl", "zje"}), "104 10 20, 108 16 40");
}

TEST_F(StockQueriesTest, ACodeThatComesBackBringsNoStockAndNoPlanAlong)
{
    Goods goods(dm.db);
    Warehouses warehouses(dm.db);
    PurchasePlans plans(dm.db);
    const QString item = goods.Add({.name = "旧", .unit = "斤"});
    const Named warehouse{warehouses.Save({.name = "旧"})};
    const QString plan = plans.Save({"补货", {"1001"}, "", {Line(item, "1", "1")}});
    dm.db.Execute("insert into s_kc (kc_ckbh, kc_spbh) values ('B', $1), ($2, '101')", item, warehouse.code);
    goods.Remove({item});
    warehouses.Remove({warehouse.code});

    // Without the same codes again the check below would prove nothing, hence the ASSERT.
    ASSERT_EQ(goods.Add({.name = "新"}) + warehouses.Save({.name = "新"}), item + warehouse.code);
    EXPECT_EQ(Stock(bar, item) + Stock(warehouse, "101") + Listed(plans.LinesOf(plan), {"mc"}), "");
}
