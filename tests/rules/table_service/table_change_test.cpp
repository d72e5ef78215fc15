/*
 * Moves a bill from one table to another with MoveBillToTable and checks the bill's new place, the
 * table states, kitchen tickets and locks. A move can be refused, which RefusalOf catches, or
 * declined by the operator, which returns false; either way the guests must stay where they were.
 * The last test sets a move against an opening on a second thread and connection, put in order by
 * a promise and by watching the server for a session that waits for a lock.
 */
#include "rules/table_service/table_change.h"

#include "core/clock.h"
#include "tests/rules/table_service/seated_test.h"
#include "tests/support/refusal.h"

#include <QDeadlineTimer>

#include <future>

namespace {

class TableChangeTest : public SeatedTest {
protected:
    QString Place(const QString &number)
    {
        // The last column, bkkd_htct, holds the table the bill came from.
        return Value("select concat_ws(' ', bkkd_ctbh, bkkd_zctmc, bkkd_ctqybh, bkkd_zctxlh, bkkd_htct) from c_bkkd "
                     "where bkkd_bh = $1",
                     number);
    }
    QString Occupied()
    {
        return Value(
            "select string_agg(ctxx_bh, ' ' order by ctxx_bh) from c_ctxx where ctxx_ctzt = 1 and ctxx_xtnz = 0");
    }
};

TEST_F(TableChangeTest, TheBillGoesWithItsGuestsAndTheKitchenHearsOfItWhenAsked)
{
    Add("双人套餐");
    Add("红烧肉");
    Save();
    dishReturn = DishReturn{.quantity = Quantity("1")};
    EXPECT_TRUE(commands.DeleteOrReturnItem(order.lines.back().position));
    Save();
    // Tickets from ordering and returning are cleared, so that the checks below are about the
    // move.
    dm.db.Execute("delete from c_xpdl");

    MoveBillToTable(dm, Table("A1", bill), Table("A2"), false);
    EXPECT_EQ(Value("select count(*) from c_xpdl"), "0");
    MoveBillToTable(dm, Table("A2", bill), Table("C1"), true);
    EXPECT_EQ(Place(bill), "C1 C1 004 0 A2");
    EXPECT_EQ(Occupied(), "C1");
    EXPECT_FALSE(LockTable("C1", LockMode::Test, false));

    const QString tickets = Value("select string_agg(xpdl_dynr, '') from c_xpdl where xpdl_xpbt = '转台'");
    for (const char *text : {"(原餐台)A2 (新餐台)C1", "宫保鸡丁", "米饭"}) EXPECT_TRUE(tickets.contains(text)) << text;
    // The set menu itself isn't printed, just its parts.
    EXPECT_FALSE(tickets.contains("双人套餐"));
    EXPECT_FALSE(tickets.contains("红烧肉")) << "it was returned";
}

TEST_F(TableChangeTest, AtASharedTableNoNumberComesTwice)
{
    Open("A9");
    const QString settled = Open("A9+1");
    Open("A9+2");
    dm.db.Execute("update c_bkkd set bkkd_sfzd = 0 where bkkd_bh = $1", settled);
    MoveBillToTable(dm, Table("A1", bill), Table("A9+3"), false);
    // The bill gets 3. With A9+1 settled, two bills are open there, and counting them would give
    // 2, which is already in the name A9+2.
    EXPECT_EQ(Place(bill), "A9 A9+3 002 3 A1");
    MoveBillToTable(dm, Table("A9+3", bill), Table("A9+4"), false);
    // Moving within A9 must not free it.
    EXPECT_EQ(Occupied(), "A9");
    MoveBillToTable(dm, Table("A9+4", bill), Table("A2"), false);
    EXPECT_EQ(Occupied(), "A2 A9"); // the other guests are still there
}

TEST_F(TableChangeTest, WhatIsRefusedMovesNothing)
{
    // The bill's own table counts as occupied too.
    EXPECT_EQ(RefusalOf([&] { MoveBillToTable(dm, Table("A1", bill), Table("A1"), false); }),
              "餐台[A1]已经被其他操作员开台占用！");
    OtherStation("A2", LockMode::Take);
    EXPECT_EQ(RefusalOf([&] { MoveBillToTable(dm, Table("A1", bill), Table("A2"), false); }), Held("A2"));
    EXPECT_EQ(RefusalOf([&] { MoveBillToTable(dm, Table("A1", bill), Table("Z9"), false); }), "餐台[Z9]已经不存在！");
    dm.db.Execute("update c_bkkd set bkkd_sfzd = 0");
    EXPECT_EQ(RefusalOf([&] { MoveBillToTable(dm, Table("A1", bill), Table("A3"), false); }),
              "该账单已经结账或取消，不能进行操作！");
    EXPECT_EQ(Occupied(), "A1");
    // The closed bill is the reason for the refusal, and A3 must not stay locked after it.
    EXPECT_FALSE(LockTable("A3", LockMode::Test, false));
}

TEST_F(TableChangeTest, WhoeverTakesABookedTableIsToldWhoIsExpectedThere)
{
    // Ten minutes ahead, cut to the minute. mid(11) below skips the date and its space and leaves
    // hh:mm.
    const QString arrival = Now().addSecs(600).toString("yyyy-MM-dd hh:mm");
    dm.db.Execute("insert into c_ydxx (ydxx_id, ydxx_ctbh, ydxx_khmc, ydxx_ydsj, ydxx_blsc) "
                  "values ('1', 'B5', '韩立新', $1, 60)",
                  arrival);
    TableChoice room = Table("B5");
    room.state = TableState::Reserved;
    const QString question = "餐台[B5]是客户[韩立新]预订的，预抵时间" + arrival.mid(11) +
                             "。<br>确定要调换到该餐台吗？";
    prompts.Expect(question, Answer::No);
    EXPECT_FALSE(MoveBillToTable(dm, Table("A1", bill), room, false));
    EXPECT_EQ(Occupied(), "A1");
    prompts.Expect(question);
    // Nothing has been ordered, so the whole minimum of 300.00 is still missing.
    prompts.Expect("换台后，餐台[B5]的[茶位]没有自动加入账单。<br>要收费的，请点菜添加！<br>"
                   "餐台[B5]最低消费300.00元，现在还差300.00元。");
    EXPECT_TRUE(MoveBillToTable(dm, Table("A1", bill), room, false));
    EXPECT_EQ(Occupied(), "B5");

    // It isn't held yet.
    dm.db.Execute("update c_ydxx set ydxx_ctbh = 'A2', ydxx_blsc = 5");
    // The choice passed for A2 doesn't say Reserved, yet the question comes, so it rests on the
    // booking in the database.
    prompts.Expect("餐台[A2]是客户[韩立新]预订的，预抵时间" + arrival.mid(11) + "。<br>确定要调换到该餐台吗？",
                   Answer::No);
    EXPECT_FALSE(MoveBillToTable(dm, Table("B5", bill), Table("A2"), false));
    EXPECT_EQ(Occupied(), "B5");
}

// A booked table is opened without its lock, so only the table's row stands between the two.
TEST_F(TableChangeTest, OfTwoStationsThatReachForOneTableOnlyOneGetsIt)
{
    std::promise<void> opened;
    // The login is copied, so the thread doesn't read dm while the main thread works with it.
    auto opening = std::async(std::launch::async, [&, login = dm.login] {
        // The connection in other is busy with its transaction, so a separate one does the
        // watching.
        const auto watch = database.Connect();
        Transaction change(*other);
        OpenBills(*other).Insert(change, {.table = "A2", .tableName = "A2"}, login);
        // A2 is now taken but not committed, which is the moment at which the move has to start.
        opened.set_value();
        // A move that never blocks would otherwise keep the loop below going for good.
        const QDeadlineTimer patience(std::chrono::seconds(30));
        const char
            *waiting = "select 1 from pg_stat_activity where datname = current_database() and wait_event_type = 'Lock'";
        while (watch->Query(waiting).empty() && !patience.hasExpired()) std::this_thread::yield();
        // Once the move waits for the lock, the commit lets it go on and find A2 occupied.
        change.Commit();
    });
    opened.get_future().wait();
    EXPECT_EQ(RefusalOf([&] { MoveBillToTable(dm, Table("A1", bill), Table("A2"), false); }),
              "餐台[A2]已经被其他操作员开台占用！");
    // Waits for the thread to end and throws here whatever went wrong in it.
    opening.get();
    EXPECT_EQ(Occupied(), "A1 A2");
}

} // namespace
