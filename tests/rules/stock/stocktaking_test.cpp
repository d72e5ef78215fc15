/*
 * Counts goods, lets other documents move the stock in between, and checks what a posted count or
 * a saved sheet makes of it. Count() loads a warehouse's goods as they are at that moment and
 * enters the counted figures; Post() books the differences and returns the goods that moved since,
 * which it leaves uncorrected. A sheet is a count put aside: it can be saved again, reopened
 * through Counts() and GoodsOf(), posted or removed. In these tests the moment at which Count() is
 * called matters as much as its figures.
 */
#include "rules/stock/stocktaking.h"

#include "tests/rules/stock/stock_test.h"

class StocktakingTest : public StockTest {
protected:
    // Goods that are not in the map go along uncounted. A code that Load() does not return is
    // dropped without a word, so the warehouse must have the goods first.
    StockCount Count(const Named &warehouse, const std::map<QString, const char *> &counted)
    {
        StockCount count{warehouse, "王小梅", "月底"};
        for (const Row &row : stocktaking.Load(warehouse.code, {})) {
            const CountedGoods item = CountedGoods::From(row);
            count.goods.push_back(
                counted.contains(item.goods.code) ? item.CountedAs(Quantity(counted.at(item.goods.code))) : item);
        }
        return count;
    }
    Stocktaking stocktaking{dm.db};
};

TEST_F(StocktakingTest, PostsWhatWasCountedAndDiffers)
{
    // 20 is what the books say, so there is no difference and nothing is posted. The numbers below
    // therefore still start at 1.
    EXPECT_TRUE(stocktaking.Post(Count(main, {{"101", "20"}})).empty());
    EXPECT_EQ(stocktaking.LastPosted(), "");

    // 101 is 2.5 over, at 12 each 30. 102 lacks 30 and 104 lacks 1, together 31 in one loss
    // document. 103 agrees with the books and appears in neither.
    stocktaking.Post(Count(main, {{"101", "22.5"}, {"102", "0"}, {"103", "15"}, {"104", "39"}}));
    EXPECT_EQ(StoredLines(Number("RK", 1)), "5 101 2.5 30 12 22.5");
    EXPECT_EQ(StoredLines(Number("CK", 1)), "10 102 30 540 18 0, 10 104 1 2 2 39");
    EXPECT_EQ(StoredHeader(Number("CK", 1)), "10||0|0|31|00000000000001||盘点报损");
    EXPECT_EQ(Logged(),
              "报溢编号：[" + Number("RK", 1) + "]，报溢数量：2.5 / 报损编号：[" + Number("CK", 1) + "]，报损数量：31");
    EXPECT_EQ(Stock(main, "105"), "25 5") << "never counted";

    // A later issue must not change what the posted count shows: 101 still has 20 as its stock
    // before the count.
    Post(Doc::Issue, {Line("101", "1", "1")});
    const Rows counts = stocktaking.Counts(Stocktaking::Posted, today);
    ASSERT_EQ(Listed(counts, {"ckxx_mc", "zsl", "kcpd_bz"}), "默认仓库 3 月底");
    EXPECT_EQ(Listed(stocktaking.GoodsOf(counts[0].Id()), {"bh", "kcsl", "yksl", "ykje"}),
              "101 20 2.5 30, 102 30 -30 -540, 104 40 -1 -2");
}

TEST_F(StocktakingTest, WhatWasSoldMeanwhileDoesNotComeBack)
{
    // Has to be taken before the sale, otherwise the count would already know the new stock.
    const StockCount count = Count(main, {{"101", "19"}, {"102", "31"}, {"103", "1"}});
    Post(Doc::Sale, {Line("101", "5", "30")});
    dm.db.Execute("update s_spxx set spxx_dw = '箱' where spxx_bh = '103'"); // it was counted in the old unit
    const auto moved = stocktaking.Post(count);
    // Line() gives 103 in 斤, so the unit is put back before the loss at the end is posted.
    dm.db.Execute("update s_spxx set spxx_dw = '斤' where spxx_bh = '103'");
    ASSERT_EQ(moved.size(), 2u);
    // Goods that moved come back with the present stock, 20 - 5 = 15, and with pdzt 0. A changed
    // unit counts as a move as well.
    EXPECT_EQ(Listed({moved[0].AsRow(), moved[1].AsRow()}, {"bh", "kcsl", "dw", "pdzt"}), "101 15 斤 0, 103 15 箱 0");
    EXPECT_EQ(Stock(main, "101") + ", " + Stock(main, "102"), "15 12, 31 18");
    // The sale took the first CK number. The count had just a surplus of 102 to post, which
    // belongs to the RK series.
    EXPECT_EQ(Post(Doc::Loss, {Line("103", "1", "1")}), Number("CK", 2)) << "the count used no number of this series";
}

TEST_F(StocktakingTest, ASheetKeepsItsCountsUntilTheStockMoves)
{
    const auto reopened = [&] {
        StockCount count{main};
        for (const Row &row : stocktaking.GoodsOf(stocktaking.Counts(Stocktaking::Sheet, today).at(0).Id()))
            count.goods.push_back(CountedGoods::From(row));
        return count;
    };
    stocktaking.SaveSheet(Count(main, {{"101", "19"}, {"102", "0"}}));
    Post(Doc::Sale, {Line("101", "5", "30")});
    StockCount goneOnWith = reopened();
    // Naming the sheet's time makes the next save go on with that sheet.
    goneOnWith.sheet = Value("select max(kcpd_rq) from s_kcpd");
    stocktaking.SaveSheet(goneOnWith);

    // Saving the sheet again after the sale must not pass off the old count of 101 as a fresh one.
    const auto moved = stocktaking.Post(reopened());
    ASSERT_EQ(moved.size(), 1u);
    EXPECT_EQ(moved[0].goods.code, "101");
    EXPECT_EQ(Stock(main, "101") + ", " + Stock(main, "102") + ", " + Stock(main, "103").left(2), "15 12, 0 18, 15");

    Post(Doc::Purchase, {Line("102", "3", "18")});
    // By now 102 has moved too, from 0 to 3, so both goods come back and the 3 remain.
    EXPECT_EQ(stocktaking.Post(reopened()).size(), 2u) << "the sheet is still there, and corrects nothing twice";
    EXPECT_EQ(Stock(main, "102") + Unbalanced(), "3 18");
}

TEST_F(StocktakingTest, AShortageOnASheetIsNotLostWhenAsMuchIsSold)
{
    stocktaking.SaveSheet(Count(main, {{"107", "118"}})); // 120 are in the books
    Post(Doc::Sale, {Line("107", "2", "8")});
    StockCount count{main};
    for (const Row &row : stocktaking.GoodsOf(stocktaking.Counts(Stocktaking::Sheet, today).at(0).Id()))
        count.goods.push_back(CountedGoods::From(row));
    // Books and count both say 118 now, so comparing the two would find nothing. The goods are
    // reported because the stock has moved since they were counted.
    const auto moved = stocktaking.Post(count);
    ASSERT_EQ(moved.size(), 1u);
    EXPECT_EQ(Listed({moved[0].AsRow()}, {"bh", "kcsl", "pdzt"}), "107 118 0");
}

TEST_F(StocktakingTest, WhoChangesWhatAnotherHasCountedLeavesATrace)
{
    const auto change = [&](const std::map<QString, const char *> &counted) {
        StockCount count = Count(main, counted);
        count.sheet = Value("select max(kcpd_rq) from s_kcpd");
        return count;
    };
    stocktaking.SaveSheet(Count(main, {{"101", "19"}, {"102", "30"}}));
    stocktaking.SaveSheet(change({{"101", "19"}, {"102", "30"}, {"103", "1"}}));
    EXPECT_EQ(Logged(), "") << "he only went on";
    const auto changed = [&](const std::function<void()> &deed, const QString &values) {
        // Read before the deed, which may give the sheet a new time or remove it.
        const QString sheet = "仓库：默认仓库，盘点时间：" + Value("select max(kcpd_rq) from s_kcpd") +
                              "，盘点员工：王小梅";
        deed();
        EXPECT_EQ(Logged().toStdString(), (sheet + values).toStdString());
        // Cleared so that the next call sees its own entry alone.
        dm.db.Execute("delete from c_xtrz");
    };
    changed(
        [&] {
            stocktaking.SaveSheet(change({{"101", "12"}, {"102", "30"}}));
        },
        "，鸡胸肉：原19，现12，鲈鱼：原1，现无");
    // 20 and 30 agree with the books, so no surplus or loss is logged beside the change.
    changed([&] { stocktaking.Post(change({{"101", "20"}, {"102", "30"}})); }, "，鸡胸肉：原12，现20");
    stocktaking.SaveSheet(Count(main, {{"101", "19"}}));
    changed([&] { stocktaking.RemoveSheet(Value("select min(id) from s_kcpd").toLongLong()); }, "，鸡胸肉：原19，现无");
}

TEST_F(StocktakingTest, ASheetTakesNoCountOfGoodsThatAreGone)
{
    // Both counts are loaded while 101 still has its old id. The second one holds 101 uncounted,
    // which does not keep it from being saved.
    const StockCount count = Count(main, {{"101", "19"}}), others = Count(main, {{"102", "0"}});
    dm.db.Execute("update s_spxx set id = id + 100000 where spxx_bh = '101'"); // new goods drew the code
    EXPECT_THAT(RefusalOf([&] { stocktaking.SaveSheet(count); }).toStdString(), testing::HasSubstr("物料[101]"));
    stocktaking.SaveSheet(others);
    // One sheet, so the refused save left nothing behind.
    EXPECT_EQ(stocktaking.Counts(Stocktaking::Sheet, today).size(), 1u);
}

TEST_F(StocktakingTest, EachWarehouseKeepsItsLastSheet)
{
    // Gives the bar some of 101; without it Count(bar, …) would have nothing to enter the figure
    // for.
    Post(Doc::TransferOut, {Line("101", "4", "12")});
    stocktaking.SaveSheet(Count(main, {{"101", "1"}}));
    stocktaking.SaveSheet(Count(bar, {{"101", "2"}}));
    StockCount again = Count(bar, {{"101", "3"}});
    // The first save names no sheet and gets a row back; with the kcpd_rq of that row the second
    // gets none.
    again.sheet = stocktaking.SaveSheet(again)->Text("kcpd_rq");
    EXPECT_FALSE(stocktaking.SaveSheet(again));
    dm.db.Execute("update s_kcpd set kcpd_rq = $1", today.From() + " 23:59:59");
    Post(Doc::TransferOut, {Line("101", "1", "12")});

    const Rows sheets = stocktaking.Counts(Stocktaking::Sheet, today);
    // The main warehouse's sheet has 8 goods although one was counted: uncounted goods are kept
    // too.
    ASSERT_EQ(Listed(sheets, {"ckxx_mc", "zsl"}), "吧台仓库 1, 默认仓库 8");
    // The stock is the present one, 4 + 1 = 5, the count is still 3, and pdzt is 0 because of the
    // second transfer.
    EXPECT_EQ(Listed(stocktaking.GoodsOf(sheets[0].Id()), {"kcsl", "pdsl", "yksl", "pdzt"}), "5 3 -2 0");
    stocktaking.RemoveSheet(sheets[0].Id());
    EXPECT_EQ(Listed(stocktaking.Counts(Stocktaking::Sheet, today), {"ckxx_mc"}), "默认仓库");

    dm.db.Execute("update s_ckxx set ckxx_jy = 1");
    EXPECT_EQ(RefusalOf([&] { stocktaking.SaveSheet(Count(main, {})); }), "请选择要盘点的仓库！");
    EXPECT_EQ(RefusalOf([&] { stocktaking.Post(Count(main, {{"101", "0"}})); }), "请选择要盘点的仓库！");
}
