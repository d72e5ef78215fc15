/*
 * Drives the booking desk through its windows and checks both what they show and what the database
 * holds. Places on a board are a line and a day: on the main board a line is a table under the
 * chosen meal, on the status board a table and a meal. Handlers for dialogs and expected boxes are
 * set before the click or key that brings them up, often nested when one dialog opens another.
 * Changes by other operators are played by writing to the database or through a separate
 * BookingEntry, and time by moving the house clock or handing a time to the tick.
 */
#include "bookings/board/reminder_pane.h"
#include "bookings/board/tf_yd_ftll.h"
#include "bookings/entry/tf_select_ct.h"
#include "bookings/entry/tf_yd_add.h"
#include "bookings/tf_jcsd.h"
#include "bookings/tf_yd_gl.h"
#include "bookings/tf_yd_qtxx.h"
#include "devices/sheets/sheet_reader.h"
#include "rules/bookings/booking_periods.h"
#include "screens/members/tf_hygl.h"
#include "screens/messages/tf_sms.h"
#include "tests/bookings/bookings_test.h"
#include "tests/support/eventually.h"
#include "tests/support/refusal.h"

#include <QFileDialog>
#include <QTabBar>
#include <QTreeWidget>

namespace bookings {

// Takes one booking through its whole life by way of the cell's menu, and ends with a restoring
// that must be refused.
TEST_F(BookingsTest, ACellIsBookedCancelledRestoredAndMoved)
{
    const BoardView::Place cell{2, 1};
    WhenShown<TF_yd_add>([](TF_yd_add &dialog) {
        Type(dialog, "联系电话：", "555");
        Type(dialog, "time", "08:30");
        SavePicture(dialog, "booking_new");
        Click(dialog, "保存(F5)");
    });
    DoubleClickPlace(View(), cell);
    EXPECT_EQ(Value("select concat(ydxx_ctbh, ydxx_khmc, ydxx_ydsd, ydxx_ydsj) from c_ydxx"),
              "A3默认客户早餐" + tomorrow + " 08:30");
    EXPECT_EQ(Value("select xtrz_nr from c_xtrz"), "预订餐台或房间：[A3]，客户电话：555");

    // An empty cell offers neither changing nor cancelling.
    ClickPlace(View(), {0, 0}, Qt::RightButton);
    EXPECT_EQ(CloseMenu(), QStringList({"增加预订", "恢复预订", "预订管理", "会员管理", "房状浏览", "来电记录"}));
    const auto choose = [&](const QString &entry) {
        ClickPlace(View(), cell, Qt::RightButton);
        Click(Main(), entry);
    };
    const QString whose = Whose("默认客户", "A3", tomorrow + " 08:30");
    ExpectBox("是否要取消该餐台预订信息?<br>" + whose);
    choose("取消预订");
    // State and cell text are compared in one string: state 2, and nothing after it, since a
    // cancelled booking leaves the cell.
    EXPECT_EQ(States() + View().TextOf(cell), "A3:2");
    DoubleClickPlace(View(), cell); // opens nothing
    ExpectBox("是否要恢复该餐台预订信息?<br>" + whose);
    choose("恢复预订");
    EXPECT_EQ(States() + View().TextOf(cell), "A3:0默认客户\n08:30");

    WhenShown<TF_yd_add>([](TF_yd_add &dialog) {
        Type(dialog, "预订时段：", "晚餐 16:30");
        Click(dialog, "保存(F5)");
    });
    choose("修改预订");
    // The board has gone over to dinner with the booking, so the same cell shows it there; the
    // click on breakfast below finds the cell empty.
    EXPECT_EQ(View().TextOf(cell), "默认客户\n16:30");
    Click(Main(), "  早餐 06:00  ");
    EXPECT_EQ(View().TextOf(cell), "");
    // The booking was moved away from breakfast, not cancelled there, so there is nothing to
    // restore.
    ExpectBox("该餐台在[早餐]时段没有被取消过预订，不能恢复预订！");
    choose("恢复预订");
}

TEST_F(BookingsTest, ABookingIsMadeForTheChosenCellAndTheMealOfItsTime)
{
    // Ends at 19:20 tomorrow whatever the present time: at 10:00 it is 33,600 + 86,400 seconds,
    // and at 20:00 it is -2,400 + 86,400, which is still ahead.
    const std::chrono::seconds toTomorrowEvening(Now().time().secsTo(QTime(19, 20)) + 24 * 3600);
    HouseClock::PutForward(toTomorrowEvening);
    const auto tab = [this] {
        return Main().findChild<QTabBar *>()->tabText(Main().findChild<QTabBar *>()->currentIndex()).trimmed();
    };
    {
        // A window of its own, because the tab is chosen when the window opens; the block closes
        // it before the main window is used.
        TFmain evening;
        EXPECT_EQ(evening.findChild<QTabBar *>()->currentIndex(), 2) << "it opens on the present meal";
    }
    ClickPlace(View(), {2, 0}, Qt::LeftButton); // breakfast is over
    WhenShown<TF_yd_add>([](TF_yd_add &dialog) {
        Type(dialog, "联系电话：", "555");
        Type(dialog, "预订押金：", "100");
        // The cell was clicked under a meal that is over, so the dialog proposes the present one.
        EXPECT_EQ(dialog.Value().mealPeriod, "晚餐");
        Type(dialog, "time", "21:45");
        Click(dialog, "保存(F5)");
    });
    Press(Main(), Qt::Key_F2);
    EXPECT_EQ(Value("select concat(ydxx_ctbh, ydxx_ydsd, ydxx_ydsj) from c_ydxx"),
              "A3晚餐" + Today().toString(Qt::ISODate) + " 21:45");
    // After saving, the board shows the meal of the booking and keeps the chosen cell.
    EXPECT_EQ(tab(), "晚餐 16:30");
    EXPECT_EQ(View().Current(), (BoardView::Place{2, 0}));
    EXPECT_EQ(View().TextOf({2, 0}), "默认客户\n21:45");
    const QString whose = Whose("默认客户", "A3", Today().toString(Qt::ISODate) + " 21:45");
    // A deposit adds a line to both questions: cancelling pays the 100 back, restoring collects it
    // again.
    ExpectBox("是否要取消该餐台预订信息?<br>" + whose + "<br>需退还押金100.00元。");
    ClickPlace(View(), {2, 0}, Qt::RightButton);
    Click(Main(), "取消预订");
    ExpectBox("是否要恢复该餐台预订信息?<br>" + whose + "<br>需重新收取押金100.00元。");
    ClickPlace(View(), {2, 0}, Qt::RightButton);
    Click(Main(), "恢复预订");
    // The clock is moved by an amount, not set, so the same amount with a minus brings it back for
    // the tests that follow.
    HouseClock::PutForward(-toTomorrowEvening);
}

TEST_F(BookingsTest, TheNextBookingIsForTodayUnlessACellWasClickedSince)
{
    // Opens the dialog for a new booking, reads the day it proposes and leaves without saving.
    const auto proposed = [this] {
        QString day;
        WhenShown<TF_yd_add>([&](TF_yd_add &dialog) {
            day = dialog.Value().Day();
            Click(dialog, "退出(Esc)");
        });
        Press(Main(), Qt::Key_F2);
        return day;
    };
    const QString later = Today().addDays(5).toString(Qt::ISODate);
    ClickPlace(View(), {2, 5}, Qt::LeftButton);
    EXPECT_EQ(proposed(), later);
    // Leaving the dialog above didn't use up the chosen cell: this booking still goes to the day
    // five days ahead, as the questions below show.
    WhenShown<TF_yd_add>([](TF_yd_add &dialog) {
        Type(dialog, "联系电话：", "555");
        Click(dialog, "保存(F5)");
    });
    Press(Main(), Qt::Key_F2);
    // Saving does use it up, and the proposal falls back to the present day of business.
    EXPECT_EQ(proposed(), BookingAt("早餐", BookedDay(Now())).Day());
    ClickPlace(View(), {3, 5}, Qt::LeftButton);
    EXPECT_EQ(proposed(), later);

    for (const QString deed : {"取消", "恢复"}) {
        // No time was typed, so the booking has the start of breakfast, 06:00.
        ExpectBox("是否要" + deed + "该餐台预订信息?<br>" + Whose("默认客户", "A3", later + " 06:00"));
        ClickPlace(View(), {2, 5}, Qt::RightButton);
        Click(Main(), deed + "预订");
        // The right click chose the cell, but a finished cancelling or restoring lets go of it as
        // saving does.
        EXPECT_EQ(proposed(), BookingAt("早餐", BookedDay(Now())).Day()) << deed.toStdString();
    }
}

TEST_F(BookingsTest, ACellStaysChosenWhenTheTableAboveItIsDeleted)
{
    ClickPlace(View(), {2, 1}, Qt::LeftButton);
    dm.db.Execute("delete from c_ctxx where ctxx_bh = 'A1'");
    Press(Main(), Qt::Key_F5);
    EXPECT_EQ(View().Current(), (BoardView::Place{1, 1}));
}

// At half past midnight the guests of the evening are still at table, or to come.
TEST_F(BookingsTest, AfterMidnightBothBoardsBeginWithTheEvening)
{
    // If today is the 1st, the evening is that of the 2nd, the clock goes to 00:30 on the 3rd, and
    // the guest comes at 01:15 on the 3rd.
    const QDate evening = Today().addDays(1);
    const std::chrono::seconds toHalfPastMidnight(Now().secsTo(QDateTime(evening.addDays(1), {0, 30})));
    const QString arrival = evening.addDays(1).toString(Qt::ISODate) + " 01:15";
    // Saved before the clock moves, while the arrival still lies ahead.
    BookingEntry(dm.db, BookedFrom::Board)
        .SaveNewBooking({.customer = "王先生", .mealPeriod = "晚餐", .arrival = arrival, .tables = {{"A1", "A1"}}});
    dm.db.Execute("update c_ctxx set ctxx_ctzt = 1 where ctxx_bh = 'A2'");
    HouseClock::PutForward(toHalfPastMidnight);
    {
        TFmain night; // it opens on dinner
        const BoardView &view = night.Board().View();
        EXPECT_EQ(view.Board().Day(0), evening);
        // The arrival after midnight stands under the evening before it, and A2 shows as occupied
        // because its guests are still there.
        EXPECT_EQ(view.TextOf({0, 0}) + view.TextOf({1, 0}), "王先生\n01:15占\n");
    }
    WhenShown<TF_yd_ftll>([&](TF_yd_ftll &form) {
        EXPECT_EQ(form.View().Board().Day(0), evening);
        EXPECT_EQ(form.View().TextOf({2, 0}), "订") << "dinner at A1";
        form.close();
    });
    Press(Main(), Qt::Key_F6);
    WhenShown<TF_yd_gl>([&](TF_yd_gl &form) {
        // The list, too, finds the booking without a change of its dates, though the arrival bears
        // the next date.
        EXPECT_EQ(TextsOf(form.GetGrid().GetRows(), "ydxx_ydsj"), QStringList(arrival));
        form.close();
    });
    Press(Main(), Qt::Key_F3);
    HouseClock::PutForward(-toHalfPastMidnight);
}

TEST_F(BookingsTest, TheBoardFollowsItsFilters)
{
    // 0 still shows one day, and an empty field stands for 30.
    for (const auto &[typed, days] : {std::pair{"0", 1}, {"", 30}, {"45", 45}}) {
        Type(Main(), "起未来", typed);
        Press(Main(), Qt::Key_Return);
        EXPECT_EQ(View().Board().DayCount(), days);
    }
    Click(Main(), "ranges");
    Click(Main(), "下周");
    // The choice of a range replaces the 45 days typed before, in both start and length.
    EXPECT_EQ(View().Board().Day(0).dayOfWeek(), Qt::Monday);
    EXPECT_EQ(View().Board().DayCount(), 7);
    Type(Main(), "餐台类型：", "包厢");
    EXPECT_EQ(View().Board().Lines().size(), 5u);
}

// Hands the tick its times, so that no real waiting is needed. One minute ahead the booking is in
// the list, at the arrival it has left the list with its state unchanged, and 31 minutes later its
// state turns to 1.
TEST_F(BookingsTest, TheTickRemindsAndCloses)
{
    Book("A1");
    const auto &list = dynamic_cast<Grid &>(*Main().findChild<QWidget *>("reminders"));
    const QDateTime arrival = QDateTime::fromString(tomorrow + " 08:00", "yyyy-MM-dd HH:mm");
    Main().Reminders().Tick(arrival.addSecs(-60));
    // What the tick does shows up only later, so the test waits for it.
    EXPECT_TRUE(Eventually([&] { return list.GetRows().size() == 1; }));
    Main().Reminders().Tick(arrival);
    EXPECT_TRUE(Eventually([&] { return list.GetRows().empty(); }));
    EXPECT_EQ(States(), "A1:0");
    Main().Reminders().Tick(arrival.addSecs(31 * 60));
    EXPECT_TRUE(Eventually([&] { return States() == "A1:1"; }));
}

TEST_F(BookingsTest, TheBoardFollowsWhatOthersDo)
{
    const BoardView::Place cell{0, 1};
    EXPECT_EQ(View().TextOf(cell), "");
    const QString booking = Book("A1");
    Main().Board().Poll();
    EXPECT_TRUE(Eventually([&] { return View().TextOf(cell) == "王先生\n08:00"; }));

    // Nothing polls between this and the double click, so the cell still shows a booking that is
    // already cancelled; the refusal must come from the database.
    BookingEntry(dm.db, BookedFrom::List).Cancel({booking});
    ExpectBox("该预订已经取消，不能修改！");
    DoubleClickPlace(View(), cell);
    BookingEntry(dm.db, BookedFrom::List).Restore({booking});

    const MealPeriod breakfast = MealPeriod::From(*dm.db.First("select * from c_jcsd where jcsd_mc = '早餐'"));
    // Takes the new values together with the period as it was read.
    MealPeriods(dm.db).Save({breakfast.row, "早茶", "06:00"}, breakfast);
    Main().Board().Poll();
    EXPECT_TRUE(
        Eventually([&] { return Main().Board().findChild<QTabBar *>()->tabText(0).trimmed() == "早茶 06:00"; }));
    // The booking was made under the old name of the meal and must stay in its cell under the new
    // one.
    EXPECT_EQ(View().TextOf(cell), "王先生\n08:00");
}

TEST_F(BookingsTest, TheStatusBoardBooksChangesAndExports)
{
    Book("A1", "午餐");
    dm.db.Execute("update c_ctxx set ctxx_ctzt = 1 where ctxx_bh = 'A2'");
    WhenShown<TF_yd_ftll>([&](TF_yd_ftll &form) {
        BoardView &view = form.View();
        Type(form, "从", Today().toString(Qt::ISODate));
        Click(form, "查询");
        EXPECT_EQ(view.TextOf({5, 0}), ""); // guests who sit there now don't take the evening
        EXPECT_EQ(view.TextOf({1, 1}), "订");
        EXPECT_EQ(view.hint({1, 1}), "预订时间：" + tomorrow + " 08:00\n王先生 10000000001，0人");
        WhenShown<TF_yd_add>([&](TF_yd_add &dialog) {
            Type(dialog, "预抵时间：", view.Board().Day(3).toString(Qt::ISODate));
            Click(dialog, "保存(F5)");
        });
        DoubleClickPlace(view, {1, 1});
        // The booking has left day 1 and stands on day 3, still at lunch.
        EXPECT_EQ(view.TextOf({1, 1}) + '|' + view.TextOf({1, 3}), "|订");
        WhenShown<TF_yd_add>([](TF_yd_add &dialog) {
            Type(dialog, "联系电话：", "555");
            Click(dialog, "保存(F5)");
        });
        // A double click on an empty place makes a new booking for its table, meal and day.
        DoubleClickPlace(view, {5, 2});
        EXPECT_EQ(view.TextOf({5, 2}), "订");
        SavePicture(form, "status_board");

        dm.db.Execute("update c_ydxx set ydxx_zt = 3 where ydxx_lxdh = '555'"); // a front desk opens their table
        form.Poll();
        EXPECT_TRUE(Eventually([&] { return view.TextOf({5, 2}).isEmpty(); }));
        // Back in state 0, the booking must appear again, so the board doesn't merely drop what
        // has changed.
        dm.db.Execute("update c_ydxx set ydxx_zt = 0");
        form.Poll();
        EXPECT_TRUE(Eventually([&] { return view.TextOf({5, 2}) == "订"; }));

        WhenShown<QFileDialog>([&](QFileDialog &dialog) {
            // Typed without an ending; the file is read below as board.xls.
            dialog.findChild<QLineEdit *>()->setText(folder.filePath("board"));
            Press(dialog, Qt::Key_Return);
        });
        ExpectBox("导出完成！");
        Click(form, "导出");
        // This board refuses 31 days, while the main board takes 45.
        Type(form, "起未来", "31");
        ExpectBox("查询的天数超出范围，请重新输入！");
        Click(form, "查询");
        Click(form, "退出");
    });
    Press(Main(), Qt::Key_F6);
    EXPECT_EQ(Value("select concat(ydxx_ctbh, ydxx_ydsd) from c_ydxx where ydxx_lxdh = '555'"), "A2晚餐");
    const SheetReader sheet(folder.filePath("board.xls"));
    EXPECT_EQ(sheet.Text(6, 1) + sheet.Text(6, 3) + sheet.Text(6, 6), "A2晚餐订");
}

TEST_F(BookingsTest, AnOldListChangesAndCancelsOnlyWhatItShows)
{
    const QString number = Book("A1");
    WhenShown<TF_yd_gl>([&](TF_yd_gl &list) {
        Click(list, "timegroupbutton1");
        Click(list, "明天");
        WhenShown<TF_yd_add>([&](TF_yd_add &dialog) {
            // Another operator changes deposit, guests and time while the dialog is open. Only the
            // remark is typed here, so saving must leave the other three as they are now.
            dm.db.Execute("update c_ydxx set ydxx_ydyj = 200, ydxx_xfrs = 8, ydxx_ydsj = $1", tomorrow + " 08:30");
            Type(dialog, "备注信息：", "靠窗");
            Click(dialog, "保存(F5)");
        });
        Press(list, Qt::Key_F3);
        EXPECT_EQ(
            Value(
                "select concat_ws(' ', trim_scale(ydxx_ydyj), ydxx_xfrs, right(ydxx_ydsj, 5), ydxx_bzxx) from c_ydxx"),
            "200 8 08:30 靠窗");

        dm.db.Execute("delete from c_ydxx");
        // The list still shows the deleted booking of A1, whose number now belongs to a booking of
        // A2; a command that went by the number alone would hit the wrong guests.
        ASSERT_EQ(Book("A2"), number) << "the number comes back";
        dm.db.Execute("update c_ydxx set ydxx_khmc = '李女士'");
        for (const Qt::Key command : {Qt::Key_F3, Qt::Key_F4}) {
            ExpectBox("该预订或其餐台已被其他操作员删除！");
            Press(list, command);
            ClickCell(list, "李女士"); // the refusal brings the list up to date
            // Makes the list stale again for the next command. This time table and customer are
            // the same as in the row shown, and the command must still be refused.
            dm.db.Execute("delete from c_ydxx");
            Book("A2");
            dm.db.Execute("update c_ydxx set ydxx_khmc = '李女士'");
        }
        Click(list, "退出");
    });
    Press(Main(), Qt::Key_F3);
    EXPECT_EQ(States(), "A2:0");
}

TEST_F(BookingsTest, TheListGoesByTheArrivalOrByTheTimeOfSaving)
{
    for (const char *table : {"A1", "A2", "A3"}) Book(table);
    // A3 gets a time of saving long past and state 3, so it falls outside a query for today's
    // savings.
    dm.db.Execute("update c_ydxx set ydxx_tjsj = '2001-01-01 10:00', ydxx_zt = 3 where ydxx_ctbh = 'A3'");
    WhenShown<TF_yd_gl>([&](TF_yd_gl &list) {
        EXPECT_EQ(list.GetGrid().GetRows().size(), 0u) << "they come tomorrow";
        Click(list, "按添加时间查询");
        // A1 and A2 were saved just now; A3 counts as saved in 2001.
        EXPECT_EQ(list.GetGrid().GetRows().size(), 2u);
        ExpectBox("该预订状态不对，不能恢复预订！");
        Press(list, Qt::Key_F5);
        ExpectBox("是否要取消该餐台预订信息?<br>" + Whose("王先生", "A1", tomorrow + " 08:00"));
        Press(list, Qt::Key_F4);
        ExpectBox("该预订已经取消，不能修改！");
        Press(list, Qt::Key_F3);
        // The time of day must outlast the choice of another range: all days begin at 2000-01-01,
        // but at 06:30.
        list.Page().Filters().Pickers().from->setTime({6, 30});
        Click(list, "timegroupbutton1");
        Click(list, "所有");
        EXPECT_EQ(list.Page().Filters().Question().from, "2000-01-01 06:30");
        SavePicture(list, "booking_list");
        // Leaves A3 alone in the list, whose state 3 rules out cancelling.
        Type(list, "预订状态：", "已开台");
        ExpectBox("该预订状态不对，不能取消！");
        Press(list, Qt::Key_F4);
        Type(list, "预订状态：", "全部");
        // Small letters find A2 as well.
        Type(list, "输入查询条件：", "a2");
        Press(list, Qt::Key_Return);
        EXPECT_EQ(list.GetGrid().GetRows().size(), 1u);
        Click(list, "退出");
    });
    Press(Main(), Qt::Key_F3);
    // Only A1 was cancelled; the refused commands changed nothing.
    EXPECT_EQ(States(), "A1:2 A2:0 A3:3");
    EXPECT_EQ(View().TextOf({0, 1}), "");
}

TEST_F(BookingsTest, TheListShowsWhatWasJustSaved)
{
    WhenShown<TF_yd_gl>([&](TF_yd_gl &list) {
        // The booking made below has neither this name nor an arrival today, so the filters alone
        // would hide it.
        Type(list, "输入查询条件：", "王先生");
        WhenShown<TF_yd_add>([&](TF_yd_add &dialog) {
            Type(dialog, "联系电话：", "555");
            Type(dialog, "预抵时间：", tomorrow);
            Type(dialog, "time", "18:00");
            // Set before the button for another table is clicked, since that opens the picker.
            WhenShown<TF_Select_ct>([](TF_Select_ct &tables) {
                auto *tree = tables.findChild<QTreeWidget *>();
                EXPECT_EQ(tree->topLevelItemCount(), 2) << "散台 stand in two areas";
                ClickCell(*tree, "A2 A2(4人桌)");
                Press(tables, Qt::Key_Space);
                Press(tables, Qt::Key_F5);
            });
            Click(dialog, "新增餐台");
            Click(dialog, "保存(F5)");
        });
        Press(list, Qt::Key_F2);
        // The saved booking is shown in spite of the filters, and by itself.
        EXPECT_EQ(TextsOf(list.GetGrid().GetRows(), "ydxx_lxdh"), QStringList("555"));
        SavePicture(list, "booking_list_after_saving");
        Click(list, "退出");
    });
    Press(Main(), Qt::Key_F3);
}

TEST_F(BookingsTest, ACommandFindsWhoWasTypedBeforeItWorks)
{
    Book("A1");
    Book("A2");
    dm.db.Execute("update c_ydxx set ydxx_khmc = '李女士' where ydxx_ctbh = 'A2'");
    WhenShown<TF_yd_gl>([&](TF_yd_gl &list) {
        Click(list, "timegroupbutton1");
        Click(list, "明天");
        // Typed without Return, so the list hasn't searched yet.
        Type(list, "输入查询条件：", "李女士");
        // The first press only carries out the search, and no box is expected; the second one acts
        // on the row that is now shown.
        Press(list, Qt::Key_F4); // asks nothing about 王先生, who was the first
        EXPECT_EQ(TextsOf(list.GetGrid().GetRows(), "ydxx_khmc"), QStringList("李女士"));
        EXPECT_EQ(States(), "A1:0 A2:0");
        ExpectBox("是否要取消该餐台预订信息?<br>" + Whose("李女士", "A2", tomorrow + " 08:00"));
        Press(list, Qt::Key_F4);
        EXPECT_EQ(States(), "A1:0 A2:2");
        Click(list, "退出");
    });
    Press(Main(), Qt::Key_F3);
}

TEST_F(BookingsTest, ALateBookingIsReadChangedAndCancelled)
{
    Book("A1");
    // The earliest arrival of the span from the day of business to today.
    const QString arrival = ArrivalsOf({BookedDay(Now()), Today()}).first;
    dm.db.Execute("insert into c_ydcp (ydcp_bh, ydcp_cpbh, ydcp_sl) values ('1', '0301', 1)");
    // Makes the booking a late one, with state 1, a dish and a deposit of 300.
    dm.db.Execute("update c_ydxx set ydxx_zt = 1, ydxx_ydsj = $1, ydxx_blsc = 0, ydxx_ydcpbh = '1', ydxx_ydyj = 300",
                  arrival);
    WhenShown<TF_yd_gl>([&](TF_yd_gl &list) {
        WhenShown<TF_yd_add>([](TF_yd_add &dialog) {
            EXPECT_EQ(dialog.Value().dishes.size(), 1u);
            Type(dialog, "预订押金：", "200");
            // 300 less 200 leaves 100 to pay back, and the dialog asks before it saves that.
            ExpectBox("预订押金由300.00元减为200.00元，需退还100.00元。<br>确定这样保存吗？");
            Click(dialog, "保存(F5)");
        });
        Press(list, Qt::Key_F3);
        // The change must not set the late booking back to state 0.
        EXPECT_EQ(Value("select concat(ydxx_zt, ' ', trim_scale(ydxx_ydyj)) from c_ydxx"), "1 200");
        // The refund is the 200 now held, not the 300 paid at first.
        ExpectBox("是否要取消该餐台预订信息?<br>" + Whose("王先生", "A1", arrival) + "<br>需退还押金200.00元。");
        Press(list, Qt::Key_F4);
        Click(list, "退出");
    });
    Press(Main(), Qt::Key_F3);
    EXPECT_EQ(States(), "A1:2");
}

TEST_F(BookingsTest, EveryWayAsksForItsRight)
{
    Book("A1");
    dm.login.OperatorRightsGroup = "other";
    // Member rights are all granted and booking rights all empty, so the refusals below come from
    // the booking rights.
    dm.login.RightsHygl = QString(30, '1');
    dm.login.RightsYdgl.clear();
    // The box names the right by the caption of the button or entry that was clicked.
    const auto refused = [](const QString &right) { ExpectBox("当前操作员不具备[" + right + "]的操作权限！"); };
    for (const char *button : {"增加预订", "房态浏览", "来电记录", "短信群发"}) {
        refused(button);
        Click(Main(), button);
    }
    for (const char *entry : {"修改预订", "取消预订", "房状浏览"}) {
        refused(entry);
        ClickPlace(View(), {0, 1}, Qt::RightButton);
        Click(Main(), entry);
    }
    WhenShown<TF_yd_gl>([&](TF_yd_gl &list) {
        for (const char *button : {"增加预订", "修改预订", "取消预订", "恢复预订", "导出", "打印"}) {
            refused(button);
            Click(list, button);
        }
        Click(list, "退出");
    });
    // The list itself opens without a right; only its commands are refused.
    Click(Main(), "预订管理");

    // Only the eighteenth flag is set, and that is enough for the messages.
    dm.login.RightsYdgl = QString(17, '0') + '1';
    WhenShown<TF_SMS>([](TF_SMS &form) { form.reject(); });
    Click(Main(), "短信群发");
    WhenShown<TF_hygl>([](TF_hygl &form) { form.reject(); });
    Click(Main(), "会员管理");
}

TEST_F(BookingsTest, MealPeriodsAreKeptHereToo)
{
    WhenShown<TF_yd_qtxx>([](TF_yd_qtxx &form) {
        WhenShown<TF_jcsd>([](TF_jcsd &dialog) {
            Type(dialog, "起始时间：", "21:00");
            // The start alone isn't enough; the dialog stays open, so the name can still be typed.
            ExpectBox("就餐时段尚未填写！");
            Press(dialog, Qt::Key_F5);
            // The spaces around the name must be gone in the text checked below.
            Type(dialog, "时段名称：", " 夜宵 ");
            Press(dialog, Qt::Key_Return);
        });
        Click(form, "添加");
        Click(form, "启用来电显示提示");
        ExpectBox("保存成功！");
        Click(form, "保存");
        SavePicture(form, "booking_settings");
        Click(form, "退出(Esc)");
    });
    Click(Main(), "其它设置");
    // The newest line comes first, which is the period just added.
    EXPECT_EQ(Value("select jcsd_qc from c_jcsd where jcsd_mkbh = 0 order by id desc"),
              "就餐时段：夜宵，开始时间：21:00");
    EXPECT_FALSE(AreCallsShown());

    dm.db.Execute("delete from c_jcsd");
    // Without a meal period the board has no tab to show, so the window refuses to open.
    EXPECT_EQ(RefusalOf([] { TFmain(); }), "就餐时段不能为空，请先添加就餐时段！");
}

} // namespace bookings
