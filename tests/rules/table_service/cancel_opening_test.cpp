/*
 * Undoes the opening of a table and checks where the booking, its deposit, its dishes and the bill
 * end up. A test books through BookingEntry, seats the guests through OpeningCommands and cancels
 * through CancelOpening, with a fresh table lock for each opening and cancelling. The results are
 * read back from the database as short strings, so one comparison covers booking states, deposits
 * and the money in the drawer together. The deposit is the thread through all this: it moves from
 * booking to bill on opening, and on cancelling back to the booking, on to another table of the
 * party, or out to the guests. Questions have to be queued in prompts before the call that raises
 * them.
 */
#include "rules/table_service/cancel_opening.h"

#include "core/moment_text.h"
#include "rules/bookings/booking_entry.h"
#include "rules/bookings/bookings.h"
#include "rules/bookings/due_bookings.h"
#include "rules/table_service/bill_merging.h"
#include "rules/table_service/opening_commands.h"
#include "tests/rules/tables/opening_test.h"
#include "tests/support/refusal.h"

#include <future>

namespace {

class CancelOpeningTest : public OpeningTest {
protected:
    CancelOpeningTest()
    {
        dm.login.KitchenTicketPrintMode = 1;
        Registers({.guests = 2});
        screens.party = [](const PartyTask &task) { task.accept(false); };
        // An empty choice confirms the booking as a whole rather than one of its tables.
        screens.booking = [](const BookingTask &task) { task.accept({}); };
    }

    // Guests who come in a moment, with a deposit and a soup.
    QString Book(const QStringList &tables)
    {
        // Two soups at 68 make the 136.00 that the log reports after a cancelling. The deposit of
        // 100 is for the whole booking, however many tables it has.
        Booking booking{.customer = "王先生",
                        .phone = "555",
                        .mealPeriod = "晚餐",
                        .arrival = MinuteText(Now().addSecs(5 * 60)),
                        .deposit = Money("100"),
                        .dishes = {{{"0503"}, Quantity("2"), Money("68")}}};
        for (const QString &table : tables) booking.tables.push_back({table, table});
        return BookingEntry(dm.db, BookedFrom::Board).SaveNewBooking(booking);
    }
    void Open(const QString &table)
    {
        // The state is handed in as a tile would show it and isn't read from the database, so the
        // booking must exist before this is called.
        OpeningCommands(dm, screens)
            .OpenForGuests({.code = table, .displayName = table, .state = TableState::Reserved},
                           TableLock::Take(table));
    }
    // Looks the bill up at each call, because a table that was cancelled and opened again may have
    // another one.
    void Cancel(const QString &table) { CancelOpening(dm, TableLock::Take(table), BillAt(table)); }
    QString Bookings()
    {
        // One entry per booked table in the order of saving, as table, state and deposit. "A1:3 0"
        // is an opened booking whose deposit has gone to the bill, "A1:0 100" one that waits for
        // its guests with the deposit back.
        return Value("select string_agg(concat(ydxx_ctbh, ':', ydxx_zt, ' ', trim_scale(ydxx_ydyj)), ', ' order by id) "
                     "from c_ydxx");
    }
    // Receipts and repayments are summed, so 0 means that what came in has gone out again. The
    // coalesce gives 0 for an empty table too, where sum alone would give null.
    QString Drawer() { return Value("select trim_scale(coalesce(sum(skjl_je), 0)) from c_skjl"); }
    static QString Question(const QString &table)
    {
        return "餐台[" + table + "]是客户[王先生]预订的。客人还会来吗？<br>选择“是”，恢复该预订。";
    }
};

} // namespace

TEST_F(CancelOpeningTest, GuestsWhoAreStillToComeKeepTheirBooking)
{
    Book({"A1"});
    // Read after the booking and before the opening. The cancelling has to bring both figures back
    // to exactly these values.
    const QString stock = Value("select sum(kc_sl) from s_kc"),
                  soups = Value("select cpxx_gqsl from c_cpxx where cpxx_bh = '0503'");
    // The second round shows that a restored booking is as good as new: it opens again, and the
    // same 100 goes in and out without being doubled or lost.
    for (int again = 0; again < 2; ++again) {
        Open("A1");
        EXPECT_EQ(Bookings() + " | " + Drawer(), "A1:3 0 | 100");
        EXPECT_EQ(
            Value("select concat(trim_scale(bkkd_yjje), ' ', bkkdmx_cpmc, ' ', trim_scale(bkkdmx_cpsl)) from c_bkkd "
                  "join c_bkkdmx on bkkdmx_bh = bkkd_bh"),
            "100 老鸭汤 2");
        // Backing out of the question must leave the table open. The next Cancel proves it, since
        // it finds the bill and asks again.
        prompts.Expect(Question("A1"), Answer::Cancel);
        Cancel("A1");
        prompts.Expect(Question("A1"));
        Cancel("A1");
        EXPECT_EQ(Bookings() + " | " + Drawer(), "A1:0 100 | 0");
        // Table state and list of bills in one string: "0" alone also says that no bill is left.
        EXPECT_EQ(State("A1") + Groups(), "0");
        EXPECT_EQ(Value("select count(*) from c_bkkdmx") + Value("select count(*) from c_bkkdwl"), "00");
        EXPECT_EQ(Value("select sum(kc_sl) from s_kc"), stock);
        EXPECT_EQ(Value("select cpxx_gqsl from c_cpxx where cpxx_bh = '0503'"), soups);
        EXPECT_EQ(Value("select xpdl_xpbt from c_xpdl order by id desc"), "退菜");
    }
    EXPECT_TRUE(Log().last().endsWith("，菜品金额：136.00元，恢复预订：王先生，押金：100.00元"))
        << Log().last().toStdString();
}

// Strangers who settle together with their table have no claim to it.
TEST_F(CancelOpeningTest, WhoIsStillToComeKeepsHisDepositFromOtherGuests)
{
    Book({"A1"});
    Open("A1");
    Transaction change(dm.db);
    // A bill without a booking, which is then combined with A1. The deposit must go back to the
    // booking and not pass to A3, as it would between tables of one party.
    OpenBills(dm.db).Insert(change, {.table = "A3", .tableName = "A3"}, dm.login);
    change.Commit();
    const auto tile = [this](const QString &table) {
        return TTableInfo{.code = table, .name = table, .bill = BillAt(table)};
    };
    prompts.Expect("餐台[A1]和[A3]进行组合，确定执行吗？");
    BillMerging(dm).Combine(tile("A1"), tile("A3"));
    prompts.Expect(Question("A1"));
    Cancel("A1");
    EXPECT_EQ(Bookings() + " | " + Drawer(), "A1:0 100 | 0");
    EXPECT_EQ(Value("select concat(bkkd_zctmc, ' ', trim_scale(bkkd_yjje)) from c_bkkd"), "A3 0");
}

// However late they are, or their table was opened.
TEST_F(CancelOpeningTest, TheTableIsHeldAnewFromTheCancelling)
{
    const QString id = Book({"A1"});
    Open("A1");
    // By the arrival alone the guests would now be 40 minutes late. The table still counts as held
    // after the cancelling, because the holding starts anew then.
    dm.db.Execute("update c_ydxx set ydxx_ydsj = to_char(localtimestamp - interval '40 min', 'YYYY-MM-DD HH24:MI')");
    prompts.Expect(Question("A1"));
    Cancel("A1");
    const auto isHeld = [&] { return DueBookings(dm.db).FindDueReservation("A1") == id; };
    EXPECT_TRUE(isHeld());
    ::Bookings(dm.db).Expire(Now().addSecs(29 * 60));
    // State 0 at 29 minutes and state 1 once the start lies 31 minutes back: the two checks
    // enclose the limit from both sides.
    EXPECT_EQ(Bookings(), "A1:0 100");
    dm.db.Execute("update c_ydxx set ydxx_blqs = to_char(localtimestamp - interval '31 min', 'YYYY-MM-DD HH24:MI')");
    EXPECT_FALSE(isHeld());
    // Nothing but the lookup in isHeld runs between the update and this check, and the state has
    // gone from 0 to 1.
    EXPECT_EQ(Bookings(), "A1:1 100");
}

TEST_F(CancelOpeningTest, OfAPartyOnlyTheCancelledTableReturns)
{
    Book({"A1", "A2"});
    Open("A1");
    EXPECT_EQ(Groups(), "A1 M, A2 D");
    prompts.Expect(Question("A2"));
    Cancel("A2");
    EXPECT_EQ(Bookings() + " | " + Drawer(), "A1:3 0, A2:0 0 | 100") << "the deposit stays with those who sit";
    Open("A2");
    EXPECT_EQ(Groups(), "A1 M, A2 D") << "the host pays for it all the same";
    prompts.Expect(Question("A2"));
    Cancel("A2");
    prompts.Expect(Question("A1"));
    Cancel("A1");
    // Each row shows the whole deposit, but it is one deposit: the drawer has gone down by 100,
    // not by 200.
    EXPECT_EQ(Bookings() + " | " + Drawer(), "A1:0 100, A2:0 100 | 0") << "and is the whole booking's again";
}

// Guards the order in which rows are locked. The other station holds the host's bill and then
// wants the dish. If the cancelling locked the dish first and waited for the bill, each would wait
// for the other and PostgreSQL would end one of them with a deadlock error.
TEST_F(CancelOpeningTest, MeanwhileAnOrderIsSavedAtAnotherTableOfTheParty)
{
    Book({"A1", "A2"});
    Open("A1");
    const QString host = BillAt("A1");
    std::promise<void> hasBill;
    auto saved = std::async(std::launch::async, [&] {
        Transaction order(*station);
        order.Execute("select 1 from c_bkkd where bkkd_bh = $1 for update", host);
        hasBill.set_value();
        // Goes on only when some session of this database waits for a lock, so the dish is asked
        // for while the cancelling is under way. PostgreSQL keeps activity figures as first read
        // within a transaction, hence the call that clears the snapshot.
        while (order.Value("select count(*) from pg_stat_activity where datname = current_database() "
                           "and wait_event_type = 'Lock' and pg_stat_clear_snapshot() is not null") == "0") {}
        order.Execute("select 1 from c_cpxx where cpxx_bh = '0503' for no key update");
        order.Commit();
    });
    // The cancelling may not start before the other station has the bill, or the two might never
    // meet.
    hasBill.get_future().wait();
    prompts.Expect(Question("A2"));
    Cancel("A2");
    // Passes on whatever the other thread has thrown, so a deadlock on its side fails the test as
    // well.
    saved.get();
    EXPECT_EQ(Groups(), "A1 *");
}

// Whichever of its tables isn't needed, and whether somebody is still to come to it.
TEST_F(CancelOpeningTest, APartysDepositStaysWithThoseWhoSit)
{
    const auto prepaid = [this] {
        return Value("select string_agg(concat(bkkd_zctmc, ':', trim_scale(bkkd_yjje)), ', ' order by bkkd_zctmc) "
                     "from c_bkkd");
    };
    // Queues the question about the guests first and the message about the money second, in the
    // order in which they appear.
    const auto giveUp = [this](const QString &table, Answer areToCome, const QString &then = {}) {
        prompts.Expect(Question(table), areToCome);
        if (!then.isEmpty()) prompts.Expect(then);
        Cancel(table);
    };
    // Each round serves three tables with two soups and gives back those of one table. The plain
    // deletes between rounds return nothing, so the use adds up over six rounds.
    dm.db.Execute("update c_cpxx set cpxx_gqsl = 100 where cpxx_bh = '0503'"); // enough for all
    const QString toSecond = "餐台[A1]的预付款100.00元已转到餐台[A2]。",
                  toThird = "餐台[A2]的预付款100.00元已转到餐台[A3]。";
    // Only A1 holds the deposit after the opening, so only giving up A1 moves money and brings a
    // message. A2 and A3 leave with 0.
    struct Case {
        const char *table;
        QString news, left;
    };
    for (const Answer areToCome : {Answer::Yes, Answer::No})
        for (const Case &c : {
                 Case{"A1", toSecond, "A2:100, A3:0"},
                 Case{"A2", "", "A1:100, A3:0"},
                 Case{"A3", "", "A1:100, A2:0"},
             }) {
            for (const char *table : {"c_ydxx", "c_bkkd", "c_bkkdmx", "c_skjl"})
                dm.db.Execute(QString("delete from ") + table);
            dm.db.Execute("update c_ctxx set ctxx_ctzt = 0");
            Book({"A1", "A2", "A3"});
            Open("A1");
            giveUp(c.table, areToCome, c.news);
            EXPECT_EQ(prepaid() + " | " + Drawer(), c.left + " | 100") << c.table;
            EXPECT_EQ(Value("select count(*) from c_bkkdmx"), "2") << "its soup went back";
            // Even a table that returns to the booking takes no deposit along while others of the
            // party still sit.
            EXPECT_EQ(Value("select sum(ydxx_ydyj)::integer from c_ydxx"), "0");
        }

    // Goes on from the last round, in which A3 was given up and A1 and A2 still sit. A1 hands the
    // 100 to A2, and A2, being the last, has nobody to hand it to, so it is repaid.
    giveUp("A1", Answer::No, toSecond);
    giveUp("A2", Answer::No, "餐台[A2]已预付100.00元，确定已退还并取消开台吗？");
    EXPECT_EQ(prepaid() + " | " + Drawer(), " | 0") << "nobody sits any more";

    for (const char *table : {"c_ydxx", "c_bkkd"}) dm.db.Execute(QString("delete from ") + table);
    Book({"A1", "A2", "A3"});
    Open("A1");
    // Separate bills don't part the deposit from the party: it still moves from A1 to A2 to A3.
    dm.db.Execute(
        "update c_bkkd set bkkd_sfbd = '*', bkkd_zdbh = '' where bkkd_zctmc <> 'A3'"); // they pay for themselves
    OpenBills bills(dm.db);
    // Sets the card part and leaves the cash alone, so the bill holds 100 + 50 = 150, and that is
    // the sum that moves on below.
    bills.SetPrepayment(*bills.Find(BillAt("A1")), Money("50"), Tender::BankCard);
    for (const auto &[table, news] : {std::pair{"A1", toSecond}, {"A2", toThird}})
        giveUp(table, Answer::No, QString(news).replace("100.00", "150.00"));
    // The last table returns to the booking with the 100 in cash. The 50 by card isn't part of
    // that and is paid back, which leaves 0 in the drawer.
    giveUp("A3", Answer::Yes, "餐台[A3]已预付50.00元（银行卡50.00元），确定已退还并取消开台吗？");
    EXPECT_EQ(Bookings() + " | " + Drawer(), "A1:3 0, A2:3 0, A3:0 100 | 0");
}

TEST_F(CancelOpeningTest, WhatGuestsHaveOrderedOrPaidIsNotTheBookings)
{
    Book({"A1"});
    Open("A1");
    const QString hasLines = "餐台[A1]已经存在消费项目，不允许取消开台！";
    dm.db.Execute("insert into c_bkkdmx (bkkdmx_bh, bkkdmx_cpmc) values ($1, '米饭')", BillAt("A1"));
    // The refusal comes before any question, so no prompt is queued here.
    EXPECT_EQ(RefusalOf([&] { Cancel("A1"); }), hasLines);
    dm.db.Execute("delete from c_bkkdmx where bkkdmx_cpmc = '米饭'");
    dm.db.Execute("update c_bkkdmx set bkkdmx_ycphcsl = 1"); // they are eating it
    EXPECT_EQ(RefusalOf([&] { Cancel("A1"); }), hasLines);
    dm.db.Execute("update c_bkkdmx set bkkdmx_ycphcsl = 0");

    // The guests have added 50 to the deposit of 100. On cancelling, the two parts go separate
    // ways: 100 to the booking and 50 back to the guests.
    OpenBills(dm.db).SetPrepayment(*OpenBills(dm.db).Find(BillAt("A1")), Money("150"));
    Book({"A3"});
    // Turns the second booking into one for A1 at the same meal, so the first can't be restored
    // beside it.
    dm.db.Execute("update c_ydxx set ydxx_ctbh = 'A1' where ydxx_ctbh = 'A3'");
    const QString repaid = "餐台[A1]已预付50.00元，确定已退还并取消开台吗？";
    prompts.Expect(Question("A1"));
    prompts.Expect(repaid);
    // The refusal comes after both questions and must undo everything: the second attempt below
    // meets the same bill and asks the same again.
    EXPECT_EQ(RefusalOf([&] { Cancel("A1"); }), "[A1]餐台已在该时段预订过，请选择其它餐台！");
    dm.db.Execute("delete from c_ydxx where ydxx_zt = 0");
    prompts.Expect(Question("A1"));
    prompts.Expect(repaid);
    Cancel("A1");
    EXPECT_EQ(Bookings() + " | " + Drawer(), "A1:0 100 | 0");
}

// The guests have had 60 of their deposit back in cash, and paid 50 by card.
TEST_F(CancelOpeningTest, OnlyTheCashThatIsThereGoesBackToTheBooking)
{
    Book({"A1"});
    Open("A1");
    OpenBills bills(dm.db);
    // Sets the cash to 40 in place of the 100, which is the same as handing out 60.
    bills.SetPrepayment(*bills.Find(BillAt("A1")), Money("40"));
    bills.SetPrepayment(*bills.Find(BillAt("A1")), Money("50"), Tender::BankCard);
    prompts.Expect(Question("A1"));
    prompts.Expect("餐台[A1]已预付50.00元（银行卡50.00元），确定已退还并取消开台吗？");
    Cancel("A1");
    // The booking gets the 40 that was left in cash, not the 100 once agreed.
    EXPECT_EQ(Bookings() + " | " + Drawer(), "A1:0 40 | 0");
}
