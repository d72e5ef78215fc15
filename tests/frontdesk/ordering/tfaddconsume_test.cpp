/*
 * Plays a waiter at the ordering screen, mostly by keyboard, and compares the bill lines in the
 * database with what he ordered. Most tests put a bill on a table directly with OpenBillAt, work
 * on the screen through Order and read the result with Lines once it has closed. The first test
 * goes the whole way from the table map and also counts the keys. Dialogs are served by handlers
 * that must be registered before the key or click that opens them.
 */
#include "frontdesk/ordering/tfaddconsume.h"

#include "frontdesk/ordering/category_tree.h"
#include "frontdesk/ordering/tfaddbillemp.h"
#include "frontdesk/settlement/tfsettlement.h"
#include "frontdesk/tables/tfopentable_one.h"
#include "screens/catalogue/tfsearchfood.h"
#include "screens/ordering/line_commands.h"
#include "screens/ordering/tfbackfood.h"
#include "screens/ordering/tfchange_timeprice.h"
#include "screens/ordering/tfinputwhy.h"
#include "screens/ordering/tfmakenote.h"
#include "screens/ordering/tfselect_combo.h"
#include "screens/ordering/tftempfood.h"
#include "screens/staff/employee_picker.h"
#include "screens/table_service/tfopentable_group.h"
#include "tests/frontdesk/front_desk_test.h"
#include "ui/forms/closing_key.h"

#include <QComboBox>
#include <QTimer>
#include <QtTest/QTest>
#include <qpa/qwindowsysteminterface.h>

namespace {

// Counts the keys that both Keys functions send. It outlives a test, so the one that reads it sets
// it to zero first.
int pressed = 0;

// "\n" is Enter.
void Keys(QWidget &form, const char *typed)
{
    // A character is used as its own Qt key code. That holds for digits, signs and capital
    // letters, so dishes have to be typed as "GBJD" and not in small letters.
    for (const char *key = typed; *key; ++key, ++pressed)
        Press(form, *key == '\n' ? Qt::Key_Return : *key == '\t' ? Qt::Key_Tab : Qt::Key(*key));
}
// For keys that have no character, such as F5 or the arrows.
void Keys(QWidget &form, std::initializer_list<Qt::Key> keys)
{
    for (const Qt::Key key : keys) Press(form, key), ++pressed;
}

class OrderingScreenTest : public FrontDeskTest {
protected:
    // Stands in for the opening of a table, with four guests. The bill number is "KD" and the
    // table's number, so A1 gets KDA1, which some tests rely on. Both statements are needed: RunAt
    // looks up the bill by the table's name, and the table must be marked as taken.
    void OpenBillAt(const QString &table)
    {
        dm.db.Execute("insert into c_bkkd (bkkd_bh, bkkd_ctbh, bkkd_zctmc, bkkd_bkrs) "
                      "select 'KD' || ctxx_bh, ctxx_bh, ctxx_mc, 4 from c_ctxx where ctxx_mc = $1",
                      table);
        dm.db.Execute("update c_ctxx set ctxx_ctzt = 1 where ctxx_mc = $1", table);
    }
    // The steps run from a timer on the next turn of the event loop, when the handler that saw the
    // screen open has already returned. The handler is registered first, since RunAt opens the
    // screen.
    void Order(const QString &table, std::function<void(tfaddconsume &)> act)
    {
        WhenShown<tfaddconsume>([act = std::move(act)](tfaddconsume &form) {
            form.showNormal();
            form.resize(1366, 768);
            // It opens dialogs, and they are served like any others.
            QTimer::singleShot(0, &form, [=, &form] { act(form); });
        });
        RunAt(table, TableCommand::Order);
    }
    // Gives the lines in the order they were saved, leaving out ids up to the given one. Empty
    // remarks become null, which concat_ws skips without a double space, and trim_scale turns
    // 38.0000 into 38. A plain line reads "宫保鸡丁 1 38".
    std::string Lines(int from = 0)
    {
        return Value("select string_agg(concat_ws(' ', bkkdmx_cpmc, trim_scale(bkkdmx_cpsl), trim_scale(bkkdmx_cpzje), "
                     "nullif(bkkdmx_bz, ''), nullif(bkkdmx_yy, ''), nullif(bkkdmx_jdr, '')), ', ' order by id) "
                     "from c_bkkdmx where id > $1",
                     from)
            .toStdString();
    }
};

} // namespace

// A waiter who knows the codes doesn't touch the mouse.
TEST_F(OrderingScreenTest, FourGuestsOrderEightDishesWithAFewKeys)
{
    dm.system.WriteFlag("opentable", "addfood_one", true); // as he left it the last time
    dm.db.Execute("update c_tjcp set tjcp_xq = '1234567'");
    TFmain &main = Main();
    // Set to zero only here, so that preparing the data doesn't count.
    pressed = 0;
    WhenShown<tfopentable_one>([](tfopentable_one &form) {
        Keys(form, "4");
        Keys(form, {Qt::Key_F5});
    });
    // With the flag above, the ordering screen follows the opening of the table by itself, so its
    // handler has to wait already. Tab leads from the code to the quantity: "0801\t4\n" is four
    // beers at 8, which makes 32.
    WhenShown<tfaddconsume>([](tfaddconsume &form) {
        Keys(form, "0201\n0301\n0305\n0402\n0309\n0501\n0801\t4\n0601\n");
        SavePicture(form, "ordering_keys");
        Keys(form, {Qt::Key_F5});
    });
    Keys(main, {Qt::Key_F2});
    Keys(main, "A1\n");
    EXPECT_EQ(Value("select bkkd_bkrs || ' ' || bkkd_zctmc from c_bkkd"), "4 A1");
    EXPECT_EQ(
        Lines(),
        "凉拌黄瓜 1 16, 宫保鸡丁 1 38, 红烧肉 1 58, 水煮鱼 1 58, 酸辣土豆丝 1 18, 番茄蛋汤 1 16, 啤酒 4 32, 米饭 1 2");
    // It takes 49 as written: 4 to reach the table, 2 for the guests, 42 for the dishes and 1 to
    // save.
    EXPECT_LE(pressed, 60);
}

// What can be done with a dish, each with its dialog.
TEST_F(OrderingScreenTest, DishesAreWorkedOnWithTheKeys)
{
    OpenBillAt("A1");
    // A name that is far too long, to show in the pictures how the screen copes with it.
    dm.db.Execute(
        "update c_cpxx set cpxx_mc = '招牌秘制红烧狮子头配时令蔬菜（大份，需提前预订）' where cpxx_bh = '0306'");
    // The first visit saves five lines, one for each code. The second visit is checked without
    // them.
    Order("A1", [](tfaddconsume &form) {
        Keys(form, "0304\n0305\n0306\n0308\n0801\t12\n");
        Keys(form, {Qt::Key_F5});
    });
    dm.db.Execute("update c_bkkdmx set bkkdmx_cpzt = 6 where bkkdmx_cpbh = '0305'");
    dm.db.Execute("update c_bkkdmx set bkkdmx_cpzt = 3, bkkdmx_cccs = 2 where bkkdmx_cpbh = '0306'");
    Order("A1", [](tfaddconsume &form) {
        Keys(form, "\t\t\t"); // quantity, dishes, order
        EXPECT_EQ(form.focusWidget()->objectName(), "order");
        WhenShown<tfbackfood>([](tfbackfood &dialog) {
            SavePicture(dialog, "tfbackfood");
            Keys(dialog, "\n");
            Keys(dialog, {Qt::Key_Down, Qt::Key_F5});
        });
        // A line that is on the bill isn't removed. A second one with quantity -1 and amount -42
        // is written against it, with the chosen reason.
        Keys(form, {Qt::Key_Delete}); // the first line: it is on the bill already

        WhenShown<tfselect_combo>([](tfselect_combo &dialog) {
            SavePicture(dialog, "tfselect_combo");
            Keys(dialog, {Qt::Key_F5});
        });
        Keys(form, "0901\n");
        WhenShown<TFchange_timeprice>([](TFchange_timeprice &dialog) {
            SavePicture(dialog, "TFchange_timeprice");
            // Price first, then weight: 72 times 1.5 gives the 108 in the result.
            Keys(dialog, "72\n1.5\n");
        });
        Keys(form, "0401\n");
        Keys(form, "0309\n");
        WhenShown<tfmakenote>([](tfmakenote &dialog) {
            // A listed request is found by its initials. The text typed after it isn't in the list
            // and ends up in brackets.
            Keys(dialog, "SL\n");
            Type(dialog, "其它要求：", "分两盘装");
            Keys(dialog, {Qt::Key_F2});
            SavePicture(dialog, "tfmakenote");
            Keys(dialog, {Qt::Key_F5});
        });
        Keys(form, {Qt::Key_F3});
        WhenShown<tfaddbillemp>([](tfaddbillemp &dialog) {
            // The employee dialog opens another one, so its steps wait until its own handler has
            // returned.
            QTimer::singleShot(0, &dialog, [&dialog] {
                WhenShown<EmployeePicker>([](EmployeePicker &picker) { Keys(picker, "002\n"); });
                Keys(dialog, "1");
                SavePicture(dialog, "tfaddbillemp");
                Keys(dialog, {Qt::Key_F5});
            });
        });
        // The name goes to the chosen line only: 李小强 stands with 酸辣土豆丝 and not with the dish
        // ordered after it.
        Click(form, "下单员工");
        // Who only looks changes nobody.
        WhenShown<tfaddbillemp>([](tfaddbillemp &dialog) { Keys(dialog, {Qt::Key_F5}); });
        Click(form, "下单员工");
        Keys(form, "0202\n");
        WhenShown<tfinputwhy>([](tfinputwhy &dialog) {
            Keys(dialog, {Qt::Key_Down});
            // The hint must be shown exactly once. The gift keeps its quantity of 1, while its
            // amount goes from 18 to 0.
            EXPECT_EQ(
                std::ranges::count(dialog.findChildren<ShownText *>(), QString("1份全部赠送，18元"), &ShownText::Value),
                1);
            SavePicture(dialog, "tfinputwhy");
            Keys(dialog, {Qt::Key_F5});
        });
        Keys(form, {Qt::Key_F4});
        WhenShown<tftempfood>([](tftempfood &dialog) {
            for (const QComboBox *list : dialog.findChildren<QComboBox *>())
                EXPECT_EQ(list->currentText(), ""); // he has to choose
            Type(dialog, "菜品类别：", "热菜");
            Type(dialog, "计价单位：", "份");
            Type(dialog, "菜品单价：", "45");
            SavePicture(dialog, "tftempfood");
            Keys(dialog, {Qt::Key_F5});
        });
        Click(form, "临时菜");
        SavePicture(form, "ordering_full");
        form.resize(1920, 1080);
        // Lets the new size reach the layout before the picture is taken.
        QApplication::processEvents();
        SavePicture(form, "ordering_wide");
        Keys(form, {Qt::Key_F5});
    });
    // The ids up to 5 belong to the first visit, so these are the lines of the second one alone,
    // beginning with the returned dish.
    EXPECT_EQ(Lines(5),
              "回锅肉 -1 -42 上菜太慢, 双人套餐 1 68, 清蒸鲈鱼 1.5 108, 酸辣土豆丝 1 18 [分两盘装],少辣 李小强, "
              "皮蛋豆腐 1 0 老顾客, [热菜]临时菜 1 45");
}

TEST_F(OrderingScreenTest, TheOrderStaysUntilItIsSaved)
{
    OpenBillAt("A1");
    const QString question = "[本单消费信息已经被更改]。<br>在退出前，是否保存更改结果？";
    Order("A1", [&](tfaddconsume &form) {
        Keys(form, "0301\n");
        ExpectBox("消费单内容已经发生变化。在送单前，打印的将是发生改变前的内容。<br>确定要进行打印吗？",
                  Answer::Cancel);
        Click(form, "打印清单");
        // Cancel on the question keeps the screen open with the dish still on it.
        ExpectBox(question, Answer::Cancel);
        Keys(form, {Qt::Key_Escape});

        dm.db.Execute("update c_bkkd set bkkd_sfzd = 0"); // another station settles the bill
        const QString gone = "餐台[A1]的账单已经结账或取消，点菜内容没有保存！";
        ExpectBox(gone);
        Keys(form, {Qt::Key_F5});
        // Leaving asks first, and Yes tries to save, which fails for the same reason as F5 did.
        // The boxes come in this order, and the screen must survive both.
        ExpectBox(question, Answer::Yes);
        ExpectBox(gone);
        Keys(form, {Qt::Key_PageUp});

        // With the bill open again, the same unsaved line can still be changed and sent.
        dm.db.Execute("update c_bkkd set bkkd_sfzd = 1");
        Keys(form, "+");
        Keys(form, {Qt::Key_F5});
    });
    // Plus made two of the one dish, at 38 each. The earlier refusals have written nothing.
    EXPECT_EQ(Lines(), "宫保鸡丁 2 76");
    EXPECT_EQ(Value("select count(*) from c_tempa"), "0");
}

TEST_F(OrderingScreenTest, ADishThatTheKitchenSellsOutMeanwhileStaysOnTheScreen)
{
    OpenBillAt("A1");
    Order("A1", [&](tfaddconsume &form) {
        Keys(form, "0503\t2\n0301\n");
        // The dish sells out after it was put on the order, so the check while typing has passed
        // and only sending can notice.
        dm.db.Execute("update c_cpxx set cpxx_gqsl = 0 where cpxx_bh = '0503'");
        ExpectBox("菜品[老鸭汤]已经沽清。不允许再进行消费！<br>以上菜品没有送单，仍保留在点菜单上。其它内容已经保存！");
        Click(form, "送单(F5)");
        SavePicture(form, "ordering_sold_out");
        // Read while the screen is still open: the other dish has been saved, although one was
        // refused.
        EXPECT_EQ(Lines(), "宫保鸡丁 1 38");
        ExpectBox("确定要删除[老鸭汤]吗？");
        Click(form, "删除(Del)"); // it is the chosen one
        Click(form, "送单(F5)");
    });
    // Sending a second time must not write the saved dish again.
    EXPECT_EQ(Lines(), "宫保鸡丁 1 38");
    // The refused order hasn't touched the quantity on offer, which would otherwise be below zero.
    EXPECT_EQ(Value("select trim_scale(cpxx_gqsl) from c_cpxx where cpxx_bh = '0503'"), "0");
}

TEST_F(OrderingScreenTest, ADoubleClickHidesNoCategories)
{
    OpenBillAt("A1");
    Order("A1", [](tfaddconsume &form) {
        auto &categories = *form.findChild<QTreeWidget *>();
        // A double click on a branch of a tree normally folds it. If it did here, the category
        // below couldn't be clicked next.
        DoubleClickCell(categories, "所有菜类");
        ClickCell(categories, "热菜");
        EXPECT_EQ(categories.currentItem()->text(0), "热菜");
        Keys(form, {Qt::Key_Escape});
    });
}

TEST_F(OrderingScreenTest, ADoubleClickOnTheQuantityChoosesAllOfIt)
{
    OpenBillAt("A1");
    Order("A1", [](tfaddconsume &form) {
        // Without Enter the dish is only found and not yet ordered, so the quantity field shows
        // its 1.00 and can be recognised by that.
        Keys(form, "0301");
        const auto fields = form.findChildren<QLineEdit *>();
        QLineEdit &quantity = **std::ranges::find(fields, "1.00", &QLineEdit::text);
        quantity.setCursorPosition(0);
        // With the cursor at the start, its rectangle marks the left edge of the text; four pixels
        // further the click falls on the first digit.
        DoubleClickAt(quantity, quantity.inputMethodQuery(Qt::ImCursorRectangle).toRect().center() + QPoint(4, 0));
        // If only part of 1.00 were selected, the rest would stay beside what is typed. Half a
        // portion at 38 gives 19.
        Keys(form, "0.5\n");
        Keys(form, {Qt::Key_F5});
    });
    EXPECT_EQ(Lines(), "宫保鸡丁 0.5 19");
}

// An impatient second F5 neither saves again nor settles the bill on the map.
TEST_F(OrderingScreenTest, TheKeyThatClosedItDoesNothingOnTheMap)
{
    OpenBillAt("A1");
    Order("A1", [&](tfaddconsume &form) {
        Keys(form, "0301\n");
        // Set before the first F5, because that is the key that closes the screen. The second one
        // arrives when there is nothing left to save.
        ClosingKey::Watch().SetPause(500);
        QTest::keyClick(&form, Qt::Key_F5);
        QTest::keyClick(&form, Qt::Key_F5);
    });
    QTest::keyClick(&Main(), Qt::Key_F5); // a box or a settlement would fail the test
    EXPECT_EQ(Lines(), "宫保鸡丁 1 38");
}

// Whoever types a code wants that dish, whatever was looked at before, and typing asks the server nothing.
TEST_F(OrderingScreenTest, DishesAreFoundWhereverTheyAre)
{
    OpenBillAt("A1");
    Order("A1", [&](tfaddconsume &form) {
        auto &categories = *form.findChild<CategoryTree *>();
        // The name is searched at every depth of the tree, and the last match is taken. The dish
        // typed next doesn't belong to this category.
        categories.setCurrentItem(categories.findItems("酒水", Qt::MatchRecursive).back());
        SavePicture(form, "ordering_category");
        // Each letter narrows the list, and none of them may lead to a statement to the server.
        EXPECT_EQ(Statements([&] { Keys(form, "GBJD"); }), 0);
        Keys(form, "\n\n");                       // an impatient second Enter orders nothing
        Keys(form, {Qt::Key_Down, Qt::Key_Down}); // on to the list
        ExpectBox("菜品[老鸭汤]的消费数量不能大于它的沽清数量[5]！");
        // A letter there begins a search; what isn't found stays to be typed over.
        Keys(form, "\n9999\n0503\t6\n0601\t2.5\n");
        RightClick(*form.findChild<QWidget *>("order"));
        SavePicture(*QApplication::activePopupWidget(), "ordering_menu");
        // The menu has to go first, or it would take the F5 that follows.
        CloseMenu();
        Keys(form, {Qt::Key_F5});
    });
    EXPECT_EQ(Lines(), "宫保鸡丁 1 38, 麻婆豆腐 1 24, 米饭 2.5 5");
}

TEST_F(OrderingScreenTest, TheMouseTicksTheRequestThatItClicks)
{
    OpenBillAt("A1");
    Order("A1", [](tfaddconsume &form) {
        Keys(form, "GBJD\n");
        WhenShown<tfmakenote>([](tfmakenote &dialog) {
            // The click goes to the tick column of that row, without a key that would tick the
            // current row instead.
            ClickCell(dialog, "不要香菜", "选择");
            Keys(dialog, {Qt::Key_F5});
        });
        ClickInMenu(*form.findChild<QWidget *>("order"), "做法要求");
        Keys(form, {Qt::Key_F5});
    });
    EXPECT_EQ(Lines(), "宫保鸡丁 1 38 不要香菜");
}

// He types the weight, but the price has the focus.
TEST_F(OrderingScreenTest, AMarketPriceThatCantBeMeantIsAskedAbout)
{
    OpenBillAt("A1");
    QStringList asked;
    // The box handler refers to this variable, so changing it later changes the answer to the next
    // question.
    BoxAnswer answer = BoxAnswer::No;
    AnswerBoxesWith([&](BoxKind kind, const QString &text) {
        EXPECT_EQ(kind, BoxKind::Unlikely) << "Enter says no";
        asked << text;
        return answer;
    });
    Order("A1", [&](tfaddconsume &form) {
        WhenShown<TFchange_timeprice>([&](TFchange_timeprice &dialog) {
            // Meant as a weight, it lands in the price field. The answer is no, so the dialog
            // stays open and takes a new price.
            Keys(dialog, "1.2");
            Keys(dialog, {Qt::Key_F5});
            Keys(dialog, "70"); // the price has the focus again
            Keys(dialog, {Qt::Key_F5});
        });
        Keys(form, "0401\n");
        Keys(form, {Qt::Key_F5});
    });
    EXPECT_EQ(Lines(), "清蒸鲈鱼 1 70");

    // The same dialog is asked for directly this time, without the ordering screen around it, and
    // the question is confirmed.
    WhenShown<TFchange_timeprice>([&](TFchange_timeprice &dialog) {
        Keys(dialog, "12");
        answer = BoxAnswer::Confirmed;
        Keys(dialog, {Qt::Key_F5});
    });
    EXPECT_EQ(TFchange_timeprice::AskNewPrice({.name = "清蒸鲈鱼", .quantity = Quantity("1"), .price = Money("70")}),
              Money("12"));
    // Only two questions for three prices: 1.20 instead of 68 and 12 instead of 70 are doubted,
    // while 70 instead of 68 passes silently.
    EXPECT_EQ(asked, QStringList({"菜品[清蒸鲈鱼]的单价从68.00元改为1.20元。<br>确定吗？",
                                  "菜品[清蒸鲈鱼]的单价从70.00元改为12.00元。<br>确定吗？"}));
}

// Nobody was asked for the price of a room that a table brings along.
TEST_F(OrderingScreenTest, ADishThatCameWithoutAPriceGetsOne)
{
    OpenBillAt("A1");
    // Written straight to the bill that OpenBillAt has made, hence KDA1. There are two of them and
    // no price is given.
    dm.db.Execute("insert into c_bkkdmx (bkkdmx_bh, bkkdmx_cpmc, bkkdmx_cpsl, bkkdmx_cphcsl, bkkdmx_sfsjc) "
                  "values ('KDA1', '包间', 2, 2, 1)");
    Order("A1", [](tfaddconsume &form) {
        QWidget &lines = *form.findChild<QWidget *>("order");
        WhenShown<TFchange_timeprice>([](TFchange_timeprice &dialog) {
            Keys(dialog, "80");
            Keys(dialog, {Qt::Key_F5});
        });
        ClickInMenu(lines, "更改项目单价");
        RightClick(lines);
        // Once the line has a price, the menu no longer offers to change it.
        EXPECT_FALSE(CloseMenu().contains("更改项目单价"));
        Keys(form, {Qt::Key_F5});
    });
    // The price holds for one, so 80 for two makes 160.
    EXPECT_EQ(Lines(), "包间 2 160");
    EXPECT_EQ(Value("select count(bkkdmx_scdj) from c_bkkdmx"), "0"); // a discount counts from 80, not from nothing
}

TEST_F(OrderingScreenTest, ARequestWithACommaIsShownWithoutQuotes)
{
    OrderLine line;
    line.name = "清蒸鲈鱼";
    // Commas separate the requests, and quotes keep together one that contains a comma itself.
    // There are two here, the second being "去骨, 切小块".
    line.requests = "少辣,\"去骨, 切小块\"";
    EXPECT_EQ(LineCommands::Remark(line), "[清蒸鲈鱼]的备注：(叫起)少辣,去骨, 切小块");
}

// The server was slow: four dishes wait in the queue. And he keeps his finger on the last Enter.
TEST_F(OrderingScreenTest, EveryPressOfEnterIsOneDish)
{
    OpenBillAt("A1");
    Order("A1", [](tfaddconsume &form) {
        for (const char *key = "0301\n0305\n0801\t2\n0601\n"; *key; ++key) {
            // Enter and Tab have key codes of their own; any other character stands for itself.
            const int code = QHash<char, int>{{'\n', Qt::Key_Return}, {'\t', Qt::Key_Tab}}.value(*key, *key);
            // Asynchronous delivery only queues the key. All of them are waiting before the screen
            // handles the first, which a direct press wouldn't bring about.
            QWindowSystemInterface::handleKeyEvent<QWindowSystemInterface::AsynchronousDelivery>(
                form.windowHandle(), QEvent::KeyPress, code, {}, QString(QChar(*key)));
        }
        QApplication::processEvents();
        // The last argument marks the event as a repeat of a held key. It must not order the rice
        // again.
        QKeyEvent held(QEvent::KeyPress, Qt::Key_Return, {}, "\r", true);
        QApplication::sendEvent(form.focusWidget(), &held);
        Keys(form, {Qt::Key_F5});
    });
    EXPECT_EQ(Lines(), "宫保鸡丁 1 38, 红烧肉 1 58, 啤酒 2 16, 米饭 1 2");
}

TEST_F(OrderingScreenTest, PartsOfASetMenuAreSwapped)
{
    OpenBillAt("A1");
    Order("A1", [](tfaddconsume &form) {
        WhenShown<tfselect_combo>([](tfselect_combo &dialog) {
            // Both the question and the dish picker open on top of this dialog, so its steps run
            // after its own handler has returned.
            QTimer::singleShot(0, &dialog, [&dialog] {
                ExpectBox("确定要删除菜品[宫保鸡丁]吗？");
                // Minus takes out the current part, and the star below swaps one for a dish from
                // the picker.
                Keys(dialog, "-");
                WhenShown<tfsearchfood>([](tfsearchfood &picker) {
                    Keys(picker, "SZNR");
                    SavePicture(picker, "tfsearchfood");
                    Keys(picker, "\n"); // the only one
                });
                Keys(dialog, "*");
                // A set that differs from its standard contents is confirmed once more before it
                // is added.
                ExpectBox("当前套餐内容已经做过修改。确定添加本套餐吗？");
                Keys(dialog, {Qt::Key_F5});
            });
        });
        Keys(form, "0901\n");
        Keys(form, {Qt::Key_F5});
    });
    // The parts are saved with the bill as they were changed: the new dish comes first, and the
    // removed one is missing.
    EXPECT_EQ(Value("select string_agg(bkkdtc_tccpmc, ' ' order by id) from c_bkkdtc"), "水煮牛肉 番茄蛋汤 米饭");
}

TEST_F(OrderingScreenTest, GuestsTakeAFurtherTableWhileTheyOrder)
{
    OpenBillAt("A1");
    Order("A1", [](tfaddconsume &form) {
        Keys(form, "0301\n");
        // Space ticks the table and F5 takes it.
        WhenShown<tfopentable_group>([](tfopentable_group &dialog) { Keys(dialog, {Qt::Key_Space, Qt::Key_F5}); });
        Click(form, "增加餐台");
        Keys(form, {Qt::Key_F5});
    });
    // The further table gets a bill of its own that points to the first one: both carry KDA1,
    // marked M for A1 and D for A2.
    EXPECT_EQ(
        Value("select string_agg(concat_ws(' ', bkkd_zctmc, bkkd_sfbd, bkkd_zdbh), ', ' order by id) from c_bkkd"),
        "A1 M KDA1, A2 D KDA1");
    // The dish was on the screen before the table was added. It must neither get lost nor be saved
    // twice.
    EXPECT_EQ(Lines(), "宫保鸡丁 1 38");
}

TEST_F(OrderingScreenTest, SettlementMayFollow)
{
    OpenBillAt("A1");
    QString shown;
    // Registered before the order begins, because the settlement opens from the ordering screen
    // itself. Escape leaves it without settling.
    WhenShown<tfsettlement>([&](tfsettlement &form) {
        shown = Value("select count(*) from c_bkkdmx"); // saved before it opens
        SavePicture(form, "settlement_after_order");
        Keys(form, {Qt::Key_Escape});
    });
    Order("A1", [](tfaddconsume &form) {
        Keys(form, "0301\n");
        Click(form, "送单并结账");
    });
    // The count was taken when the settlement appeared, so the one dish was on the bill by then.
    EXPECT_EQ(shown, "1");
}
