/*
 * Follows the printer settings of a house that starts with an empty database. A printer here is a
 * folder such as ./hot/, named either in the settings or in the route of a dish category. The
 * tests open the settings, answer their questions and then read the stored ways of printing or the
 * category's route. Refusals matter as much as saving: a choice that would silently print nothing
 * has to be corrected or switched off openly.
 */
#include "screens/station/tfprint_foodtype.h"
#include "screens/station/tfprint_setup.h"
#include "tests/support/hands.h"
#include "tests/support/own_house.h"
#include "tests/support/test_database.h"
#include "ui/forms/boxes.h"

#include <QTabWidget>

// A new restaurant gets its first printers: folders, which the settings offer once one of them names them.
class OwnPrintersTest : public DataModuleTest {
protected:
    OwnPrintersTest() : DataModuleTest(TestDatabase::Empty, &boxes)
    {
        // Points CUPS to a path in the test's folder, so printers installed on the computer don't
        // change the result.
        qputenv("CUPS_SERVER", folder.filePath("no print service").toUtf8());
        for (const char *section : {"one", "two"})
            dm.printer.WriteNumber(section, "printtype", 1); // as it is delivered
    }

    // exec returns only when the form is closed, so act has to end with a key that closes it. What
    // follows a call then sees the result, and act may refer to the caller's variables.
    void Open(std::function<void(tfprint_setup &form, QTabWidget &pages)> act)
    {
        WhenShown<tfprint_setup>([=](tfprint_setup &form) { act(form, *form.findChild<QTabWidget *>()); });
        tfprint_setup(dm).exec();
    }
    // Gives two digits, bills first and kitchen second: 11 as set up above, 00 with both off, 10
    // with only the kitchen off.
    QString Ways() { return dm.printer.Text("one", "printtype") + dm.printer.Text("two", "printtype"); }

    BoxPrompts boxes;
};

TEST_F(OwnPrintersTest, UntilThereIsOneNothingIsPrintedIfTheOwnerWantsThat)
{
    const QString none =
        "这台电脑还没有打印机。请先在系统里添加，做法见帮助“打印机”；添加后回到这里就能选用。<br>现在先不使用";
    const QString noBills = none + "前台账单、寄存票据打印功能吗？", noTickets = none + "后厨账单打印功能吗？";
    Open([&](tfprint_setup &form, QTabWidget &pages) {
        Type(form, "账单小票标题：", "柳岸小馆");
        ExpectBox(noBills, Answer::No);
        // Answering No leaves the form open and the way of printing as it was.
        Press(form, Qt::Key_F5);

        OwnHouse house(dm.db);
        // The route is added while the form is open. The next F5 must notice the folder it names
        // and ask for a choice, instead of offering again to do without a printer.
        dm.db.Execute("insert into c_xpfldy (xpfldy_lx, xpfldy_cpxlbh, xpfldy_xpdyj) values (0, $1, './hot/')",
                      house.AddCategory("热菜")); // one is added meanwhile
        ExpectBox("请选择前台账单、寄存票据打印时要用的小票打印机！");
        Press(form, Qt::Key_F5);
        Type(form, "选择小票打印机：", "./hot/");
        ExpectBox("请选择后厨小票打印时要用的打印机！");
        Press(form, Qt::Key_F5);
        // With the bill printer chosen, the check has moved on to the kitchen and turned to the
        // page where its printer is missing.
        EXPECT_EQ(pages.currentIndex(), 1);
        Press(form, Qt::Key_Escape);
    });
    EXPECT_EQ(Ways(), "11");

    // Without the route no folder is named any more, so both questions return. This time they are
    // accepted, which sets both ways to 0 and still saves the title.
    dm.db.Execute("delete from c_xpfldy");
    Open([&](tfprint_setup &form, QTabWidget &) {
        Type(form, "账单小票标题：", "柳岸小馆");
        ExpectBox(noBills);
        ExpectBox(noTickets);
        Press(form, Qt::Key_F5);
    });
    EXPECT_EQ(Ways(), "00");
    EXPECT_EQ(dm.printer.Text("one", "billtitle"), "柳岸小馆");
}

TEST_F(OwnPrintersTest, ACategoryPrintsWithItsFirstPrinter)
{
    OwnHouse(dm.db).AddCategory("热菜");
    dm.printer.WriteText("one", "printer", "./hot/");
    dm.printer.WriteText("two", "printer", "./bar/");
    dm.printer.WriteNumber("two", "printtype", 2);
    // Changes the category through its dialog and returns its stored flag and printer, such as "1
    // ./hot/". F5 follows act, so act must leave input that can be saved. Escape then closes only
    // the settings, as the category is stored already.
    const auto change = [&](std::function<void(TFprint_foodtype &)> act) {
        Open([&](tfprint_setup &form, QTabWidget &pages) {
            pages.setCurrentIndex(1);
            WhenShown<TFprint_foodtype>([&](TFprint_foodtype &category) {
                act(category);
                Press(category, Qt::Key_F5);
            });
            Click(form, "修改菜品小类打印设置");
            Press(form, Qt::Key_Escape);
        });
        return Value("select concat_ws(' ', xpfldy_sfdy, xpfldy_xpdyj) from c_xpfldy where xpfldy_lx = 0");
    };
    EXPECT_EQ(change([](TFprint_foodtype &category) {
                  // The box is ticked at first. Clearing it is refused while the category has no
                  // route of its own, so the second click ticks it again.
                  Click(category, "对该类型项目进行打印");
                  ExpectBox("这类菜品不需要出单时，请在“菜品小类设置”中修改它，勾选“本类菜品不在后厨单上打印”。");
                  Press(category, Qt::Key_F5);
                  Click(category, "对该类型项目进行打印");
                  Type(category, "选择小票打印机：", "./hot/");
                  Type(category, "小票打印机品牌：", "北洋");
                  SavePicture(category, "first_category_printer");
              }),
              "1 ./hot/");

    const QString off = "<br>这类菜品不需要出单时，请取消勾选“对该类型项目进行打印”。";
    EXPECT_EQ(change([&](TFprint_foodtype &category) {
                  Type(category, "onebillnum", "0");
                  ExpectBox("连续打印0份，就不会出单。请填写大于零的份数！" + off);
                  Press(category, Qt::Key_F5);
                  Click(category, "打印到后厨整单。连续打印");
                  ExpectBox("整单和一菜一单都没有勾选，就不会出单。请至少勾选一种！" + off);
                  Press(category, Qt::Key_F5);
                  // The 0 copies and the missing ticket kinds are left as they are. With printing
                  // off they no longer matter, and F5 after act succeeds.
                  Click(category, "对该类型项目进行打印");
              }),
              "0 ./hot/")
        << "the house has chosen that";
    // Only the printer is changed, and the flag must stay 0: choosing a printer doesn't switch
    // printing on again.
    EXPECT_EQ(change([](TFprint_foodtype &category) { Type(category, "选择小票打印机：", "./bar/"); }), "0 ./bar/")
        << "and stays with it";
}

TEST_F(OwnPrintersTest, ARouteThatPrintsNothingIsRefused)
{
    // Both printers are set, so the refusal below can only come from the ticket kinds.
    dm.printer.WriteText("one", "printer", "./hot/");
    dm.printer.WriteText("two", "printer", "./hot/");
    Open([&](tfprint_setup &form, QTabWidget &pages) {
        pages.setCurrentIndex(1);
        Click(form, "打印到后厨整单。连续打印");
        ExpectBox("整单和一菜一单都没有勾选，就不会出单。请至少勾选一种！<br>不需要出单时，请在“打印方式设置”中选择"
                  "“不使用后厨账单打印功能”。");
        Press(form, Qt::Key_F5);
        // With the kitchen's printing switched off no ticket kind is needed, and the same form can
        // be saved.
        Type(form, "打印方式设置：", "不使用后厨账单打印功能");
        Press(form, Qt::Key_F5);
    });
    EXPECT_EQ(Ways(), "10");
}
