/*
 * Checks table bookings from entry to arrival against a test database: saving, changing,
 * cancelling, restoring, expiring and opening them, and the lists, board and caller log that show
 * them. A party is stored as one row for each table, tied together as long as the tables share a
 * meal, so most tests book through the fixture and then compare states, deposits or dishes row by
 * row. A change is saved together with the booking as the operator saw it, which lets the rules
 * tell his changes from those of another station. A day runs until four in the morning, and that
 * decides which bookings collide, belong together or are listed. The tests of meal periods and
 * coming days need no database.
 */
#include "rules/bookings/bookings.h"

#include "core/moment_text.h"
#include "rules/bookings/booking_board.h"
#include "rules/bookings/booking_entry.h"
#include "rules/bookings/booking_lists.h"
#include "rules/bookings/caller_log.h"
#include "rules/bookings/coming_days.h"
#include "rules/bookings/customers.h"
#include "rules/catalogue/meal_periods.h"
#include "rules/tables/table_setup.h"
#include "tests/support/eventually.h"
#include "tests/support/refusal.h"
#include "tests/support/seen.h"
#include "tests/support/test_database.h"

#include <future>

namespace {

// Needs exactly this pattern; other text gives an invalid time. Seconds are zero, so limits can be
// tested to the minute.
QDateTime At(const QString &minute) { return QDateTime::fromString(minute, "yyyy-MM-dd HH:mm"); }

QString Joined(const Rows &rows, const char *column) { return TextsOf(rows, column).join(' '); }

class BookingRulesTest : public DataModuleTest {
protected:
    // Builds a booking without storing it. The arrival lies far ahead, so that the real clock
    // doesn't make it late, and each table's code serves as its name too.
    static Booking For(const QStringList &tables, const QString &arrival = "2090-05-01 19:00",
                       const QString &period = "晚餐")
    {
        Booking booking{.customer = "王先生", .phone = "555", .mealPeriod = period, .arrival = arrival};
        for (const QString &table : tables) booking.tables.push_back({table, table});
        return booking;
    }
    // Returns the id of the first table's row. The tests fetch the last table's row with
    // max(ydxx_id).
    QString Book(const Booking &booking) { return entry.SaveNewBooking(booking); }
    // Table and state of each row in the order of entry: 0 is expected, 1 late, 2 cancelled, 3
    // opened.
    QString States()
    {
        return Value("select string_agg(concat(ydxx_ctbh, ':', ydxx_zt), ' ' order by id) from c_ydxx");
    }
    QString Log() { return Value("select string_agg(concat(xtrz_lx, ' ', xtrz_nr), '\n' order by id) from c_xtrz"); }

    // Keeps nothing of a booking between calls that the tests rely on; they read the rows again
    // before each change.
    BookingEntry entry{dm.db, BookedFrom::List};
    const BookedDish cucumber{{"0201"}, Quantity("2"), Money("15"), "少盐"};
};

} // namespace

TEST_F(BookingRulesTest, SeveralTablesAreOneBookingUntilOneIsMoved)
{
    Booking party = For({"A1", "A2", "A3"});
    party.dishes = {cucumber, cucumber};
    const QString id = Book(party);
    // Three rows with ids of their own share one dish list, and admin entered them.
    EXPECT_EQ(Value("select concat(count(distinct ydxx_id), count(distinct ydxx_ydcpbh), min(ydxx_czy)) from c_ydxx"),
              "31admin");
    EXPECT_EQ(
        Log(),
        "添加预订 预订餐台：[A1]，客户电话：555\n添加预订 预订餐台：[A2]，客户电话：555\n添加预订 预订餐台：[A3]，客户电话：555");
    EXPECT_EQ(Joined(Bookings(dm.db).Together(id), "ydxx_ctbh"), "A1 A2 A3");

    Booking third = entry.Read({Value("select max(ydxx_id) from c_ydxx")});
    ASSERT_EQ(third.dishes.size(), 2u);
    third.deposit = Money("200");
    // The deposit belongs to the party: entered at A3, it also appears at A1 and A2.
    entry.SaveChangedBooking(third, entry.Read(third.row));
    third.dishes.pop_back();
    third.arrival = "2090-05-02 19:00";
    // Moving A3 to the next day splits it off. It gets a dish list of its own with one dish, the
    // others keep two, and the deposit stays with the tables that didn't move: 200 200 0.
    entry.SaveChangedBooking(third, entry.Read(third.row));
    EXPECT_EQ(entry.Read(third.row).dishes.size(), 1u);
    EXPECT_EQ(entry.Read({id}).dishes.size(), 2u);
    EXPECT_EQ(Value("select string_agg(trim_scale(ydxx_ydyj)::text, ' ' order by id) from c_ydxx"), "200 200 0");

    Transaction opening(dm.db);
    // Opening A1 puts the deposit on its bill, so it is cleared at A2 as well. Otherwise it could
    // be credited again when A2 is opened.
    Bookings(dm.db).TakeUp(opening, id);
    opening.Commit();
    EXPECT_EQ(States(), "A1:3 A2:0 A3:0") << "each table is expected until it is opened";
    EXPECT_EQ(Value("select sum(ydxx_ydyj)::integer from c_ydxx"), "0") << "it is on the bill";
}

TEST_F(BookingRulesTest, ATableIsBookedOnceForAMeal)
{
    Book(For({"A1"}));
    // A cancelled booking at A2, which must not keep the table from being booked again below.
    entry.Cancel({Book(For({"A2"}))});
    struct Case {
        Booking booking;
        QString refusal;
    };
    Booking goneDish = For({"A5"});
    // The code exists, but with another id, so the dish the operator chose is gone. Matching by
    // code alone would book the wrong dish.
    goneDish.dishes = {{.dish = {"0201", 99999}}}; // another dish has its code now
    // A table is taken for a meal on a booking day, whatever the minute, and codes match in either
    // case: a1 at 23:59 collides with A1 at 19:00. From 04:00 it is the next day, and lunch is
    // another meal.
    for (const Case &c : {
             Case{For({"A3", "a1"}, "2090-05-01 23:59"), "[a1]餐台已在该时段预订过，请选择其它餐台！"},
             Case{For({"A4", "Z9"}), "所选的餐台[Z9]已被其他操作员删除，请重新选择！"},
             Case{goneDish, "所选的菜品[0201]已被其他操作员删除，请重新选择！"},
             Case{For({"A1"}, "2090-05-02 04:00"), ""},
             Case{For({"A1"}, "2090-05-01 19:00", "午餐"), ""},
             Case{For({"A2"}), ""},
         })
        EXPECT_EQ(RefusalOf([&] { Book(c.booking); }), c.refusal);
    // Neither A3, A4 nor A5 was stored: if one table or dish is refused, the whole booking is.
    EXPECT_EQ(States(), "A1:0 A2:2 A1:0 A1:0 A2:0");
}

TEST_F(BookingRulesTest, AMovedBookingHidesNobodyAndTakesNoDepositTwice)
{
    Booking party = For({"A1", "A2"});
    party.deposit = Money("200");
    const QString first = Book(party), second = Value("select max(ydxx_id) from c_ydxx");
    const QString others = Book(For({"A2"}, "2090-05-02 18:00"));
    // Reads the row twice, so the second copy serves as what the operator saw before his change.
    const auto move = [&](const QString &id, const QString &arrival) {
        Booking moved = entry.Read({id});
        moved.arrival = arrival;
        entry.SaveChangedBooking(moved, entry.Read(moved.row));
    };
    const auto deposits = [&] {
        return Value("select string_agg(trim_scale(ydxx_ydyj)::text, ' ' order by id) from c_ydxx");
    };

    // The other booking is for 18:00 and the move for 19:00, but both are dinner on the same day.
    const QString taken = "[A2]餐台已在该时段预订过，请选择其它餐台！";
    EXPECT_EQ(RefusalOf([&] { move(second, "2090-05-02 19:00"); }), taken);
    move(second, "2090-05-03 19:00");
    EXPECT_EQ(deposits(), "200 0 0") << "the table that stays keeps it";
    move(first, "2090-05-03 19:00");
    EXPECT_EQ(deposits(), "200 200 0") << "now all have moved, and it with them";

    entry.Cancel({others});
    Book(For({"A2"}, "2090-05-02 18:00"));
    // A2 was booked again after the cancellation, so restoring the old booking would put two
    // parties at one table.
    EXPECT_EQ(RefusalOf([&] { entry.Restore({others}); }), taken);
    dm.db.Execute("update c_ydxx set ydxx_zt = 3 where ydxx_id = $1", first);
    EXPECT_EQ(RefusalOf([&] { move(first, "2090-05-04 19:00"); }), "该预订状态已经改变，不能修改！");
}

// The dialog has told the operator what to pay back.
TEST_F(BookingRulesTest, ADepositThatIsLoweredWhileATableMovesIsStillOne)
{
    Booking party = For({"A1", "A2"});
    party.deposit = Money("600");
    const QString first = Book(party), second = Value("select max(ydxx_id) from c_ydxx");
    const auto move = [&](const QString &id, const char *deposit) {
        Booking moved = entry.Read({id});
        moved.arrival = "2090-05-03 19:00";
        moved.deposit = Money(deposit);
        entry.SaveChangedBooking(moved, entry.Read(moved.row));
        return Value("select string_agg(trim_scale(ydxx_ydyj)::text, ' ' order by id) from c_ydxx");
    };
    // Two things happen in one save: 200 of the 600 are paid back, and A2 leaves. The remaining
    // 400 stay with A1, and A2 takes none along.
    EXPECT_EQ(move(second, "400"), "400 0");
    EXPECT_TRUE(Log().endsWith("，预订押金：原600.00元，现400.00元"));
    dm.db.Execute("update c_ydxx set ydxx_ydyj = 100 where ydxx_id = $1", second); // more was paid for that meal
    // The first table brings its lowered 300 to a meal where A2 already has 100, so the party
    // there has 400. Both rows show the same sum because it is one deposit.
    EXPECT_EQ(move(first, "300"), "400 400");
}

TEST_F(BookingRulesTest, AChangeForTheWholePartyLeavesWhatEachTableHasOfItsOwn)
{
    Booking party = For({"A1", "A2", "A3", "A5"});
    party.deposit = Money("3000");
    party.dishes = {cucumber};
    const QString first = Book(party);
    // Takes the oldest row of a table, which is enough as each table is booked once here.
    const auto at = [&](const QString &table) {
        return entry.Read({Value("select ydxx_id from c_ydxx where ydxx_ctbh = $1 order by id", table)});
    };
    // Passes the stored booking as the one the operator saw, so nothing but the given change
    // counts as his.
    const auto save = [&](const QString &table, const std::function<void(Booking &)> &change, Reach reach) {
        Booking changed = at(table);
        change(changed);
        entry.SaveChangedBooking(changed, at(table), reach);
    };
    const auto add = [&](const char *dish) {
        return [this, dish](Booking &booking) {
            booking.dishes.push_back({Seen(dm.db, "c_cpxx", dish), Quantity("1")});
        };
    };
    const auto dishesAt = [&](const QString &table) {
        QStringList codes;
        for (const BookedDish &dish : at(table).dishes) codes << dish.dish.code;
        return codes.join(' ');
    };
    // A2 gets a dish of its own. When A1 then adds 0301 for the whole party, that dish is added at
    // each table and A2's 0202 survives, because the change is carried over and not the complete
    // list.
    save("A2", add("0202"), Reach::OneTable);
    save("A1", add("0301"), Reach::WholeParty);
    EXPECT_EQ(dishesAt("A1") + ", " + dishesAt("A2") + ", " + dishesAt("A3"), "0201 0301, 0201 0202 0301, 0201 0301");

    // From here the party is scattered: A5 is cancelled, and A3 comes a day later.
    entry.Cancel({at("A5").row});
    save(
        "A3", [](Booking &booking) { booking.arrival = "2090-05-02 19:00"; }, Reach::OneTable);
    EXPECT_EQ(at("A1").others, QStringList("A2")) << "the others come at another meal, or not at all";
    dm.db.Execute("update c_ydxx set ydxx_zt = 1 where ydxx_ctbh = 'A2'"); // late, but they may come
    // Moves A1 together with A2, which is expected again and loses its late state. Both arrive at
    // the dinner A3 was moved to; A3 keeps its own time of 19:00 and the cancelled A5 its old day.
    save(
        "A1", [](Booking &booking) { booking.arrival = "2090-05-02 20:00"; }, Reach::WholeParty);
    EXPECT_EQ(Value("select string_agg(concat_ws(' ', ydxx_zt, right(ydxx_ydsj, 8), trim_scale(ydxx_ydyj)), ', ' "
                    "order by id) from c_ydxx"),
              "0 02 20:00 3000, 0 02 20:00 3000, 0 02 19:00 3000, 2 01 19:00 3000");
    EXPECT_FALSE(Log().contains("预订押金：原3000")) << "no money moves";
}

// Two cancelled bookings match table, meal and day; the search has to return the later one.
TEST_F(BookingRulesTest, TheNewestCancelledBookingComesBack)
{
    entry.Cancel({Book(For({"A1"}))});
    const QString second = Book(For({"A1"}));
    entry.Cancel({second});
    EXPECT_EQ(entry.FindCancelled("A1", "晚餐", {2090, 5, 1}).code, second);
}

// A1 is cancelled while A2 goes on with the deposit. What A1 gets on its return depends on where
// the money is by then: still with the party, on A2's bill, or gone with A2 to another day.
TEST_F(BookingRulesTest, ARestoredTableBringsNoDepositThatItsPartyHasUsed)
{
    struct Case {
        const char *name;
        std::function<void(const QString &)> meanwhile; // to the table that wasn't cancelled
        const char *left;
    };
    const std::vector<Case> cases = {
        {"still expected", [](const QString &) {}, "200"},
        {"here already",
         [this](const QString &other) {
             Transaction opening(dm.db);
             // TakeUp returns the deposit for the bill, the full 200 although A1 has been
             // cancelled.
             EXPECT_EQ(Bookings(dm.db).TakeUp(opening, other), Money("200"));
             opening.Commit();
         },
         "0"},
        {"moved to another day",
         [this](const QString &other) {
             Booking moved = entry.Read({other});
             moved.arrival = "2090-05-03 19:00";
             entry.SaveChangedBooking(moved, entry.Read(moved.row));
         },
         "0"},
    };
    for (const Case &c : cases) {
        // Starts each case from an empty table, so that max(ydxx_id) is A2 of this party.
        dm.db.Execute("delete from c_ydxx");
        Booking party = For({"A1", "A2"});
        party.deposit = Money("200");
        const QString first = Book(party), second = Value("select max(ydxx_id) from c_ydxx");
        entry.Cancel({first});
        c.meanwhile(second);
        entry.Restore({first});
        EXPECT_EQ(entry.Read({first}).deposit, Money(c.left)) << c.name;
    }
}

TEST_F(BookingRulesTest, TablesOfAPartyAtAnotherMealHaveADepositOfTheirOwn)
{
    Booking party = For({"A1", "A2", "A3"});
    party.deposit = Money("200");
    const QString first = Book(party), third = Value("select max(ydxx_id) from c_ydxx");
    Booking moved = entry.Read({third});
    moved.arrival = "2090-05-02 19:00";
    // A3 leaves for the next day without the deposit. The 300 set in the second save are new money
    // and concern A3 alone.
    entry.SaveChangedBooking(moved, entry.Read({third}));
    moved.deposit = Money("300");
    entry.SaveChangedBooking(moved, entry.Read({third}));

    entry.Cancel({first});
    entry.Restore({first});
    // The restored table takes over what its party has at the same meal, not the 300 of A3.
    EXPECT_EQ(entry.Read({first}).deposit, Money("200")) << "as at A2";
    // Nothing has to be paid back if A1 is cancelled, since A2 is still expected and keeps the
    // deposit.
    EXPECT_EQ(Bookings(dm.db).DepositAtStake(first), Money{});
    // A3 is the last table at its meal, so here the cancellation does pay back, and the log names
    // the 300.
    entry.Cancel({third});
    EXPECT_TRUE(
        Log().endsWith("取消预订 预订餐台：[A3]，客户名称：王先生，预抵时间：2090-05-02 19:00，退还押金：300.00元"))
        << Log().toStdString();
}

TEST_F(BookingRulesTest, BookingsFollowTheirPeriodAndKeepTheirTable)
{
    const QString cancelled = Book(For({"A2"}));
    entry.Cancel({cancelled});
    Book(For({"A1"}));
    const MealPeriod dinner = MealPeriod::From(*dm.db.First("select * from c_jcsd where jcsd_mc = '晚餐'"));
    const SeenRow table = SeenRow::From(*dm.db.First("select * from c_ctxx where ctxx_bh = 'A1'"), "ctxx_bh");
    MealPeriods periods(dm.db);
    // The new name reaches all bookings of the period, the cancelled one included. An operator
    // whose screen still shows the old name is refused.
    periods.Save({dinner.row, "晚市", "17:00"}, dinner);
    EXPECT_EQ(Value("select string_agg(ydxx_ydsd, ' ') from c_ydxx"), "晚市 晚市");
    EXPECT_EQ(RefusalOf([&] { Book(For({"A1"})); }), "就餐时段[晚餐]已被其他操作员修改或删除，请重新选择！");
    // Both the period and the table are held by the one booking that is still expected; the
    // cancelled one at A2 blocks neither.
    EXPECT_EQ(RefusalOf([&] { periods.Remove(dinner.row); }), "该就餐时段还有未到店的预订，不允许删除！");
    EXPECT_EQ(RefusalOf([&] { TableSetup(dm.db).Remove(table); }),
              "该餐台还有未到店的预订，不允许删除！<br>客户[王先生]，预抵时间2090-05-01 19:00。");
    // Once all bookings count as opened, period and table can go.
    dm.db.Execute("update c_ydxx set ydxx_zt = 3");
    periods.Remove(dinner.row);
    TableSetup(dm.db).Remove(table);
    // Set back to cancelled, the booking could be restored but for its period, which no longer
    // exists.
    dm.db.Execute("update c_ydxx set ydxx_zt = 2 where ydxx_id = $1", cancelled);
    EXPECT_EQ(RefusalOf([&] { entry.Restore({cancelled}); }), "就餐时段[晚市]已被其他操作员修改或删除，请重新选择！");
}

TEST_F(BookingRulesTest, OfTwoStationsOneGetsTheTable)
{
    const auto book = [this] {
        // Each thread needs a connection of its own, as they wait in the database at the same
        // time.
        const auto station = database.Connect();
        return RefusalOf([&] { BookingEntry(*station, BookedFrom::Board).SaveNewBooking(For({"A1"})); });
    };
    const auto gate = database.Connect();
    // A share lock lets others read but conflicts with the lock that an insert needs. It holds
    // both stations back until the commit below.
    gate->ExecuteScript("begin; lock c_ydxx in share mode"); // both may look, neither can store
    auto first = std::async(std::launch::async, book), second = std::async(std::launch::async, book);
    // Waits until the database reports both sessions as blocked. Committing earlier could let one
    // finish before the other has started, and the race would not be tested.
    EXPECT_TRUE(Eventually([&] {
        return Value("select count(*) from pg_stat_activity where datname = current_database() "
                     "and wait_event_type = 'Lock'") == "2";
    }));
    gate->ExecuteScript("commit");
    // One result is empty and the other the refusal. Joined, they compare equal whichever station
    // wins.
    EXPECT_EQ(first.get() + second.get(), "[A1]餐台已在该时段预订过，请选择其它餐台！");
    EXPECT_EQ(States(), "A1:0");
}

TEST_F(BookingRulesTest, WhatTheFrontDeskHasOpenedStaysAsItIs)
{
    const QString id = Book(For({"A1", "A2"}));
    // Keeps the booking as it was before the cancellation, for the last attempt to change it
    // further down.
    const Booking read = entry.Read({id});
    entry.Cancel({id});
    EXPECT_EQ(States(), "A1:2 A2:0");
    // Searched by table, meal and booking day; the same day's lunch finds nothing.
    EXPECT_EQ(entry.FindCancelled("A1", "晚餐", {2090, 5, 1}).code, id);
    EXPECT_EQ(entry.FindCancelled("A1", "午餐", {2090, 5, 1}).code, "");
    entry.Restore({id});
    const QString log = Log();
    const QString whose = " 预订餐台：[A1]，客户名称：王先生，预抵时间：2090-05-01 19:00";
    EXPECT_TRUE(log.endsWith("取消预订" + whose + "\n恢复预订" + whose)) << log.toStdString();

    // Opened tables refuse cancelling, restoring and changing. The states and the log must be the
    // same afterwards, so a refused step leaves no trace.
    dm.db.Execute("update c_ydxx set ydxx_zt = 3");
    EXPECT_EQ(RefusalOf([&] { entry.Cancel({id}); }), "该预订状态不对，不能取消！");
    EXPECT_EQ(RefusalOf([&] { entry.Restore({id}); }), "该预订状态不对，不能恢复预订！");
    EXPECT_EQ(RefusalOf([&] { entry.SaveChangedBooking(read, read); }), "该预订状态已经改变，不能修改！");
    EXPECT_EQ(States(), "A1:3 A2:3");
    EXPECT_EQ(Log(), log);
}

TEST_F(BookingRulesTest, TwoStationsThatChangeOneBookingKeepEachOthersDishes)
{
    const SeenRow booking{Book(For({"A1"}))};
    // Builds the booking with the given dishes in place of its own. Codes have four characters and
    // the x is the fifth, so the quantity starts at index 5.
    const auto with = [&](const QString &dishes) { // "0201x2 0202x1"
        Booking changed = entry.Read(booking);
        changed.dishes.clear();
        for (const QString &dish : dishes.split(' ', Qt::SkipEmptyParts))
            changed.dishes.push_back({Seen(dm.db, "c_cpxx", dish.left(4)), Quantity(dish.mid(5))});
        return changed;
    };
    struct Case {
        const char *shown, *first, *second, *left;
    };
    // Shown is what both stations read; first and second are what they save one after the other;
    // left is the merged result. In the third case the second station changes 0201 to 3 but leaves
    // 0202 as shown, so the first station's removal of 0202 stands and 0201x3 remains. In the
    // fourth, one of two equal dishes is removed, so they are matched one by one.
    for (const Case &c : {
             Case{"", "0201x1 0202x1", "0301x1", "0201x1 0202x1 0301x1"},
             Case{"0201x1 0202x1", "0201x1 0202x1 0301x1", "0202x3", "0301x1 0202x3"},
             Case{"0201x1 0202x1", "0201x2", "0201x3 0202x1", "0201x3"},
             Case{"0201x1 0201x1", "0201x1 0201x1 0202x1", "0201x1", "0202x1 0201x1"},
             Case{"0201x1", "0201x1 0202x1", "", "0202x1"},
         }) {
        // Resets the booking for the case. The stored dishes are passed as seen, so they are
        // replaced completely.
        entry.SaveChangedBooking(with(c.shown), entry.Read(booking));
        // Both stations pass the same earlier view, which is out of date by the time the second
        // one saves.
        for (const char *station : {c.first, c.second}) entry.SaveChangedBooking(with(station), with(c.shown));
        QStringList left;
        for (const BookedDish &dish : entry.Read(booking).dishes)
            left << dish.dish.code + 'x' + dish.quantity.Shortest();
        EXPECT_EQ(left.join(' '), c.left) << c.second;
    }
}

TEST_F(BookingRulesTest, ADepositThatAnotherStationTookMeanwhileStays)
{
    const SeenRow booking{Book(For({"A1"}))};
    const Booking shown = entry.Read(booking);
    // Each save starts from the first view, in which there was no deposit, as a station would that
    // hasn't read the booking again.
    const auto save = [&](const char *deposit, const QString &customer) {
        Booking changed = shown;
        changed.deposit = Money(deposit);
        changed.customer = customer;
        entry.SaveChangedBooking(changed, shown);
    };
    save("300", "王先生");
    // This operator changed the deposit from 0 to 100 while another made it 300. Neither sum can
    // be trusted to be meant, so the save is refused and the customer's name isn't stored either.
    EXPECT_EQ(RefusalOf([&] { save("100", "李先生"); }),
              "预订押金已被其他操作员改为300.00元，本次操作没有保存。请退出后重新操作！");
    // The deposit is the same as in his view, so he didn't touch it. His new name is stored and
    // the 300 of the other station stay.
    save("0", "赵先生");
    EXPECT_EQ(Value("select concat(ydxx_khmc, trim_scale(ydxx_ydyj)) from c_ydxx"), "赵先生300");
}

TEST_F(BookingRulesTest, ABookingWhoseDishesWereDeletedGetsNobodyElses)
{
    Booking booking = For({"A1"});
    booking.dishes = {cucumber};
    const QString id = Book(booking);
    // Removes the dishes but leaves the booking pointing at its list. The next booking must get
    // another list number, or its cucumber would show up under the first one too.
    dm.db.Execute("delete from c_ydcp");
    booking.tables = {{"A2", "A2"}};
    Book(booking);
    EXPECT_TRUE(entry.Read({id}).dishes.empty());
}

TEST_F(BookingRulesTest, RemindersAndExpiryReachOverMidnight)
{
    Book(For({"A1"}, "2090-05-01 23:50"));
    Book(For({"A2"}, "2090-05-02 00:30"));
    // This time can't be read as a date. The row must neither cause an error nor ever be reminded
    // of or expire.
    Book(For({"A3"}, "2090-13-45 99:99"));
    struct Case {
        const char *now, *arriving, *ending, *states;
    };
    // A1 is due at 23:50 and held for 30 minutes. With 60 minutes' notice it is announced from
    // 22:50, but not at 22:49, and drops out when its time has come. At 00:20 it is still held and
    // at 00:21 late. A2, due at 00:30, is likewise late at 01:01.
    for (const Case &c : {
             Case{"2090-05-01 22:49", "", "", "A1:0 A2:0 A3:0"},
             Case{"2090-05-01 22:50", "A1", "", "A1:0 A2:0 A3:0"},
             Case{"2090-05-01 23:30", "A1 A2", "A1", "A1:0 A2:0 A3:0"},
             Case{"2090-05-01 23:50", "A2", "A1", "A1:0 A2:0 A3:0"},
             Case{"2090-05-02 00:20", "A2", "A2", "A1:0 A2:0 A3:0"},
             Case{"2090-05-02 00:21", "A2", "A2", "A1:1 A2:0 A3:0"},
             Case{"2090-05-02 01:01", "", "", "A1:1 A2:1 A3:0"},
         }) {
        // Runs before the lists are read, so the states compared below are those for this minute.
        Bookings(dm.db).Expire(At(c.now));
        const BookingLists lists(dm.db);
        EXPECT_EQ(Joined(lists.Reminders(BookingLists::Reminder::Arrival, 60, At(c.now)), "ctxx_mc"), c.arriving)
            << c.now;
        EXPECT_EQ(Joined(lists.Reminders(BookingLists::Reminder::EndOfHold, 60, At(c.now)), "ctxx_mc"), c.ending)
            << c.now;
        EXPECT_EQ(States(), c.states) << c.now;
    }
}

TEST_F(BookingRulesTest, AListNamesThePartysDepositOnce)
{
    Booking party = For({"A1", "A2"});
    party.deposit = Money("500");
    const QString first = Book(party);
    // The same guest books again at another table, with 500 of his own deposit for this second
    // booking.
    party.tables = {{"B1", "B1"}};
    Book(party);
    // The limits are compared as text, so an empty start and "9" as the end take in all dates.
    const auto listed = [&](std::optional<BookingState> state = {}, const QString &text = {}) {
        return Joined(BookingLists(dm.db).Saved("", "9", state, text), "yj");
    };
    // The list shows the sum at one table of the party: A1 has the 500, A2 shows 0, and B1 is a
    // booking by itself.
    EXPECT_EQ(listed(), "500.0000 0 500.0000");
    entry.Cancel({first});
    EXPECT_EQ(listed(), "0 500.0000 500.0000") << "it stands where the guests are still expected";
    EXPECT_EQ(listed(BookingState::Cancelled), "0") << "nobody pays it back";
    // Searching for one table must not change which row carries the sum: 0 for A1 and 500.0000 for
    // A2, written together.
    EXPECT_EQ(listed({}, "A1") + listed({}, "A2"), "0500.0000");
    entry.Cancel({Value("select ydxx_id from c_ydxx where ydxx_ctbh = 'A2'")});
    EXPECT_EQ(listed(), "0 0 500.0000") << "now it was paid back";
    // Cancelling A1 paid nothing back, as A2 was still expected. The refund is logged with the
    // last table.
    EXPECT_EQ(Log().count("，退还押金：500.00元"), 1) << "once";
}

TEST_F(BookingRulesTest, LateGuestsKeepTheirBookingButNoTable)
{
    // The arrival is long past, so expiring by the real clock makes the booking late at once.
    Booking booking = For({"A1"}, "2020-05-01 19:00");
    booking.deposit = Money("300");
    booking.dishes = {cucumber};
    const QString id = Book(booking);
    const auto expire = [&] { Bookings(dm.db).Expire(Now()); };
    const auto change = [&](const QString &arrival, int minutesHeld) {
        Booking changed = entry.Read({id});
        changed.arrival = arrival;
        changed.minutesHeld = minutesHeld;
        entry.SaveChangedBooking(changed, entry.Read({id}));
        return States();
    };
    expire();
    EXPECT_EQ(States(), "A1:1");
    EXPECT_EQ(entry.Read({id}).dishes.size(), 1u);
    // Forty minutes instead of thirty still end years ago, so the change is saved but the booking
    // stays late.
    EXPECT_EQ(change("2020-05-01 19:00", 40), "A1:1") << "still too late";
    const QString others = Book(For({"A1"}));
    // Being moved ahead makes it a claim on the table again, and the table is taken for that
    // evening.
    EXPECT_EQ(RefusalOf([&] { change("2090-05-01 20:00", 40); }), "[A1]餐台已在该时段预订过，请选择其它餐台！");
    // On a free evening the move succeeds and the state goes back from late to expected.
    EXPECT_EQ(change("2090-05-02 20:00", 40), "A1:0 A1:0") << "now they are expected again";
    change("2020-05-01 19:00", 30);
    expire();
    // A late booking can still be cancelled, and its deposit is paid back because nobody has used
    // it.
    entry.Cancel({id});
    EXPECT_EQ(States(), "A1:2 A1:0");
    EXPECT_TRUE(Log().endsWith("，退还押金：300.00元"));
}

// Dinner begins at 16:30, breakfast at 6, and takes all who come since 4.
TEST_F(BookingRulesTest, AnOpenTableMayBeMeantForWhoeverIsBookedThereForThisMealOrSoon)
{
    Book(For({"A1"}, "2090-05-01 12:00", "午餐"));
    Book(For({"A1"}, "2090-05-01 19:00"));
    Book(For({"A1"}, "2090-05-02 08:00", "早餐"));
    // Marks the lunch guests as late. They must still be found, as they may yet come.
    dm.db.Execute("update c_ydxx set ydxx_zt = 1 where ydxx_ydsd = '午餐'");
    struct Case {
        const char *now, *meant;
    };
    // A booking counts while its meal runs and up to two hours ahead: the one for 12:00 is found
    // from 10:00, but not at 09:59. Dinner replaces lunch at 16:30 and holds past midnight until
    // 04:00, when the breakfast guests take over.
    for (const Case &c : {
             Case{"2090-05-01 09:59", ""},
             Case{"2090-05-01 10:00", "12:00"},
             Case{"2090-05-01 16:29", "12:00"},
             Case{"2090-05-01 16:30", "19:00"},
             Case{"2090-05-01 23:30", "19:00"},
             Case{"2090-05-02 01:00", "19:00"},
             Case{"2090-05-02 03:59", "19:00"},
             Case{"2090-05-02 04:00", "08:00"},
         }) {
        QStringList meant;
        for (const Row &booking : Bookings(dm.db).Near("A1", At(c.now))) meant << booking.Text("ydxx_ydsj").mid(11);
        EXPECT_EQ(meant.join(' '), c.meant) << c.now;
    }
}

TEST_F(BookingRulesTest, GuestsAndTheirPartyAreFoundWithoutReadingAllYears)
{
    // 18250 old bookings at one table. With analyze the planner knows the size and has reason to
    // use an index where there is one.
    dm.db.ExecuteScript("insert into c_ydxx (ydxx_id, ydxx_ctbh, ydxx_ydsj, ydxx_zt) select day * 10 + place, 'A1', "
                        "to_char(current_date - day, 'YYYY-MM-DD 18:00'), 1 from generate_series(1, 3650) day, "
                        "generate_series(1, 5) place; analyze c_ydxx");
    // Returns how many rows PostgreSQL has read from the table by sequential scans. The statistics
    // are normally written with a delay, so the first query forces them out.
    const auto readRowByRow = [this] {
        dm.db.Query("select pg_stat_force_next_flush()");
        return Value("select pg_stat_get_tuples_returned('c_ydxx'::regclass)");
    };
    const QString before = readRowByRow();
    Bookings(dm.db).Near("A1");
    Bookings(dm.db).Together("11");
    // Id 11 is day 1, place 1: a row that exists, so the cancellation does its full work.
    entry.Cancel({"11"});
    // The number would grow by thousands if one of the three calls went through the whole table.
    EXPECT_EQ(readRowByRow(), before);
}

TEST_F(BookingRulesTest, HalfPastMidnightBelongsToTheEveningBefore)
{
    struct Case {
        const char *arrival, *day;
    };
    // The day changes at 04:00, so 03:59 still belongs to the day before, also across the ends of
    // a month, a leap February and a year.
    for (const Case &c : {
             Case{"2090-05-01 00:30", "2090-04-30"},
             Case{"2092-03-01 03:59", "2092-02-29"},
             Case{"2090-01-01 00:00", "2089-12-31"},
             Case{"2090-05-01 04:00", "2090-05-01"},
             Case{"2090-05-01 23:59", "2090-05-01"},
         }) {
        const QDate day = BookedDay(QString(c.arrival));
        EXPECT_EQ(day.toString(Qt::ISODate), c.day) << c.arrival;
        // The rule exists in C++ and as a database function. They must agree, or a booking would
        // be checked for one day and listed under another.
        EXPECT_EQ(Value("select BookedDay($1)", c.arrival), c.day) << c.arrival;
        // The way back: from booking day and time of day to the calendar date. It has to return
        // the arrival it started from.
        EXPECT_EQ(MinuteText({ArrivalDate(day, At(c.arrival).time()), At(c.arrival).time()}), c.arrival);
    }
    // A day that doesn't exist must not raise an error in a query: February 31 runs over to March
    // 3, and at 01:00 that counts as March 2.
    EXPECT_EQ(Value("select BookedDay('2090-02-31 01:00') || BookedDay('')"), "2090-03-02") << "typed badly";
}

TEST_F(BookingRulesTest, HalfPastMidnightIsTonight)
{
    const QString night = "2090-05-02 00:30", taken = "[A1]餐台已在该时段预订过，请选择其它餐台！";
    const QString party = Book(For({"A1", "A2"}, night));
    // 23:30 and 00:30 have different dates but are the same evening, so the table is taken.
    EXPECT_EQ(RefusalOf([&] { Book(For({"A1"}, "2090-05-01 23:30")); }), taken);
    EXPECT_EQ(RefusalOf([&] { Book(For({"A1"}, "2090-05-02 03:59")); }), taken);
    // This has the same date as the party after midnight, yet it is the next evening and therefore
    // free.
    const QString nextEvening = Book(For({"A1"}, "2090-05-02 19:00"));

    // Who comes an hour earlier is still of the party.
    const Booking late = entry.Read({party});
    Booking earlier = late;
    earlier.arrival = "2090-05-01 23:30";
    // Moves A1 alone to the date before. The two rows now differ in date, but not in booking day.
    entry.SaveChangedBooking(earlier, late);
    EXPECT_EQ(Joined(Bookings(dm.db).Together(party), "ydxx_ctbh"), "A1 A2");

    const auto listed = [&](const QString &from, const QString &to) {
        return Joined(BookingLists(dm.db).Saved(from, to, {}, ""), "ydxx_ydsj");
    };
    // A range from 00:00 to 23:59 means whole booking days, so May 1 includes the guests at 00:30
    // and May 2 leaves them out.
    EXPECT_EQ(listed("2090-05-01 00:00", "2090-05-01 23:59"), "2090-05-01 23:30 " + night);
    EXPECT_EQ(listed("2090-05-02 00:00", "2090-05-02 23:59"), "2090-05-02 19:00");
    EXPECT_EQ(listed("2090-05-02 00:00", "2090-05-02 12:00"), night) << "by the minute it is the true time";
    EXPECT_EQ(entry.FindCancelled("A1", "晚餐", {2090, 5, 2}).code, "");
    entry.Cancel({nextEvening});
    EXPECT_EQ(entry.FindCancelled("A1", "晚餐", {2090, 5, 2}).code, nextEvening);
}

TEST(BookingPeriods, WhoComesBeforeTheFirstMealIsTodays)
{
    // Given in the wrong order on purpose of the check: the result must not depend on how the
    // periods are sorted.
    const std::vector<MealPeriod> periods = {{{}, "晚餐", "17:00"}, {{}, "午餐", "11:00"}};
    struct Case {
        const char *now, *meal, *begin, *end;
    };
    // The first meal of a day reaches back to 04:00, so 10:45 is already lunch though lunch begins
    // at 11:00. The last one runs on to 04:00 of the next day, and a meal starts exactly on its
    // minute.
    for (const Case &c : {
             Case{"2090-05-02 03:59", "晚餐", "2090-05-01 17:00", "2090-05-02 04:00"},
             Case{"2090-05-02 10:45", "午餐", "2090-05-02 04:00", "2090-05-02 17:00"},
             Case{"2090-05-02 17:00", "晚餐", "2090-05-02 17:00", "2090-05-03 04:00"},
         }) {
        const RunningMeal meal = MealAt(periods, At(c.now));
        EXPECT_EQ(meal.period + MinuteText(meal.begin) + MinuteText(meal.end), QString(c.meal) + c.begin + c.end);
    }
}

TEST_F(BookingRulesTest, TheNextGuestsStandFirstInTheList)
{
    // Entered in the opposite order of arrival, so a list sorted by entry would fail.
    Book(For({"A1"}, "2090-05-03 18:00"));
    Book(For({"A2"}, "2090-05-01 18:00"));
    EXPECT_EQ(Joined(BookingLists(dm.db).Saved("", "9", {}, ""), "ydxx_ctbh"), "A2 A1");
}

TEST_F(BookingRulesTest, TheBoardTakesTwoStatements)
{
    // Guests sit at B1 and B5, but just B1 has an open bill, so the board knows since when at B1
    // and shows no time at B5.
    dm.db.ExecuteScript("update c_ctxx set ctxx_ctzt = 1 where ctxx_bh in ('B1', 'B5');"
                        "insert into c_bkkd (bkkd_bh, bkkd_ctbh, bkkd_jdsj) values ('K', 'B1', '2090-05-01 11:05:00')");
    dm.db.Execute("update c_ctxx set ctxx_mc = ctxx_bh");
    Book(For({"B1", "A1"}));
    // Day 29 is May 30. B2 comes a minute before midnight and B3 at midnight, and both belong to
    // that evening.
    Book(For({"B2"}, "2090-05-30 23:59"));
    Book(For({"B3"}, "2090-05-31 00:00"));
    // Breakfast is not among the meals asked for below, so B4 must not appear.
    Book(For({"B4"}, "2090-05-02 08:00", "早餐"));
    entry.Cancel({Book(For({"B5"}))});

    BookingBoard board;
    // Builds the board for a given moment and lists the cells that aren't free as table, meal,
    // day, booked or occupied, and time.
    const auto cellsAt = [&](const QString &now) {
        const RunningMeal meal = MealAt(BookingPeriods(dm.db).All(), At(now));
        // Two statements are enough for 30 days and two meals; a query for each cell or table
        // would show in the count.
        EXPECT_EQ(Statements([&] {
                      board = BookingBoard(dm.db, {{{2090, 5, 1}, {2090, 5, 30}}, {"午餐", "晚餐"}, "003", meal});
                  }),
                  2);
        QStringList cells;
        for (int line = 0; line < std::ssize(board.Lines()); ++line)
            for (int day = 0; day < board.DayCount(); ++day)
                if (const auto cell = board.At(line, day); cell.state != BookingBoard::State::Free)
                    cells << board.Lines()[line].table.code + board.Lines()[line].period + QString::number(day) +
                                 (cell.state == BookingBoard::State::Booked ? "订" : "占") + cell.Time();
        return cells.join(' ');
    };
    // Guests who sit there now take no later meal.
    EXPECT_EQ(cellsAt("2090-05-01 12:30"), "B1午餐0占11:05 B1晚餐0订19:00 B2晚餐29订23:59 B3晚餐29订00:00 B5午餐0占");
    EXPECT_EQ(cellsAt("2090-05-01 20:00"), "B1晚餐0订19:00 B2晚餐29订23:59 B3晚餐29订00:00 B5晚餐0占");
    // At 00:30 on May 2 the dinner of May 1 is still running, so B5 stays marked on day 0.
    EXPECT_EQ(cellsAt("2090-05-02 00:30"), "B1晚餐0订19:00 B2晚餐29订23:59 B3晚餐29订00:00 B5晚餐0占")
        << "not the new day's dinner";
    // Each table has a line for each of the two meals, so ten lines stand for five tables.
    EXPECT_EQ(board.Lines().size(), 10u);
}

TEST_F(BookingRulesTest, CallersAndCustomersAreKnownByTheirPhone)
{
    // Gives one member a second number and another a different state, and adds one settled bill
    // for two tables.
    dm.db.ExecuteScript(
        "update c_hygl set m_gddh = '777' where m_mc = '张先生'; update c_hygl set m_zt = 1 where m_mc = '李女士';"
        "insert into c_bkjz (bkjz_bh, bkjz_hybh) values ('J1', '0000000001');"
        "insert into c_bkkd (bkkd_bh, bkkd_ctbh, bkkd_jzdbh, bkkd_yxygbh) "
        "values ('K1', 'A1', 'J1', '1001'), ('K2', 'A2', 'J1', '')");
    // Two bookings with the phone 555: a cancelled one for 王先生 and a later one for 王太太.
    entry.Cancel({Book(For({"A1"}))});
    Booking later = For({"A2"});
    later.customer = "王太太";
    Book(later);
    struct Case {
        const char *phone, *caller, *customer;
    };
    // The two lookups differ. Two numbers in one field give no caller but do find the customer,
    // the member with the changed state is named as a caller but not as a customer, and 555 gives
    // the first name for the call and the later one for the customer. The backslash and quote must
    // go through as plain text.
    for (const Case &c :
         {Case{"777", "张先生", "张先生"}, Case{"10000000001 777", "", "张先生"}, Case{"10000000002", "李女士", ""},
          Case{"555", "王先生", "王太太"}, Case{"", "", ""}, Case{"5\\'", "", ""}}) {
        EXPECT_EQ(CallerLog(dm.db).LogCall(c.phone, At("2090-05-01 10:00")), c.caller) << c.phone;
        EXPECT_EQ(Customers(dm.db).ByPhone(c.phone).name, c.customer) << c.phone;
    }
    const Rows bills = Customers(dm.db).ByPhone("777").bills;
    // Both tables share one settlement, so they make a single group entry, and the table without a
    // waiter adds no name.
    EXPECT_EQ(Joined(bills, "kind") + Joined(bills, "tables") + Joined(bills, "staff"), "团体A1、A2王小梅");

    const auto found = [&](const QString &pattern) {
        return Joined(CallerLog(dm.db).List("2090", "2091", pattern), "ld_khdh");
    };
    // Without wildcards the pattern must match the whole number; with % on both sides it also
    // finds the call that has two numbers.
    EXPECT_EQ(found("777"), "777");
    EXPECT_EQ(found("%777%"), "10000000001 777 777");
    // The underscore stands for any one character, here the quote. The backslash is matched as
    // itself and doesn't escape the underscore.
    EXPECT_EQ(found("5\\_"), "5\\'");
}

TEST(ComingDays, EndOnSundaysAndMonthEnds)
{
    struct Case {
        QDate today;
        QString caption;
        DateRange days;
    };
    // The week runs from Monday to Sunday and crosses the end of January, so week and month end on
    // different days.
    const QDate monday(2024, 1, 29), sunday(2024, 2, 4);
    // On a Sunday the rest of the week is that day alone, and next week begins the day after. From
    // January 31, next month ends on the 29th, as 2024 is a leap year.
    for (const Case &c : {
             Case{monday, "今天至周末", {monday, sunday}},
             Case{sunday, "今天至周末", {sunday, sunday}},
             Case{monday, "下周", {{2024, 2, 5}, {2024, 2, 11}}},
             Case{sunday, "下周", {{2024, 2, 5}, {2024, 2, 11}}},
             Case{monday, "今天至月底", {monday, {2024, 1, 31}}},
             Case{{2024, 1, 31}, "下月", {{2024, 2, 1}, {2024, 2, 29}}},
         }) {
        const auto all = ComingDays::From(c.today);
        EXPECT_EQ(std::ranges::find(all, c.caption, &ComingDays::caption)->days, c.days) << c.caption.toStdString();
    }
    EXPECT_EQ(WeekdayName(sunday) + WeekdayName(monday), "周日周一");
}
