/*
 * Drives the forms for goods coming in, going out and moving between warehouses, from the scanned
 * code to the stored document, the stock and the print. The fixture's helpers pair a key with the
 * dialog or box it brings up. Boxes are announced in the order they appear, so a question is
 * expected before Save, which adds the closing message. Returns take lines, partner and warehouse
 * from an earlier document, and the refund follows from what is still owed on it. Further tests
 * cover refusals, unsaved lines, doubtful input and import from a sheet.
 */
#include "stockroom/common/tf_kcgl_sl.h"
#include "stockroom/documents/tf_djxx.h"
#include "stockroom/documents/tf_excel_in.h"
#include "stockroom/documents/tf_tempsp.h"
#include "stockroom/partners/tf_cxwldw.h"
#include "tests/stockroom/stockroom_test.h"
#include "tests/support/reader.h"
#include "tests/support/sheet_file.h"

using namespace stockroom;

class DocumentFormTest : public StockroomTest {
protected:
    // The price stays as proposed.
    void Scan(const QString &code, const QStringList &counts)
    {
        WhenShown<TF_kcgl_sl>([=](TF_kcgl_sl &dialog) {
            Enter(dialog);
            // The counts go in field order, the basic unit before the big one, so {"6", "2"} for
            // beer means 6 bottles and 2 boxes. The last Enter has to close the dialog, so goods
            // with a big unit need two counts.
            for (const QString &count : counts) {
                SavePicture(dialog, "stockroom_line");
                Enter(dialog, count);
            }
        });
        Enter(window, code);
    }
    void SaveIsRefused(const QString &why)
    {
        ExpectBox(why);
        Press(window, Qt::Key_F5);
    }
    void Save()
    {
        ExpectBox("保存完成！");
        Press(window, Qt::Key_F5);
    }
    // To be called before the form is opened. Tests that use it save without choosing a handler.
    static void RememberHandler() { Settings("SysSetup.ini").WriteText("F_rk", "ComboBox4", "王小梅"); }
    static void ChooseFirst(QWidget &form, const QString &source)
    {
        // No row is clicked, so this takes the document that is current when the picker opens. A
        // test that needs a particular one has to make sure that it comes first.
        WhenShown<TF_djxx>([](TF_djxx &picker) { Click(picker, "选中"); });
        Click(form, source);
    }
    // Of the line that is chosen.
    void ChangeQuantity(const QString &quantity)
    {
        WhenShown<TF_kcgl_sl>([=](TF_kcgl_sl &dialog) {
            Type(dialog, "基本单位数量：", quantity);
            Press(dialog, Qt::Key_F5);
        });
        // F3 acts on the current line, and after a scan or a loaded document the tests rely on
        // that without clicking a row.
        Press(window, Qt::Key_F3);
    }
};

TEST_F(DocumentFormTest, ADeliveryIsEnteredWithScannerAndKeys)
{
    dm.db.Execute("insert into s_spxx (spxx_bh, spxx_mc, spxx_txm, spxx_dw, spxx_dj) "
                  "select 'G' || n, '货' || n, '690' || n, '个', 2 from generate_series(1, 19) n");
    Settings("SysSetup.ini").WriteText("F_rk", "ComboBox4", "李小强");
    QWidget &form = Open("库存管理", "入库管理");
    // The code 6901 is also the beginning of 69010 to 69019, so a complete code has to win over
    // goods that merely start with it.
    for (int n = 1; n <= 19; ++n) Scan("690" + QString::number(n), {"1"});
    ExpectBox("查找的商品不存在，请重新查询！");
    Enter(window, "123");
    Scan("107", {"1", "2"});
    ExpectBox("该物料已经添加过了，是否要修改该物料信息？");
    // The second entry replaces the first: 6 + 2 x 12 = 30 bottles at 4 make 120, and the 19 other
    // goods at 2 make 38, together 158.
    Scan("107", {"6", "2"});
    EXPECT_EQ(TextOf(form, "实付金额："), "158.00");
    SavePicture(window, "stockroom_delivery");

    Post(Doc::Purchase, {Line("101", "1", "1")}); // takes the number that the form shows
    Save();
    // The form showed number 1, which the other document has taken meanwhile, so the number is
    // settled at saving and this one becomes 2.
    EXPECT_EQ(StoredHeader(Number("RK", 2)), "1|城南粮油批发|158|158|20|00000000000001||");
    // Bottles and boxes are stored as they were typed, 6 and 2, and not merged into 30.
    EXPECT_EQ(Value("select concat_ws(' ', djxx_jbr, djmx_jbdwsl, djmx_ddwsl, djmx_ddw) from s_djmx "
                    "join s_djxx on djxx_bh = djmx_bh where djmx_spbh = '107' and djmx_lx = 1"),
              "李小强 6.0000 2.0000 箱");
    EXPECT_EQ(TextOf(form, "单据号：") + " " + TextOf(form, "实付金额："), Number("RK", 3) + " 0.00");
    SaveIsRefused("请选择要保存的商品！");
}

TEST_F(DocumentFormTest, AfterALineWasClickedOrChangedTheNextOneIsScanned)
{
    dm.db.Execute("update s_spxx set spxx_txm = '6901234567892' where spxx_bh = '108'");
    QWidget &form = Open("库存管理", "入库管理");
    Scan("101", {"1"});
    WhenShown<TF_kcgl_sl>([](TF_kcgl_sl &dialog) {
        Type(dialog, "基本单位数量：", "3");
        Press(dialog, Qt::Key_F5);
    });
    Click(form, "修改(F3)");
    Scan("107", {"1", "2"});
    ClickCell(ListWith(form, "bh"), "101");
    WhenShown<TF_kcgl_sl>([](TF_kcgl_sl &dialog) { Press(dialog, Qt::Key_F5); });
    // ReadCode names no field, and the last click was on a row. The code must still arrive as a
    // new line and not be lost in the list.
    ReadCode("6901234567892");
    EXPECT_EQ(Shown(form, {"bh"}), "101, 107, 108");
}

TEST_F(DocumentFormTest, AFailedSavingKeepsTheLinesAndAFailedPrintDoesNot)
{
    QWidget &form = Open("库存管理", "出库管理");
    Scan("101", {"2"});
    Click(form, "领料出库");
    SaveIsRefused("请选择出品部门！");
    Click(form, "报损");
    SaveIsRefused("请选择经办人！"); // of nobody's: the department can't even be chosen here
    Click(form, "领料出库");
    Type(form, "出品部门：", "吧台");
    SaveIsRefused("请选择经办人！");
    Type(form, "经办人：", "王小梅");
    Click(form, "保存后打印单据");

    // Renaming the code makes the goods vanish for the form and lets them be brought back. The
    // later save works without a new scan, which shows that the refusal kept the line.
    dm.db.Execute("update s_spxx set spxx_bh = 'away' where spxx_bh = '101'");
    SaveIsRefused("所选的物料[101]已被其他操作员删除，请重新选择！");
    dm.db.Execute("update s_spxx set spxx_bh = '101' where spxx_bh = 'away'");
    printerFails = true;
    // By the time printing fails the document is already stored. The form has to be emptied all
    // the same, or the lines could be saved a second time.
    ExpectBox("打印失败");
    Save();
    EXPECT_EQ(StoredHeader(Number("CK", 1)), "8|吧台|24|24|1|00000000000001||");
    EXPECT_EQ(Shown(form, {"bh"}), "");
    EXPECT_TRUE(Field(form, "客户名称：").isEnabled()) << "a sale again";
    EXPECT_EQ(Settings("SysSetup.ini").Text("F_ck", "ComboBox4"), "王小梅");
}

TEST_F(DocumentFormTest, ARefusalOffersTheSuppliersThatAreThereByNow)
{
    QWidget &form = Open("库存管理", "入库管理");
    Scan("101", {"2"});
    Type(form, "经办人：", "王小梅");
    // The new id makes the supplier a different record under the same name. The first save is
    // refused and reloads the choice, so the second one succeeds without anything being chosen
    // again.
    dm.db.Execute("update s_wldw set id = id + 100 where wldw_mc = '城南粮油批发'"); // deleted, and added again
    SaveIsRefused("供货商不正确，请重新选择！");
    Save();
}

TEST_F(DocumentFormTest, EveryWayOutAsksAboutUnsavedLines)
{
    const QString question = "有商品正在入库，确定要退出吗？";
    QWidget &form = Open("库存管理", "入库管理");
    Scan("101", {"2"});
    ExpectBox(question, Answer::No);
    Click(form, "退出(Esc)");
    Click(form, "入库查询");
    // The query page has its own exit button, which would close the unsaved lines with it, so it
    // has to ask as well. Going back shows them untouched.
    ExpectBox(question, Answer::No);
    Click(form, "退出");
    Click(form, "入库登记");
    EXPECT_EQ(Shown(form, {"bh", "sl"}), "101 2");
    ExpectBox(question);
    Press(window, Qt::Key_Escape);
    EXPECT_EQ(window.Tabs().count(), 1);
}

TEST_F(DocumentFormTest, AReturnRepeatsItsSaleAndIsFoundAgain)
{
    Post(Doc::Sale, {Line("101", "2", "30"), Line("102", "1", "40")});
    QWidget &form = Open("库存管理", "入库管理");
    Scan("103", {"1"});
    // Direct issue is ticked before the type changes to a return. It must have no effect there:
    // the sale posted above has number 1 of the issues, and a second one would appear as number 2.
    Click(form, "入库后直接领料");
    Click(form, "销售退货");
    ExpectBox("已经录入的1种商品将被替换。<br>确定要载入吗？");
    WhenShown<TF_djxx>([](TF_djxx &picker) {
        SavePicture(picker, "stockroom_source");
        Click(picker, "选中");
    });
    Click(form, "销售出库单");
    WhenShown<TF_cxwldw>([](TF_cxwldw &finder) {
        SavePicture(finder, "stockroom_finder");
        DoubleClickCell(finder, "幼儿园");
    });
    Click(form, "查找往来单位");
    EXPECT_EQ(TextOf(form, "联系人："), "老周");
    Type(form, "经办人：", "王小梅");
    Type(form, "实付金额：", "70");
    ExpectBox("保存完成！");
    // Enter in the paid amount saves like F5. The sale came to 2 x 30 + 40 = 100, of which 70 are
    // paid back.
    Enter(window);
    EXPECT_EQ(StoredHeader(Number("RK", 1)), "2|幼儿园|100|70|2|00000000000001||");
    EXPECT_EQ(StoredHeader(Number("CK", 2)), "") << "only purchases are issued directly";

    Click(form, "入库查询");
    Type(form, "单据类型：", "采购入库");
    EXPECT_EQ(Shown(form, {"djxx_bh"}), "");
    // A supplier is chosen before the type changes to a sales return. The document of 幼儿园 is still
    // found, so the supplier must not narrow this type.
    Type(form, "供货商：", "城南粮油批发");
    Type(form, "单据类型：", "销售退货");
    EXPECT_FALSE(Field(form, "出品部门：").isEnabled());
    EXPECT_EQ(Shown(form, {"bh", "sl"}), "101 2, 102 1");
    SavePicture(window, "stockroom_documents");
    Click(form, "明细表");
    Click(form, "查看单据");
    EXPECT_EQ(reports.at(0).values["单号"], Number("RK", 1));
    Click(form, "退出");
    EXPECT_EQ(window.Tabs().count(), 1);
}

TEST_F(DocumentFormTest, ADeliveryGoesBackWhole)
{
    dm.db.Execute("insert into s_wldw (wldw_bh, wldw_lx, wldw_mc, wldw_lxr) values ('2', 0, $1, '老李')",
                  supplier.name);
    supplier.code = "2";
    const UnitConversion boxes{{"107"}, "", {}, "箱", Quantity("12")};
    StockEntry delivery = Entry(
        Doc::Purchase, {DocumentLine{{"107"}, "啤酒", "瓶"}.Entered(Money("5"), {.big = Quantity("2")}, boxes)});
    delivery.warehouse = bar;
    delivery.paid = Money("50");
    PostStockEntry(dm.db, delivery);
    // The delivery was packed in twelves. The return has to keep that factor even after its line
    // was opened and confirmed, giving 2 x 12 = 24 bottles and not 20.
    dm.db.Execute("update c_dwzh set dwzh_ddwzhbl = 10 where dwzh_spbh = '107'"); // the brewery packs them anew

    QWidget &form = Open("库存管理", "出库管理");
    Click(form, "采购退货");
    for (int time = 0; time < 2; ++time) { // the second choice replaces the first
        WhenShown<TF_djxx>([](TF_djxx &picker) { Click(picker, "选中"); });
        Click(form, "采购入库单");
    }
    EXPECT_EQ(TextOf(form, "联系人："), "老李") << "of two suppliers with one name the one who delivered it";
    WhenShown<TF_kcgl_sl>([](TF_kcgl_sl &dialog) { Press(dialog, Qt::Key_F5); });
    Press(window, Qt::Key_F3);
    EXPECT_EQ(Shown(form, {"bh", "sl"}), "107 24");
    // The delivery cost 24 x 5 = 120 and 50 were paid, so 70 are owed and 120 - 70 = 50 come back.
    EXPECT_EQ(TextOf(form, "实收金额："), "50.00") << "nobody pays back what was still owed";
    Type(form, "经办人：", "王小梅");
    // A lone minus sign is a state that occurs while typing and is no amount. It must be refused
    // like an empty field and not be read as 0.
    for (const char *nothing : {"", "-"}) {
        Type(form, "实收金额：", nothing);
        SaveIsRefused("请输入实收金额！");
    }
    Type(form, "实收金额：", "50");
    Save();
    EXPECT_EQ(Value("select djxx_ywdwbh from s_djxx where djxx_lx = 7"), "2");
    // The goods leave the bar, where they were delivered, though no warehouse was chosen on the
    // form.
    EXPECT_EQ(Stock(main, "107") + ", " + Stock(bar, "107"), "120 4, 0 5");
}

TEST_F(DocumentFormTest, AReturnKeepsItsDeliveryWhenItsTypeIsChosenLast)
{
    dm.db.Execute("insert into s_wldw (wldw_bh, wldw_lx, wldw_mc) values ('2', 0, '渔港水产')");
    supplier = {"2", "渔港水产"};
    Post(Doc::Purchase, {Line("101", "10", "18")}); // unpaid

    QWidget &form = Open("库存管理", "出库管理");
    Type(form, "经办人：", "王小梅");
    // The delivery is picked while the form still stands on a sale. Changing the type afterwards
    // must keep the lines and the supplier, and work out the refund by the rules for returns.
    ChooseFirst(form, "采购入库单");
    Click(form, "采购退货");
    EXPECT_EQ(TextOf(form, "实收金额："), "0.00") << "nobody pays back what was never paid";
    Save();
    EXPECT_EQ(StoredHeader(Number("CK", 1)), "7|渔港水产|180|0|1|00000000000001||");
    QWidget &accounts = Open("统计信息", "供货商账务");
    // The return of 180 cancels the unpaid 180, so both documents end with no debt and drop out of
    // the list of debts.
    EXPECT_EQ(Shown(accounts, {"djxx_cdje", "qkje"}), "180 0, -180 0") << "nothing is left to pay";
    SavePicture(window, "stockroom_set_off");
    Click(accounts, "只显示欠款记录");
    Click(accounts, "查询");
    EXPECT_EQ(Shown(accounts, {"qkje"}), "");
}

TEST_F(DocumentFormTest, ADeliveryGoesBackInTwoParts)
{
    StockEntry delivery = Entry(Doc::Purchase, {Line("101", "10", "10")});
    delivery.paid = Money("40");
    PostStockEntry(dm.db, delivery);
    QWidget &form = Open("库存管理", "出库管理");
    Type(form, "经办人：", "王小梅");
    Click(form, "采购退货");
    ChooseFirst(form, "采购入库单");
    ChangeQuantity("5");
    // Of 100, 40 were paid. Sending back 5 for 50 merely lowers the debt of 60 to 10, so no money
    // returns.
    EXPECT_EQ(TextOf(form, "实收金额："), "0.00") << "60 are owed";
    Save();

    ChooseFirst(form, "采购入库单");
    ExpectBox("这张单据已经退回[货101]5斤，现在只列出其余的商品。");
    Click(form, "采购退货");
    // The remaining 5 are worth 50. The last 10 owed are set off first, which leaves the 40 that
    // were paid.
    EXPECT_EQ(Shown(form, {"bh", "sl"}) + " " + TextOf(form, "实收金额："), "101 5 40.00") << "10 are still owed";
    ChangeQuantity("6");
    // 5 + 6 = 11 is more than the 10 delivered. It is a question and not a refusal, and No must
    // leave the stock at 20 + 10 - 5 = 25.
    const QString question = "[货101]原单10斤，已经退回5斤，这次退回6斤。<br>确定要保存吗？";
    ExpectBox(question, Answer::No);
    Press(window, Qt::Key_F5);
    EXPECT_EQ(Stock(main, "101").section(' ', 0, 0), "25");
    ChangeQuantity("5");
    Save();

    Click(form, "采购退货");
    ExpectBox("这张单据已经退回[货101]10斤，没有可以再退的商品。"); // entered again after an interruption
    ChooseFirst(form, "采购入库单");
    EXPECT_EQ(Shown(form, {"bh"}) + Unbalanced(), "");
}

TEST_F(DocumentFormTest, NobodyRefundsADiscount)
{
    Post(Doc::Purchase, {Line("101", "10", "10")});
    // 100 due, 70 paid and 10 discount leave 20 owed.
    dm.db.Execute("update s_djxx set djxx_sfje = 70, djxx_yhje = 10 where djxx_lx = 1"); // 20 are still owed
    QWidget &form = Open("库存管理", "出库管理");
    Type(form, "经办人：", "王小梅");
    Click(form, "采购退货");
    ChooseFirst(form, "采购入库单");
    EXPECT_EQ(TextOf(form, "实收金额："), "70.00");
    ChangeQuantity("5");
    // The 5 that are kept cost 50. Payment and discount cover 80, so 80 - 50 = 30 come back and
    // the other 20 cancel the debt.
    EXPECT_EQ(TextOf(form, "实收金额："), "30.00") << "what is kept is paid by now, with its discount";
    Save();

    Click(form, "采购退货");
    ExpectBox("这张单据已经退回[货101]5斤，现在只列出其余的商品。");
    ChooseFirst(form, "采购入库单");
    EXPECT_EQ(TextOf(form, "实收金额："), "40.00");
    Save();
    QWidget &accounts = Open("统计信息", "供货商账务");
    // Over the three documents the payments (70 - 30 - 40), the discounts (10 - 10) and the
    // amounts set off (20 - 20) each come to 0. The discount is taken back with the second part
    // and not paid out.
    EXPECT_EQ(Shown(accounts, {"djxx_sfje", "djxx_yhje", "djxx_cdje", "qkje"}), "70 10 20 0, -30 0 -20 0, -40 -10 0 0");
}

TEST_F(DocumentFormTest, OneQuestionNamesAllThatCannotBeMeant)
{
    RememberHandler();
    QWidget &form = Open("库存管理", "入库管理");
    const QString tomorrow = QDate::currentDate().addDays(1).toString(Qt::ISODate);
    WhenShown<TF_kcgl_sl>([](TF_kcgl_sl &dialog) {
        Enter(dialog, "48"); // the price of a box
        Type(dialog, "大单位数量：", "2");
        Press(dialog, Qt::Key_F5);
    });
    Enter(window, "107");
    Scan("101", {""}); // the quantity was typed into another field
    Type(form, "操作日期：", tomorrow);
    // Three doubtful entries share one question, so a single No returns to the form with nothing
    // posted. After Yes, the 2 boxes raise the beer from 120 to 144.
    const QString question = "[啤酒]每瓶48.00元，上次进价4.00元。<br>[鸡胸肉]没有填写数量。<br>操作日期" + tomorrow +
                             "还没有到。<br>确定要保存吗？";
    ExpectBox(question, Answer::No);
    Press(window, Qt::Key_F5);
    EXPECT_EQ(Stock(main, "107"), "120 4");
    ExpectBox(question);
    Save();
    EXPECT_EQ(Stock(main, "107").section(' ', 0, 0), "144");
    EXPECT_EQ(TextOf(form, "操作日期："), today.From()) << "the next document is of today";
}

TEST_F(DocumentFormTest, ADirectIssueIsForOneDocument)
{
    RememberHandler();
    QWidget &form = Open("库存管理", "入库管理");
    Scan("102", {"3"});
    Click(form, "入库后直接领料");
    Type(form, "领料部门：", "吧台");
    Save(); // which leads back to the code
    Scan("102", {"10"});
    Save();
    // The first 3 come in and go straight out, leaving 30. The tick must be gone for the second
    // delivery, so its 10 stay and make 40.
    EXPECT_EQ(Stock(main, "102"), "40 18");
}

TEST_F(DocumentFormTest, APaidAmountThatWasTypedStaysWhenALineIsAdded)
{
    QWidget &form = Open("库存管理", "入库管理");
    Scan("101", {"10"});
    Type(form, "实付金额：", "100");
    Field(form, "物料编号：").setFocus();
    Scan("102", {"1"});
    // The sum grows from 120 to 120 + 18 = 138, while the typed 100 is left alone, down to its
    // missing decimals. It gives way below, when the delivery costs just 5 x 12 = 60.
    EXPECT_EQ(TextOf(form, "应付金额：") + " " + TextOf(form, "实付金额："), "138.00 100");
    ExpectBox("是否要删除该商品信息？");
    Press(window, Qt::Key_F4);
    EXPECT_EQ(TextOf(form, "实付金额："), "100");
    ChangeQuantity("5");
    EXPECT_EQ(TextOf(form, "实付金额："), "60.00") << "not more than it costs now";
}

TEST_F(DocumentFormTest, ATransferIsFilledFromThePickerAndASheet)
{
    Open("库存管理", "入库管理"); // its keys must not act from behind
    QWidget &form = Open("库存管理", "库存调拨");
    ExpectBox("请先选择出货仓库！");
    Press(window, Qt::Key_F2);
    Type(form, "出货仓库：", "默认仓库");
    WhenShown<TF_tempsp>([](TF_tempsp &picker) {
        // F5 before anything is taken over has to be refused with the picker left open, as the
        // rest of this callback goes on in it.
        ExpectBox("请选择商品！");
        Press(picker, Qt::Key_F5);
        Click(picker, "显示\"默认仓库\"商品");
        Type(picker, "查询条件：", "肉");
        // 肉 finds 101 first, so one step down leads to 102. The dialog then takes the price 20
        // before the quantity 3.
        Press(picker, Qt::Key_Down);
        WhenShown<TF_kcgl_sl>([](TF_kcgl_sl &dialog) {
            Enter(dialog, "20");
            Enter(dialog, "3");
        });
        Enter(picker);
        SavePicture(picker, "stockroom_picker");
        Press(picker, Qt::Key_F5);
    });
    Press(window, Qt::Key_F2);

    ExpectBox("有商品正在调拨是否要导入Excel文件?");
    WhenShown<TF_Excel_IN>([&](TF_Excel_IN &dialog) {
        // An ini file stands in for something that is no workbook. Just the beginning of the
        // message is compared, as the rest depends on the cause of the failure.
        EXPECT_TRUE(RefusalOf([&] {
                        dialog.Open(folder.filePath("DataServer.ini"));
                    }).startsWith("打开EXCEL文件失败,错误信息:"));
        ExpectBox("请选商品编码对应字段！");
        Click(dialog, "开始导入");
        // The heading 商品编码 is matched by itself, 件数 is not, so the refusal now moves on from the
        // code to the quantity.
        dialog.Open(SheetFile(folder, {{"商品编码", "件数"}, {"101", "4"}}));
        ExpectBox("请选商品数量对应字段！");
        Click(dialog, "开始导入");
        Type(dialog, "商品数量对应字段：", "件数");
        SavePicture(dialog, "stockroom_import");
        Click(dialog, "开始导入");
        SavePicture(dialog, "stockroom_imported");
        Click(dialog, "退出(Esc)");
    });
    ClickInMenu(ListWith(form, "bh"), "导入");

    SaveIsRefused("请选择调入仓库！");
    Type(form, "调入仓库：", "吧台仓库");
    Type(form, "经办人：", "王小梅");
    Click(form, "保存后打印单据");
    Save();
    // The picked line arrives with its typed price of 20. The sheet had no price column, and its
    // line arrives with 0.
    EXPECT_EQ(Stock(bar, "102") + ", " + Stock(bar, "101"), "3 20, 4 0");
    EXPECT_EQ(reports.at(0).lines.size(), 2u);
}

TEST_F(DocumentFormTest, TheCodeGivenToNewGoodsIsShownWhole)
{
    const QString code = "GN26122700080008";
    dm.db.Execute("insert into s_spxx (spxx_bh, spxx_mc, spxx_dw) values ($1, '进口黑胡椒碎瓶装', '瓶')", code);
    Open("库存管理", "入库管理");
    WhenShown<TF_kcgl_sl>([&](TF_kcgl_sl &dialog) {
        const auto labels = dialog.findChildren<QLabel *>();
        // The first star is for the iterator, the second for the pointer in the list. A label with
        // exactly this text has to exist, as the end of the list must not be dereferenced.
        const QLabel &shown = **std::ranges::find(labels, code, &QLabel::text);
        // Compares the room inside the label with the width of the text in its own font, so a code
        // that is cut off fails although the label's text is complete.
        EXPECT_GE(shown.contentsRect().width(), shown.fontMetrics().horizontalAdvance(code));
        Press(dialog, Qt::Key_Escape);
    });
    Enter(window, code);
}
