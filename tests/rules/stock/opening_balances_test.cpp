/*
 * Checks the entering, moving and deleting of the stock that goods start with. Each balance lives
 * both as a stock row and as a document of type 0, so the tests compare the two after each kind of
 * change. Once goods have moved in a warehouse, their balance there is closed to all three
 * operations.
 */
#include "rules/stock/opening_balances.h"

#include "tests/rules/stock/stock_test.h"

class OpeningBalancesTest : public StockTest {
protected:
    OpeningBalances balances{dm.db};
    const QString tooLate = "该物料已经有过业务往来，不能再期建账了！";
};

TEST_F(OpeningBalancesTest, IsEnteredMovedAndDeletedWithItsDocument)
{
    balances.Remove(main, {"107"});
    const UnitConversion units{{"107"}, "毫升", Quantity("500"), "箱", Quantity("12")};
    // 2 + 3 × 12 + 250 / 500 makes 38.5, worth 154 at 4.
    balances.Add(main,
                 Line("107", "0", "0").Entered(Money("4"), {Quantity("2"), Quantity("3"), Quantity("250")}, units));
    EXPECT_EQ(StoredLines(Number("RK", 1)), "0 107 38.5 154 4 38.5");
    EXPECT_EQ(Listed({balances.Entered({main.code, "107"})->AsRow(0)}, {"jbsl", "dsl", "xsl"}), "2 3 250");

    balances.Change(main, bar, Line("107", "10", "5"));
    // The move keeps the document and its number and changes the warehouse in it to B.
    EXPECT_EQ(StoredHeader(Number("RK", 1)), "0||0|0|10|B||期初建账");
    EXPECT_EQ(Stock(main, "107") + "|" + Stock(bar, "107"), "|10 5");
    EXPECT_EQ(Unbalanced(), "");

    balances.Remove(bar, {"107"});
    EXPECT_EQ(Stock(bar, "107") + StoredHeader(Number("RK", 1)) + StoredLines(Number("RK", 1)), "");
    // Three entries for four operations: the Add in between leaves none.
    EXPECT_EQ(
        Logged().toStdString(),
        "仓库：默认仓库，物料：啤酒，库存数量：原120，现无，成本单价：原4.00元，现无 / "
        "仓库：默认仓库，物料：啤酒，存放仓库：原默认仓库，现吧台仓库，库存数量：原38.5，现10，成本单价：原4.00元，现5.00元 / "
        "仓库：吧台仓库，物料：啤酒，库存数量：原10，现无，成本单价：原5.00元，现无");
}

TEST_F(OpeningBalancesTest, GoodsThatHaveMovedKeepTheirs)
{
    Post(Doc::Issue, {Line("101", "1", "1")});
    dm.db.Execute("insert into c_bkkd (bkkd_bh) values ('KD1')");
    // A quantity of 0 is enough: the mere row of an open bill holds the goods.
    dm.db.Execute(
        "insert into c_bkkdwl (bkkdwl_bh, bkkdwl_ckbh, bkkdwl_wlbh, bkkdwl_wlsl) values ('KD1', $1, '102', 0)",
        main.code);
    for (const char *goods : {"101", "102"}) {
        EXPECT_EQ(RefusalOf([&] { balances.Change(main, main, Line(goods, "1", "1")); }), tooLate);
        EXPECT_EQ(RefusalOf([&] { balances.Remove(main, {goods}); }), "该物料已经有过业务往来，不能删除！");
    }
    // The bar takes what the main warehouse refuses, so the check goes by warehouse and goods
    // together. A move is refused for its target as well.
    balances.Add(bar, Line("103", "1", "1"));
    EXPECT_EQ(RefusalOf([&] { balances.Add(main, Line("103", "1", "1")); }), tooLate);
    EXPECT_EQ(RefusalOf([&] { balances.Change(bar, main, Line("103", "1", "1")); }), tooLate);
    EXPECT_EQ(Unbalanced(), "");
}

TEST_F(OpeningBalancesTest, ARowWithoutADocumentGetsOneAndSoDoGoodsThatOnlyPassedThrough)
{
    // A bare stock row with no document behind it; the change has to write that document too.
    dm.db.Execute("insert into s_kc (kc_ckbh, kc_spbh) values ('B', '101')");
    balances.Change(bar, bar, Line("101", "3", "2"));
    EXPECT_EQ(StoredLines(Number("RK", 1)), "0 101 3 6 2 3");

    StockEntry passing = Entry(Doc::Purchase, {Line("102", "5", "1")});
    passing.warehouse = bar;
    passing.issuedTo = kitchen;
    PostStockEntry(dm.db, passing);
    // The passing purchase has left lines for these goods in the bar, but no stock, and so does
    // not count as a movement.
    balances.Add(bar, Line("102", "7", "2"));
    EXPECT_EQ(Stock(bar, "102") + Unbalanced(), "7 2");
}
