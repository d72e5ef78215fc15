/*
 * Tests the booking dialog and the dish chooser with its editor: which input is refused, what is
 * filled in or corrected, and what is asked before saving. A script for the window is registered
 * with WhenShown() and runs once Run(), Add() or Change() opens it, so the script stands above the
 * call that starts it. Add() and Change() return the saved booking or nothing, and the value_or()
 * in the checks turns a failed save into a mismatch. Expected boxes are used up in the order they
 * were announced.
 */
#include "bookings/entry/tf_yd_add.h"

#include "bookings/entry/tf_xgcp.h"
#include "bookings/entry/tf_xzcpxx.h"
#include "screens/members/sales_employee_picker.h"
#include "tests/bookings/bookings_test.h"

namespace bookings {

TEST_F(BookingsTest, TheDialogChecksInItsOrder)
{
    WhenShown<TF_yd_add>([&](TF_yd_add &dialog) {
        // Only the field last complained of is filled in between two calls, so each message shows
        // which check comes next.
        const auto refused = [&](const QString &why) {
            ExpectBox(why);
            Press(dialog, Qt::Key_F5);
        };
        // A blank counts as no name, but the telephone number is checked first.
        Type(dialog, "客户名称：", " ");
        refused("联系电话不能为空，请重新输入！");
        Type(dialog, "联系电话：", "555");
        refused("客户名称不能为空，请重新输入！");
        Type(dialog, "客户名称：", "王先生");
        refused("预订时段不能为空，请重新输入！");
        Type(dialog, "预订时段：", "午餐 10:30");
        // The present minute on today's date is already too late. Typing tomorrow cures it without
        // touching the time.
        Type(dialog, "time", ClockTime());
        refused("预抵时间已过，请重新输入！");
        Type(dialog, "预抵时间：", tomorrow);
        refused("请选择要预订的餐台！");
        Click(dialog, "退出(Esc)");
    });
    // Leaving with Esc counts as not saved.
    EXPECT_FALSE(TF_yd_add({}, BookedFrom::List).Run());
}

TEST_F(BookingsTest, ThePhoneFindsTheCustomerButKeepsATypedName)
{
    const BookingCommands commands(BookedFrom::List);
    // The number belongs to the member 张先生, while the booking says 王先生.
    const QString id = Book("A1"); // under another name than the member's
    WhenShown<TF_yd_add>([](TF_yd_add &dialog) {
        // Return goes from field to field and saves at the end. Passing the telephone number must
        // not replace the stored name with the member's.
        for (int field = 0; field < 10; ++field) Press(dialog, Qt::Key_Return);
    });
    EXPECT_EQ(commands.Change({id}).value_or(Booking()).customer, "王先生");

    WhenShown<TF_yd_add>([](TF_yd_add &dialog) {
        Type(dialog, "联系电话：", "10000000003");
        Press(dialog, Qt::Key_Return);
        EXPECT_EQ(dialog.Value().customer, "赵先生");
        // Prepares the answer for a picker that the next action opens, so it is called before that
        // action.
        const auto pick = [](const QString &typed) {
            WhenShown<RowPicker>([typed](RowPicker &picker) {
                Type(picker, "输入查询条件：", typed);
                Press(picker, Qt::Key_Return);
            });
        };
        pick("lns");
        Click(dialog, "选择客户");
        pick("1002");
        Click(dialog, "选择营销员工");
        // A1 has its breakfast booking from above. Moving this one to lunch is enough to free the
        // table.
        ExpectBox("[A1]餐台已在该时段预订过，请选择其它餐台！");
        Click(dialog, "保存(F5)");
        Type(dialog, "预订时段：", "午餐 10:30");
        Click(dialog, "保存(F5)");
    });
    commands.Add(BookingAt("早餐", QDate::currentDate().addDays(1), {{"A1", "A1"}}));
    // The newest row comes first, since the booking made at the start is still there. Name and
    // number are those of the picked customer, no longer those of the typed number.
    EXPECT_EQ(Value("select concat(ydxx_khmc, ydxx_lxdh, ydxx_ygmc) from c_ydxx order by id desc"),
              "李女士10000000002李小强");
}

TEST_F(BookingsTest, MealAndDayFollowTheTimeOnceItIsTyped)
{
    // Far enough ahead that no time typed here is past.
    const QDate evening(2090, 5, 28);
    struct Case {
        const char *typed, *arrival, *meal, *note;
    };
    WhenShown<TF_yd_add>([&](TF_yd_add &dialog) {
        const auto shown = [&] { return dialog.Value().arrival + ' ' + dialog.Value().mealPeriod; };
        const auto note = [&] { return dialog.findChild<QLabel *>("timeNote")->text(); };
        Type(dialog, "联系电话：", "555");
        // The field isn't left yet, so neither day nor meal moves.
        Type(dialog, "time", "01:09");
        EXPECT_EQ(shown(), "2090-05-28 01:09 晚餐") << "somebody is still typing";
        // Return leaves the field and applies the time. Hours after midnight belong to the dinner
        // of the evening before, so 00:30 becomes the 29th and is still the 28th's dinner. The
        // rows build on each other: 12:00 has to bring the day back from the 29th and switch to
        // lunch, and 19:30 has to undo that and clear the note.
        for (const Case &c : {
                 Case{"00:30", "2090-05-29 00:30", "晚餐", "00:30算28日的晚餐"},
                 Case{"03:59", "2090-05-29 03:59", "晚餐", "03:59算28日的晚餐"},
                 Case{"12:00", "2090-05-28 12:00", "午餐", "12:00属于午餐，不是晚餐"},
                 Case{"19:30", "2090-05-28 19:30", "晚餐", ""},
             }) {
            Type(dialog, "time", c.typed);
            Press(dialog, Qt::Key_Return);
            EXPECT_EQ(shown(), QString(c.arrival) + ' ' + c.meal);
            EXPECT_EQ(note(), c.note);
            if (QString(c.typed) == "12:00") SavePicture(dialog, "booking_other_meal");
        }
        // A day typed by hand isn't moved on by a time after midnight. 00:30 on 1 June therefore
        // belongs to the dinner of 31 May.
        Type(dialog, "预抵时间：", "2090-06-01");
        Type(dialog, "time", "00:30");
        Press(dialog, Qt::Key_Return);
        EXPECT_EQ(shown(), "2090-06-01 00:30 晚餐") << "a day that was chosen stays";
        EXPECT_EQ(note(), "00:30算31日的晚餐");
        Type(dialog, "预抵时间：", "2090-05-28");
        Type(dialog, "time", "00:45");
        // Saving has to apply the typed time by itself, which turns 00:45 into the 29th as checked
        // below.
        Press(dialog, Qt::Key_F5); // the focus hasn't left it
    });
    const auto saved = BookingCommands(BookedFrom::Board)
                           .Add(BookingAt("晚餐", evening, {{"A1", "A1"}}), BookingCommands::PeriodBox::Fixed);
    EXPECT_EQ(saved.value_or(Booking()).arrival, "2090-05-29 00:45");
}

TEST_F(BookingsTest, HalfPastSevenInTheEveningIsNoBreakfast)
{
    WhenShown<TF_yd_add>([&](TF_yd_add &dialog) {
        Type(dialog, "联系电话：", "555");
        // The suggestion is the typed time plus twelve hours, so 07:30 gives 19:30. Answering No
        // keeps the dialog open and puts the focus back on the time.
        for (const auto &[typed, meant] :
             {std::pair("07:30", "19:30"), {"05:30", "17:30"}, {"10:00", "22:00"}}) { // dinner ends at six
            Type(dialog, "time", typed);
            ExpectBox(QString("预抵时间是%1，不是%2。<br>确定这样保存吗？").arg(typed, meant), Answer::No);
            Press(dialog, Qt::Key_F5);
            EXPECT_EQ(dialog.focusWidget()->objectName(), "time");
        }
        // Saved without a question, although it too lies before noon.
        Type(dialog, "time", "11:30"); // they come to lunch instead: nobody begins a dinner at half past eleven
        Press(dialog, Qt::Key_F5);
    });
    const auto saved = BookingCommands(BookedFrom::Board).Add(BookingAt("晚餐", {2090, 5, 28}, {{"A1", "A1"}}));
    EXPECT_EQ(saved.value_or(Booking()).Time(), "11:30");
}

TEST_F(BookingsTest, GuestsWhoComeTodayAreProposedATimeThatCanStillBeSaved)
{
    // The difference to 19:52 today may be negative, but with a day added the clock goes forward.
    // At 10:00 it is 9:52 plus 24 hours, at 21:00 it is 22:52.
    const std::chrono::seconds toTomorrowEvening(Now().time().secsTo(QTime(19, 52)) + 24 * 3600);
    HouseClock::PutForward(toTomorrowEvening);
    // Lunch is long over, so a quarter hour after the present time is proposed. It isn't 20:00,
    // which is only eight minutes away.
    EXPECT_EQ(BookingAt("午餐", Today()).Time(), "20:15");
    // On a later day the start of the meal is proposed as it stands.
    EXPECT_EQ(BookingAt("午餐", Today().addDays(1)).Time(), "10:30");
    WhenShown<TF_yd_add>([&](TF_yd_add &dialog) {
        Type(dialog, "联系电话：", "555");
        // The time is wrong first and then the day. The message is the same, but the focus goes to
        // the field that was typed.
        for (const auto &[field, typed] : {std::pair("time", "08:30"), {"day", "2020-01-01"}}) {
            Type(dialog, field, typed);
            ExpectBox("预抵时间已过，请重新输入！");
            Press(dialog, Qt::Key_F5);
            EXPECT_EQ(dialog.focusWidget()->objectName(), field) << "it is typed anew";
        }
        Press(dialog, Qt::Key_Escape);
    });
    BookingCommands(BookedFrom::Board).Add(BookingAt("晚餐", Today(), {{"A1", "A1"}}));
    // Takes back the same number of seconds, so the clock doesn't stay shifted for what runs next.
    HouseClock::PutForward(-toTomorrowEvening);
}

TEST_F(BookingsTest, DishesAreStoredOnlyWhileTheirBoxIsTicked)
{
    Booking preset = BookingAt("早餐", QDate::currentDate().addDays(1), {{"A1", "A1"}});
    preset.phone = "555";
    preset.dishes = {{{"0201"}, Quantity("1"), Money("16")}};
    WhenShown<TF_yd_add>([](TF_yd_add &dialog) {
        // The preset dish has ticked the box, so this click clears it. The dish is still in the
        // preset and must not be stored.
        Click(dialog, "hasDishes");
        Click(dialog, "保存(F5)");
    });
    EXPECT_TRUE(TF_yd_add(preset, BookedFrom::List).Run());
    // The booking's dish reference is empty and no dish rows exist, so only the count of 0 is left
    // in the text.
    EXPECT_EQ(Value("select concat(ydxx_ydcpbh, (select count(*) from c_ydcp)) from c_ydxx"), "0");
}

TEST_F(BookingsTest, OneQuestionNamesAllThatLooksLikeASlip)
{
    Booking booking = BookingAt("早餐", QDate::currentDate().addDays(1), {{"A1", "A1"}});
    booking.phone = "555";
    booking.deposit = Money("500");
    booking.dishes = {{{"0201"}, Quantity("1"), Money("16")}, {{"0202"}, Quantity("2"), Money("18")}};
    const QString id = BookingEntry(dm.db, BookedFrom::List).SaveNewBooking(booking);
    const QString deposit = "预订押金由500.00元减为50.00元，需退还450.00元。<br>", hold = "餐台将保留500分钟。<br>",
                  dishes = "已订的2道菜品将全部取消。<br>", question = "确定这样保存吗？";
    WhenShown<TF_yd_add>([&](TF_yd_add &dialog) {
        Type(dialog, "保留时长：", "500");
        Type(dialog, "预订押金：", "50");
        Click(dialog, "hasDishes");
        // All three doubts come in one box, in the order deposit, holding time, dishes. The refund
        // is 500 less 50.
        ExpectBox(deposit + hold + dishes + question, Answer::No);
        Press(dialog, Qt::Key_F5);
        // Raising the deposit to 600 needs no confirmation, so its line is gone from the next box.
        TypeInto(*dialog.focusWidget(), "600"); // the first of them has the focus
        // 180 minutes pass without remark, and 181 are asked about.
        Type(dialog, "保留时长：", "180");
        ExpectBox(dishes + question, Answer::Cancel);
        Press(dialog, Qt::Key_F5);
        Type(dialog, "保留时长：", "181");
        ExpectBox("餐台将保留181分钟。<br>" + dishes + question);
        Press(dialog, Qt::Key_F5);
    });
    EXPECT_TRUE(BookingCommands(BookedFrom::List).Change({id}));
    EXPECT_TRUE(Value("select xtrz_nr from c_xtrz where xtrz_lx = '修改预订'")
                    .endsWith("，预订押金：原500.00元，现600.00元，取消菜品：凉拌黄瓜1份、皮蛋豆腐2份"));
    // The 181 minutes are stored and unchanged, so they raise no question this time.
    WhenShown<TF_yd_add>([](TF_yd_add &dialog) { Press(dialog, Qt::Key_F5); }); // it is known by now
    EXPECT_TRUE(BookingCommands(BookedFrom::List).Change({id}));
}

TEST_F(BookingsTest, TheDishChooserCountsUpAndEdits)
{
    WhenShown<TF_xzcpxx>([](TF_xzcpxx &chooser) {
        ExpectBox("请选择要保存的菜品信息！");
        Press(chooser, Qt::Key_F5);
        Type(chooser, "查找菜品：", "gbjd");
        Type(chooser, "消费数量：", "2");
        // The first press adds the typed 2 and the quantity falls back to 1, so three presses make
        // 2 + 1 + 1 = 4.
        for (int times = 0; times < 3; ++times) Press(chooser, Qt::Key_F8);

        Type(chooser, "查找菜品：", "");
        WhenShown<CategoryPicker>([](CategoryPicker &picker) {
            ClickCell(picker, "凉菜");
            SavePicture(picker, "booking_categories");
            Click(picker, "选中");
        });
        Press(chooser, Qt::Key_Backtab);
        Press(chooser, Qt::Key_A);
        Press(chooser, Qt::Key_Down);
        Click(chooser, "价格默认为0");
        Type(chooser, "消费数量：", "0");
        Press(chooser, Qt::Key_Return);

        WhenShown<TF_xgcp>([](TF_xgcp &editor) {
            Type(editor, "备注信息：", "少盐");
            // Reaches the dishes chosen so far. 口水鸡 is added later and stays without the note.
            Click(editor, "该备注应用到所有选中的菜品中");
            Type(editor, "单    价：", "999999999");
            // Either number fits its field, but together they are too much. The box leaves the
            // editor open for other values.
            Type(editor, "数    量：", "999999999");
            ExpectBox("数量或金额过大！");
            Press(editor, Qt::Key_Return);
            Type(editor, "单    价：", "0");
            Type(editor, "数    量：", "1.5");
            SavePicture(editor, "booking_dish");
            Press(editor, Qt::Key_Return);
        });
        Press(chooser, Qt::Key_F2);
        SavePicture(chooser, "booking_dish_chooser");
        Type(chooser, "消费数量：", "2");
        Press(chooser, Qt::Key_Down);
        Press(chooser, Qt::Key_F8);
        Click(chooser, "保存(F5)");
    });
    TF_xzcpxx chooser;
    chooser.Run();
    QStringList lines;
    // The exclamation mark shows an agreed price. The two cold dishes have it because they were
    // entered at 0, while 宫保鸡丁 keeps the menu's 38.
    for (const BookedDish &dish : chooser.Chosen())
        lines << dish.name + dish.quantity.Shortest() + "x" + dish.price.Shortest() + dish.note +
                     (dish.priceWasAgreed ? "!" : "");
    EXPECT_EQ(lines.join(' '), "宫保鸡丁4x38少盐 皮蛋豆腐1.5x0少盐! 口水鸡2x0!")
        << "another price than the menu's is agreed";
}

TEST_F(BookingsTest, EachDishIsTypedRightAfterTheLast)
{
    WhenShown<TF_xzcpxx>([](TF_xzcpxx &chooser) {
        // The keys go to the chooser without a click into the search field. If the last code were
        // still there, the second would read 03050404 and find nothing.
        const auto typeCode = [&](std::initializer_list<Qt::Key> digits) {
            for (const Qt::Key digit : digits) Press(chooser, digit);
        };
        typeCode({Qt::Key_0, Qt::Key_3, Qt::Key_0, Qt::Key_5});
        Press(chooser, Qt::Key_F8);
        typeCode({Qt::Key_0, Qt::Key_4, Qt::Key_0, Qt::Key_4});
        // The first Return goes on to the quantity, and the second adds the dish with the 1 that
        // stands there. F8 adds it straight from the code.
        Press(chooser, Qt::Key_Return);
        Press(chooser, Qt::Key_Return); // from the quantity
        typeCode({Qt::Key_0, Qt::Key_4, Qt::Key_0, Qt::Key_3});
        Press(chooser, Qt::Key_F8);
        Press(chooser, Qt::Key_F5);
    });
    TF_xzcpxx chooser;
    chooser.Run();
    QStringList lines;
    for (const BookedDish &dish : chooser.Chosen()) lines << dish.name + dish.quantity.Shortest();
    EXPECT_EQ(lines.join(' '), "红烧肉1 香辣蟹1 油焖大虾1");
}

} // namespace bookings
