/*
 * Works the touch order screen through whole visits to table A1 and then checks which lines the
 * bill has in the database. A test hands its script to OpenAndOrder or Order, which runs it on the
 * order screen once that is shown. Inside the script the handler of a dialog and the text of an
 * expected box are set before the tap that brings them up. Tests of hasty fingers raise the pause
 * of TapGuard for single steps and put it back to 0, because that setting is shared by all
 * windows.
 */
#include "screens/ordering/tfchange_timeprice.h"
#include "screens/ordering/tfmakenote.h"
#include "screens/ordering/tfprintlostbill.h"
#include "screens/ordering/tfselect_combo.h"
#include "screens/ordering/tftempfood.h"
#include "tapfront/ordering/tfaddconsume.h"
#include "tapfront/ordering/tfpub_select_food.h"
#include "tapfront/tables/tfopentable_one.h"
#include "tapfront/tables/tfpub_select.h"
#include "tests/tapfront/touch_desk_test.h"
#include "ui/forms/tfinputmsg.h"
#include "ui/lists/card_grid.h"
#include "ui/touch/tap_guard.h"

#include <QListWidget>
#include <QTableView>

using tapfront::TFpub_select_food;

namespace {

class TouchOrderingTest : public TouchDeskTest {
protected:
    // The command lies in a panel that is opened by the first tap, so both taps are needed in this
    // order.
    void TapOther(QWidget &order, const QString &command)
    {
        Tap(order, "其它");
        Tap(order, command);
    }
    // The label must exist; the result of the search is used without a check.
    static QString Text(QWidget &form, const char *name) { return form.findChild<QLabel *>(name)->text(); }
};

} // namespace

TEST_F(TouchOrderingTest, TwoQuickTapsOnADishAreTwoPortions)
{
    OpenAndOrder("A1", [&](QWidget &order) {
        CardGrid &cards = Cards(order, "sb_food");
        DoubleClickAt(*cards.viewport(), cards.PlaceOf(0).center());
        // The same again with a mouse, which sends a double click as an event of its own kind. The
        // event goes to the window, so the place is mapped from the viewport to the order screen.
        QTest::mouseDClick(order.windowHandle(), Qt::LeftButton, {},
                           cards.viewport()->mapTo(&order, cards.PlaceOf(1).center()));
        Tap(order, "送单");
    });
    EXPECT_EQ(Lines("bkkdmx_cpmc"), "凉拌黄瓜 凉拌黄瓜 皮蛋豆腐 皮蛋豆腐");
}

TEST_F(TouchOrderingTest, TheSecondTapThatOpenedTheOrderTakesNoDish)
{
    // This only picks the table. The button tapped at the end of the test opens it, after all
    // handlers are set.
    TapTable("A1");
    WhenShown<tapfront::tfopentable_one>([&](QWidget &form) {
        TapKeys(form, "12"); // quickly, on keys side by side
        const auto buttons = form.findChildren<QAbstractButton *>();
        const QAbstractButton &open = **std::ranges::find(buttons, "开台并点菜", &QAbstractButton::text);
        // Kept in screen coordinates, because the order screen that comes next has another origin
        // than this form.
        const QPoint finger = open.mapToGlobal(open.rect().center());
        WhenShown<tapfront::tfaddconsume>([&, finger](QWidget &order) {
            const CardGrid &cards = Cards(order, "sb_food");
            // The test proves something only if a card lies where the button was, so this is
            // checked before the second tap is sent there.
            ASSERT_EQ(order.childAt(order.mapFromGlobal(finger)), cards.viewport());
            ClickAt(*cards.viewport(), cards.viewport()->mapFromGlobal(finger));
            TapDish(order, "0201");
            Tap(order, "送单");
        });
        // With so long a pause the stray tap counts as quick even on a slow machine. Only 0201 is
        // on the bill in the end, so the tap at the button's old place has added nothing.
        TapGuard::SetPause(60000);
        Tap(form, "开台并点菜");
        TapGuard::SetPause(0);
    });
    Tap(Main(), "开台");
    EXPECT_EQ(Lines("bkkdmx_cpmc"), "凉拌黄瓜");
    EXPECT_EQ(Value("select bkkd_bkrs from c_bkkd"), "12");
}

// Dishes are tapped one after the other. What is tapped after a set menu or a fish was meant for the next card.
TEST_F(TouchOrderingTest, TheTapForTheNextDishAnswersNoDialogOfTheLast)
{
    OpenAndOrder("A1", [&](QWidget &order) {
        // Raises the pause for one action. It leaves 0 behind even when called inside another such
        // action, so in the handlers below the tap after a quick one is taken at once.
        const auto tapQuickly = [](auto act) {
            TapGuard::SetPause(60000);
            act();
            TapGuard::SetPause(0);
        };
        WhenShown<tfselect_combo>([&](QWidget &form) {
            // Cancel comes too early and is ignored, so the form is still open; the confirmation
            // after it counts and the set menu is added at 68.
            tapQuickly([&] { Tap(form, "取消(Esc)"); });
            ASSERT_TRUE(form.isVisible());
            Tap(form, "确定(F5)");
        });
        tapQuickly([&] { TapDish(order, "0901"); });
        WhenShown<TFchange_timeprice>([&](QWidget &form) {
            const CardGrid &cards = Cards(order, "sb_food");
            const QPoint finger = cards.viewport()->mapToGlobal(cards.PlaceOf(cards.Chosen()).center());
            const auto keys = form.findChildren<QAbstractButton *>();
            const QAbstractButton &below = **std::ranges::find(keys, "4", &QAbstractButton::text);
            // Moves the dialog by the distance between its key "4" and the card just tapped, so
            // that a second tap on the card would hit that key.
            form.move(form.pos() + finger - below.mapToGlobal(below.rect().center()));
            // Of these quick taps the "4" under the finger and the confirmation are dropped, while
            // 1, 3 and 8 are taken. The price is therefore 138 and not 4138, and the dialog stays
            // open until it is confirmed again.
            tapQuickly([&] {
                TapKeys(form, "4");   // the second of two quick taps on the fish
                TapKeys(form, "138"); // whoever knows the dialog doesn't wait for it
                Tap(form, "确定(F5)");
            });
            ASSERT_TRUE(form.isVisible());
            Tap(form, "确定(F5)");
        });
        tapQuickly([&] { TapDish(order, "0401"); });
        WhenShown<TfInputMsg>([&](QWidget &box) {
            // Here the quick key does count: the fish ends up with the quantity 2, and the set
            // menu keeps 1.
            tapQuickly([&] { TapKeys(box, "2"); }); // it was opened to type in it
            Tap(box, "确定(F5)");
        });
        tapQuickly([&] { Tap(order, "数量"); });
        ClickCell(order, "双人套餐");
        Tap(order, "送单");
    });
    EXPECT_EQ(Lines("bkkdmx_cpmc, trim_scale(bkkdmx_cpdj), trim_scale(bkkdmx_cpsl)"), "双人套餐|68|1 清蒸鲈鱼|138|2");
}

TEST_F(TouchOrderingTest, ADoubleTapOnAnAllergyIsOne)
{
    OpenAndOrder("A1", [&](QWidget &order) {
        TapDish(order, "0201");
        WhenShown<tfmakenote>([&](QWidget &form) {
            // A tap toggles the tick, so a double tap taken as two would leave the request out of
            // the note.
            DoubleClickCell(form, "不要香菜", "选择");
            Tap(form, "确定(F5)");
        });
        Tap(order, "做法");
        WhenShown<tfmakenote>([&](QWidget &form) {
            for (const char *request : {"少辣", "过敏"}) ClickCell(form, request, "选择");
            // The list holds what has been ticked, and a tap takes an entry off. Once 少辣 is gone
            // 过敏 moves up under the finger, and a second tap would take that off as well. The note
            // has to end as 不要香菜,过敏.
            DoubleClickCell(*form.findChild<QListWidget *>(), "少辣"); // not the allergy below, too
            Tap(form, "确定(F5)");
        });
        Tap(order, "做法");
        Tap(order, "送单");
    });
    EXPECT_EQ(Lines("bkkdmx_bz"), "不要香菜,过敏");
}

TEST_F(TouchOrderingTest, ADoubleTapLeavesAPanelOpen)
{
    OpenAndOrder("A1", [&](QWidget &order) {
        for (const auto &[button, panel] : {std::pair{"img_other", "panel_other"}, {"ImgBtn19", "panel_food_search"}}) {
            // Each tap on the button opens or closes its panel. Were the double tap counted as
            // two, the panel would be closed again here; the single tap afterwards shows that
            // closing still works.
            DoubleClick(order, button);
            EXPECT_TRUE(order.findChild<QWidget *>(panel)->isVisible()) << button;
            Tap(order, button);
            EXPECT_FALSE(order.findChild<QWidget *>(panel)->isVisible()) << button;
        }
        Press(order, Qt::Key_Escape);
    });
}

TEST_F(TouchOrderingTest, EachBarcodeReplacesTheLastOneInTheSearch)
{
    // Gives the two drinks 13 digits each, such as 690123456 and 0801 joined to 6901234560801.
    dm.db.Execute("update c_cpxx set cpxx_txm = '690123456' || cpxx_bh where cpxx_bh in ('0801', '0802')");
    OpenAndOrder("A1", [&](QWidget &order) {
        const auto scan = [&](const QString &barcode) {
            // The focus is asked for at every digit, since the first one may move it from the list
            // into the search field.
            for (const QChar digit : barcode) QTest::keyClick(order.focusWidget(), digit.toLatin1());
            Press(order, Qt::Key_Return);
        };
        // Leaves a code without a match in the search. If the next one were appended to it instead
        // of replacing it, no card would be found.
        scan("6901234560000"); // nobody has it
        for (const auto &[barcode, name] : {std::pair{"6901234560801", "啤酒"}, {"6901234560802", "可乐"}}) {
            scan(barcode);
            // One card on the page means that the search holds this barcode alone.
            ASSERT_EQ(Cards(order, "sb_food").EndOfPage(), 1) << name;
            TapCard(order, "sb_food", 0);
            ClickCell(order, name); // the next one is read while the list has the focus
        }
        Tap(order, "送单");
    });
    EXPECT_EQ(Lines("bkkdmx_cpmc"), "啤酒 可乐");
}

TEST_F(TouchOrderingTest, ADishThatTheKitchenSellsOutMeanwhileStaysOnTheScreen)
{
    OpenAndOrder("A1", [&](QWidget &order) {
        TapDish(order, "0503");
        TapDish(order, "0201");
        // Changed behind the back of the screen, while both dishes are on it but not yet sent.
        dm.db.Execute("update c_cpxx set cpxx_gqsl = 0 where cpxx_bh = '0503'");
        ExpectBox("菜品[老鸭汤]已经沽清。不允许再进行消费！<br>以上菜品没有送单，仍保留在点菜单上。其它内容已经保存！");
        Tap(order, "送单");
        LookAt(order, "order-sold-out");
        // The refused dish was tapped first, yet the one after it has been saved: one line that
        // fails doesn't hold up the others.
        EXPECT_EQ(Lines("bkkdmx_cpmc"), "凉拌黄瓜");
        ExpectBox("确定要删除[老鸭汤]吗？");
        Tap(order, "删除");
        // The deletion is a change that has not been sent, hence the question. The answer No
        // leaves the saved line as it is.
        ExpectBox("[本单消费信息已经被更改]。<br>在退出前，是否保存更改结果？", Answer::No);
        Tap(order, "关闭");
    });
    EXPECT_EQ(Lines("bkkdmx_cpmc"), "凉拌黄瓜");
}

TEST_F(TouchOrderingTest, ASpecialHasItsPriceAndLimitsOnEveryCard)
{
    // All seven weekdays, so that the test holds on any day. With a limit of 1 the first portion
    // costs 58, and the second asks and then costs 78.
    dm.db.Execute("update c_tjcp set tjcp_xq = '1234567', tjcp_zxgsl = 1");
    OpenAndOrder("A1", [&](QWidget &order) {
        TapDish(order, "0402");
        ExpectBox("菜品[水煮鱼]超出特价限量，按标准价78.00元计价。<br>确定继续点菜吗？");
        TapDish(order, "0402");
        dm.db.Execute("update c_cpxx set id = id + 10000 where cpxx_bh = '0201'"); // deleted, and its code given again
        ExpectBox("菜品[0201]已经不存在！");
        TapDish(order, "0201");
        Tap(order, "送单");
    });
    EXPECT_EQ(Lines("bkkdmx_cpmc, trim_scale(bkkdmx_cpdj)"), "水煮鱼|58 水煮鱼|78");
}

TEST_F(TouchOrderingTest, CardsAreNarrowedWithoutStatementsAndTheViewIsRemembered)
{
    // Adds categories 10 to 29, enough to spread the tabs over several groups. The last one gets a
    // dish with a long name, so the layout is tried at its widest.
    dm.db.Execute("insert into c_cpxl (cpxl_bh, cpxl_mc, cpxl_ssdlbh) select n, '很长的分类名称' || n, '02' "
                  "from generate_series(10, 29) n");
    dm.db.Execute(
        "update c_cpxx set cpxx_xlbh = '29', cpxx_mc = '十年陈酿绍兴花雕蒸深海大黄鱼配时蔬' where cpxx_bh = '0203'");
    dm.db.Execute("update c_cpfamx set cpfamx_cpxlbh = '29' where cpfamx_cpxlbh = '07'");
    OpenAndOrder("A1", [&](QWidget &order) {
        EXPECT_EQ(Text(order, "Label16"), "共-2-页  第-1-页");
        const auto lookAround = [&] {
            Tap(order, "food_pagedown");
            EXPECT_EQ(Text(order, "Label16"), "共-2-页  第-2-页");
            Tap(order, "查找");
            TapKeys(order, "DF");
        };
        // Turning the page and searching work on what the screen has already loaded; a single
        // statement sent would fail the test.
        EXPECT_EQ(Statements(lookAround), 0);
        EXPECT_EQ(Cards(order, "sb_food").EndOfPage(), 2);
        LookAt(order, "order-search");
        Press(order, Qt::Key_Escape);
        Tap(order, "其它");
        LookAt(order, "order-others");
        Press(order, Qt::Key_Escape);
        // Escape has closed the panel and not the order. With no panel open, the same key ends the
        // visit further down.
        ASSERT_TRUE(order.isVisible());
        Type(order, "edit_food", "");
        for (int turn = 0; turn < 3; ++turn) Tap(order, "下一组");
        const auto tabs = order.findChild<QWidget *>("stype")->findChildren<QPushButton *>();
        // Searches from the end for the last tab in sight, which after three turns of the groups
        // is that of category 29. Tabs of other groups are hidden, and buttons that can't be
        // checked are no tabs.
        const auto last = std::find_if(tabs.rbegin(), tabs.rend(),
                                       [](const QPushButton *tab) { return tab->isVisible() && tab->isCheckable(); });
        ClickAt(**last, {20, 20});
        Press(order, Qt::Key_PageUp);
        Press(order, Qt::Key_Escape);
    });
    Order("A1", [&](QWidget &order) {
        // The category chosen on the last visit is shown again when the order is opened anew.
        EXPECT_EQ(Text(order, "Label17"), "项目分类名称：很长的分类名称29");
        for (int portion = 0; portion < 20; ++portion) TapCard(order, "sb_food", 0);
        LookAt(order, "order-long");
        // The second round shows that the dialog can be opened again after it was left with
        // Escape.
        for (int again = 0; again < 2; ++again) {
            WhenShown<tftempfood>([&](QWidget &form) {
                LookAt(form, "temporary-dish");
                Press(form, Qt::Key_Escape);
            });
            Tap(order, "临时项目");
        }
        ExpectBox("[本单消费信息已经被更改]。<br>在退出前，是否保存更改结果？", Answer::No);
        Tap(order, "关闭");
    });
    // Twenty portions were tapped but the changes were refused at closing, so nothing is saved.
    EXPECT_EQ(Lines("id"), "");
}

TEST_F(TouchOrderingTest, ANewMarketPriceReachesTheSavedLine)
{
    OpenAndOrder("A1", [&](QWidget &order) {
        TapDish(order, "0201");
        ExpectBox("项目[凉拌黄瓜]不是时价项目，不允许修改单价！");
        TapOther(order, "更改项目单价");
        WhenShown<TFchange_timeprice>([&](QWidget &form) {
            TapKeys(form, "38");
            // The click moves the keypad to the second field, the quantity. The fish is sent with
            // a price of 38 and a quantity of 2.
            ClickAt(*form.findChildren<QLineEdit *>()[1], {10, 10});
            TapKeys(form, "2");
            LookAt(form, "market-price");
            Tap(form, "确定(F5)");
        });
        TapDish(order, "0401");
        Tap(order, "送单");
    });
    // A discount on the saved line, to see that the new price is worked out with it: 30 × 0.9 = 27
    // each, and 54 for two.
    dm.db.Execute("update c_bkkdmx set bkkdmx_cpdzl = 0.9 where bkkdmx_cpbh = '0401'");
    Order("A1", [&](QWidget &order) {
        ClickCell(order, "清蒸鲈鱼");
        WhenShown<TFchange_timeprice>([&](QWidget &form) {
            // A lone point is no number. The box refuses it, the dialog stays open, and the point
            // is taken back before 30 is typed.
            TapKeys(form, ".");
            ExpectBox("单价输入不正确。请重新输入！");
            Tap(form, "确定(F5)");
            Tap(form, "退格");
            TapKeys(form, "30");
            Tap(form, "确定(F5)");
        });
        TapOther(order, "更改项目单价");
        Tap(order, "送单");
    });
    EXPECT_EQ(Lines("trim_scale(bkkdmx_cpdj), trim_scale(bkkdmx_cpdzdj), trim_scale(bkkdmx_cpzje)"),
              "16|16|16 30|27|54");
}

TEST_F(TouchOrderingTest, TickedLinesGetAStateOrAreHurried)
{
    OpenAndOrder("A1", [&](QWidget &order) {
        for (const char *dish : {"0201", "0202", "0203"}) TapDish(order, dish);
        Tap(order, "送单");
    });
    // Marks the third dish as served, which keeps it out of the lines that can be hurried or given
    // a state.
    dm.db.Execute("update c_bkkdmx set bkkdmx_cpzt = 6 where bkkdmx_cpbh = '0203'");
    Order("A1", [&](QWidget &order) {
        const auto &oneMore = *order.findChild<QWidget *>("img_num_add");
        EXPECT_FALSE(oneMore.isEnabled()); // the kitchen has the line
        TapDish(order, "0204");
        EXPECT_TRUE(oneMore.isEnabled());
        WhenShown<TFpub_select_food>([&](QWidget &form) {
            // Nothing is ticked yet, so the first confirmation is refused and the form remains for
            // the second try.
            ExpectBox("请先选择要催单的菜品项目！");
            Tap(form, "确定(F5)");
            // The two lines that are left are hurried once each: the second value is 1 for them,
            // and 0 for the served and the new line.
            Tap(form, "全选/全部取消已选择项目"); // not the served one, nor the new one
            Tap(form, "确定(F5)");
        });
        TapOther(order, "项目催单");
        WhenShown<TFpub_select_food>([&](QWidget &form) {
            // The first dish is ticked and unticked and keeps state 0. The other two get 3, and
            // the served one stays at 6.
            for (int tap = 0; tap < 2; ++tap) ClickCell(form, "凉拌黄瓜"); // on and off again
            DoubleClickCell(form, "皮蛋豆腐");                             // a double tap is one
            ClickCell(form, "蒜泥白肉");
            Tap(form, "急起");
            LookAt(form, "states");
            Tap(form, "确定(F5)");
        });
        TapOther(order, "更改项目状态");
        // Two cards are tapped but one name is saved, so the second choice takes the place of the
        // first.
        WhenShown<tapfront::TFpub_select>([&](QWidget &picker) {
            TapCard(picker, "sb_Table", 0);
            TapCard(picker, "sb_Table", 1);
            Tap(picker, "确定(F5)");
        });
        Tap(order, "下单员");
        WhenShown<tfprintlostbill>([&](QWidget &form) {
            LookAt(form, "missed-tickets");
            Press(form, Qt::Key_Escape);
        });
        TapOther(order, "漏单补打");
        WhenShown<TfInputMsg>([&](QWidget &box) {
            // The box starts with the quantity of the line. Taking that digit away leaves an empty
            // field, which is refused, and 1.5 is typed into the same box.
            EXPECT_EQ(box.findChild<QLineEdit *>()->text(), "1");
            Tap(box, "退格");
            ExpectBox("数据填写错误，请检查确认！");
            Tap(box, "确定(F5)");
            TapKeys(box, "1.5");
            LookAt(box, "quantity");
            Tap(box, "确定(F5)");
        });
        Tap(order, "数量");
        Tap(order, "送单");
    });
    EXPECT_EQ(Lines("bkkdmx_cpzt, bkkdmx_cccs, bkkdmx_jdr, trim_scale(bkkdmx_cpsl)"),
              "0|1||1 3|1||1 6|0||1 3|0|李小强|1.5");
}

TEST_F(TouchOrderingTest, AFieldWithoutKeysOfItsOwnGetsAKeyboard)
{
    OpenAndOrder("A1", [&](QWidget &order) {
        WhenShown<tftempfood>([&](QWidget &form) {
            const auto fields = form.findChildren<QLineEdit *>();
            QWidget &keys = KeyboardFor(*fields.front());
            LookAt(keys, "keyboard");
            TapKeys(keys, "XO");
            // Traces to the name "XO a": a space, the switch to small letters, a and b, and then b
            // is taken back.
            for (const char *key : {"空格", "大小写", "a", "b", "退格"}) Tap(keys, key);
            // The first field for money is found by its type. A tap on it has to hide the
            // keyboard, and the 88 then comes from the dialog's own keys.
            ClickAt(**std::ranges::find_if(fields, [](QLineEdit *field) { return dynamic_cast<MoneyEdit *>(field); }),
                    {20, 20});
            EXPECT_FALSE(keys.isVisible()); // the price has the dialog's keypad
            TapKeys(form, "88");
            Type(form, "菜品类别：", "凉菜");
            Type(form, "计价单位：", "份");
            Tap(form, "确定(F5)");
        });
        Tap(order, "临时项目");
        WhenShown<tfmakenote>([&](QWidget &form) {
            QWidget &keys = KeyboardFor(*form.findChild<QLineEdit *>());
            // These letters narrow the requests to 少辣, which the Enter key takes into the note;
            // the other key puts the keyboard away.
            TapKeys(keys, "SL");
            for (const char *key : {"回车", "收起"}) Tap(keys, key);
            Tap(form, "确定(F5)");
        });
        Tap(order, "做法");
        Tap(order, "送单");
    });
    EXPECT_EQ(Lines("bkkdmx_cpmc, trim_scale(bkkdmx_cpdj), bkkdmx_bz"), "XO a|88|少辣");
}
