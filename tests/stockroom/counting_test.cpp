/*
 * Runs stock counts and opening balances through their forms and checks what reaches the lists,
 * the stock and the stored sheets. A count goes from loading the goods, through code and quantity
 * in turn, to the signing dialog, and from there either into the stock or onto a sheet that can be
 * opened again. In between, several tests change the data behind the form, as a second station
 * would. Expected boxes and Sign come before the click that starts the saving, since that one
 * click runs through them all.
 */
#include "stockroom/common/goods_browser.h"
#include "stockroom/counting/tf_bcpd.h"
#include "stockroom/counting/tf_lspd.h"
#include "stockroom/counting/tf_pdsl.h"
#include "stockroom/opening/tf_kcgl_qcjzsl.h"
#include "tests/stockroom/stockroom_test.h"
#include "tests/support/reader.h"

using namespace stockroom;

class CountingTest : public StockroomTest {
protected:
    static void Sign()
    {
        // The first Enter accepts the person already filled in, the second gives the remark.
        // Nothing happens until a save or a correction opens the dialog, so this is called before
        // that click.
        WhenShown<TF_bcpd>([](TF_bcpd &dialog) {
            SavePicture(dialog, "stockroom_count_signed");
            Enter(dialog);
            Enter(dialog, "note");
        });
    }
};

TEST_F(CountingTest, WhatMovedMeanwhileStaysToBeCountedAgain)
{
    QWidget &form = Open("库存管理", "库存盘点");
    Click(form, "载入商品");
    Click(form, "显示未盘商品");
    Type(form, "商品编号、名称、条码：", "鱼");
    Press(window, Qt::Key_Escape); // hides what was found
    Type(form, "商品编号、名称、条码：", "zz");
    Press(window, Qt::Key_Escape); // asks nothing that the next scan would answer
    EXPECT_EQ(TextOf(form, "商品编号、名称、条码："), "");
    Type(form, "商品编号、名称、条码：", "肉");
    SavePicture(window, "stockroom_count_search");
    // 肉 finds more than one of the goods, and Enter takes 101. After its quantity the next entry
    // is read as a code again, so codes and counts can alternate without a click.
    Enter(window);
    Enter(window, "18");
    Enter(window, "whr");
    Enter(window, "31");
    WhenShown<TF_pdsl>([](TF_pdsl &dialog) {
        SavePicture(dialog, "stockroom_count_one");
        Enter(dialog, "14");
    });
    DoubleClickCell(ListWith(form, "pdsl"), "鲈鱼");
    EXPECT_EQ(Shown(form, {"bh"}), "104, 105, 106, 107, 108");
    EXPECT_EQ(ListWith(form, "pdsl").Current()->Text("bh"), "104") << "Enter goes on with the next one";

    Post(Doc::Sale, {Line("101", "5", "30")});
    // The sums compare with the stock at loading, not after the sale: 101 is 18 against 20, a loss
    // of 2 x 12 = 24, and 103 is one short at 28, which makes 52. Against the 15 left by the sale,
    // 101 would have been a gain.
    ExpectBox("盘盈1种，18.00元；盘亏2种，52.00元。<br>确定要修正库存吗？");
    Sign();
    ExpectBox("[鸡胸肉]的库存在盘点期间发生了变动，没有修正，请重新盘点。<br>其余商品修正库存完成！");
    Click(form, "修正库存");
    // The skipped goods come back as uncounted with the stock of now, 20 - 5 = 15, ready for a new
    // count.
    EXPECT_EQ(Shown(form, {"bh", "kcsl", "pdzt"}), "101 15 0");
    ExpectBox("有商品正在盘，确定要退出吗？", Answer::No);
    Press(window, Qt::Key_Escape);
    EXPECT_EQ(window.Tabs().count(), 2);

    QWidget &query = Open("库存管理", "盘点查询");
    EXPECT_EQ(Shown(query, {"kcpd_ygmc", "kcpd_bz"}) + ": " + Shown(query, {"bh", "yksl"}),
              "王小梅 note: 102 1, 103 -1");
    SavePicture(window, "stockroom_counts");
}

TEST_F(CountingTest, ASheetIsPostedAsItWasCounted)
{
    QWidget &form = Open("库存管理", "库存盘点");
    Type(form, "商品类型：", "酒水");
    Click(form, "载入商品");
    Enter(window, "107");
    Enter(window, "100");
    Sign();
    ExpectBox("保存完成！");
    Click(form, "临时保存");
    // Putting the sheet aside has emptied the form, so there is nothing left to correct.
    ExpectBox("盘点商品不能为空！");
    Click(form, "修正库存");

    WhenShown<TF_lspd>([](TF_lspd &sheets) {
        SavePicture(sheets, "stockroom_sheets");
        Click(sheets, "选中");
    });
    Click(form, "打开临时盘点单");
    EXPECT_EQ(Shown(form, {"bh", "pdsl", "pdzt"}), "107 100 1, 108 0 0");
    ExpectBox("盘亏1种，80.00元。<br>确定要修正库存吗？");
    Sign();
    ExpectBox("修正库存完成！");
    Click(form, "修正库存");
    // 107 loses 20 bottles at 4, the 80.00 of the question. 108 was loaded but not counted, and
    // its 8 must stay instead of becoming 0.
    EXPECT_EQ(Stock(main, "107") + ", " + Stock(main, "108"), "100 4, 8 2.5");
    EXPECT_EQ(Value("select count(*) from s_kcpd where kcpd_zt = 0"), "0") << "the sheet is used up";
}

TEST_F(CountingTest, AnOutdatedSheetShowsNoSumsOfWhatItHides)
{
    QWidget &form = Open("库存管理", "库存盘点");
    Type(form, "商品类型：", "酒水");
    Click(form, "载入商品");
    for (const char *typed : {"107", "118", "108", "7"}) Enter(window, typed);
    Sign();
    ExpectBox("保存完成！");
    Click(form, "临时保存");
    Post(Doc::Sale, {Line("107", "2", "8")});

    WhenShown<TF_lspd>([](TF_lspd &sheets) { Click(sheets, "选中"); });
    Click(form, "打开临时盘点单");
    SavePicture(window, "stockroom_outdated_sheet");
    const Grid &list = ListWith(form, "pdsl");
    QStringList sums;
    for (const Column &column : list.Columns())
        if (column.footer == Footer::Sum) sums << column.FooterText(list.GetRows());
    // In column order: 118 + 8 in stock, 7 counted, one missing, worth 2.50. The 118 counted for
    // the beer before the sale is left out of the second sum, although it happens to equal the
    // stock of now.
    EXPECT_EQ(sums.join(' ').toStdString(), "126.000 7.000 -1.000 -2.50");
    ExpectBox("盘亏1种，2.50元。<br>确定要修正库存吗？");
    Sign();
    ExpectBox("[啤酒]的库存在盘点期间发生了变动，没有修正，请重新盘点。<br>其余商品修正库存完成！");
    Click(form, "修正库存");
    EXPECT_EQ(Shown(form, {"bh", "kcsl"}), "107 118");
}

TEST_F(CountingTest, OnlyTheLoadedWarehouseIsCounted)
{
    Post(Doc::TransferOut, {Line("107", "20", "4")});
    QWidget &form = Open("库存管理", "库存盘点");
    Click(form, "载入商品");
    // Changing the warehouse after loading must not redirect the count. The beer is still found
    // with the main warehouse's 120 - 20 = 100, and the bar keeps its 20.
    Type(form, "盘点仓库：", "吧台仓库");
    Type(form, "商品编号、名称、条码：", "107");
    Enter(window);
    EXPECT_EQ(TextOf(form, "商品名称：") + " " + TextOf(form, "库存数量："), "啤酒 100");
    SavePicture(window, "stockroom_count_picked");
    // Nothing is typed, so the quantity shown is taken as counted. It equals the stock, which is
    // why the question further down names neither gain nor loss.
    Click(form, "确定");
    ExpectBox("请选择要盘点的商品！");
    Click(form, "确定"); // a double click
    ExpectBox("确定要修正库存吗？");
    Sign();
    ExpectBox("修正库存完成！");
    Click(form, "修正库存");
    EXPECT_EQ(Stock(main, "107") + ", " + Stock(bar, "107"), "100 4, 20 4");
}

TEST_F(CountingTest, AQuantityStaysUntilAnotherOneIsTyped)
{
    QWidget &form = Open("库存管理", "库存盘点");
    Click(form, "载入商品");
    Enter(window, "107");
    Enter(window, "100");
    Enter(window, "107"); // it is only looked at
    // An Enter without a new quantity must leave the 100 alone and not put the stock of 120 in its
    // place. The dialog opened from the row keeps the same rule.
    Enter(window);
    WhenShown<TF_pdsl>([](TF_pdsl &dialog) { Enter(dialog); });
    DoubleClickCell(ListWith(form, "pdsl"), "啤酒");
    Click(form, "显示已盘商品");
    EXPECT_EQ(Shown(form, {"bh", "pdsl"}), "107 100");

    Click(form, "显示未盘商品"); // hides it
    Type(form, "商品编号、名称、条码：", "107");
    Enter(window);
    // The goods are found although the filter hides their row, and 90 replaces the 100 instead of
    // being added to it.
    Enter(window, "90");
    Click(form, "显示已盘商品");
    EXPECT_EQ(Shown(form, {"bh", "pdsl"}), "107 90");
}

TEST_F(CountingTest, ABarcodeIsReadAlsoAfterAClickOnARow)
{
    dm.db.Execute("update s_spxx set spxx_txm = 'B100001' where spxx_bh = '108'");
    QWidget &form = Open("库存管理", "库存盘点");
    Click(form, "载入商品");
    ClickCell(ListWith(form, "pdsl"), "啤酒");
    // The box belongs to the first code, which no goods have. The second code must still be read
    // after it, although a row was clicked last and no field is named here.
    ExpectBox("查找的商品不存在，请重新查询！");
    ReadCode("C200002");
    ReadCode("B100001");
    Enter(window, "7");
    Click(form, "显示已盘商品");
    EXPECT_EQ(Shown(form, {"bh", "pdsl"}), "108 7");
}

TEST_F(CountingTest, ACountPutAsideIsNotReplacedUnasked)
{
    QWidget &form = Open("库存管理", "库存盘点");
    const auto save = [&] {
        Sign();
        ExpectBox("保存完成！");
        Click(form, "临时保存");
    };
    const QString question = "[%1]保存的临时盘点单将被替换，确定要保存吗？";
    Type(form, "商品类型：", "酒水");
    Click(form, "载入商品");
    // The other sheet is stored while the signing dialog is already open, so the check for it has
    // to be made at F5 and not when the dialog opens.
    WhenShown<TF_bcpd>([&](TF_bcpd &dialog) {
        dm.db.Execute("insert into s_kcpd (kcpd_ckbh, kcpd_rq, kcpd_ygmc) values ($1, $2, '李小强')", main.code,
                      today.From()); // another station
        ExpectBox(question.arg("李小强"), Answer::No);
        Press(dialog, Qt::Key_F5);
    });
    Click(form, "临时保存");
    EXPECT_EQ(Value("select string_agg(kcpd_ygmc, ' ') from s_kcpd"), "李小强");
    ExpectBox(question.arg("李小强"));
    save();

    Type(form, "商品类型：", "食材");
    Click(form, "载入商品");
    Sign();
    // The stored sheet holds drinks and the new one food, yet saving would still replace it. After
    // No, the two rows for 107 and 108 are untouched.
    ExpectBox(question.arg("王小梅"), Answer::No);
    Click(form, "临时保存");
    EXPECT_EQ(Value("select count(*) from s_kcpd"), "2");

    ExpectBox("有商品正在盘点，确定要打开临时盘点单吗？");
    WhenShown<TF_lspd>([](TF_lspd &sheets) { Click(sheets, "选中"); });
    Click(form, "打开临时盘点单");
    save(); // the one that was gone on with
}

TEST_F(CountingTest, GoodsThatAreDeletedMeanwhileCostNoCount)
{
    QWidget &form = Open("库存管理", "库存盘点");
    Type(form, "商品类型：", "酒水");
    Click(form, "载入商品");
    for (const char *typed : {"107", "100", "108", "5"}) Enter(window, typed);
    dm.db.Execute("delete from s_spxx where spxx_bh = '108'");

    const QString question = "[可乐]已经被其他操作员删除，不能盘点。<br>确定要从盘点单中去掉吗？";
    // No signature is arranged here, as the question comes before the signing dialog. No keeps
    // both lines, and Yes further down drops the cola and saves the rest.
    ExpectBox(question, Answer::No);
    Click(form, "修正库存");
    EXPECT_EQ(Shown(form, {"bh", "pdsl"}), "107 100, 108 5");
    ExpectBox(question);
    Sign();
    ExpectBox("保存完成！");
    Click(form, "临时保存");
    EXPECT_EQ(Value("select string_agg(kcpd_spbh || ' ' || kcpd_pdsl::real, ', ') from s_kcpd"), "107 100");
}

TEST_F(CountingTest, AClearedStockKeepsItsCostWhenItIsEnteredAnew)
{
    dm.db.ExecuteScript("delete from s_djmx; delete from s_djxx; delete from c_bkkdwl; update s_kc set kc_sl = 0");
    QWidget &form = Open("系统设置", "期初建账");
    Type(form, "查询条件：", "啤酒");
    ExpectBox("[啤酒]已经做过期初建账，是否要修改建账信息？");
    WhenShown<TF_kcgl_qcjzsl>([](TF_kcgl_qcjzsl &dialog) {
        // The stock was set to 0 but its cost of 4 was kept, so the dialog starts at the quantity.
        // Unbalanced() is joined to the result so that one comparison also requires it to be
        // empty.
        Enter(dialog, "50"); // the price is known
        Press(dialog, Qt::Key_F5);
    });
    Press(window, Qt::Key_F4);
    EXPECT_EQ(Stock(main, "107") + Unbalanced(), "50 4");
}

TEST_F(CountingTest, AnotherWarehouseBeginsOnItsFirstGoods)
{
    Post(Doc::TransferOut, {Line("107", "20", "4")});
    QWidget &form = Open("系统设置", "期初建账");
    Type(form, "仓库名称：", "吧台仓库");
    EXPECT_EQ(ListWith(form, "kc_cbj").Current()->Text("spxx_bh"), "107");
}

TEST_F(CountingTest, AnOpeningBalanceIsEnteredChangedAndDeleted)
{
    QWidget &form = Open("系统设置", "期初建账");
    Type(form, "仓库名称：", "吧台仓库");
    Type(form, "查询条件：", "啤酒");
    WhenShown<TF_kcgl_qcjzsl>([](TF_kcgl_qcjzsl &dialog) {
        dialog.findChild<QWidget *>("price")->setFocus(Qt::TabFocusReason);
        Enter(dialog, "3.5");
        // Single bottles come first, then boxes of 12: 2 + 3 x 12 = 38. With 4 typed over the 2
        // later on, it becomes 40.
        Enter(dialog, "2");
        SavePicture(dialog, "stockroom_opening");
        Enter(dialog, "3");
    });
    Enter(window);
    EXPECT_EQ(Shown(form, {"kc_cbj", "kcsl"}), "3.5 38");

    ExpectBox("[啤酒]已经做过期初建账，是否要修改建账信息？");
    WhenShown<TF_kcgl_qcjzsl>([](TF_kcgl_qcjzsl &dialog) {
        Type(dialog, "基本单位数量：", "4");
        Type(dialog, "存放仓库：", "默认仓库");
        // The beer has already moved in the main warehouse, so its opening balance can't go there.
        // The refusal keeps the dialog and the typed 4, and only the warehouse has to be set back.
        ExpectBox("该物料已经有过业务往来，不能再期建账了！");
        Press(dialog, Qt::Key_F5);
        Type(dialog, "存放仓库：", "吧台仓库");
        Press(dialog, Qt::Key_F5);
    });
    Press(window, Qt::Key_F4);
    EXPECT_EQ(Stock(bar, "107"), "40 3.5");

    // The cast is to a reference and throws if the list's parent is no GoodsBrowser. With the beer
    // hidden from the list, F4 must still ask about the beer.
    dynamic_cast<GoodsBrowser &>(*ListWith(form, "kc_cbj").parentWidget()).search->setText("可乐"); // it hides the beer
    ExpectBox("[啤酒]已经做过期初建账，是否要修改建账信息？", Answer::No);
    Press(window, Qt::Key_F4);

    ExpectBox("确定要删除该物料的期初信息吗？");
    ClickInMenu(ListWith(form, "kc_cbj"), "删除");
    EXPECT_EQ(Shown(form, {"kc_cbj"}) + Unbalanced(), "");
}
