/*
 * Drives the print setup window page by page and checks where its settings end up: in the
 * station's settings files through dm.printer and dm.system, in the database for the whole house,
 * and in dm.login for the running session. The fixture's Open runs the window, and the function
 * passed to it acts in it and has to close it. Much of this is about saving no more than was
 * changed, so that values stored meanwhile by another window or station survive. The dialogs for
 * printers, categories and ticket styles are tried here too.
 */
#include "screens/station/tfprint_setup.h"

#include "core/secrets.h"
#include "screens/station/printer_choice.h"
#include "screens/station/tfhelp_print_type.h"
#include "screens/station/tfprint_foodtype.h"
#include "screens/station/tfprint_newname.h"
#include "screens/station/tfprint_style1.h"
#include "screens/station/tfprinter_setup.h"
#include "screens/station/tfprinter_setup_edit.h"
#include "tests/support/hands.h"
#include "tests/support/network_printer.h"
#include "tests/support/test_database.h"
#include "ui/forms/boxes.h"

#include <QPlainTextEdit>
#include <QTabWidget>
#include <QTableView>
#include <QTest>
#include <QTimer>

namespace {

} // namespace

class PrintSetupTest : public DataModuleTest {
protected:
    // Used as tab indexes by GoTo and Shown, so the order must be that of the tabs in the window.
    enum Page { Receipts, Kitchen, DishCheck, Devices, Habits };

    PrintSetupTest() : DataModuleTest(TestDatabase::Demonstration, &boxes)
    {
        // Points the print service to a socket that doesn't exist, so that the printers of the
        // computer running the tests play no part. The printers used here are mostly folders that
        // take the tickets as files.
        qputenv("CUPS_SERVER", folder.filePath("no print service").toUtf8());
        dm.printer.WriteText("two", "printer", "./tickets/kitchen/");
    }

    // The settings, with one of their pages in front.
    void Open(Page page, const QString &picture, std::function<void(tfprint_setup &)> act)
    {
        // The handler copies page, picture and act. exec comes back only when the window is
        // closed, so every act has to end with a key that closes it, and may refer to the locals
        // of its test.
        WhenShown<tfprint_setup>([=](tfprint_setup &form) {
            GoTo(form, page);
            SavePicture(form, picture);
            act(form);
        });
        tfprint_setup(dm).exec();
    }
    static void GoTo(tfprint_setup &form, Page page) { form.findChild<QTabWidget *>()->setCurrentIndex(page); }
    static int Shown(tfprint_setup &form) { return form.findChild<QTabWidget *>()->currentIndex(); }

    BoxPrompts boxes;
};

const QString allOnOne = "使用小票打印机打印后厨单(所有消费菜品打印到同一张后厨单上)";

TEST_F(PrintSetupTest, WhatGuestsGetOnPaper)
{
    dm.printer.WriteNumber("one", "printtype", 0);
    Open(Receipts, "", [&](tfprint_setup &form) {
        Type(form, "打印方式设置：", "使用小票打印机打印前台账单、寄存票据");
        SavePicture(form, "print_setup_receipts");
        // Receipts need a printer and none is set yet. After the refusal Escape must leave the
        // stored type at 0.
        ExpectBox("请选择前台账单、寄存票据打印时要用的小票打印机！");
        Press(form, Qt::Key_F5);
        Press(form, Qt::Key_Escape);
    });
    EXPECT_EQ(dm.printer.Number("one", "printtype"), 0);

    dm.printer.WriteText("one", "printer", "./tickets/receipts/");
    Open(Receipts, "", [&](tfprint_setup &form) {
        Type(form, "打印方式设置：", "使用小票打印机打印前台账单、寄存票据");
        // The two leading blanks belong to the text and must survive the saving; they are part of
        // the value compared below.
        Type(form, "账单小票脚注1：", "  电话：5551234");
        // The two refusals differ: 0 isn't a positive number, while 999999999 is one but beyond
        // the accepted range.
        Type(form, "账单自动打印", "0");
        ExpectBox("账单自动打印数量只能是大于零的整数！");
        Press(form, Qt::Key_F5);
        Type(form, "账单自动打印", "999999999");
        ExpectBox("账单自动打印数量设置不正确，请检查！");
        Press(form, Qt::Key_F5);
        Type(form, "账单自动打印", "2");
        Type(form, "单位标志图片：", "/no/logo.bmp");
        ExpectBox("指定的单位标志图片文件不存在。请确认！");
        Press(form, Qt::Key_F5);
        Type(form, "单位标志图片：", "");
        Press(form, Qt::Key_F5);
    });
    const auto saved = [&](const char *key) { return dm.printer.Text("one", key); };
    // Type 1, 2 copies and 3 blank lines, which nobody has typed here, followed by the footer with
    // its blanks.
    EXPECT_EQ(saved("printtype") + saved("billnum") + saved("blanknum") + saved("billfooter1"), "123  电话：5551234");
}

TEST_F(PrintSetupTest, AStationsOwnPrinters)
{
    // No printer of this name can be found, so the window can't offer it. Saving must still keep
    // it.
    dm.printer.WriteText("two", "printer_backup", "switched off");
    Open(Kitchen, "print_setup_driver", [&](tfprint_setup &form) {
        Type(form, "打印方式设置：", allOnOne);
        Type(form, "小票打印机品牌：", "芯烨");
        Type(form, "onebillnum", "999999999");
        ExpectBox("连续打印份数设置不正确，请检查！");
        Press(form, Qt::Key_F5);
        Type(form, "onebillnum", "2");
        Type(form, "onebillfontstyle", "倍高倍宽样式");
        Type(form, "blanknum", "");
        // F5 is pressed on another page than the one with the empty field. The window must turn
        // back to the page where the mistake is.
        GoTo(form, Habits);
        ExpectBox("尾部打印空行数量设置不正确，请检查！");
        Press(form, Qt::Key_F5);
        EXPECT_EQ(Shown(form), Kitchen);
        Type(form, "blanknum", "1");
        Press(form, Qt::Key_F5);
    });
    const auto saved = [&](const char *key) { return dm.printer.Text("two", key); };
    // One digit for each setting in the order read: type 1, brand 5, 2 copies, font style 3, 1
    // blank line.
    EXPECT_EQ(saved("printtype") + saved("printertype") + saved("onebillnum") + saved("onebillfontstyle") +
                  saved("blanknum"),
              "15231");
    EXPECT_EQ(saved("printer"), "./tickets/kitchen/");
    EXPECT_EQ(saved("printer_backup"), "switched off") << "nobody has chosen another one";
    EXPECT_EQ(dm.login.KitchenTicketPrintMode, 1) << "from now on";

    // The print service doesn't answer, and somebody changes something else.
    dm.printer.WriteText("two", "printer", "switched off");
    Open(Kitchen, "", [](tfprint_setup &form) {
        GoTo(form, Habits);
        Type(form, "联系地址：", "柳岸路1号");
        Press(form, Qt::Key_F5);
    });
    // The printer that couldn't be found is kept, and printing has not been turned off because of
    // it.
    EXPECT_EQ(saved("printer") + saved("printtype"), "switched off1");
    EXPECT_EQ(Value("select xtrz_nr from c_xtrz order by id desc limit 1"),
              "其它营业设置，联系地址：原无，现柳岸路1号");
}

TEST_F(PrintSetupTest, WhatAPageOnlyHidesIsntToldAsGone)
{
    dm.printer.WriteNumber("one", "printtype", 1);
    dm.printer.WriteText("one", "printer", "./tickets/receipts/");
    dm.printer.WriteNumber("two", "printtype", 1);
    const QString receipts = "使用小票打印机打印前台账单、寄存票据", noReceipts = "不使用前台账单、寄存票据打印功能",
                  noTickets = "不使用后厨账单打印功能";
    // Sets both ways of printing, saves and returns the newest log entry. The title is typed only
    // with receipts turned on, as the page hides it otherwise.
    const auto change = [&](const QString &ofReceipts, const QString &ofTickets) {
        Open(Receipts, "", [&](tfprint_setup &form) {
            Type(form, "打印方式设置：", ofReceipts);
            if (ofReceipts == receipts) Type(form, "账单小票标题：", "东篱");
            GoTo(form, Kitchen);
            Type(form, "打印方式设置：", ofTickets);
            Press(form, Qt::Key_F5);
        });
        return Value("select xtrz_nr from c_xtrz order by id desc limit 1").toStdString();
    };
    dm.printer.WriteText("one", "billtitle", "柳岸小馆");
    // Turning the printing off hides the printer, the title and more, but they are still stored.
    // The log may name the two types and nothing that merely went out of sight.
    EXPECT_EQ(change(noReceipts, noTickets),
              ("前台账单、寄存票据打印设置，打印方式设置：原" + receipts + "，现" + noReceipts +
               "，后厨单打印设置，打印方式设置：原" + allOnOne + "，现" + noTickets)
                  .toStdString());
    // The old title 柳岸小馆 is known again, which shows that hiding the field did not erase it.
    EXPECT_EQ(change(receipts, noTickets), ("前台账单、寄存票据打印设置，打印方式设置：原" + noReceipts + "，现" +
                                            receipts + "，账单小票标题：原柳岸小馆，现东篱")
                                               .toStdString());
}

// A box gives the focus back to the list, which would ask again.
TEST_F(PrintSetupTest, AListOfPrintersAsksNobodyUntilItIsOpened)
{
    dm.printer.WriteNumber("two", "printtype", 1);
    Open(Kitchen, "", [&](tfprint_setup &form) {
        // Takes the first printer list that is visible. The other pages have lists of their own,
        // which are hidden.
        PrinterChoice *printers = nullptr;
        for (QComboBox *list : form.findChildren<QComboBox *>())
            if (!printers && list->isVisible()) printers = dynamic_cast<PrinterChoice *>(list);
        ASSERT_TRUE(printers);
        // The focus goes elsewhere first, so that setFocus below really moves it.
        form.findChild<QTabWidget *>()->setFocus();
        EXPECT_EQ(Statements([&] { printers->setFocus(); }), 0);
        dm.printer.WriteText("one", "printer", "./tickets/receipts/"); // one is added meanwhile
        // Opening the list is the moment to look for printers, so the one written just before must
        // be in it.
        printers->showPopup();
        EXPECT_GE(printers->findText("./tickets/receipts/"), 0);
        printers->hidePopup();
        Press(form, Qt::Key_Escape);
    });
}

TEST_F(PrintSetupTest, ThePrintMonitorsPrinters)
{
    Open(DishCheck, "", [&](tfprint_setup &form) {
        Type(form, "打印类型：", "网络集中打印");
        GoTo(form, Kitchen);
        Type(form, "打印方式设置：", allOnOne);
        Type(form, "选择小票格式：", "80mm大字样式");
        // Network printing was chosen before there is any network printer. The box offers to do
        // without kitchen tickets, and No leaves the window open so that a printer can be added.
        ExpectBox("还没有网络打印机。请点击“设置网络打印机”添加。<br>现在先不使用后厨账单打印功能吗？", Answer::No);
        Press(form, Qt::Key_F5);
        // Two dialogs lie inside each other here. Each handler is registered before the click that
        // opens its dialog, the inner one from within the outer.
        WhenShown<TFprinter_setup>([](TFprinter_setup &list) {
            WhenShown<TFprinter_setup_edit>([](TFprinter_setup_edit &dialog) {
                Type(dialog, "打印机名称：", "热菜间");
                Type(dialog, "打印机IP：", "192.168.1.50");
                Press(dialog, Qt::Key_F5);
            });
            Click(list, "添加");
            Press(list, Qt::Key_Escape);
        });
        Click(form, "设置网络打印机");
        Type(form, "选择网络打印机：", "热菜间");
        SavePicture(form, "print_setup_network");
        Press(form, Qt::Key_F5);
    });
    // Kind 0 prints in way 1 on 热菜间. Kind 1 is off and has no printer: the left join gives null,
    // which concat_ws leaves out.
    EXPECT_EQ(Value("select string_agg(concat_ws(' ', wldy_dylx, wldy_dyfs, dyjxx_mc), ', ' order by wldy_dylx) "
                    "from c_wldy left join c_dyjxx on dyjxx_bh = wldy_dyjbh"),
              "0 1 热菜间, 1 0");
    EXPECT_EQ(dm.login.TicketPrintType, 1);
    // The second argument is what Text returns for a missing key. Getting it back proves that
    // nothing was written to this station's own style.
    EXPECT_EQ(dm.printer.Text("two", "billstyle", "as it was"), "as it was");
}

TEST_F(PrintSetupTest, AStationThatStillPrintsTheOldWayLeavesTheHouseItsNewOne)
{
    dm.db.Execute("update c_xtsz set xtsz_dylx = 1"); // by another station, after this one had started
    // Nothing is changed in the window. Saving must not write back the 0 this station started
    // with, but take over the 1 for its session.
    Open(Habits, "", [](tfprint_setup &form) { Press(form, Qt::Key_F5); });
    EXPECT_EQ(Value("select xtsz_dylx from c_xtsz"), "1");
    EXPECT_EQ(dm.login.TicketPrintType, 1);
}

TEST_F(PrintSetupTest, WhatAnotherStationHasSavedMeanwhileStays)
{
    PrinterList(dm.db).Save({.name = "热菜间", .address = "127.0.0.1"});
    dm.db.Execute("update c_xtsz set xtsz_dylx = 1");
    dm.db.Execute("insert into c_wldy (wldy_dylx, wldy_dyfs, wldy_xpgs, wldy_dyjbh, wldy_ishczd, wldy_hczdsl) "
                  "select 0, 1, '80mm小票样式', dyjxx_bh, 1, 1 from c_dyjxx");
    Open(Kitchen, "", [&](tfprint_setup &form) {
        Click(form, "在小票上打印菜品条形码");
        GoTo(form, Habits);
        Type(form, "联系地址：", "柳岸路1号");
        Type(form, "密码：", "secret");

        // From here on another station changes the same rows while the window is open with the old
        // values. Saving may write just the fields changed in the window.
        dm.db.Execute("update c_xtsz set xtsz_dylx = 0");
        dm.db.Execute("update c_wldy set wldy_hczdsl = 3");
        dm.db.Execute("update c_xtxx set xtxx_dzxx = 'new@house'");
        dm.db.Execute("update c_sms set sms_net = 1, sms_hyxf = 1, sms_hyxfnr = '谢谢'");
        Press(form, Qt::Key_F5);
    });
    EXPECT_EQ(Value("select xtsz_dylx from c_xtsz"), "0");
    // The 1 was there before, the 3 copies came from the other station and the last 1 is the
    // barcode ticked here.
    EXPECT_EQ(Value("select concat_ws(' ', wldy_dyfs, wldy_hczdsl, wldy_isdytxm) from c_wldy where wldy_dylx = 0"),
              "1 3 1");
    EXPECT_EQ(Value("select concat_ws(' ', xtxx_dzxx, xtxx_lxdz) from c_xtxx"), "new@house 柳岸路1号");
    EXPECT_EQ(Value("select concat_ws(' ', sms_net, sms_hyxf, sms_hyxfnr) from c_sms"), "1 1 谢谢");
    // The password is stored in protected form, so it has to be revealed before it can be
    // compared.
    EXPECT_EQ(Reveal(Value("select sms_pass from c_sms")), "secret");
}

TEST_F(PrintSetupTest, OfTwoWindowsOnOneComputerEachWritesWhatWasChangedInIt)
{
    dm.printer.WriteNumber("one", "printtype", 1);
    dm.printer.WriteText("one", "printer", "./tickets/receipts/");
    dm.printer.WriteText("four", "readerpsw", Protect("A0A1A2"));
    dm.printer.WriteNumber("two", "printtype", 1);
    // Both windows are filled before either is saved, so each still holds the old values when the
    // other writes.
    tfprint_setup desk(dm), touch(dm);
    for (tfprint_setup *window : {&desk, &touch}) {
        window->show();
        for (const Page page : {Kitchen, Devices, Habits}) GoTo(*window, page);
    }
    Click(desk, "金额自动四舍五入");
    Click(desk, "不显示座位数量");
    Click(desk, "显示顶部按钮");
    GoTo(desk, Devices);
    for (const char *field : {"IC卡密码：", "确认密码："}) Type(desk, field, "B0B1B2");
    GoTo(desk, Kitchen);
    Type(desk, "onebillnum", "3");
    GoTo(desk, Receipts);
    Type(desk, "账单小票标题：", "东篱");
    // The first window saves now. The second one saves later and must not put its older values
    // over these.
    Press(desk, Qt::Key_F5);

    Click(touch, "金额取整，精确到");
    Click(touch, "不显示宾客人数");
    GoTo(touch, Devices);
    Click(touch, "使用钱箱驱动打开");
    ExpectBox("钱箱驱动没有设置，不能打开！");
    // The test has already written the driver to the file when the click below goes back to the
    // command. That is the choice the window was opened with, so comparing with the values at
    // opening would find no change and leave the driver in place.
    Click(touch, "测试钱箱"); // stores it at once
    Click(touch, "使用指令打开钱箱");
    GoTo(touch, Kitchen);
    Click(touch, "在小票上打印菜品条形码");
    Press(touch, Qt::Key_F5);

    const auto saved = [&](const char *section, const char *key) { return dm.printer.Text(section, key); };
    EXPECT_EQ(saved("one", "billtitle"), "东篱");
    // The 3 copies come from the first window and the barcode from the second, though both were
    // saved to the same section.
    EXPECT_EQ(saved("two", "onebillnum") + saved("two", "printbarcode"), "31");
    EXPECT_EQ(Reveal(saved("four", "readerpsw")), "B0B1B2");
    EXPECT_EQ(saved("four", "usemoneyboxcommand") + saved("four", "usemoneyboxdriver"), "10");
    EXPECT_EQ(saved("five", "viewseatnum") + saved("five", "viewmannum"), "11");
    EXPECT_EQ(saved("five", "autoround") + saved("five", "moneyround"), "01")
        << "one kind of rounding, the last chosen";
    EXPECT_FALSE(dm.system.Flag("viewstyle", "ShowTop", true));
}

TEST_F(PrintSetupTest, ARefusedSavingStoresNothing)
{
    dm.printer.WriteNumber("one", "printtype", 1);
    dm.printer.WriteText("one", "printer", "./tickets/receipts/");
    PrinterList(dm.db).Save({.name = "热菜间", .address = "127.0.0.1"});
    Open(Habits, "", [&](tfprint_setup &form) {
        Click(form, "显示顶部按钮");
        Type(form, "联系地址：", "新路2号");
        GoTo(form, Kitchen);
        Type(form, "打印类型：", "网络集中打印");
        GoTo(form, Receipts);
        // Hangul can't be stored in the settings file. The refusal must come before anything else
        // is written, though the changes on the other pages are fine by themselves.
        Type(form, "账单小票标题：", "식당");
        ExpectBox("“식당”中含有无法保存的字符，请修改后重试！");
        Press(form, Qt::Key_F5);

        Type(form, "账单小票标题：", "新标题");
        GoTo(form, Kitchen);
        Type(form, "打印方式设置：", allOnOne);
        Type(form, "选择小票格式：", "80mm大字样式");
        Type(form, "选择网络打印机：", "热菜间");
        // The printer disappears after it was chosen, so the mistake shows only while saving. By
        // then nothing may have reached the database, the settings files or the session.
        dm.db.Execute("delete from c_dyjxx");
        ExpectBox("打印后厨小票打印的网络打印机不存在。请检查！");
        Press(form, Qt::Key_F5);
        Press(form, Qt::Key_Escape);
    });
    EXPECT_EQ(Value("select xtsz_dylx from c_xtsz"), "0");
    EXPECT_EQ(dm.login.TicketPrintType, 0);
    EXPECT_NE(Value("select xtxx_lxdz from c_xtxx"), "新路2号");
    EXPECT_NE(dm.printer.Text("one", "billtitle"), "新标题");
    EXPECT_TRUE(dm.system.Flag("viewstyle", "ShowTop", true));
}

TEST_F(PrintSetupTest, TheStyleStaysChosenWhenKeysLeadToItsEditor)
{
    Open(Kitchen, "", [&](tfprint_setup &form) {
        Type(form, "打印方式设置：", allOnOne);
        Type(form, "选择小票格式：", "80mm小票样式");
        WhenShown<tfprint_style1>([](tfprint_style1 &editor) { Press(editor, Qt::Key_Escape); });
        // Down leads from the last style to the entry that opens the style editor. When the editor
        // is left, the style chosen before must be back, or F5 would store the entry's text as a
        // style.
        Press(form, Qt::Key_Down);
        Press(form, Qt::Key_F5);
    });
    EXPECT_EQ(dm.printer.Text("two", "billstyle"), "80mm小票样式");
}

TEST_F(PrintSetupTest, ARemovedStyleLeavesTheList)
{
    TicketStyles(dm.db).SaveAs(TicketKind::Kitchen, {.name = "热菜/凉菜", .width = 32});
    Open(Kitchen, "", [&](tfprint_setup &form) {
        Type(form, "打印方式设置：", allOnOne);
        Type(form, "选择小票格式：", "热菜/凉菜");
        WhenShown<tfprint_style1>([](tfprint_style1 &editor) {
            ExpectBox("确定要删除当前的小票打印格式吗？");
            ExpectBox("小票样式删除成功！");
            Press(editor, Qt::Key_Delete);
            Press(editor, Qt::Key_Escape);
        });
        // This entry opens the editor, where the handler above deletes the style in use. The list
        // must then fall back to one that exists, and 58mm小票样式 is what gets stored.
        Type(form, "选择小票格式：", "自定义打印格式……");
        Press(form, Qt::Key_F5);
    });
    EXPECT_EQ(dm.printer.Text("two", "billstyle"), "58mm小票样式");
}

TEST_F(PrintSetupTest, EachCategoryByItself)
{
    dm.printer.WriteNumber("two", "printtype", 2);
    // The category has lost its row of settings. Opening the page must supply one, or the category
    // would be missing from the list.
    dm.db.Execute("delete from c_xpfldy where xpfldy_cpxlbh = '02'");
    Open(Kitchen, "print_setup_categories", [&](tfprint_setup &form) {
        const auto lists = form.findChildren<QTableView *>();
        auto *categories = *std::ranges::find_if(lists, &QWidget::isVisible);
        EXPECT_EQ(categories->currentIndex().siblingAtColumn(1).data().toString(), "凉菜")
            << "with a row of its own again";
        WhenShown<TFprint_foodtype>([](TFprint_foodtype &category) {
            // The supplied row has no printer yet, so saving it is refused.
            ExpectBox("请选择要使用的小票打印机，然后进行保存！");
            Press(category, Qt::Key_F5);
            Press(category, Qt::Key_Escape);
        });
        categories->setFocus();
        Press(form, Qt::Key_Return);

        // Now a printer is stored but no brand. The window opened next therefore meets the other
        // refusal, the one for the brand.
        dm.db.Execute("update c_xpfldy set xpfldy_xpdyj = './cold/' where xpfldy_cpxlbh = '02'");
        Press(form, Qt::Key_Escape);
    });
    Open(Kitchen, "", [&](tfprint_setup &form) {
        WhenShown<TFprint_foodtype>([](TFprint_foodtype &category) {
            ExpectBox("请选择小票打印机对应的品牌，然后进行保存！");
            Press(category, Qt::Key_F5);
            Type(category, "小票打印机品牌：", "北洋");
            Click(category, "对该类型项目进行打印");
            SavePicture(category, "category_route");
            Press(category, Qt::Key_F5);
        });
        Click(form, "修改菜品小类打印设置");
        Press(form, Qt::Key_Escape);
    });
    // The string ends in a blank because the last column is empty but not null: concat_ws skips
    // nulls, yet keeps the separator for an empty string.
    EXPECT_EQ(Value("select concat_ws(' ', xpfldy_sfdy, xpfldy_xpdyj, xpfldy_xpdyjpp, xpfldy_xpbfdyj) from c_xpfldy "
                    "where xpfldy_lx = 0 and xpfldy_cpxlbh = '02'"),
              "1 ./cold/ 北洋 ");
}

TEST_F(PrintSetupTest, ACategoryKeepsWhatAnotherStationHasChangedMeanwhile)
{
    dm.printer.WriteNumber("two", "printtype", 2);
    Open(Kitchen, "", [&](tfprint_setup &form) {
        // Stored after the setup window has read the categories but before the dialog opens. The
        // printer below changes even later, with the dialog already open. Both must survive next
        // to the one box ticked here.
        dm.db.Execute("update c_xpfldy set xpfldy_zddysl = 5 where xpfldy_lx = 0 and xpfldy_cpxlbh = '02'");
        WhenShown<TFprint_foodtype>([this](TFprint_foodtype &category) {
            dm.db.Execute("update c_xpfldy set xpfldy_xpdyj = './cold/' where xpfldy_lx = 0 and xpfldy_cpxlbh = '02'");
            Click(category, "在小票上打印菜品条形码");
            Press(category, Qt::Key_F5);
        });
        Click(form, "修改菜品小类打印设置");
        Press(form, Qt::Key_Escape);
    });
    EXPECT_EQ(Value("select concat_ws(' ', xpfldy_zddysl, xpfldy_dytxm, xpfldy_xpdyj) from c_xpfldy "
                    "where xpfldy_lx = 0 and xpfldy_cpxlbh = '02'"),
              "5 1 ./cold/");
}

TEST_F(PrintSetupTest, TheCardReadersKeyIsKeptSecret)
{
    dm.printer.WriteText("four", "readerpsw", "FFFFFFFFFFFF"); // typed into the file
    Open(Devices, "", [&](tfprint_setup &form) {
        Click(form, "使用读卡器");
        Type(form, "IC卡类型：", "接触式");
        Type(form, "readerport", "COM3");
        // The blanks around the key are dropped before it is stored, as the key revealed below
        // shows.
        Type(form, "IC卡密码：", " A0A1A2 ");
        SavePicture(form, "print_setup_devices");
        GoTo(form, Habits);
        // The second field is still without the new key. As with the other pages, the window
        // returns to where the mistake is.
        ExpectBox("IC卡密码两次输入不一致。请确认！");
        Press(form, Qt::Key_F5);
        EXPECT_EQ(Shown(form), Devices);
        Type(form, "确认密码：", "A0A1A2");
        Press(form, Qt::Key_F5);
    });
    const auto saved = [&](const char *key) { return dm.printer.Text("four", key); };
    // Reader in use 1, type 1 and port 3, since COM3 is stored as a number. The speed of 9600 was
    // not typed.
    EXPECT_EQ(saved("usereader") + saved("readertype") + saved("readerport") + " " + saved("readerbit"), "113 9600");
    EXPECT_FALSE(saved("readerpsw").contains("A0A1A2"));
    EXPECT_EQ(Reveal(saved("readerpsw")), "A0A1A2");
    Open(Devices, "", [&](tfprint_setup &form) {
        for (const char *field : {"IC卡密码：", "确认密码："}) Type(form, field, "C0C1C2");
        GoTo(form, Habits);
        Type(form, "密码：", "secret");
        Press(form, Qt::Key_F5);
    });
    // The log says that the key and the password were changed but must show neither of them.
    EXPECT_EQ(Value("select xtrz_nr from c_xtrz order by id desc limit 1").toStdString(),
              "外接设备连接设置，IC卡密码已更改，其它营业设置，短信密码已更改");

    const QString unreadable = Protect("B0B1B2");
    dm.printer.WriteText("four", "readerpsw", unreadable);
    // With another phrase the stored key can no longer be revealed, so the window can't show it.
    // Saving must keep the stored text and not replace it with an empty key.
    Settings("DataServer.ini").WriteText("DataServer", "KeyPhrase", "another");
    Open(Devices, "", [](tfprint_setup &form) { Press(form, Qt::Key_F5); });
    EXPECT_EQ(saved("readerpsw"), unreadable) << "nobody has typed a new one";
}

TEST_F(PrintSetupTest, DevicesAndHabits)
{
    Open(Devices, "", [&](tfprint_setup &form) {
        // No customer display is turned on, so a click on its test must explain that and do
        // nothing else.
        ExpectBox("尚未启用客显设备，不能进行客显的测试！");
        Click(form, "总计");
        Click(form, "使用钱箱驱动打开");
        ExpectBox("钱箱驱动没有设置，不能打开！");
        Click(form, "测试钱箱");
        EXPECT_FALSE(dm.printer.Flag("four", "usemoneyboxcommand", true)) << "it is kept at once";
        GoTo(form, Habits);
        Click(form, "金额取整，精确到");
        Click(form, "宾客开台时，必须输入服务员工信息");
        Click(form, "显示顶部按钮");
        Click(form, "结账时，使用语音播报消费金额功能");
        Type(form, "联系地址：", "柳岸路1号");
        SavePicture(form, "print_setup_habits");
        Press(form, Qt::Key_F5);
    });
    // The change to the driver is in the log although the test of the drawer had stored it before
    // F5. What counts here is the state when the window was opened. A setting that had no value is
    // told as 原无.
    EXPECT_EQ(Value("select xtrz_nr from c_xtrz where xtrz_lx = '修改前台设置'").toStdString(),
              "外接设备连接设置，钱箱设置：原使用指令打开钱箱，现使用钱箱驱动打开，"
              "其它营业设置，显示顶部按钮：原是，现否，金额取整，精确到：原否，现是，结账设置：原无，现个位，"
              "结账时，使用语音播报消费金额功能：原否，现是，宾客开台时，必须输入服务员工信息：原否，现是，"
              "联系地址：原无，现柳岸路1号");
    EXPECT_FALSE(dm.printer.Flag("five", "autoround", true)) << "one kind of rounding ends the other";
    EXPECT_TRUE(dm.printer.Flag("five", "moneyround") && dm.printer.Flag("five", "inputwaiter") &&
                dm.printer.Flag("five", "TTS"));
    EXPECT_FALSE(dm.system.Flag("viewstyle", "ShowTop", true));
    EXPECT_EQ(Value("select concat_ws(' ', xtxx_dwmc, xtxx_lxdz) from c_xtxx"), "柳岸小馆 柳岸路1号");
}

TEST_F(PrintSetupTest, PrintersAreKnownByNameAndAddress)
{
    PrinterList printers(dm.db);
    printers.Save({.name = "热菜间", .address = "127.0.0.1"});
    const Row old = printers.List().front();
    // Listens on a port of its own and receives what the test print sends.
    NetworkPrinter paper;
    WhenShown<TFprinter_setup_edit>([&](TFprinter_setup_edit &dialog) {
        Type(dialog, "打印机名称：", "热菜间");
        Type(dialog, "打印机IP：", "127.0.0.1");
        // Port numbers end at 65535.
        Type(dialog, "端口号:", "70000");
        const auto refused = [&](const char *why) {
            ExpectBox(why);
            Press(dialog, Qt::Key_F5);
        };
        refused("端口号设置不正确。请检查！");
        Type(dialog, "端口号:", QString::number(paper.Port()));
        // The name is compared first, then the address. The stored printer uses another port than
        // this one and the address is refused all the same, so the port makes no difference.
        refused("系统中已经存在该名称的打印机,请检查！");
        Type(dialog, "打印机名称：", "吧台");
        refused("系统中已经存在使用该IP的打印机,请检查！");
        SavePicture(dialog, "printer_edit");
        Click(dialog, "打印测试");
        EXPECT_TRUE(paper.NextDocument().contains("127.0.0.1"));
        // A serial printer is known by its port, so the address refused above no longer matters.
        Click(dialog, "串口(COM口)打印机");
        ExpectBox("请选择串口打印机的通讯串口！");
        Press(dialog, Qt::Key_F5);
        Type(dialog, "通讯串口：", "COM2");
        Type(dialog, "打印机备注：", "酒水");
        Press(dialog, Qt::Key_Return);
    });
    // Without a row the dialog adds a printer. With one, as below, it changes that printer, whose
    // own name and address must not count as taken.
    TFprinter_setup_edit(printers, nullptr).Run();
    // Its own name is free.
    WhenShown<TFprinter_setup_edit>([](TFprinter_setup_edit &dialog) { Press(dialog, Qt::Key_F5); });
    TFprinter_setup_edit(printers, &old).Run();
    // The empty serial port and the empty address leave two blanks in a row. The address typed for
    // the second printer was not stored, as it became a serial one.
    EXPECT_EQ(Value("select string_agg(concat_ws(' ', dyjxx_mc, dyjxx_ip, dyjxx_com, dyjxx_dk), ', ' order by id) "
                    "from c_dyjxx"),
              "热菜间 127.0.0.1  9100, 吧台  COM2 9600");
}

TEST_F(PrintSetupTest, TicketStylesShowWhatTheyPrint)
{
    WhenShown<tfprint_style1>([&](tfprint_style1 &editor) {
        const auto preview = [&] { return editor.findChild<QPlainTextEdit *>()->toPlainText().split('\n'); };
        // The heading is cut to the 32 columns of this style. Chinese characters take two columns,
        // so the line ends after 单 and a blank.
        EXPECT_EQ(preview()[6], "   项目                数量  单 ");
        Click(editor, "打印小票明细的标题栏");
        Click(editor, "宾客人数");
        Type(editor, "项目名称宽度", "5");
        // The heading is gone and the number of guests too. A name width of 5 has room for two
        // Chinese characters, 凉拌, and one blank.
        EXPECT_EQ(preview().mid(3, 4),
                  (QStringList{"餐台:大厅1号 ", "时间:2013-01-01 11:30", QString(32, '-'), "叫 凉拌 1     份    "}));
        SavePicture(editor, "ticket_style");

        WhenShown<tfprint_newname>([](tfprint_newname &dialog) {
            ExpectBox("请输入小票格式的名称！");
            Press(dialog, Qt::Key_F5);
            Type(dialog, "小票格式名称：", "80mm大字样式");
            ExpectBox("小票格式名称[80mm大字样式]已经存在，请使用其它名称！");
            Press(dialog, Qt::Key_F5);
            Type(dialog, "小票格式名称：", "窄");
            ExpectBox("当前小票样式已经成功保存为新的样式！");
            Press(dialog, Qt::Key_F5);
        });
        // Saves the changed settings under the new name. The built-in style they started from must
        // stay as it was.
        Press(editor, Qt::Key_F4);

        ExpectBox("该小票打印格式是系统内置的格式。允许修改设置，但不允许删除！");
        Click(editor, "删除(Del)");
        // The refused deletion shows the style as stored, so the number of guests is back.
        EXPECT_EQ(preview()[3], "餐台:大厅1号 人数:6人 ") << "as it is stored";
        // This style may be deleted. It goes for kitchen tickets alone; the other kind still has
        // one of the same name in the final list.
        Type(editor, "选择小票格式：", "80mm大字样式");
        ExpectBox("确定要删除当前的小票打印格式吗？");
        ExpectBox("小票样式删除成功！");
        Press(editor, Qt::Key_Delete);
        Type(editor, "选择小票格式：", "窄");
        // Neither an empty width nor one far beyond any paper may be saved; 24 is accepted.
        for (const char *width : {"", "3200000"}) {
            Type(editor, "小票每一行的最大长度为", width);
            ExpectBox("小票每一行的最大长度设置不正确，请检查！");
            Press(editor, Qt::Key_F5);
        }
        Type(editor, "小票每一行的最大长度为", "24");
        ExpectBox("小票样式保存成功！");
        Press(editor, Qt::Key_F5);
    });
    tfprint_style1(dm.db, TicketKind::Kitchen, "58mm小票样式").exec();
    // 窄 has the 24 typed last, and the 0 and 5 set before it was saved as a new style. 58mm小票样式
    // still has 32, 1 and 20, so trying changes in the preview stored nothing.
    EXPECT_EQ(
        Value("select string_agg(concat_ws(' ', xpys1_lx, xpys1_mc, xpys1_kd, xpys1_bkrs, xpys1_xmmckd), ', ' "
              "order by xpys1_lx, xpys1_mc) from c_xpys1"),
        "0 58mm小票样式 32 1 20, 0 80mm小票样式 48 1 32, 0 窄 24 0 5, 1 58mm小票样式 32 1 20, 1 80mm大字样式 48 1 15, "
        "1 80mm小票样式 48 1 32");
}

TEST_F(PrintSetupTest, ExplainsThePrintTypes)
{
    WhenShown<TFhelp_print_type>([](TFhelp_print_type &help) {
        SavePicture(help, "print_type_help");
        Press(help, Qt::Key_Escape);
    });
    // exec comes back once Escape has closed the window, so the handler has to press it.
    TFhelp_print_type().exec();
}
