/*
 * Follows telephone calls from a simulated modem to the pop-up, the call log and the booking made
 * from it. Ring() sends a number, the main window gets a pop-up as its child, and a click on that
 * opens the booking dialog with the caller filled in. Calls arrive while the event loop runs, so
 * tests wait with Eventually() before they look at the result. The first test goes on to open the
 * booked tables, and the last one works in the window that lists and deletes calls.
 */
#include "bookings/calls/call_popup.h"
#include "bookings/calls/tf_yd_ldjl.h"
#include "bookings/entry/tf_select_ct.h"
#include "bookings/entry/tf_xzcpxx.h"
#include "bookings/entry/tf_yd_add.h"
#include "core/moment_text.h"
#include "rules/bookings/due_bookings.h"
#include "rules/table_service/booked_opening.h"
#include "tests/bookings/bookings_test.h"
#include "tests/support/eventually.h"
#include "tests/support/played_modem.h"

#include <QLabel>
#include <QTreeWidget>

namespace bookings {
namespace {

class TelephoneTest : public BookingsTest {
protected:
    // Members are constructed before this body runs, so the modem has its port although it is
    // declared last.
    TelephoneTest() { InstallTelephone({modem.Port()}); }

    QList<CallPopup *> Popups()
    {
        QList<CallPopup *> popups;
        for (QObject *child : Main().children())
            if (auto *popup = dynamic_cast<CallPopup *>(child)) popups << popup;
        return popups;
    }
    // Counts first, because earlier pop-ups stay open and only a growing number proves a new one.
    // Counting also opens the main window before the telephone rings. Children are kept in the
    // order they were added, so the last is the newest.
    CallPopup &PopupOf(const QByteArray &number)
    {
        const qsizetype before = Popups().size();
        Ring(modem, number);
        if (!Eventually([&] { return Popups().size() > before; })) throw Error("no pop-up");
        return *Popups().last();
    }
    static QString NameOn(CallPopup &popup) { return popup.findChild<QLabel *>()->text(); }
    // An unknown caller leaves nothing after the colon, as in 222:, and a withheld number leaves
    // the colon alone.
    QString Calls() { return Value("select string_agg(concat(ld_khdh, ':', ld_khmc), ' ' order by id) from c_khld"); }

    SerialCable modem;
};

// Space ticks the clicked row, and the tick stays when the next row is clicked, so both tables are
// returned.
void ChooseTables(TF_Select_ct &chooser)
{
    auto &tree = *chooser.findChild<QTreeWidget *>();
    for (const char *table : {"A1 A1(4人桌)", "A2 A2(4人桌)"}) {
        ClickCell(tree, table);
        Press(chooser, Qt::Key_Space);
    }
    SavePicture(chooser, "booking_tables");
    Click(chooser, "确定(F5)");
}

} // namespace

TEST_F(TelephoneTest, ACallBecomesABookingAndTheBookingAParty)
{
    dm.db.Execute("delete from c_jcsd where jcsd_mc <> '晚餐'"); // one meal all day, whenever this runs
    dm.db.Execute("update c_jcsd set jcsd_kssj = '00:00'");
    CallPopup &popup = PopupOf("10000000001");
    EXPECT_EQ(NameOn(popup), "张先生");
    SavePicture(popup, "call_popup");

    // Twenty minutes ahead is not yet past, but near enough for the booking to be found as due
    // further down. It may fall after midnight, which is why the day is typed as well as the time.
    const QDateTime arrival = QDateTime::currentDateTime().addSecs(20 * 60);
    WhenShown<TF_yd_add>([&](TF_yd_add &dialog) {
        SavePicture(dialog, "booking_customer");
        Type(dialog, "预订时段：", "晚餐 00:00");
        Type(dialog, "预抵时间：", arrival.toString("yyyy-MM-dd"));
        Type(dialog, "time", arrival.toString("HH:mm"));
        Type(dialog, "预订押金：", "200");
        Click(dialog, "预订餐台");
        WhenShown<TF_Select_ct>(ChooseTables);
        Click(dialog, "新增餐台");
        Click(dialog, "hasDishes");
        WhenShown<TF_xzcpxx>([](TF_xzcpxx &chooser) {
            // Finds 宫保鸡丁 by the initials of its pinyin.
            Type(chooser, "查找菜品：", "gbjd");
            Type(chooser, "消费数量：", "2");
            Press(chooser, Qt::Key_Return);
            Click(chooser, "保存(F5)");
        });
        Click(dialog, "添加菜品");
        SavePicture(dialog, "booking_dishes");
        Click(dialog, "保存(F5)");
    });
    ClickAt(popup, popup.rect().center());
    ASSERT_TRUE(Eventually([&] { return States() == "A1:0 A2:0"; }));
    EXPECT_EQ(Calls(), "10000000001:张先生");
    // The board has to start on the day the house is booking for, which can differ from the
    // calendar date after midnight.
    Type(Main(), "预订时间从", BookedDay(Now()).toString(Qt::ISODate));
    Press(Main(), Qt::Key_F5);
    // 0 as a rule, 1 if the next booking day begins within these twenty minutes.
    const int day = int(BookedDay(Now()).daysTo(BookedDay(arrival)));
    EXPECT_EQ(View().TextOf({1, day}), "张先生\n" + arrival.toString("HH:mm"));
    SavePicture(Main(), "booking_board");

    // Stands in for the screens that would ask the user: the booking is accepted, and the party
    // question is answered with false.
    FrontScreens desk;
    desk.booking = [](const BookingTask &task) {
        EXPECT_EQ(task.tables.front().Text("ydxx_khmc"), "张先生");
        EXPECT_EQ(task.tables.front().Amount("ydxx_ydyj"), Money("200"));
        task.accept({});
    };
    desk.party = [](const PartyTask &task) { task.accept(false); };
    EXPECT_NE(DueBookings(dm.db).FindDueReservation("A1"), "");
    // Opened from A2's reservation, yet both tables of the party are opened.
    BookedOpening(dm, desk).Open(DueBookings(dm.db).FindDueReservation("A2"));
    EXPECT_EQ(Value("select string_agg(concat(bkkd_ctbh, bkkd_sfbd), ' ' order by id) from c_bkkd"), "A1M A2D");
    EXPECT_EQ(Value("select string_agg(concat(bkkdmx_cpmc, trim_scale(bkkdmx_cpsl)), ' ') from c_bkkdmx"),
              "宫保鸡丁2 宫保鸡丁2")
        << "for each table";
    // Both booking rows carry 200, but only the first table gets it. Otherwise the deposit would
    // be credited twice.
    EXPECT_EQ(Value("select string_agg(trim_scale(bkkd_yjje)::text, ' ' order by id) from c_bkkd"), "200 0")
        << "once for the booking";

    ClickPlace(View(), {1, day}, Qt::RightButton); // the board still shows it as booked
    ExpectBox("该预订状态不对，不能取消！");
    Click(Main(), "取消预订");
    Press(Main(), Qt::Key_F5);
    // The table is occupied now, so it is looked up under today, not under the day of the arrival.
    EXPECT_TRUE(View().TextOf({1, 0}).contains(QRegularExpression("^占\n\\d\\d:\\d\\d$")));
}

TEST_F(TelephoneTest, EachPopupOpensItsOwnCallAlsoAboveADialog)
{
    CallPopup &earlier = PopupOf("10000000002");
    WhenShown<TF_yd_add>([&](TF_yd_add &first) {
        // Rings while the first dialog is modal. The pop-up must still appear, and beside the
        // earlier one rather than over it.
        CallPopup &withheld = PopupOf("P");
        EXPECT_EQ(NameOn(withheld), "来电提示");
        EXPECT_FALSE(withheld.geometry().intersects(earlier.geometry()));
        QString name;
        // The first dialog is itself modal and of the same type, so the second has to be told
        // apart by its address.
        WhenModal(
            "second booking", [&](QWidget &window) { return &window != &first; },
            [&](QWidget &second) {
                name = dynamic_cast<TF_yd_add &>(second).Value().customer;
                Click(second, "退出(Esc)");
            });
        // Sent to the native window, so that Qt's check for modal blocking applies. A click sent
        // straight to the widget would skip that check and prove less.
        QTest::mouseClick(earlier.windowHandle(), Qt::LeftButton);
        EXPECT_TRUE(Eventually([&] { return !name.isEmpty(); }));
        EXPECT_EQ(name, "李女士");
        Click(first, "退出(Esc)");
    });
    Click(Main(), "增加预订");
    EXPECT_EQ(Calls(), "10000000002:李女士 :");
}

TEST_F(TelephoneTest, CallsGoOnAfterADatabaseErrorAndWithoutPopups)
{
    // Makes storing the call from 111 fail, while its pop-up still has to come.
    dm.db.Execute("alter table c_khld add check (ld_khdh <> '111')");
    PopupOf("111");
    PopupOf("222");
    SetCallsShown(false);
    Ring(modem, "333");
    Ring(modem, "444");
    // PopupOf() would wait in vain here, so the log is watched instead. 111 is missing from it,
    // and the later calls are there.
    EXPECT_TRUE(Eventually([&] { return Calls() == "222: 333: 444:"; }));
    EXPECT_EQ(Popups().size(), 2);
}

TEST_F(TelephoneTest, TheLogRemovesOnlyWhatItLists)
{
    // The first call is years old and is not found by the query below. The other three carry the
    // present minute.
    dm.db.Execute(
        "insert into c_khld (ld_khdh, ld_rq) values ('1', '2001-01-01 10:00'), ('2', $1), ('3', $1), ('4', $1)",
        MinuteText());
    WhenShown<TF_yd_ldjl>([&](TF_yd_ldjl &log) {
        const QString question = "是否要删除当前查询到的所有记录吗?";
        ClickInMenu(log.GetGrid(), "删除所有记录"); // nothing is listed yet
        Click(log, "查询");
        SavePicture(log, "call_log");
        ExpectBox("是否要删除当前记录吗?");
        Click(log, "删除记录");
        Click(log, "删除当前记录");
        // Deleting all asks twice, and a No to the second question keeps everything. Call 4 is
        // gone by then, removed as the current record.
        ExpectBox(question);
        ExpectBox(question, Answer::No);
        ClickInMenu(log.GetGrid(), "删除所有记录");
        EXPECT_EQ(Calls(), "1: 2: 3:");
        ExpectBox(question);
        ExpectBox(question);
        ClickInMenu(log.GetGrid(), "删除所有记录");
        Click(log, "退出");
    });
    Press(Main(), Qt::Key_F7);
    EXPECT_EQ(Calls(), "1:");
}

} // namespace bookings
