/*
 * Checks PostStockEntry, which turns an entry into a stored document, its lines, the new stock and
 * a log text, or refuses it whole. The fixture builds entries and reads back headers, lines and
 * balances as short texts, with the cost and the stock after each line at the end. Later tests
 * cover what may have changed since the form was opened, and the questions asked when isMeant is
 * false. Each expected number follows from the lines posted before it.
 */
#include "rules/stock/document_queries.h"
#include "rules/stock/goods_search.h"
#include "tests/rules/stock/stock_test.h"
#include "tests/support/seen.h"

class StockPostingTest : public StockTest {};

TEST_F(StockPostingTest, ReceiptsAverageLineByLineAndIssuesKeepTheCost)
{
    StockEntry purchase = Entry(Doc::Purchase, {Line("101", "10", "15"), Line("101", "10", "9")});
    purchase.paid = Money("100");
    purchase.date = "2020-01-01";
    EXPECT_EQ(PostStockEntry(dm.db, purchase), Number("RK", 1)) << "numbered by the day of saving";
    EXPECT_EQ(StoredHeader(Number("RK", 1)), "1|城南粮油批发|240|100|2|00000000000001||");
    // 20 at 12 are there. The first line makes (240 + 150) / 30 = 13, the second (390 + 90) / 40 =
    // 12, so the order of the lines shows in the stored costs.
    EXPECT_EQ(StoredLines(Number("RK", 1)), "1 101 10 150 13 30, 1 101 10 90 12 40");

    EXPECT_EQ(Post(Doc::Sale, {Line("101", "30", "25"), Line("101", "15", "25")}), Number("CK", 1));
    EXPECT_EQ(StoredLines(Number("CK", 1)), "6 101 30 750 12 10, 6 101 15 375 12 -5");
    // The price of 99 is ignored: what comes back from an issue does so at the present cost.
    EXPECT_EQ(Post(Doc::IssueReturn, {Line("101", "5", "99")}), Number("RK", 2));
    EXPECT_EQ(Stock(main, "101"), "0 12");
    EXPECT_TRUE(Logged().startsWith("保存入库单：[" + Number("RK", 1) +
                                    "]，商品数量：2,总金额：240，采购入库，操作日期：2020-01-01，仓库：默认仓库，"
                                    "物料：货101×10斤、货101×10斤 / 保存出库单：["))
        << Logged().toStdString() << ": the lists of today don't show it";
}

TEST_F(StockPostingTest, ATransferLeavesAtCostAndArrivesAtItsPrice)
{
    const QString number = Post(Doc::TransferOut, {Line("101", "4", "5"), Line("101", "4", "7")});
    // The total is 20 + 28 at the transfer's prices, not the 96 that the goods cost in the main
    // warehouse.
    EXPECT_EQ(StoredHeader(number), "11||48|48|2|吧台仓库|默认仓库|");
    // Each line is stored twice, as 11 leaving and 12 arriving. The bar averages 4 at 5 and 4 at 7
    // to 6, while the main warehouse stays at 12.
    EXPECT_EQ(StoredLines(number), "11 101 4 20 12 16, 12 101 4 20 5 4, 11 101 4 28 12 12, 12 101 4 28 6 8");

    StockEntry inPlace = Entry(Doc::TransferOut, {Line("101", "3", "20")});
    inPlace.receiver = main;
    dm.db.Execute("update s_ckxx set ckxx_mc = '总仓' where ckxx_bh = $1", main.code); // while the form is open
    EXPECT_EQ(PostStockEntry(dm.db, inPlace), Number("DB", 2));
    EXPECT_EQ(StoredHeader(Number("DB", 2)), "11||60|60|1|总仓|总仓|");
    // 3 leave at 12 and return at 20, so (9 × 12 + 60) / 12 = 14.
    EXPECT_EQ(Stock(main, "101"), "12 14");
}

TEST_F(StockPostingTest, WhatCustomersBringBackComesInAtTheCostItLeftWith)
{
    const QString sale = Post(Doc::Sale, {Line("107", "100", "8")}); // 20 are left at 4
    Post(Doc::Purchase, {Line("107", "20", "6")});
    EXPECT_EQ(Stock(main, "107"), "40 5");
    // Lines read from the sale bring its cost of 4 with them: (40 × 5 + 100 × 4) / 140 = 4.2857.
    // Without a sale to go by, the return below uses the present cost and leaves the average
    // alone.
    Post(Doc::SalesReturn, LinesFrom(DocumentQueries::LinesOf(dm.db, sale)));
    EXPECT_EQ(Stock(main, "107"), "140 4.2857");
    Post(Doc::SalesReturn, {Line("107", "20", "8")}); // nobody knows which sale
    EXPECT_EQ(Stock(main, "107"), "160 4.2857");
}

TEST_F(StockPostingTest, SomeGoodsAreOnlySoldBeyondStock)
{
    // Either line alone would fit into the 8, so the check has to add up the lines of the same
    // goods.
    const DocumentLines nine{Line("108", "5", "3"), Line("108", "4", "3")}; // 8 are there
    for (const Doc::Code type : {Doc::PurchaseReturn, Doc::Issue, Doc::TransferOut})
        EXPECT_EQ(RefusalOf([&] { Post(type, nine); }), "物料[可乐]在仓库[默认仓库]中的库存不足，不允许出库！");
    // The refused documents must not leave their first line behind, in either warehouse.
    EXPECT_EQ(Stock(main, "108") + Stock(bar, "108") + Unbalanced(), "8 2.5");
    Post(Doc::Sale, nine);
    EXPECT_EQ(Stock(main, "108"), "-1 2.5");
}

TEST_F(StockPostingTest, AWarehouseStoppedMeanwhileIsOnlyEmptied)
{
    dm.db.Execute("update s_ckxx set ckxx_jy = 1 where ckxx_bh = $1", main.code);
    StockEntry back = Entry(Doc::TransferOut, {Line("101", "1", "12")});
    // Turns the transfer round, so that the stopped warehouse is the one to receive.
    std::swap(back.warehouse, back.receiver);
    for (const StockEntry &entry :
         {Entry(Doc::Purchase, {Line("101", "5", "20")}), Entry(Doc::Sale, {Line("101", "5", "20")}), back})
        EXPECT_EQ(RefusalOf([&] { PostStockEntry(dm.db, entry); }), "仓库[默认仓库]已停止使用，请重新选择！");
    // Moving goods out is still allowed, though a sale from there is not.
    Post(Doc::TransferOut, {Line("101", "20", "12")});
    EXPECT_EQ(Stock(main, "101") + ", " + Stock(bar, "101"), "0 12, 20 12");
}

TEST_F(StockPostingTest, ADirectIssueWritesTwoDocumentsAndLeavesTheStock)
{
    dm.db.Execute("delete from s_kc where kc_spbh = '102'");
    StockEntry entry = Entry(Doc::Purchase, {Line("101", "5", "20"), Line("102", "2", "7")});
    entry.issuedTo = kitchen;
    entry.remark = "急";
    PostStockEntry(dm.db, entry);
    // The 101 received at 20 leave the cost at 12 instead of raising it to 13.6, because they
    // don't stay. 102 has no stock row, so its line takes its own price of 7.
    EXPECT_EQ(StoredLines(Number("RK", 1)), "1 101 5 100 12 25, 1 102 2 14 7 2");
    EXPECT_EQ(StoredLines(Number("CK", 1)), "8 101 5 100 12 20, 8 102 2 14 7 0");
    EXPECT_EQ(StoredHeader(Number("CK", 1)), "8|默认出品部|114|114|2|00000000000001||入库时直接领料；急");
    EXPECT_EQ(Stock(main, "101"), "20 12");
    // Passing through doesn't create a stock row either.
    EXPECT_EQ(Stock(main, "102"), "");
}

TEST_F(StockPostingTest, WhatWentStraightToTheKitchenComesBackBeforeItIsReturned)
{
    StockEntry delivery = Entry(Doc::Purchase, {Line("101", "5", "12")});
    delivery.issuedTo = kitchen;
    PostStockEntry(dm.db, delivery);
    const auto giveBack = [this](Doc::Code type, const char *quantity, const QString &document) {
        StockEntry back = Entry(type, {Line("101", quantity, "12")});
        // The return points to the document it undoes; from that link follows how much of the
        // delivery is still in the kitchen.
        back.source = dm.db.First("select id from s_djxx where djxx_bh = $1", document)->Id();
        // Brings the question out as a refusal instead of taking it as confirmed.
        back.isMeant = false;
        return RefusalOf([&] { PostStockEntry(dm.db, back); });
    };
    const QString question = "[货101]入库后已直接领走%1斤，请先做“领料退回”。<br>确定要保存吗？";
    EXPECT_EQ(giveBack(Doc::PurchaseReturn, "5", Number("RK", 1)), question.arg(5));
    EXPECT_EQ(giveBack(Doc::IssueReturn, "3", Number("CK", 1)), "");
    // The kitchen has given back 3 of 5, so 4 is too many and 2 are still out. Returning 3 is
    // accepted below.
    EXPECT_EQ(giveBack(Doc::PurchaseReturn, "4", Number("RK", 1)), question.arg(2));
    EXPECT_EQ(giveBack(Doc::PurchaseReturn, "3", Number("RK", 1)), "");
    EXPECT_EQ(Stock(main, "101"), "20 12");
}

TEST_F(StockPostingTest, WhatAnotherStationDeletedRefusesTheWholeDocument)
{
    StockEntry entry = Entry(Doc::Purchase,
                             {Line("101", "5", "20"), DocumentLine::OfGoods(*GoodsSearch(dm.db).Scanned("102"))});
    // The row id travels with the code, and so a different warehouse created later under the same
    // code can be told from the chosen one.
    entry.warehouse.id = Seen(dm.db, "s_ckxx", main.code).id;
    const QString goods = "所选的物料[102]已被其他操作员删除，请重新选择！",
                  warehouse = "所选的仓库[默认仓库]已被其他操作员删除，请重新选择！";
    // The changes pile up, so their order matters: the partner is reported although the goods are
    // wrong by then too, and the warehouse ahead of both.
    const std::pair<const char *, QString> cases[] = {
        {"update s_spxx set spxx_dw = '箱' where spxx_bh = '102'", "物料[五花肉]的单位已改为[箱]，请删除后重新录入！"},
        {"delete from s_spxx where spxx_bh = '102'", goods},
        {"insert into s_spxx (spxx_bh, spxx_mc) values ('102', '洗洁精')", goods},
        {"delete from s_wldw", "所选的往来单位[城南粮油批发]已被其他操作员删除，请重新选择！"},
        {"delete from s_ckxx", warehouse},
        {"insert into s_ckxx (ckxx_bh, ckxx_mc) values ('00000000000001', '冷库')", warehouse},
    };
    for (const auto &[deletion, refusal] : cases) {
        dm.db.Execute(deletion);
        EXPECT_EQ(RefusalOf([&] { PostStockEntry(dm.db, entry); }), refusal);
    }
    // Seven refusals in a row would show here if any had written stock, a line or a log entry.
    EXPECT_EQ(Stock(main, "101") + StoredLines(Number("RK", 1)) + Logged(), "20 12");
}

TEST_F(StockPostingTest, AFarPriceIsAskedAbout)
{
    // With 10 as the last price, 50 is five times as much and 2 a fifth: both limits are asked
    // about, 49.99 and 2.01 are not. A price of 0 passes as a gift.
    for (const auto &[price, isOdd] :
         {std::pair{"49.99", false}, {"50", true}, {"2.01", false}, {"2", true}, {"0", false}}) {
        // Posted anew in every round, because a price accepted in the round before would otherwise
        // be the last one. Neither the gift nor the sale after it may take its place.
        Post(Doc::Purchase, {Line("107", "1", "10")});
        Post(Doc::Purchase, {Line("107", "1", "0")}); // a gift
        Post(Doc::Sale, {Line("107", "1", "100")});
        StockEntry entry = Entry(Doc::Purchase, {Line("107", "1", price)});
        entry.isMeant = false;
        const QString question = QString("[货107]每瓶%1元，上次进价10.00元。<br>确定要保存吗？")
                                     .arg(Money(price).Text());
        EXPECT_EQ(RefusalOf([&] { PostStockEntry(dm.db, entry); }), isOdd ? question : "") << price;
    }
    for (const auto &[type, isOdd] : {std::pair{Doc::TransferOut, true},
                                      {Doc::Surplus, true},
                                      {Doc::Sale, false}, // at any price
                                      {Doc::Issue, false}}) {
        StockEntry entry = Entry(type, {Line("107", "1", "120")});
        entry.isMeant = false;
        EXPECT_EQ(RefusalOf([&] { PostStockEntry(dm.db, entry); }).isEmpty(), !isOdd) << type;
    }
    StockEntry first = Entry(Doc::Purchase, {Line("107", "1", "2")});
    first.isMeant = false;
    // Without any lines there is no earlier purchase price to compare with, so even 2 passes.
    dm.db.Execute("delete from s_djmx");
    EXPECT_EQ(RefusalOf([&] { PostStockEntry(dm.db, first); }), "") << "nobody knows what it costs";
}

TEST_F(StockPostingTest, ALongDocumentTakesNoMoreStatements)
{
    dm.db.Execute("insert into s_spxx (spxx_bh, spxx_dw) select 'G' || n, '斤' from generate_series(1, 200) n");
    DocumentLines lines;
    for (int n = 1; n <= 200; ++n) lines.push_back(Line("G" + QString::number(n), "1", "2"));
    // Two lines and two hundred must take the same number of statements, so a query added for each
    // single line would fail here.
    EXPECT_EQ(Statements([&] {
                  Post(Doc::TransferOut, {lines[0], lines[1]});
              }),
              Statements([&] { Post(Doc::TransferOut, lines); }));
    StockEntry looked = Entry(Doc::Purchase, lines);
    looked.isMeant = false;
    EXPECT_EQ(Statements([&] { PostStockEntry(dm.db, looked); }), Statements([&] { Post(Doc::Purchase, lines); }))
        << "the look for slips travels along";
}
