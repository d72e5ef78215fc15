/*
 * Checks how meal periods divide the day and what happens to bookings when a period is renamed,
 * moved, added or removed. DiningSlotAt is tested on its own with given times, the rest against
 * the database. Bookings carry the name of their period, so MealPeriods has to rewrite them
 * whenever its changes affect bookings still to come, including the deposits of a party. Changes
 * that would put two bookings of a table into one meal are refused, as is removing a period that
 * is in use.
 */
#include "rules/catalogue/meal_periods.h"

#include "rules/bookings/bookings.h"
#include "tests/support/refusal.h"
#include "tests/support/seen.h"
#include "tests/support/test_database.h"

#include <future>

TEST(DiningSlot, FollowsTheClock)
{
    const MealPeriod breakfast{{"1"}, "早餐", "06:00"}, lunch{{"2"}, "午餐", "11:00"}, dinner{{"3"}, "晚餐", "17:00"},
        nameless{{}, "无编号", "00:00"};
    const std::vector<MealPeriod> day{breakfast, lunch, dinner};
    struct Case {
        const char *now;
        std::vector<MealPeriod> periods;
        const char *code, *start, *end;
    };
    // A new period begins one second after its start: 11:00:00.900 still counts as breakfast,
    // 11:00:01 as lunch. The last period ends where the first one begins on the next day, and a
    // single one lasts until its own start on the next day. Without periods, or if the only one
    // has no code, the slot is "-" and covers the whole day.
    for (const Case &c : {
             Case{"12:30:00", day, "2", "2025-03-14 11:00:00", "2025-03-14 17:00:00"},
             Case{"11:00:00.900", day, "1", "2025-03-14 06:00:00",
                  "2025-03-14 11:00:00"}, // a period's end still belongs to it
             Case{"11:00:01", day, "2", "2025-03-14 11:00:00", "2025-03-14 17:00:00"},
             Case{"20:00:00", day, "3", "2025-03-14 17:00:00", "2025-03-15 06:00:00"},
             Case{"03:00:00", day, "3", "2025-03-14 17:00:00", "2025-03-15 06:00:00"},
             Case{"03:00:00", {lunch}, "2", "2025-03-14 11:00:00", "2025-03-15 11:00:00"},
             Case{"12:30:00", {}, "-", "2025-03-14 00:00:00", "2025-03-14 23:59:59"},
             Case{"12:30:00", {nameless}, "-", "2025-03-14 00:00:00", "2025-03-14 23:59:59"},
         }) {
        const DiningSlot slot = DiningSlotAt(QDateTime::fromString(QString("2025-03-14T") + c.now, Qt::ISODateWithMs),
                                             c.periods);
        EXPECT_EQ(slot.code, c.code) << c.now;
        EXPECT_EQ(slot.start, c.start) << c.now;
        EXPECT_EQ(slot.end, c.end) << c.now;
    }
    EXPECT_THROW(DiningSlotAt(QDateTime::currentDateTime(), {{{"1"}, "早餐", "上午"}}), Error);
}

class MealPeriodsTest : public DataModuleTest {};

TEST_F(MealPeriodsTest, OnlyCateringPeriodsRuleTheFrontDesk)
{
    // With the others gone, the period saved next is the only one that may count, so the result
    // doesn't depend on the time of day when the test runs.
    dm.db.Execute("delete from c_jcsd");
    const QString code = MealPeriods(dm.db).Save({{}, "全天", "08:00"});
    dm.db.Execute("insert into c_jcsd (jcsd_bh, jcsd_mc, jcsd_kssj, jcsd_mkbh) values ('其它', '会议', '00:00', 1)");
    GetDiningSlot(dm.db.Query(MealPeriods::question), dm.login);
    EXPECT_EQ(dm.login.DiningSlotCode, code);
    EXPECT_EQ(dm.login.DiningSlotName, "全天");
    // Cuts off the ten characters of the date, which depends on the day of the run.
    EXPECT_EQ(dm.login.DiningSlotStart.mid(10), " 08:00:00");
}

// It came into use while the operator was asked whether to delete it.
TEST_F(MealPeriodsTest, AUsedPeriodStays)
{
    MealPeriods periods(dm.db);
    for (const char *use :
         {"insert into c_yhfa (yhfa_bh, yhfa_jcsdbh) values ('1', $1)", "insert into c_tjcp (tjcp_sdbh) values ($1)"}) {
        const QString code = periods.Save({{}, "夜宵", "22:00"});
        dm.db.Execute(use, code);
        EXPECT_THROW(periods.Remove({code}), Error);
        // The row is still there, with the description that Save composed from its name and start.
        EXPECT_EQ(Value("select jcsd_qc from c_jcsd where jcsd_bh = $1", code), "就餐时段：夜宵，开始时间：22:00。");
    }
}

TEST_F(MealPeriodsTest, BookingsToComeFollowTheirPeriod)
{
    MealPeriods periods(dm.db);
    const SeenRow late = Seen(dm.db, "c_jcsd", periods.Save({{}, "夜宵", "22:00"}));
    dm.db.Execute("insert into c_ydxx (ydxx_id, ydxx_ydsd, ydxx_ydsj, ydxx_zt) values "
                  "('1', '夜宵', '2999-01-01 22:30', 0), ('2', '夜宵', '2020-01-01 22:30', 1)");
    // The second argument is the period as it was before. The booking still to come takes the new
    // name; the one from 2020 with state 1 keeps the old one.
    periods.Save({late, "宵夜", "22:00"}, {late, "夜宵", "22:00"});
    EXPECT_EQ(Value("select string_agg(ydxx_ydsd, ' ' order by ydxx_id) from c_ydxx"), "宵夜 夜宵");
    EXPECT_EQ(RefusalOf([&] { periods.Remove(late); }), "该就餐时段还有未到店的预订，不允许删除！");
    dm.db.Execute("update c_ydxx set ydxx_zt = 2");
    periods.Remove(late);
}

TEST_F(MealPeriodsTest, BookingsBelongToTheMealOfTheirArrival)
{
    dm.db.Execute("insert into c_ydxx (ydxx_id, ydxx_ctbh, ydxx_ydsd, ydxx_ydsj) values "
                  "('1', 'A1', '晚餐', '2999-01-01 17:30'), ('2', 'A1', '午餐', '2999-01-01 12:00'), "
                  "('3', 'A2', '晚餐', '2999-01-01 22:30'), ('4', 'A3', '晚餐', '2999-01-02 00:30')");
    MealPeriods periods(dm.db);
    const auto meals = [this] { return Value("select string_agg(ydxx_ydsd, ' ' order by id) from c_ydxx"); };
    const MealPeriod dinner = MealPeriod::From(*dm.db.First("select * from c_jcsd where jcsd_mc = '晚餐'"));
    MealPeriod later = dinner;
    later.start = "18:00";
    // From 18:00 on, dinner would leave the arrival at 17:30 to lunch, where table A1 already has
    // a booking for 12:00 on that day. The refusal changes no booking.
    EXPECT_EQ(RefusalOf([&] { periods.Save(later, dinner); }),
              "餐台[A1]在2999-01-01有两个预订，这样会同属[午餐]时段。请先修改其中一个预订！");
    EXPECT_EQ(meals(), "晚餐 午餐 晚餐 晚餐");
    // A booking with state 2 no longer occupies its table, so the same move now succeeds.
    dm.db.Execute("update c_ydxx set ydxx_zt = 2 where ydxx_id = '2'");
    periods.Save(later, dinner);
    EXPECT_EQ(meals(), "午餐 午餐 晚餐 晚餐");
    // The new last period takes 22:30 and also 00:30, which belonged to dinner until now.
    periods.Save({{}, "夜宵", "22:00"});
    EXPECT_EQ(meals(), "午餐 午餐 夜宵 夜宵") << "the last meal reaches over midnight";
}

TEST_F(MealPeriodsTest, MeanwhileABookingIsMoved)
{
    dm.db.Execute("insert into c_ydxx (ydxx_id, ydxx_ctbh, ydxx_ydsd, ydxx_ydsj) values "
                  "('1', 'A1', '晚餐', '2999-01-01 18:30')");
    const auto station = database.Connect();
    std::promise<void> hasBooking;
    // The other station locks the booking first and the period second. Save must wait for the
    // booking without already holding the period's row; otherwise each would wait for the other
    // and the database would break off one of them.
    auto moved = std::async(std::launch::async, [&] {
        Transaction change(*station);
        Bookings(*station).Lock(change, "1");
        hasBooking.set_value();
        // Waits until Save is really stuck on a lock. Within a transaction the activity view keeps
        // its first snapshot, so without clearing it the count would stay at 0 forever.
        while (change.Value("select count(*) from pg_stat_activity where datname = current_database() "
                            "and wait_event_type = 'Lock' and pg_stat_clear_snapshot() is not null") == "0") {}
        change.Execute("select 1 from c_jcsd where jcsd_mc = '晚餐' for share");
        change.Commit();
    });
    // Save may start only when the booking is locked, or the two wouldn't meet.
    hasBooking.get_future().wait();
    const MealPeriod dinner = MealPeriod::From(*dm.db.First("select * from c_jcsd where jcsd_mc = '晚餐'"));
    MealPeriods(dm.db).Save({dinner.row, "晚市", "18:00"}, dinner);
    // Also rethrows what went wrong on the other thread, such as a deadlock.
    moved.get();
    EXPECT_EQ(Value("select ydxx_ydsd from c_ydxx"), "晚市");
}

// Some of them come at 17:30, the others at 18:30. What stands on each table of a meal was paid once.
TEST_F(MealPeriodsTest, APartysDepositStaysTheSameWhenTheMealsMove)
{
    dm.db.Execute("insert into c_ydxx (ydxx_id, ydxx_zh, ydxx_ctbh, ydxx_ydsd, ydxx_ydsj, ydxx_ydyj) values "
                  "('1', '1', 'A1', '晚餐', '2999-01-01 17:30', 1000), "
                  "('2', '1', 'A2', '晚餐', '2999-01-01 18:30', 1000), "
                  "('3', '', 'A3', '晚餐', '2999-01-01 17:30', 200)");
    MealPeriods periods(dm.db);
    const auto deposits = [this] {
        return Value("select string_agg(trim_scale(ydxx_ydyj)::text, ' ' order by id) from c_ydxx");
    };
    const MealPeriod dinner = MealPeriod::From(*dm.db.First("select * from c_jcsd where jcsd_mc = '晚餐'"));
    MealPeriod later = dinner;
    later.start = "18:00";
    periods.Save(later, dinner);
    // The two tables now belong to different meals. The 1000 stays with one and the other gets 0,
    // so the party's total is still 1000. The booking without a group keeps its own 200.
    EXPECT_EQ(deposits(), "1000 0 200");
    dm.db.Execute("update c_ydxx set ydxx_ydyj = 300 where ydxx_id = '2'");
    periods.Save(dinner, later);
    // Back in one meal, the separate amounts are added, 1000 + 300, and the sum stands on both
    // tables again.
    EXPECT_EQ(deposits(), "1300 1300 200");
}
