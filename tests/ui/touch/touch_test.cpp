/*
 * Plays a finger on the touch widgets: keypad and screen keyboard, long presses, double taps,
 * paging and narrow lists. Most tests hold a TouchScreen from before their widgets are made until
 * the end. What a tap brings up may come only later from the event loop, so those tests wait with
 * qWaitFor before they go on. Page sizes and column widths are worked out from the widgets' own
 * measures where fonts or frames decide them.
 */
#include "core/made_row.h"
#include "tests/support/hands.h"
#include "ui/forms/money_edit.h"
#include "ui/forms/popup_menu.h"
#include "ui/forms/shown_text.h"
#include "ui/forms/typed_choice.h"
#include "ui/lists/card_grid.h"
#include "ui/lists/grid.h"
#include "ui/lists/report_page.h"
#include "ui/touch/keypad.h"
#include "ui/touch/narrow_list.h"
#include "ui/touch/touch_screen.h"

#include <QAbstractItemView>
#include <QBoxLayout>
#include <QCheckBox>
#include <QLineEdit>
#include <QTableView>
#include <QToolTip>
#include <QtTest/QTest>

#include <gtest/gtest.h>

TEST(KeypadTest, TypesAsAKeyboardWould)
{
    // The selection runs from selectedFrom to the end of the text; a start equal to the length
    // selects nothing and leaves the cursor at the end.
    struct Case {
        QString text;
        int selectedFrom;
        QStringList keys;
        QString result;
    };
    const TouchScreen fingers;
    QWidget window;
    auto *field = new MoneyEdit;
    auto *layout = new QVBoxLayout(&window);
    layout->addWidget(field);
    layout->addWidget(new Keypad(Keypad::Calculator, field));
    window.show();
    // Typing 5 over the selected 2 turns 12 into 15. 退格 takes one sign without a selection, so 123
    // becomes 12, but clears the whole field when 23 is selected. In the last case the second
    // point is ignored, which gives 12.50.
    for (const Case &one : {Case{"12", 1, {"5"}, "15"},
                            {"123", 3, {"退格"}, "12"},
                            {"123", 1, {"退格"}, ""},
                            {"0.00", 0, {"1", "2", ".", "5", ".", "0"}, "12.50"}}) {
        field->setText(one.text);
        field->setSelection(one.selectedFrom, int(one.text.size()) - one.selectedFrom);
        for (const QString &key : one.keys) Click(window, key);
        EXPECT_EQ(field->text(), one.result);
    }
}

TEST(KeypadTest, AFingerOnTheFieldHasTheNextKeyReplaceWhatStandsThere)
{
    QWidget window;
    auto *guests = new QLineEdit("1");
    auto *layout = new QVBoxLayout(&window);
    layout->addWidget(guests);
    layout->addWidget(new Keypad(Keypad::Calculator, guests));
    window.show();
    // Without this tap taking hold of the old text, the 4 would join the 1 instead of replacing
    // it.
    ClickAt(*guests, {20, 10});
    Click(window, "4");
    EXPECT_EQ(guests->text(), "4");
}

TEST(ScreenKeyboardTest, ReplacesANumberThatWasTapped)
{
    const TouchScreen fingers;
    MoneyEdit number(Money("1"), 0);
    number.show();
    // Taps where the text cursor stands, which is on the number itself and not in the empty part
    // of the field.
    ClickAt(number, number.inputMethodQuery(Qt::ImCursorRectangle).toRect().center());
    QWidget *keys = nullptr;
    // The keyboard is looked up by object name among the field's children; the lambda keeps the
    // pointer for the click below.
    ASSERT_TRUE(QTest::qWaitFor([&] { return (keys = number.findChild<QWidget *>("screenKeyboard")) != nullptr; }));
    Click(*keys, "3");
    EXPECT_EQ(number.text(), "3");
}

TEST(ScreenKeyboardTest, AFieldWithAListShowsItFirst)
{
    const TouchScreen fingers;
    TypedChoice reason;
    reason.addItems({"上菜太慢", "点错了"});
    // QComboBox chooses the first entry by itself when a list is filled, so the choice is taken
    // back.
    reason.setCurrentIndex(-1);
    reason.show();
    const auto tap = [&] { ClickAt(*reason.lineEdit(), {20, 10}); };
    tap();
    ASSERT_TRUE(QTest::qWaitFor([&] { return reason.view()->isVisible(); }));
    // The list must be closed again, as only the next tap on the field is to bring the keyboard.
    reason.hidePopup();
    tap();
    EXPECT_TRUE(QTest::qWaitFor([&] { return reason.findChild<QWidget *>("screenKeyboard") != nullptr; }));
}

TEST(LongPressTest, ShowsAllOfAShortenedText)
{
    const TouchScreen fingers;
    const QString note = "对花生过敏，请不要放香菜和大蒜，生日蛋糕在八点半上桌";
    ShownText text(note);
    text.resize(120, 40);
    text.show();
    // Press and release are sent apart, so the finger stays down while the wait lets the long
    // press run its time.
    QTest::mousePress(&text, Qt::LeftButton, {}, {20, 20});
    EXPECT_TRUE(QTest::qWaitFor([&] { return QToolTip::text().contains(note); }));
    QTest::mouseRelease(&text, Qt::LeftButton, {}, {20, 20});
}

TEST(LongPressTest, TheFingerThatOpensAMenuChoosesNothingInIt)
{
    const TouchScreen fingers;
    QWidget table;
    bool hasChosen = false;
    OfferMenu(table, [&](PopupMenu &menu) { menu.Add("取消开台", [&] { hasChosen = true; }); });
    table.show();
    QTest::mousePress(&table, Qt::LeftButton, {}, {20, 20});
    ASSERT_TRUE(QTest::qWaitFor([] { return QApplication::activePopupWidget() != nullptr; }));
    // A QPointer becomes null if the menu is deleted on closing, so the check in the loop fails
    // cleanly instead of reading a dead menu.
    const QPointer<QMenu> menu = qobject_cast<QMenu *>(QApplication::activePopupWidget());
    const QPointF entry = menu->actionGeometry(menu->actions().front()).center();
    // The same finger slides onto the entry and lifts there. Neither event may choose or close
    // anything; only the fresh click afterwards counts.
    for (const auto &[type, buttons] :
         {std::pair{QEvent::MouseMove, Qt::LeftButton}, {QEvent::MouseButtonRelease, Qt::NoButton}}) {
        QMouseEvent finger(type, entry, menu->mapToGlobal(entry), Qt::LeftButton, buttons, {});
        QApplication::sendEvent(menu, &finger);
        ASSERT_TRUE(menu && menu->isVisible());
    }
    QTest::mouseClick(menu, Qt::LeftButton, {}, entry.toPoint());
    EXPECT_TRUE(hasChosen);
}

TEST(TapGuardTest, ADoubleTapOnATickIsOne)
{
    const TouchScreen fingers;
    QCheckBox tick("打印小票");
    tick.show();
    // Taken as two taps, this would set the tick and remove it again. The single tap that follows
    // must still work, so the guard may not swallow that one.
    DoubleClickAt(tick, {8, tick.height() / 2});
    EXPECT_TRUE(tick.isChecked());
    ClickAt(tick, {8, tick.height() / 2});
    EXPECT_FALSE(tick.isChecked());
}

TEST(GridPagerTest, TurnsWholePagesAndStopsAtTheEnds)
{
    const TouchScreen fingers;
    Grid list({{"号", "id", Number{}}});
    list.OfferFirstAndLastPage();
    list.resize(500, 600);
    Click(list, "下一页"); // on an empty list
    // Whole rows that fit, at 40 pixels each.
    const int rows = list.View().viewport()->height() / 40;
    Rows all;
    // Two full pages and three rows more. With 10 rows a page that is ids 0 to 22, and pages begin
    // at 0, 10 and 20.
    for (int id = 0; id < 2 * rows + 3; ++id) all.push_back(MakeRow({{"id", id}}));
    list.SetRows(all);
    // In the same example 下一页 on the last page stays at 20, 尾页 goes to the very last row, 22, and
    // 上一页 from there goes to 10, the start of the page before.
    for (const auto &[button, row] : {std::pair{"上一页", 0},
                                      {"下一页", rows},
                                      {"下一页", 2 * rows},
                                      {"下一页", 2 * rows},
                                      {"上一页", rows},
                                      {"尾页", 2 * rows + 2},
                                      {"上一页", rows},
                                      {"首页", 0}}) {
        Click(list, button);
        EXPECT_EQ(list.Current()->Int("id"), row) << button;
    }
}

TEST(ReportPageTest, BeginsEachAnswerOnTheFirstPageForFingers)
{
    const TouchScreen fingers;
    ReportPage page({.filters = {.button = "查询"},
                     .lists = {{.columns = {{"号", "id", Number{}}},
                                .rows =
                                    [](const Asked &) {
                                        Rows all;
                                        for (int id = 0; id < 90; ++id) all.push_back(MakeRow({{"id", id}}));
                                        return all;
                                    },
                                .key = "id"}}});
    page.resize(500, 600);
    page.Query();
    Click(page, "下一页");
    // Makes sure that the page really turned, else the last check would hold without the query
    // doing anything.
    ASSERT_GT(page.GetGrid().Current()->Int("id"), 0);
    // The answer has the same ids again, yet the list must not return to the row it stood on.
    Click(page, "查询");
    EXPECT_EQ(page.GetGrid().Current()->Int("id"), 0);
}

TEST(CardPagesTest, EveryCardOfAPageIsInSightAndNoneCoversAnother)
{
    CardGrid cards({.cell = {100, 85}}, [](QPainter &, const QRect &, int) {});
    cards.resize(900, 255);
    cards.show();
    // 900 by 255 holds nine columns and three rows of cells, 27 cards. So 28 cards need a second
    // page, and no cards still count as one page.
    for (const auto &[count, pages] : {std::pair{0, 1}, {27, 1}, {28, 2}, {81, 3}}) {
        cards.SetCards(count);
        EXPECT_EQ(cards.PageCount(), pages);
    }
    cards.Choose(3, false);
    // Five pages on is past the end, so it stops on the third page, which begins at card 54.
    // Turning also drops the choice of card 3.
    cards.TurnPage(5);
    EXPECT_EQ(cards.Chosen(), -1);
    ASSERT_EQ(cards.FirstOnPage(), 54);
    for (int card = 54; card < 81; ++card) {
        EXPECT_TRUE(cards.rect().contains(cards.PlaceOf(card)));
        EXPECT_FALSE(cards.PlaceOf(card).intersects(cards.PlaceOf(card - 1)));
    }
}

TEST(NarrowListTest, TheOtherCaptionsGiveWayToALongName)
{
    const TouchScreen fingers;
    const QString name = "招牌秘制红烧狮子头配时蔬";
    Grid grid({{"项目类型", "kind"}, {"加单员工", "waiter"}, {"消费项目", "name"}});
    const QTableView &list = grid.View();
    MakeNarrow(grid.View(), 2);
    grid.SetRows({MakeRow({{"id", 1}, {"kind", "热菜"}, {"waiter", "小王"}, {"name", name}})});
    const auto widthOf = [&](const QString &text) { return list.fontMetrics().horizontalAdvance(text); };
    grid.resize(500, 300);
    grid.show();
    EXPECT_GE(list.columnWidth(0), widthOf("项目类型")) << "there is room for both";
    // Room for half the name, both short values and 60 pixels besides, but not for the four-sign
    // captions in full. Those are cut, while the values below them stay readable and the name
    // takes two lines.
    grid.resize(widthOf(name) / 2 + widthOf("热菜小王") + 60, 300);
    EXPECT_GE(list.columnWidth(2), widthOf(name) / 2) << "in two lines";
    EXPECT_GE(list.columnWidth(0), widthOf("热菜"));
}
