/*
 * Checks the entry fields one by one: which typed characters they keep, what value they give back,
 * and how they react to clicks, focus and the wheel. Most tests put the fields into a small form
 * and type as an operator would, since much of the behaviour depends on the focus coming and
 * going. They compare the text shown and the value separately, as the two can differ, for example
 * by a leading space.
 */
#include "ui/forms/entry_fields.h"

#include "tests/support/hands.h"
#include "ui/forms/date_time_edit.h"
#include "ui/forms/money_edit.h"
#include "ui/forms/offer_new.h"
#include "ui/forms/option_lists.h"
#include "ui/forms/typed_choice.h"

#include <QFormLayout>
#include <QtTest/QTest>
#include <qpa/qwindowsysteminterface.h>

#include <gtest/gtest.h>

// OfferNew gets the complete list but takes over only the named option. Without a name the list
// keeps its single entry. The new option is chosen as long as nothing else was; afterwards the
// choice stays, even when another option is offered.
TEST(EntryFields, AnEmptyListTakesWhatWasAddedHereAndNothingElse)
{
    ChoiceEdit unit(NamedOptions({"份"}));
    const auto options = [] { return NamedOptions({"份", "another station's", "new here"}); };
    unit.setCurrentIndex(-1);
    OfferNew(unit, std::nullopt, options);
    EXPECT_EQ(unit.count(), 1);
    OfferNew(unit, "new here", options);
    EXPECT_EQ(unit.Value(), "new here");
    OfferNew(unit, "份", options);
    EXPECT_EQ(unit.Value(), "new here") << "it was chosen before";
}

// What doesn't fit is left out and the rest is kept: in 1,234.5.6 the comma and the second point
// go, which leaves 1234.56, and full-width digits become ordinary ones. The leading space counts
// towards the four characters of the name, but Value() drops it, giving 红烧狮.
TEST(EntryFields, TakeOnlyWhatFits)
{
    QWidget form;
    QFormLayout rows(&form);
    auto *name = new TextEdit("旧", 4);
    auto *count = new NumberEdit(7);
    auto *amount = new MoneyEdit(Money("12.5"));
    // With 0 as the second argument the text isn't filled up to two decimals: 1.5 stays 1.5, where
    // the amount above shows 12.50.
    auto *weight = new MoneyEdit(Money("1.5"), 0);
    auto *change = (new MoneyEdit)->AllowNegative();
    rows.addRow("名称：", name);
    rows.addRow("人数：", count);
    rows.addRow("金额：", amount);
    rows.addRow("重量：", weight);
    rows.addRow("差额：", change);
    form.show();
    EXPECT_EQ(amount->text(), "12.50");
    EXPECT_EQ(weight->text(), "1.5");

    struct Case {
        const char *field, *typed, *text;
    };
    for (const Case &c : {
             Case{"名称：", " 红烧狮子头", " 红烧狮"},
             Case{"人数：", "1２5人", "125"},
             Case{"金额：", "1,234.5.6", "1234.56"},
             Case{"金额：", "３。１", "3.1"},
             Case{"重量：", "0.12345", "0.1234"},
             Case{"差额：", "-5-", "-5"},
         }) {
        Type(form, c.field, c.typed);
        EXPECT_EQ(qobject_cast<QLineEdit *>(form.focusWidget())->text(), c.text) << c.typed;
    }
    EXPECT_EQ(name->Value(), "红烧狮");
    EXPECT_EQ(change->Value(), Money("-5"));
    // A minus on its own is an unfinished number and counts as zero, like an empty field.
    Type(form, "差额：", "-");
    EXPECT_EQ(change->Value(), Money());
    Type(form, "人数：", "");
    EXPECT_EQ(count->Value(), 0);
}

// A click chooses the part, and two digits replace it: place 9 lies in the day, so 15 turns
// 2026-12-26 into 2026-12-15. More digits than the part can hold are read as a whole time. There
// the first two digits are the hour if they can be one, so 130 is 13:00, but 730 and 245 become
// 07:30 and 02:45. 2400 is midnight.
TEST(EntryFields, DigitsReplaceTheClickedPartOfADate)
{
    QWidget form;
    QGridLayout page(&form);
    struct Case {
        QDateTimeEdit *field;
        int place; // of the click in its text
        const char *typed, *text;
    };
    const std::vector<Case> cases = {
        {new DateTimeEdit(QDateTime({2026, 12, 26}, {8, 30})), 9, "15", "2026-12-15 08:30"},
        {new DateEdit("2026-12-26"), 6, "11", "2026-11-26"},
        {new TimeEdit("08:30"), 1, "19", "19:30"},
        {new TimeEdit("08:30"), 4, "45", "08:45"},
        {new TimeEdit("16:30"), 4, "2358", "23:58"}, // more than minutes: the whole time
        {new TimeEdit("16:30"), 1, "2358", "23:58"},
        {new DateTimeEdit(QDateTime({2026, 12, 26}, {16, 30})), 15, "0905", "2026-12-26 09:05"},
        {new DateEdit("2026-12-26"), 1, "2025-03-04", "2025-03-04"},
        {new DateEdit("2026-12-26"), 1, "2025-1-4", "2025-01-04"},
        {new DateTimeEdit(QDateTime({2026, 12, 26}, {16, 30})), 1, "2025-03-04 09:05", "2025-03-04 09:05"},
        {new TimeEdit("16:30"), 1, "09:45", "09:45"},
        {new TimeEdit("16:30"), 4, "19:30", "19:30"}, // after the colon come the minutes
        {new TimeEdit("16:30"), 4, "7:30", "07:30"},
        {new TimeEdit("16:30"), 4, "19.30", "19:30"}, // on the number pad
        {new TimeEdit("16:30"), 4, "19:", "19:00"},
        {new TimeEdit("16:30"), 1, "7:05", "07:05"},
        {new DateTimeEdit(QDateTime({2026, 12, 26}, {16, 30})), 15, "19:30", "2026-12-26 19:30"},
        {new TimeEdit("16:30"), 4, "730", "07:30"}, // 73 is no hour
        {new TimeEdit("16:30"), 1, "730", "07:30"},
        {new TimeEdit("16:30"), 4, "245", "02:45"},
        {new TimeEdit("16:30"), 1, "245", "02:45"},
        {new TimeEdit("16:30"), 4, "130", "13:00"},
        {new TimeEdit("16:30"), 1, "130", "13:00"},
        {new TimeEdit("16:30"), 4, "1930", "19:30"},
        {new TimeEdit("16:30"), 4, "73019:15", "19:15"}, // typed anew
        {new TimeEdit("16:30"), 1, "2400", "00:00"},
        {new TimeEdit("16:30"), 4, "2400", "00:00"},
        {new TimeEdit("16:30"), 1, "24:00", "00:00"},
        {new TimeEdit("16:30"), 4, "24:00", "00:00"},
        {new TimeEdit("16:30"), 1, "19>45", "19:45"}, // an arrow between them, as other systems want it
        {new TimeEdit("16:30"), 1, "1>45", "01:45"},
        {new TimeEdit("16:30"), 4, "45<19", "19:45"},
    };
    constexpr int ofAColumn = 14;
    // count() is the number of fields already there, so the fifteenth field, with 14 before it,
    // goes to row 0 of the second column.
    for (const Case &c : cases) page.addWidget(c.field, page.count() % ofAColumn, page.count() / ofAColumn);
    form.show();
    for (const Case &c : cases) {
        auto *text = c.field->findChild<QLineEdit *>("qt_spinbox_lineedit");
        // The cursor is set first only to learn where that place lies on the screen. The click
        // then hits the right part whatever the font.
        text->setCursorPosition(c.place);
        ClickAt(*text, text->inputMethodQuery(Qt::ImCursorRectangle).toRect().center());
        // In the typed text, < and > stand for the arrow keys. The colon is sent with Shift, as
        // from a keyboard that has it there.
        for (const char *key = c.typed; *key; ++key)
            if (*key == '<' || *key == '>')
                QTest::keyClick(form.focusWidget(), *key == '<' ? Qt::Key_Left : Qt::Key_Right);
            else QTest::keyClick(form.focusWidget(), *key, *key == ':' ? Qt::ShiftModifier : Qt::NoModifier);
        // Leaving the field ends the entry, so that half-typed parts such as "19:" are completed
        // before the text is read.
        form.setFocus();
        EXPECT_EQ(c.field->text(), c.text) << c.typed;
    }

    TimeEdit time("16:30");
    QTest::keyClick(&time, Qt::Key_A, Qt::ControlModifier);
    QTest::keyClicks(&time, "0410");
    EXPECT_EQ(time.Value(), "04:10");
    for (const char *typed : {"7:30", "19"}) {
        // Coming back from a box starts a new entry. So 19 goes into the hour again and, with the
        // 30 typed before, gives 19:30.
        QFocusEvent back(QEvent::FocusIn, Qt::ActiveWindowFocusReason); // a box was closed
        QApplication::sendEvent(&time, &back);
        QTest::keyClicks(&time, typed);
    }
    EXPECT_EQ(time.Value(), "19:30");
}

// The first click selects the whole number, so 100 replaces 195. A click in the field that already
// has the focus only sets the cursor, here to the left: 2 before 100 gives 2100. After leaving the
// field, the first of two clicks selects again and the second sets the cursor, so 3 before 2100
// gives 32100.
TEST(EntryFields, ANumberIsReplacedAfterTheFirstClickAndMendedAfterTheSecond)
{
    QWidget form;
    QFormLayout rows(&form);
    auto *name = new TextEdit("名称");
    auto *amount = new MoneyEdit(Money("195"));
    rows.addRow(name);
    rows.addRow(amount);
    form.show();
    const auto clickLeftOfIt = [&] { ClickAt(*amount, {8, amount->height() / 2}); };
    clickLeftOfIt();
    QTest::keyClicks(form.focusWidget(), "100");
    EXPECT_EQ(amount->text(), "100");
    clickLeftOfIt();
    QTest::keyClicks(form.focusWidget(), "2");
    EXPECT_EQ(amount->text(), "2100");
    name->setFocus();
    clickLeftOfIt();
    clickLeftOfIt();
    QTest::keyClicks(form.focusWidget(), "3");
    EXPECT_EQ(amount->text(), "32100");
}

// Dropping a minus or a decimal point without a word would turn the number into another one, so
// each brings a box. The 2 typed before the point stays.
TEST(EntryFields, NothingThatChangesANumberIsDroppedSilently)
{
    NumberEdit guests;
    ExpectBox("这里不能输入负数！");
    TypeInto(guests, "-");
    ExpectBox("这里只能输入整数！");
    TypeInto(guests, "2.");
    EXPECT_EQ(guests.Value(), 2);
}

// The limit applies to what is entered, not to the text given at the start: five characters stay
// whole in a field for four, so opening and saving a record doesn't shorten it. Without a limit of
// its own a TextEdit takes 100 characters.
TEST(EntryFields, ALongerStoredTextStaysWhole)
{
    TextEdit name("红烧狮子头", 4);
    EXPECT_EQ(name.Value(), "红烧狮子头");
    EXPECT_EQ(MemoEdit("红烧狮子头", 4).Value(), "红烧狮子头");
    TextEdit usual;
    usual.insert(QString(1500, u'长'));
    EXPECT_EQ(usual.Value().size(), 100);
}

// The text has a tag, 2000 characters without a space and 100 line breaks. None of this may widen
// or heighten the form.
TEST(EntryFields, TextsFromDataDoNotWidenTheirWindow)
{
    const QString text = "<img src=/dev/zero>" + QString(2000, u'长') + QString(100, '\n');
    QWidget form;
    QFormLayout rows(&form);
    rows.addRow("备注：", new ShownText(text));
    rows.addRow("部门：", new ChoiceEdit({{"1", text.trimmed()}}, "1"));
    form.show();
    SavePicture(form, "long_texts");
    EXPECT_LT(form.width(), 800);
    EXPECT_LT(form.height(), 120);
    EXPECT_LT(form.minimumWidth(), 300);
}

// Both texts get three quarters of the width they need. The two amounts differ only near their
// end, so different pictures prove that the end of a number is still shown. The two names differ
// only in the last character, and equal pictures show that a name is cut there.
TEST(EntryFields, ANumberWithoutRoomStaysWhole)
{
    const auto picture = [](const QString &amount) {
        ShownText text(amount);
        text.resize(text.sizeHint().width() * 3 / 4, 40);
        return text.grab().toImage();
    };
    EXPECT_NE(picture("128891.18"), picture("128891.88")); // its end can be seen
    EXPECT_EQ(picture("牡丹亭贵宾厅一"), picture("牡丹亭贵宾厅二"));
}

// The choice follows the code and not the position: 02 stays chosen although it moves from second
// to first. When its code is no longer offered, nothing is chosen, and a code unknown from the
// start gives the index -1.
TEST(EntryFields, ChoicesAreKeptByTheirCode)
{
    ChoiceEdit choice({{"01", "份"}, {"02", "例"}}, "02");
    EXPECT_EQ(choice.currentText(), "例");
    choice.SetOptions({{"02", "例"}, {"03", "位"}, {"01", "份"}});
    EXPECT_EQ(choice.Value(), "02");
    choice.SetOptions({{"01", "份"}});
    EXPECT_EQ(choice.Value(), "");
    EXPECT_EQ(ChoiceEdit({{"01", "份"}}, "99").currentIndex(), -1);
}

// The cursor is put at the end on purpose. Losing the focus must bring it back to 0, so that a
// long name shows its beginning. Focus changes need an active window, hence the wait.
TEST(EntryFields, AChosenNameAtRestShowsItsBeginning)
{
    QWidget form;
    QFormLayout rows(&form);
    auto *supplier = new TypedChoice;
    supplier->addItems({"城南粮油批发", "城北水产"});
    auto *remark = new TextEdit;
    rows.addRow("供货商：", supplier);
    rows.addRow("备注：", remark);
    form.show();
    ASSERT_TRUE(QTest::qWaitForWindowActive(&form));
    supplier->setFocus(Qt::TabFocusReason);
    supplier->lineEdit()->end(false);
    remark->setFocus(Qt::TabFocusReason);
    EXPECT_EQ(supplier->lineEdit()->cursorPosition(), 0);
}

// 城南 is the beginning of an entry in the list. It must stay as typed, since it may be the name of
// another supplier.
TEST(EntryFields, ATypedNameIsNotCompletedToALongerOne)
{
    QWidget form;
    QFormLayout rows(&form);
    auto *supplier = new TypedChoice;
    supplier->addItems({"城南粮油批发", "城北水产"});
    rows.addRow("供货商：", supplier);
    rows.addRow("备注：", new TextEdit);
    form.show();
    TypeInto(*supplier->lineEdit(), "城南");
    Press(form, Qt::Key_Tab);
    EXPECT_EQ(supplier->Value(), "城南");
}

// Both lists begin without a choice, one by having no code given, the other by the index -1. Down
// must go to entry 0 and not skip it.
TEST(EntryFields, InAListThatOpensWithoutAChoiceDownGoesToTheFirstEntry)
{
    QWidget form;
    QFormLayout rows(&form);
    auto *waiter = new ChoiceEdit({{"1", "王小梅"}, {"2", "李小强"}});
    auto *reason = new TypedChoice;
    reason->addItems({"店庆", "菜品问题"});
    reason->setCurrentIndex(-1);
    rows.addRow("员工：", waiter);
    rows.addRow("原因：", reason);
    form.show();
    form.activateWindow();
    ASSERT_TRUE(QTest::qWaitForWindowActive(&form));
    for (QComboBox *list : std::initializer_list<QComboBox *>{waiter, reason}) {
        list->setFocus();
        list->showPopup();
        Press(*list->view(), Qt::Key_Down);
        Press(*list->view(), Qt::Key_Return);
        EXPECT_EQ(list->currentIndex(), 0) << list->currentText().toStdString();
    }
}

// The first field has the focus after the form is shown, so one notch of the wheel moves it from
// 可用 to 停用. The date lies under the pointer but has no focus and must stay.
TEST(EntryFields, TheWheelTurnsOnlyTheFieldWithTheFocus)
{
    QWidget form;
    QFormLayout rows(&form);
    auto *state = new ChoiceEdit({{"1", "可用"}, {"0", "停用"}}, "1");
    auto *day = new DateEdit("2026-12-24");
    rows.addRow("状态：", state);
    rows.addRow("日期：", day);
    form.show();
    form.activateWindow();
    ASSERT_TRUE(QTest::qWaitForWindowActive(&form));
    const auto turnOver = [&](QWidget *field) {
        const QPoint place = field->mapTo(&form, field->rect().center());
        // Sent through the window system, so that the field under the pointer is found as with a
        // real wheel. -120 is one notch downwards.
        QWindowSystemInterface::handleWheelEvent(form.windowHandle(), place, form.mapToGlobal(place), {}, {0, -120});
        QApplication::processEvents();
    };
    turnOver(state);
    EXPECT_EQ(state->Value(), "0");
    turnOver(day);
    EXPECT_EQ(day->Value(), "2026-12-24");
}
