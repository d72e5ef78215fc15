/*
 * Starts an opening as the operator does from a table's tile and checks which way it takes:
 * through a booking, as ordinary guests, or not at all. OpeningCommands gets the tile's state and
 * a lock, may ask whether the guests who booked have come, and leads on to the booking,
 * registration or party screen. The tile may be out of date, and bookings, bills and tables change
 * on other stations in between, so many tests alter the database between two steps. Groups() tells
 * who sits where and who leads, and the sum of the prepayments shows that the deposit is taken
 * once, however many tables the booking has.
 */
#include "rules/table_service/opening_commands.h"

#include "core/moment_text.h"
#include "rules/bookings/bookings.h"
#include "rules/catalogue/meal_periods.h"
#include "rules/table_service/booked_opening.h"
#include "tests/rules/tables/opening_test.h"
#include "tests/support/refusal.h"

namespace {

class OpeningCommandsTest : public OpeningTest {
protected:
    void Book(const QStringList &tables)
    {
        // Written straight to the database, so tests can have states that saving a booking might
        // refuse. The table code serves as the booking's id. Several tables share the first one's
        // code as their party, and a single table has none. The 200 stands in each row but is one
        // deposit.
        for (const QString &table : tables)
            dm.db.Execute(
                "insert into c_ydxx (ydxx_id, ydxx_ctbh, ydxx_khmc, ydxx_ydyj, ydxx_ydsj, ydxx_zh, ydxx_bzxx) "
                "values ($1, $1, '王先生', 200, to_char(localtimestamp + '5 min', 'YYYY-MM-DD HH24:MI'), $2, '花生过敏')",
                table, tables.size() > 1 ? tables.front() : QString());
    }
    // The operator confirms the booking, or only the table with this name.
    void Confirms(const QString &only = {})
    {
        // Copies the name, because this callback runs long after Confirms has returned. If no
        // table has the name, the choice stays empty and the whole booking is confirmed.
        screens.booking = [=, this](const BookingTask &task) {
            std::optional<Row> chosen;
            for (const Row &table : task.tables)
                if (table.Text("ctxx_mc") == only) chosen = table;
            // Cleared first, because an accept that throws never assigns it and the value of an
            // earlier opening would remain.
            confirmed = false;
            Press(prompts, [&] { confirmed = task.accept(chosen); });
        };
    }
    void Open(const QString &table, TableState state)
    {
        // The state is what the tile shows, which tests deliberately let differ from the database.
        // A refusal that gets this far is expected as a prompt.
        Press(prompts, [&] {
            OpeningCommands(dm, screens)
                .OpenForGuests({.code = table, .displayName = table, .state = state}, TableLock::Take(table));
        });
    }

    bool confirmed = false;
};

} // namespace

TEST_F(OpeningCommandsTest, ABookedTableIsOpenedThroughItsBooking)
{
    struct Case {
        QStringList tables;
        QString only, opened, log;
    };
    Registers({.guests = 2});
    screens.party = [](const PartyTask &task) {
        EXPECT_EQ(task.occasion, PartyTask::BookedParty);
        task.accept(false);
    };
    for (const Case &c : {
             Case{{"A1"}, "", "A1 *", "预订开台: 客户名称：王先生预订餐台：A1"},
             Case{{"A1", "A2", "A3"}, "", "A1 M, A2 D, A3 D", "预订开台: 客户名称：王先生，团体开台，共:3个餐台"},
             Case{{"A1", "A2"}, "A2", "A2 *", "宾客开台: 餐台：A2,宾客人数：2,开台单号："}, // as ordinary guests
         }) {
        // The log is cleared too, since its last entry is compared.
        for (const char *table : {"c_ydxx", "c_bkkd", "c_xtrz"}) dm.db.Execute(QString("delete from ") + table);
        // Deleting bills by hand doesn't free the tables, so their state is set back separately.
        dm.db.Execute("update c_ctxx set ctxx_ctzt = 0");
        Book(c.tables);
        Confirms(c.only);
        Open("A1", TableState::Reserved);
        EXPECT_EQ(Groups(), c.opened);
        // Only the beginning is compared, because a bill number follows in the third case. An
        // empty log gives an empty text here and fails the check instead of crashing.
        EXPECT_TRUE(Log().value(Log().size() - 1).startsWith(c.log)) << Log().join('\n').toStdString();
        const bool areOthers = !c.only.isEmpty();
        // When only the table was chosen, both bookings go on waiting and keep their deposit.
        // Otherwise every table of the booking is ended.
        EXPECT_EQ(Value("select count(*) from c_ydxx where ydxx_zt = 0"), areOthers ? "2" : "0") << "the whole booking";
        EXPECT_EQ(Value("select trim_scale(sum(bkkd_yjje)) from c_bkkd"), areOthers ? "0" : "200") << "one deposit";
        if (c.opened.contains('D')) {
            EXPECT_EQ(Value("select string_agg(distinct bkkd_bz, ',') from c_bkkd"), "花生过敏") << "at each table";
        }
    }
}

TEST_F(OpeningCommandsTest, ABookingOpensWithoutTheTablesThatOthersHaveOnceTheRestIsReady)
{
    Registers({.guests = 2});
    screens.party = [](const PartyTask &task) { task.accept(false); };
    Confirms();
    for (const auto &[tables, opened] : {std::pair{QStringList{"A1", "A2"}, "A2 *, A1 *"},
                                         std::pair{QStringList{"A1", "A2", "A3"}, "A2 *, A1 M, A3 D"}}) {
        for (const char *table : {"c_ydxx", "c_bkkd"}) dm.db.Execute(QString("delete from ") + table);
        Book(tables);
        dm.db.Execute("update c_ctxx set ctxx_ctzt = case when ctxx_bh = 'A2' then 3 else 0 end");
        // A table that is out of use stops the whole booking, so that the operator can see to it:
        // nothing is opened and the confirmation fails.
        prompts.Expect("餐台[A2]处于不可用的状态。请检查！");
        Open("A1", TableState::Reserved);
        EXPECT_FALSE(confirmed);

        // Now other guests sit at A2. That is no reason to keep the booked ones waiting, so they
        // get the remaining tables: one alone, or two as a group.
        dm.db.Execute("insert into c_bkkd (bkkd_bh, bkkd_ctbh, bkkd_zctmc) values ('1', 'A2', 'A2')");
        prompts.Expect("餐台[A2]已经被其他操作员开台占用！");
        Open("A1", TableState::Reserved);
        EXPECT_EQ(Groups(), opened);
        EXPECT_EQ(Value("select trim_scale(sum(bkkd_yjje)) from c_bkkd"), "200") << "the deposit comes with them";
    }
}

// Their table is free to others: they are early, or late.
TEST_F(OpeningCommandsTest, GuestsWhoBookedAreAskedForWhenTheirTableIsNotHeld)
{
    // Read once, so that the meal period, the arrivals and the expiry all go by the same moment.
    const QDateTime now = Now();
    dm.db.Execute("delete from c_jcsd");
    // One meal period that began 12 hours ago. Arrivals from 40 minutes ago to 100 minutes ahead
    // then fall into the same one, whatever the time of day the test runs.
    MealPeriods(dm.db).Save({{}, "全天", now.addSecs(-12 * 3600).toString("HH:mm")});
    Registers({.guests = 2});
    screens.party = [](const PartyTask &task) { task.accept(false); };
    Confirms();
    struct Case {
        int minutes;
        Answer areThese;
        const char *opened, *prepaid;
    };
    // Yes opens the whole booking with its deposit, No opens A1 for others without it, and Cancel
    // opens nothing, so the sum over no bills is empty.
    for (const Case &c : {
             Case{100, Answer::Yes, "A1 M, A2 D", "200"},
             Case{100, Answer::No, "A1 *", "0"},
             Case{100, Answer::Cancel, "", ""},
             Case{-40, Answer::Yes, "A1 M, A2 D", "200"},
             Case{-40, Answer::No, "A1 *", "0"},
         }) {
        for (const char *table : {"c_ydxx", "c_bkkd"}) dm.db.Execute(QString("delete from ") + table);
        dm.db.Execute("update c_ctxx set ctxx_ctzt = 0");
        Book({"A1", "A2"});
        const QString arrival = MinuteText(now.addSecs(c.minutes * 60));
        dm.db.Execute("update c_ydxx set ydxx_ydsj = $1", arrival);
        // Lets the booking that is 40 minutes late run out. Its guests must still be asked for
        // when they come after all.
        Bookings(dm.db).Expire(now);
        prompts.Expect("餐台[A1]是客户[王先生]预订的，预抵时间" + arrival.mid(11) + "。<br>来的是这些客人吗？",
                       c.areThese);
        Open("A1", TableState::Free);
        EXPECT_EQ(Groups(), c.opened) << c.minutes;
        EXPECT_EQ(Value("select trim_scale(sum(bkkd_yjje)) from c_bkkd"), c.prepaid) << c.minutes;
    }
}

TEST_F(OpeningCommandsTest, LateGuestsGetNoTableThatWasBookedAgain)
{
    Registers({.guests = 2});
    Confirms();
    Book({"A1", "A2"});
    dm.db.Execute("update c_ydxx set ydxx_zt = 1");
    // The late guests' booking has run out, and A2 has been promised to others for this very
    // minute. They get A1 alone, without a party.
    dm.db.Execute("insert into c_ydxx (ydxx_id, ydxx_ctbh, ydxx_ydsj) values ('others', 'A2', $1)", MinuteText());
    prompts.Expect("餐台[A2]已经留给其他预订的客人！");
    BookedOpening(dm, screens).Open("A1");
    EXPECT_EQ(Groups(), "A1 *");
}

TEST_F(OpeningCommandsTest, BookedGuestsSpreadOverTheirTables)
{
    screens.party = [](const PartyTask &task) { task.accept(false); };
    Confirms();
    Book({"A1", "A2", "A3"});
    dm.db.Execute("update c_ydxx set ydxx_xfrs = 20");
    Open("A1", TableState::Reserved);
    // 20 over three tables is 6 each with 2 left over, and the first two tables take one more.
    EXPECT_EQ(Value("select string_agg(bkkd_bkrs::text, ' ' order by id) from c_bkkd"), "7 7 6");

    // Undoes the opening of A2 by hand. Bill, table state and booking state have to change
    // together, or the table would look half open.
    dm.db.Execute("delete from c_bkkd where bkkd_zctmc = 'A2'"); // those at A2 aren't here yet
    dm.db.Execute("update c_ctxx set ctxx_ctzt = 0 where ctxx_bh = 'A2'");
    dm.db.Execute("update c_ydxx set ydxx_zt = 0 where ydxx_ctbh = 'A2'");
    screens.registration = [](const RegistrationTask &task) {
        // Who comes later gets the share of that table, 7 of the 20, not the whole number.
        EXPECT_EQ(task.preset.guests, 7);
        return RegistrationEnd::Cancelled;
    };
    Open("A2", TableState::Reserved);
}

// Their second table is opened when the first one's bill is as said here.
TEST_F(OpeningCommandsTest, WhoComesLaterPaysWithHisParty)
{
    Registers({.guests = 2});
    screens.party = [](const PartyTask &task) { task.accept(false); };
    Confirms();
    struct Case {
        QString meanwhile, opened;
    };
    // In turn: the first bill is open, so A2 joins it; all are settled, so A2 stands alone; A1 is
    // settled and A3 on its own, so A3 becomes the leader; the other tables are booked for another
    // time, so A2 is no longer with them.
    for (const Case &c : {
             Case{"update c_bkkd set bkkd_sfzd = 1", "A1 M, A3 D, A2 D"},
             Case{"update c_bkkd set bkkd_sfzd = 0", "A2 *"}, // settled
             Case{"update c_bkkd set bkkd_sfbd = '*', bkkd_zdbh = ''; update c_bkkd set bkkd_sfzd = 0 "
                  "where bkkd_zctmc = 'A1'",
                  "A3 M, A2 D"},
             Case{"update c_ydxx set ydxx_ydsj = '2090-05-01 18:00' where ydxx_ctbh <> 'A2'", "A1 M, A3 D, A2 *"},
         }) {
        for (const char *table : {"c_ydxx", "c_bkkd", "c_skjl"}) dm.db.Execute(QString("delete from ") + table);
        dm.db.Execute("update c_ctxx set ctxx_ctzt = 0");
        Book({"A1", "A2", "A3"});
        // Strangers at A2 keep it out of the first opening, so that it is left over for the
        // second.
        dm.db.Execute("insert into c_bkkd (bkkd_bh, bkkd_ctbh, bkkd_zctmc) values ('others', 'A2', 'A2')");
        prompts.Expect("餐台[A2]已经被其他操作员开台占用！");
        Open("A1", TableState::Reserved);
        dm.db.Execute("delete from c_bkkd where bkkd_bh = 'others'");
        // Run as a script because the third case has two statements.
        dm.db.ExecuteScript(c.meanwhile);
        Open("A2", TableState::Reserved);
        EXPECT_EQ(Groups(), c.opened) << c.meanwhile.toStdString();
        // The deposit came in with the first opening. Opening A2 must not take it again, not even
        // when it gets a bill of its own.
        EXPECT_EQ(Value("select trim_scale(sum(skjl_je)) from c_skjl"), "200") << "one deposit";
    }
}

TEST_F(OpeningCommandsTest, WhatRunsOutWhileAPartyIsSeatedNamesTheTable)
{
    screens.party = [](const PartyTask &task) { task.accept(false); };
    Confirms();
    Book({"A1", "A2", "A3"});
    dm.db.Execute("insert into c_ydcp (ydcp_bh, ydcp_cpbh, ydcp_sl) values ('1', '0503', 2)");
    dm.db.Execute("update c_ydxx set ydxx_ydcpbh = '1'");
    // Three soups are left and each table is to have two. A1 takes 2, and the 1 that remains is
    // too few for A2 or A3, so one message names both.
    dm.db.Execute("update c_cpxx set cpxx_sfgq = 1, cpxx_gqsl = 3 where cpxx_bh = '0503'");
    prompts.Expect("餐台[A2]、[A3]：菜品[老鸭汤]的消费数量不能大于它的沽清数量[1]！");
    Open("A1", TableState::Reserved);
}

TEST_F(OpeningCommandsTest, ABookingThatIsCancelledMeanwhileOpensNothing)
{
    const QString over = "该预订已经失效或已开台！";
    // Comes from the other station's connection, as a cancelling elsewhere would, while a form is
    // open here.
    const auto cancel = [this] { station->Execute("update c_ydxx set ydxx_zt = 2"); };
    const auto open = [this](const QStringList &tables) {
        dm.db.Execute("delete from c_ydxx");
        Book(tables);
        Open("A1", TableState::Reserved);
        // Neither a bill nor an occupied table may be left behind.
        EXPECT_EQ(Groups() + State("A1"), "0");
    };
    // The booking is cancelled at three points in turn: before it is confirmed, while the
    // registration is open and while the party screen is open. Each accept has to look at the
    // booking again.
    screens.booking = [&](const BookingTask &task) {
        cancel();
        task.accept({});
    };
    prompts.Expect(over);
    open({"A1"});

    Confirms();
    screens.registration = [&](const RegistrationTask &task) {
        cancel();
        EXPECT_EQ(RefusalOf([&] { task.accept({}); }), over);
        return RegistrationEnd::Cancelled;
    };
    open({"A1"});

    screens.party = [&](const PartyTask &task) {
        cancel();
        EXPECT_EQ(RefusalOf([&] { task.accept(false); }), over);
    };
    open({"A1", "A2"});
}

TEST_F(OpeningCommandsTest, ATableWhoseBookingHasJustExpiredIsFreeForAll)
{
    Registers({});
    // The tile still shows a reservation, but no booking exists. The opening must go by the
    // database and treat them as ordinary guests.
    Open("A1", TableState::Reserved);
    EXPECT_EQ(Groups(), "A1 *");
    prompts.Expect("餐台[A1]已经被其他操作员开台占用！");
    Open("A1", TableState::Free); // and now it isn't any more
}

TEST_F(OpeningCommandsTest, TheHouseMayWantAWaiterEvenInAHurry)
{
    int registrations = 0;
    // Counts the forms, because closing one without accept leaves no other trace.
    screens.registration = [&](const RegistrationTask &) {
        ++registrations;
        return RegistrationEnd::Cancelled;
    };
    dm.printer.WriteFlag("five", "inputwaiter", true);
    // Opening directly normally asks nothing. With a waiter required, the form has to appear, and
    // closing it opens nothing.
    OpeningCommands(dm, screens).OpenDirectly({.code = "A1", .displayName = "A1"}, TableLock::Take("A1"));
    EXPECT_EQ(registrations, 1);
    EXPECT_EQ(Groups(), "");
}

TEST_F(OpeningCommandsTest, BookedGuestsSitDownBesideOthersAtASharedTable)
{
    Book({"A9"});
    Registers({.guests = 2});
    Confirms();
    const auto open = [&](const QString &place, Answer areThese) {
        prompts.Expect("餐台[" + place + "]是客户[王先生]预订的，预抵时间" +
                           Value("select substr(ydxx_ydsj, 12) from c_ydxx") + "。<br>来的是这些客人吗？",
                       areThese);
        OpeningCommands(dm, screens).OpenForGuests({.code = "A9", .displayName = place}, TableLock::Take(place));
    };
    // The No leaves the booking waiting, so the same question comes again at the next place, and
    // the deposit goes to the bill where the answer is Yes.
    open("A9", Answer::No);
    open("A9+1", Answer::Yes);
    EXPECT_EQ(Value("select string_agg(concat(bkkd_zctmc, ' ', trim_scale(bkkd_yjje)), ', ' order by id) from c_bkkd"),
              "A9 0, A9+1 200");
}
