/*
 * Checks which booking holds a table at a given moment, when a late one lapses, and how the tables
 * of one party are handled. Bookings go into c_ydxx with arrivals relative to the database clock.
 * Building a DueBookings reads them and sets lapsed ones to state 1; FindDueReservation then
 * answers from that one look.
 */
#include "rules/bookings/due_bookings.h"

#include "rules/bookings/bookings.h"
#include "tests/support/test_database.h"

#include <QThread>
#include <QTime>

namespace {

class BookingTest : public DataModuleTest {
protected:
    // The arrival is stored as text without seconds, so minutesFromNow holds only until the
    // clock's next minute begins.
    void Book(const QString &id, const QString &table, int minutesFromNow, int shownBefore = 30,
              const QString &group = {})
    {
        dm.db.Execute(
            "insert into c_ydxx (ydxx_id, ydxx_ctbh, ydxx_ydsj, ydxx_blsc, ydxx_zh)"
            " values ($1, $2, to_char(localtimestamp + make_interval(mins => $3), 'YYYY-MM-DD HH24:MI'), $4, $5)",
            id, table, minutesFromNow, shownBefore, group);
    }
    QString State(const QString &id) { return Value("select ydxx_zt from c_ydxx where ydxx_id = $1", id); }
};

} // namespace

TEST_F(BookingTest, ATableIsReservedFromSomeMinutesBeforeTheArrivalToAsManyAfterIt)
{
    struct Case {
        QString id, table;
        int minutesFromNow;
        bool due, over;
    };
    const std::vector<Case> cases = {
        {"early", "A1", 31, false, false},    {"first minute", "A2", 30, true, false},
        {"arrival", "A3", 0, true, false},    {"last minute", "A4", -30, true, false},
        {"too late", "A6", -31, false, true},
    };
    // If the minute changed between booking and looking, 31 would count as 30 and -30 as -31, and
    // both edges would fail. From second 55 on, six seconds' sleep leads into the next minute.
    if (QTime::currentTime().second() > 54) QThread::sleep(6); // all within one minute
    for (const Case &c : cases) Book(c.id, c.table, c.minutesFromNow);
    dm.db.Execute("insert into c_ydxx (ydxx_id, ydxx_ctbh, ydxx_ydsj) values ('typed badly', 'A5', '晚上7点')");

    const DueBookings due(dm.db);
    for (const Case &c : cases) {
        EXPECT_EQ(due.FindDueReservation(c.table), c.due ? c.id : QString()) << c.id.toStdString();
        EXPECT_EQ(State(c.id), c.over ? "1" : "0") << c.id.toStdString();
    }
}

TEST_F(BookingTest, TheMapDoesNotWaitForWhoeverChangesALateBooking)
{
    Book("in somebody's hands", "A1", -40);
    Book("late", "A2", -40);
    const auto other = database.Connect();
    Transaction change(*other);
    // The row stays locked until the end of the test, on the same thread. A look that waited for
    // it would hang here, so the locked booking is passed over and keeps state 0 while the other
    // lapses.
    change.Execute("select 1 from c_ydxx where ydxx_ctbh = 'A1' for update");

    const DueBookings due(dm.db);
    EXPECT_EQ(State("in somebody's hands") + State("late"), "01");
}

TEST_F(BookingTest, OfTwoBookingsTheEarlierGuestsAreExpected)
{
    Book("at eight", "a1", 25);
    Book("at half past seven", "A1", 5);
    // Both are due, and the arrival in 5 minutes wins over the one in 25 although it was entered
    // later. Letter case and trailing spaces of the table don't matter.
    EXPECT_EQ(DueBookings(dm.db).FindDueReservation("a1 "), "at half past seven");
}

TEST_F(BookingTest, OneLookServesAllTables)
{
    for (int table = 1; table <= 10; ++table) Book(QString::number(table), QString("A%1").arg(table), 5);
    EXPECT_EQ(Statements([&] {
                  const DueBookings due(dm.db);
                  for (int table = 1; table <= 10; ++table)
                      EXPECT_FALSE(due.FindDueReservation(QString("A%1").arg(table)).isEmpty());
              }),
              1);
}

TEST_F(BookingTest, TheTablesOfABookingBelongTogether)
{
    Book("1", "A2", 5, 30, "1");
    Book("2", "A1", 5, 30, "1");
    Book("3", "A3", 5, 30, "1");
    Book("other", "A4", 5);
    dm.db.Execute("update c_ydxx set ydxx_zt = 2 where ydxx_id = '3'");
    const Bookings bookings(dm.db);

    // The tables come sorted by name, and booking 3 is left out because its state is 2.
    EXPECT_EQ(TextsOf(bookings.Together("2"), "ctxx_mc"), QStringList({"A1", "A2"}));
    EXPECT_EQ(bookings.Together("other").size(), 1u);

    Transaction change(dm.db);
    bookings.TakeUp(change, "1");
    change.Commit();
    // Only the booking that was taken up gets state 3; its companion at the other table stays at
    // 0.
    EXPECT_EQ(State("1") + State("2") + State("3") + State("other"), "3020");
}
