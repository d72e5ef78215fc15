/*
 * Checks that tables booked together are changed, extended, cancelled and restored together, or
 * singly where the user says so. Most tests work through the board: a double click or a menu entry
 * on A1 opens the way, and the rows of c_ydxx and the log in c_xtrz show the outcome. Others call
 * BookingEntry directly with the booking as it was read and a changed copy. Boxes and dialogs have
 * to be announced before the click or key that raises them, because the test gets no turn while
 * they are open.
 */
#include "bookings/entry/tf_select_ct.h"
#include "bookings/entry/tf_yd_add.h"
#include "bookings/tf_yd_gl.h"
#include "tests/bookings/bookings_test.h"
#include "tests/support/refusal.h"

#include <QTreeWidget>

namespace bookings {

namespace {

// Three tables for breakfast tomorrow, with one deposit for all.
class PartyTest : public BookingsTest {
protected:
    // One call stores three rows, and each carries the full 3000. The sum of the column is
    // therefore not what the guest paid.
    void SetUp() override
    {
        BookingEntry(dm.db, BookedFrom::Board)
            .SaveNewBooking({.customer = "王先生",
                             .phone = "10000000001",
                             .mealPeriod = "早餐",
                             .arrival = tomorrow + " 08:00",
                             .deposit = Money("3000"),
                             .tables = {{"A1", "A1"}, {"A2", "A2"}, {"A3", "A3"}}});
    }
    // The closing F5 comes after the typed steps, so a box expected last in them is the one this
    // F5 raises. A test that needs an earlier attempt at saving presses F5 itself.
    void ChangeFirstTable(const std::function<void(TF_yd_add &)> &typed)
    {
        WhenShown<TF_yd_add>([&](TF_yd_add &dialog) {
            typed(dialog);
            Press(dialog, Qt::Key_F5);
        });
        DoubleClickPlace(View(), {0, 1});
    }
    // concat_ws leaves out nulls but keeps empty strings, so an empty last column shows as a
    // trailing space.
    QString Each(const QString &columns)
    {
        return Value("select string_agg(concat_ws(' ', " + columns + "), ', ' order by id) from c_ydxx");
    }
    // Entries for new bookings are left out, so what SetUp and Book() store doesn't appear here.
    QString Log()
    {
        return Value("select string_agg(concat(xtrz_lx, ' ', xtrz_nr), '\n' order by id) from c_xtrz "
                     "where xtrz_lx <> '添加预订'");
    }

    const QString thirdDay = QDate::currentDate().addDays(3).toString(Qt::ISODate);
    const QString question = "客户[王先生]同时预订的另外2张餐台[A2、A3]，是否一起修改？<br>选“否”只修改[A1]。";
};

} // namespace

TEST_F(PartyTest, APostponedPartyMovesAsAWholeOrNotAtAll)
{
    // Booked as lunch because the party holds A3 for tomorrow's breakfast. The update then puts
    // the row where the party wants to go.
    const QString others = Book("A3", "午餐");
    dm.db.Execute("update c_ydxx set ydxx_ydsj = $2, ydxx_ydsd = '早餐' where ydxx_id = $1", others,
                  thirdDay + " 07:30");
    dm.db.Execute("update c_ydxx set ydxx_ydsj = $1 where ydxx_ctbh = 'A2'", tomorrow + " 08:30"); // they come later
    ChangeFirstTable([&](TF_yd_add &dialog) {
        Type(dialog, "预抵时间：", thirdDay);
        ExpectBox(question);
        ExpectBox("[A3]餐台已在该时段预订过，请选择其它餐台！");
        // The question is answered with yes, then A3 is refused. The dialog stays open for the
        // second attempt.
        Press(dialog, Qt::Key_F5);
        // Must go before the check below, which counts on exactly the party's three rows.
        dm.db.Execute("delete from c_ydxx where ydxx_id = $1", others);
        EXPECT_EQ(Each("left(ydxx_ydsj, 10)"), QStringList(3, tomorrow).join(", ")) << "not one has moved";
        ExpectBox(question);
    });
    // The day is changed for all, but each table keeps its own time: A2 goes from 08:30 to 08:30.
    EXPECT_EQ(Each("ydxx_ydsj, trim_scale(ydxx_ydyj)"),
              QString("%1 08:00 3000, %1 08:30 3000, %1 08:00 3000").arg(thirdDay));
    // The whole log is compared, so one entry covers the three tables, with the times of the table
    // that was opened.
    EXPECT_EQ(Log(), "修改预订 预订餐台或房间：[王先生]，餐台：A1、A2、A3，预抵时间：原" + tomorrow + " 08:00，现" +
                         thirdDay + " 08:00");
}

TEST_F(PartyTest, OneMoreTableBelongsToTheParty)
{
    const auto add = [](TF_yd_add &dialog, const QString &table) {
        WhenShown<TF_Select_ct>([&](TF_Select_ct &tables) {
            ClickCell(*tables.findChild<QTreeWidget *>(), table + " " + table + "(4人桌)");
            Press(tables, Qt::Key_Space);
            Press(tables, Qt::Key_F5);
        });
        Click(dialog, "新增餐台");
    };
    // Gives the party dishes and a note, so that the row for A4 can be seen to take them over.
    dm.db.Execute("update c_ydxx set ydxx_ydcpbh = '7', ydxx_bzxx = '婚宴'");
    ChangeFirstTable([&](TF_yd_add &dialog) {
        add(dialog, "A2");
        ExpectBox("[A2]餐台已在该时段预订过，请选择其它餐台！"); // they have it already
        Press(dialog, Qt::Key_F5);
        ExpectBox("是否要删除该餐台信息?");
        Click(dialog, "删除餐台");
        // A2 was only added in the dialog and could be dropped after a question. A1 is stored
        // already, so deleting it is refused.
        ExpectBox("餐台[A1]已经预订。不再需要的，请用“取消预订”！");
        Click(dialog, "删除餐台");
        // Saved by the helper's F5 without a question about the others, since no detail of theirs
        // is changed.
        add(dialog, "A4");
    });
    EXPECT_EQ(Log(), "修改预订 预订餐台或房间：[王先生]，增加餐台：A4");
    EXPECT_EQ(View().TextOf({3, 1}), "王先生\n08:00");
    // One distinct combination over four rows means that A4 agrees with the rest in all nine
    // columns.
    EXPECT_EQ(Value("select count(distinct (ydxx_zh, ydxx_khmc, ydxx_lxdh, ydxx_ydsd, ydxx_ydsj, ydxx_ydyj, ydxx_bzxx, "
                    "ydxx_ydcpbh, ydxx_zt)) from c_ydxx"),
              "1");
    // The new table now counts among the others: three are named, not two.
    ChangeFirstTable([&](TF_yd_add &dialog) {
        Type(dialog, "预抵时间：", thirdDay);
        ExpectBox("客户[王先生]同时预订的另外3张餐台[A2、A3、A4]，是否一起修改？<br>选“否”只修改[A1]。");
    });
    EXPECT_EQ(Each("left(ydxx_ydsj, 10)"), QStringList(4, thirdDay).join(", "));
}

TEST_F(PartyTest, WhoHadOneTableIsAPartyWithTheSecond)
{
    const QString single = Book("A5");
    BookingEntry entry(dm.db, BookedFrom::List);
    // Kept unchanged beside the edited copy, since saving compares the two to find what was added
    // or altered.
    const Booking before = entry.Read({single});
    Booking more = before;
    more.arrival = tomorrow + " 09:00";
    more.tables.push_back({"A6", "A6"});
    entry.SaveChangedBooking(more, before);
    EXPECT_EQ(entry.Read({single}).others, QStringList("A6"));
    // The added table gets the new time of 09:00, not the 08:00 that was read.
    EXPECT_EQ(Value("select ydxx_ydsj from c_ydxx where ydxx_ctbh = 'A6'"), more.arrival);
    EXPECT_TRUE(Log().endsWith("增加餐台：A6，预抵时间：原" + before.arrival + "，现" + more.arrival));
}

TEST_F(PartyTest, ATableThatWasCancelledAndAddedAnewStandsThereOnce)
{
    BookingEntry entry(dm.db, BookedFrom::List);
    // Ids rise in the order of the tables, so the smallest is A1's and the largest A3's.
    const QString first = Value("select min(ydxx_id) from c_ydxx"), last = Value("select max(ydxx_id) from c_ydxx");
    entry.Cancel({last});
    const Booking before = entry.Read({first});
    Booking more = before;
    more.tables.push_back({"A3", "A3"});
    entry.SaveChangedBooking(more, before);
    EXPECT_EQ(RefusalOf([&] { entry.Restore({last}); }), "[A3]餐台已在该时段预订过，请选择其它餐台！");
    // Cancelling keeps the row with state 2, and adding A3 again appends a fourth row. The old one
    // can't come back while the new one holds the table.
    EXPECT_EQ(States(), "A1:0 A2:0 A3:2 A3:0");
}

TEST_F(PartyTest, OthersGetExactlyWhatWasChangedHere)
{
    // A note of its own, which has to survive a change made to A1 in other fields.
    dm.db.Execute("update c_ydxx set ydxx_bzxx = '靠窗' where ydxx_ctbh = 'A2'");
    ChangeFirstTable([&](TF_yd_add &dialog) {
        Type(dialog, "联系电话：", "555");
        Type(dialog, "客户名称：", "王太太");
        Type(dialog, "消费人数：", "30");
        ExpectBox(question);
    });
    EXPECT_EQ(Each("ydxx_khmc, ydxx_lxdh, ydxx_xfrs, ydxx_bzxx"), "王太太 555 30 , 王太太 555 30 靠窗, 王太太 555 30 ");

    ChangeFirstTable([&](TF_yd_add &dialog) {
        Type(dialog, "备注信息：", "主桌");
        // This answer is used up by the F5 below, and the No after it by the helper's F5. The name
        // is already the one saved in the first round.
        ExpectBox(QString(question).replace("王先生", "王太太"), Answer::Cancel);
        Press(dialog, Qt::Key_F5); // the dialog stays
        ExpectBox(QString(question).replace("王先生", "王太太"), Answer::No);
    });
    EXPECT_EQ(Each("ydxx_bzxx"), "主桌, 靠窗, ");
    EXPECT_TRUE(Log().endsWith("[王太太]，餐台：A1")) << "whose table was changed alone";
    ChangeFirstTable([](TF_yd_add &dialog) { Type(dialog, "预订押金：", "4000"); }); // it is the party's anyway
    EXPECT_EQ(Each("trim_scale(ydxx_ydyj)"), "4000, 4000, 4000");
    ChangeFirstTable([](TF_yd_add &) {}); // nothing was changed, and nothing is asked
}

TEST_F(PartyTest, OneTableOrAllAreCancelledAndRestored)
{
    const QString whose = Whose("王先生", "A1", tomorrow + " 08:00");
    // The box has to be expected before this is called, because the menu entry raises it at once.
    const auto choose = [this](const QString &entry) {
        ClickPlace(View(), {0, 1}, Qt::RightButton);
        Click(Main(), entry);
    };
    const QString cancelAll = whose + "<br>同时预订的另外2张餐台[A2、A3]，是否一起取消？<br>选“否”只取消[A1]。<br>"
                                      "一起取消需退还押金3000.00元。";
    ExpectBox(cancelAll, Answer::Cancel);
    choose("取消预订");
    EXPECT_EQ(States(), "A1:0 A2:0 A3:0");
    ExpectBox(cancelAll, Answer::No);
    choose("取消预订");
    EXPECT_EQ(States(), "A1:2 A2:0 A3:0");
    // With A2 and A3 still booked there is nobody to restore along with A1, so the plain question
    // comes and no deposit is mentioned.
    ExpectBox("是否要恢复该餐台预订信息?<br>" + whose);
    choose("恢复预订");
    ExpectBox(cancelAll);
    choose("取消预订");
    EXPECT_EQ(States(), "A1:2 A2:2 A3:2");
    EXPECT_EQ(View().TextOf({1, 1}), "") << "the board shows it at once";
    ExpectBox(whose +
              "<br>同时预订的另外2张餐台[A2、A3]，是否一起恢复？<br>选“否”只恢复[A1]。<br>需重新收取押金3000.00元。");
    choose("恢复预订");
    EXPECT_EQ(Each("ydxx_zt, trim_scale(ydxx_ydyj)"), "0 3000, 0 3000, 0 3000");
    // Refunds count ten and collections one, so 11 means one of each. A refund for each table
    // would give 31, and an entry for A1's lone cancellation 21.
    EXPECT_EQ(Log().count("，退还押金：3000.00元") * 10 + Log().count("，收取押金：3000.00元"), 11) << "once";
}

} // namespace bookings
