/*
 * Opens one table for its guests and follows it from the registration form through ordering and
 * settlement. Open() takes the table's lock and moves it into GuestOpening, which gives it up when
 * the last screen has closed or the opening has failed. The form is played by a callback, and the
 * bill is written while that callback runs accept, not after it returns. Other tests cover
 * bookings that fill in the form, shared tables with several bills, and a second station that is
 * faster.
 */
#include "rules/table_service/guest_opening.h"

#include "rules/tables/table_map.h"
#include "tests/rules/tables/opening_test.h"
#include "tests/support/refusal.h"

#include <future>

namespace {

class GuestOpeningTest : public OpeningTest {
protected:
    bool Open(const QString &table, const QString &name = {}, const QString &booking = {})
    {
        // At a shared table the place is locked, not the table: "A9+1" can be opened while "A9" is
        // in use. Without a name, the table code serves as the place.
        TableLock lock = TableLock::Take(name.isEmpty() ? table : name);
        return GuestOpening(dm, screens).OpenTableGuest(std::move(lock), table, booking);
    }
};

} // namespace

TEST_F(GuestOpeningTest, TheTableIsTakenWithItsBill)
{
    // The spaces around the note are there to be trimmed: the bill is expected to hold it without
    // them.
    Registers({.guests = 4, .waiters = "1001,1003", .manager = "1002", .note = " 靠窗 "});
    EXPECT_TRUE(Open("A1"));

    const Row bill = *dm.db.First("select * from c_bkkd");
    const QString number = bill.Text("bkkd_bh");
    EXPECT_EQ(number, "KD" + QDate::currentDate().toString("yyMMdd") + "00010001");
    // The keys are pointers, so the columns are compared in no fixed order. That does no harm, as
    // each check names its column.
    const std::map<const char *, QString> expected = {
        {"bkkd_ctqybh", "002"},
        {"bkkd_ctbh", "A1"},
        {"bkkd_bkrs", "4"},
        {"bkkd_czy", "admin"},
        {"bkkd_fwy", "1001,1003"},
        {"bkkd_sfbd", "*"},
        {"bkkd_zdbh", ""},
        {"bkkd_bz", "靠窗"},
        {"bkkd_zctxlh", "0"},
        {"bkkd_zctmc", "A1"},
        {"bkkd_yhfabh", ""},
        {"bkkd_sfzd", "1"},
        {"bkkd_yxygbh", "1002"},
        {"bkkd_yyzdbh", dm.login.PointCode},
        {"bkkd_xzbmbh", dm.login.PointDept},
    };
    for (const auto &[column, value] : expected) EXPECT_EQ(bill.Text(column), value) << column;
    EXPECT_EQ(State("A1"), "1");
    EXPECT_EQ(Log(), QStringList("宾客开台: 餐台：A1,宾客人数：4,开台单号：" + number));
    // The lock went into the opening by move, so it has to be free as soon as the call returns.
    EXPECT_FALSE(IsHeld("A1"));
}

TEST_F(GuestOpeningTest, ADepositIsThePrepaymentOfTheFirstBill)
{
    // Two tables of one booking, and the 200 stands in both rows. It is one deposit all the same,
    // and the bill opened first takes it.
    dm.db.Execute("insert into c_ydxx (ydxx_id, ydxx_ctbh, ydxx_ydsj, ydxx_ydyj, ydxx_zh) "
                  "select n, 'A' || n, '2090-05-01 19:00', 200, '1' from generate_series(1, 2) n");
    screens.registration = [&](const RegistrationTask &task) {
        EXPECT_EQ(task.deposit, Money("200"));
        // The registration given back says nothing of the deposit. The rules take it from the
        // booking themselves.
        task.accept({});
        return RegistrationEnd::Accepted;
    };
    EXPECT_TRUE(Open("A1", {}, "1"));
    EXPECT_EQ(Value("select trim_scale(bkkd_yjje) from c_bkkd"), "200");
}

TEST_F(GuestOpeningTest, ASharedTableStaysOpenWhenItsFirstGuestsLeaveDuringARegistration)
{
    Registers({});
    EXPECT_TRUE(Open("A9"));
    screens.registration = [&](const RegistrationTask &task) {
        // The first guests' bill is closed while the form for the next ones is open. The place
        // "A9+1" must keep its name although it is now the only one in use.
        station->Execute("update c_bkkd set bkkd_sfzd = 0");
        task.accept({});
        return RegistrationEnd::Accepted;
    };
    EXPECT_TRUE(Open("A9", "A9+1"));
    EXPECT_TRUE(Log().last().endsWith("，餐台名称：A9+1")) << "all that happens there goes by it";
    TableMap map(dm.db, dm.login);
    map.Load();
    // The last entry for a shared table is the next place to open, and it counts on from A9+1.
    EXPECT_EQ(map.BillsOf(*map.Find("A9")).back().name, "A9+2");
}

TEST_F(GuestOpeningTest, WhatIsMissingIsAskedForBeforeAnythingOpens)
{
    const QString waiterWanted = "系统设置中要求：在开台时必须选择服务员工。<br>请先选择服务员工！";
    struct Case {
        Registration guests;
        bool waiterNeeded;
        QString message;
        std::optional<Missing> missing = {};
    };
    // A1 serves for all three cases because the first two open nothing. Only the last gives
    // everything that is asked for.
    for (const Case &c : {
             Case{{.guests = 0}, false, "宾客人数必须大于零！", Missing::Guests},
             Case{{.guests = 2}, true, waiterWanted, Missing::Waiters},
             Case{{.guests = 2, .waiters = "1001"}, true, ""},
         }) {
        dm.printer.WriteFlag("five", "inputwaiter", c.waiterNeeded);
        screens.registration = [&](const RegistrationTask &task) {
            std::optional<Missing> missing;
            // Catches the refusal as the form would. The error carries the text and also which
            // entry is missing, so that a form can go there.
            try {
                task.accept(c.guests);
            } catch (const Incomplete &error) {
                EXPECT_EQ(error.Text(), c.message);
                missing = error.what;
            }
            EXPECT_EQ(missing, c.missing);
            // Reported as cancelled in every case, yet the last Open still returns true: what
            // counts is that accept went through.
            return RegistrationEnd::Cancelled;
        };
        EXPECT_EQ(Open("A1"), !c.missing);
    }
}

TEST_F(GuestOpeningTest, BillsOfASharedTableAreNumberedAboveTheHighest)
{
    Registers({});
    for (const char *name : {"A9", "A9+1", "A9+2"}) EXPECT_TRUE(Open("A9", name));
    dm.db.Execute("update c_bkkd set bkkd_sfzd = 0 where bkkd_zctmc = 'A9+1'");
    EXPECT_TRUE(Open("A9", "A9+3"));
    // With A9+1 settled, two bills are open, and counting them would give 2, which A9+2 already
    // has. One above the highest gives 3.
    EXPECT_EQ(Value("select string_agg(bkkd_zctxlh::text, ' ' order by id) from c_bkkd"), "0 1 2 3");
}

TEST_F(GuestOpeningTest, OfTwoStationsThatOpenATableOneIsTooLate)
{
    std::promise<void> inserted;
    auto other = std::async(std::launch::async, [&] {
        Transaction change(*station);
        // Inserted but not yet committed, so this station can't see the bill although its own
        // opening will collide with it.
        OpenBills(*station).Insert(change, {.table = "A1", .tableName = "A1"},
                                   {.OperatorCode = "0002", .OperatorName = "小张"});
        inserted.set_value();
        std::this_thread::sleep_for(std::chrono::milliseconds(100)); // meanwhile the others wait for the table
        change.Commit();
    });
    // Makes sure that the other station is first. Without it either could win.
    inserted.get_future().wait();
    Registers({});
    prompts.Expect("餐台[A1]已经被其他操作员开台占用！");
    EXPECT_FALSE(Open("A1"));
    other.get();
    EXPECT_EQ(Value("select string_agg(bkkd_czy, ' ') from c_bkkd"), "小张");
    EXPECT_FALSE(IsHeld("A1"));
}

TEST_F(GuestOpeningTest, ABookingPresetsTheFormAndEndsWithTheOpening)
{
    // Both rows give the 6 guests of the whole booking, which spread over two tables make 3 for
    // the form.
    dm.db.Execute("insert into c_ydxx (ydxx_id, ydxx_ctbh, ydxx_zh, ydxx_xfrs, ydxx_bzxx) "
                  "values ('1', 'A1', '1', 6, '生日'), ('2', 'A2', '1', 6, '生日')");
    screens.registration = [&](const RegistrationTask &task) {
        EXPECT_EQ(task.occasion, RegistrationTask::BookedGuests);
        EXPECT_EQ(task.preset.guests, 3) << "the others sit at A2";
        // Showing the form doesn't touch the booking. It ends with accept, so a form that is
        // closed again leaves it as it was.
        EXPECT_EQ(Value("select count(*) from c_ydxx where ydxx_zt = 0"), "2");
        task.accept(task.preset);
        return RegistrationEnd::Accepted;
    };
    EXPECT_TRUE(Open("A1", "A1", "1"));
    EXPECT_EQ(Value("select bkkd_bz from c_bkkd"), "生日");
    EXPECT_EQ(Value("select string_agg(ydxx_ctbh, ' ') from c_ydxx where ydxx_zt = 3"), "A1");
}

TEST_F(GuestOpeningTest, TheTableIsHeldUntilTheLastScreenHasClosed)
{
    QStringList way;
    // Notes for each screen whether the table is locked at that moment, which can't be found out
    // afterwards.
    const auto pass = [&](const QString &screen) { way << screen + (IsHeld("A1") ? " held" : " free"); };
    Registers({.orderNext = true});
    screens.ordering = [&](const OpenBill &bill, const QStringList &tables) {
        pass("order " + tables.join(','));
        // Puts a line on the bill, as an order would, before the settlement is asked for.
        dm.db.Execute("insert into c_bkkdmx (bkkdmx_bh) values ($1)", bill.number);
        return OrderingEnd::Settle;
    };
    screens.settlement = [&](const OpenBill &bill) {
        pass("settle " + bill.tableName);
        return nullptr;
    };
    Open("A1");
    pass("end");
    EXPECT_EQ(way, QStringList({"order A1 held", "settle A1 held", "end free"}));
}

TEST_F(GuestOpeningTest, APartyPicksItsTablesItself)
{
    // The form ends without accept, so no bill exists yet when the party screen takes over.
    screens.registration = [](const RegistrationTask &) { return RegistrationEnd::AsParty; };
    Picks({"A1", "A2"}); // the first table is free to be picked again
    EXPECT_TRUE(Open("A1"));
    EXPECT_EQ(Groups(), "A1 M, A2 D");
}

TEST_F(GuestOpeningTest, WithoutQuestionsOneGuestIsRegistered)
{
    // No screen is set up, since none is needed: the bill is written at once for one guest, and
    // nothing is logged.
    GuestOpening(dm, screens).OpenTableDirect(TableLock::Take("A1"), "A1");
    EXPECT_EQ(Value("select bkkd_bkrs from c_bkkd where bkkd_zctmc = 'A1'"), "1");
    EXPECT_TRUE(Log().isEmpty());
}
