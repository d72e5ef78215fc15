/*
 * Works out which meal period a moment belongs to and on which date the business day began, and
 * lets periods be edited without leaving bookings on the wrong meal. The order by start matters,
 * as a period's end is read from the one that follows. Saving locks the open bookings, writes the
 * period, then reassigns bookings in one statement, all in one transaction. Removing checks
 * discount plans, special prices and bookings before it commits. A refusal is thrown as an Error,
 * ahead of Commit.
 */
#include "rules/catalogue/meal_periods.h"

#include "core/moment_text.h"
#include "rules/setup_row.h"

namespace {

QTime StartOf(const MealPeriod &period)
{
    // Blanks around the stored time are tolerated; an empty or unreadable one makes the QTime
    // invalid and is refused by name.
    const QTime start = QTime::fromString(period.start.trimmed(), "H:mm");
    if (!start.isValid()) throw Error("就餐时段[" + period.name + "]的开始时间“" + period.start + "”不是有效的时间！");
    return start;
}

QString Moment(const QDate &day, const QTime &time) { return SecondText(QDateTime(day, time)); }

void RefuseUsed(Sql &sql, const QString &code)
{
    const auto uses = sql.Query(
        "select 1 from c_yhfa where yhfa_jcsdbh = $1 union all select 1 from c_tjcp where tjcp_sdbh = $1 limit 1",
        code);
    if (!uses.empty()) throw Error("该就餐时段已经在“优惠方案”或“特价菜品”设置中被引用，不允许删除！");
}

// Bookings hold the name of the period, not its code, so the name has to be known here.
void RefuseBooked(Sql &sql, const QString &name)
{
    if (sql.First("select 1 from c_ydxx where ydxx_zt = 0 and ydxx_ydsd = $1 limit 1", name))
        throw Error("该就餐时段还有未到店的预订，不允许删除！");
}

ColumnValues Values(const MealPeriod &period) { return {{"jcsd_mc", period.name}, {"jcsd_kssj", period.start}}; }

// Yesterday, because after midnight the business day that began yesterday may still run. The ISO
// form is a prefix of the stored moments, so each time on that date compares as later.
QString FirstOpenDay() { return Today().addDays(-1).toString(Qt::ISODate); }

// Whoever moves a booking locks it before its new meal, too.
void LockBookings(Transaction &change)
{
    // Locking in the order of id keeps two such changes from waiting for each other in a circle.
    change.Execute("select 1 from c_ydxx where ydxx_zt <> 3 and ydxx_ydsj >= $1 order by id for update",
                   FirstOpenDay());
}

// Bookings store the name of the meal at which the guests arrive. Those of days gone by, and of guests who are here,
// stay as they were. A party's deposit stands on each of its tables of one meal: where they part, the first one keeps
// it, and where they meet, they have both.
void MoveBookings(Transaction &change)
{
    // The start is padded so that 9:30 compares as 09:30. With periods at 10:00 and 17:00 the
    // first counts from 04:00: 09:00 goes to it, 18:00 to the second, and 02:00, before any start,
    // to the latest. If a party has 200 on both lunch tables and 100 on a dinner table, merging
    // the meals puts 300 on all three; parting the lunch tables leaves 200 and 0. PostgreSQL shows
    // the final select the bookings as they were before the update, so the other booking's new
    // meal comes from arriving. The update runs in full despite limit 1.
    const auto hidden = change.First(
        R"sql(
        with period as (select id, jcsd_mc as name, lpad(btrim(jcsd_kssj::text), 5, '0') as start from c_jcsd),
             meal as (select id, name, case when start = min(start) over () then least(start, '04:00') else start end
                        as start from period), -- the first one takes all who come since the day began
             arriving as (select id, coalesce(nullif(ydxx_zh, ''), ydxx_id) as party, BookedDay(ydxx_ydsj) as day,
                                 ydxx_zt = 2 as cancelled,
                                 case when ydxx_zt = 2 then ydxx_ydyj else max(ydxx_ydyj) over booking end as deposit,
                                 row_number() over (booking order by id) = 1 as leads,
                                 (select name from meal order by start <= substr(ydxx_ydsj::text, 12, 5) desc,
                                      start desc, meal.id limit 1) as meal
                            from c_ydxx where ydxx_zt <> 3 and ydxx_ydsj >= $1 and ydxx_ydsj ~ '^[-0-9]{10} [0-9]{2}:'
                          window booking as (partition by coalesce(nullif(ydxx_zh, ''), ydxx_id), ydxx_ydsd,
                                                          BookedDay(ydxx_ydsj), ydxx_zt = 2)),
             paid as (select id, meal, case when cancelled then deposit else coalesce(sum(deposit) filter (where leads)
                                       over (partition by party, day, meal, cancelled), 0) end as deposit
                        from arriving),
             moved as (update c_ydxx set ydxx_ydsd = meal, ydxx_ydyj = deposit from paid
                        where paid.id = c_ydxx.id and (ydxx_ydsd, ydxx_ydyj) <> (meal, deposit) returning c_ydxx.*)
        select ctxx_mc, BookedDay(moved.ydxx_ydsj) as day, moved.ydxx_ydsd as meal
          from moved join arriving on arriving.meal = moved.ydxx_ydsd and arriving.id <> moved.id
          join c_ydxx other on other.id = arriving.id and other.ydxx_ctbh = moved.ydxx_ctbh and other.ydxx_zt = 0
           and BookedDay(other.ydxx_ydsj) = BookedDay(moved.ydxx_ydsj)
          join c_ctxx on ctxx_bh = moved.ydxx_ctbh where moved.ydxx_zt = 0 order by moved.ydxx_ydsj limit 1)sql",
        FirstOpenDay());
    if (hidden)
        throw Error("餐台[" + hidden->Trimmed("ctxx_mc") + "]在" + hidden->Text("day") + "有两个预订，这样会同属[" +
                    hidden->Text("meal") + "]时段。请先修改其中一个预订！");
}

} // namespace

const QString MealPeriods::question = "select * from c_jcsd where jcsd_mkbh = 0 order by jcsd_kssj, id";

// Unlike StartOf, this skips an unreadable start instead of throwing. With periods at 02:00, 10:00
// and 17:00 the day turns at 10:00: 09:59 still gives yesterday's date, 10:00 gives today's.
QDate BusinessDay(Sql &sql, const QDateTime &now)
{
    const QTime earliest(4, 0);
    QTime end;
    for (const Row &period : sql.Query(MealPeriods::question)) {
        const QTime start = QTime::fromString(period.Trimmed("jcsd_kssj"), "H:mm");
        if (start.isValid() && start >= earliest && (!end.isValid() || start < end)) end = start;
    }
    return now.date().addDays(now.time() < (end.isValid() ? end : earliest) ? -1 : 0);
}

DiningSlot DiningSlotAt(const QDateTime &now, const std::vector<MealPeriod> &periods)
{
    const QDate today = now.date();
    // Milliseconds are dropped, so 16:00:00.500 compares as 16:00:00, in whole seconds like the
    // texts that are returned.
    const QTime time(now.time().hour(), now.time().minute(), now.time().second());
    for (size_t i = 0; i < periods.size(); ++i) {
        const bool isLast = i + 1 == periods.size(); // it takes whatever no other one does
        const QTime start = StartOf(periods[i]), end = StartOf(periods[isLast ? 0 : i + 1]);
        // Both ends count. Where one period ends at 16:00 and the next begins then, 16:00:00
        // belongs to the earlier one, which is met first.
        if (!isLast && (time < start || time > end)) continue;
        // A period without a code can't be referred to, so the default slot below is given
        // instead.
        if (periods[i].row.code.isEmpty()) break;
        // The last period ends on the next day, at the start of the first. A single period thus
        // runs from its start to the same time tomorrow.
        return {periods[i].row.code, periods[i].name, Moment(today, start), Moment(today.addDays(isLast ? 1 : 0), end)};
    }
    // Without periods the slot covers the whole calendar day and keeps the default code and name
    // of DiningSlot.
    return {.start = Moment(today, {0, 0}), .end = Moment(today, {23, 59, 59})};
}

// All four fields are replaced together, also by the default slot. MenuDishes chooses specials by
// the code and notices a new period by the start.
void GetDiningSlot(const Rows &rows, LoginState &login)
{
    std::vector<MealPeriod> periods;
    for (const Row &row : rows) periods.push_back(MealPeriod::From(row));
    const DiningSlot slot = DiningSlotAt(Now(), periods);
    login.DiningSlotCode = slot.code;
    login.DiningSlotName = slot.name;
    login.DiningSlotStart = slot.start;
    login.DiningSlotEnd = slot.end;
}

Rows MealPeriods::List() const { return db_.Query(question); }

Rows MealPeriods::ByCode(bool ofAllPrograms) const
{
    return db_.Query("select * from c_jcsd where jcsd_mkbh = 0 or $1 order by jcsd_bh", ofAllPrograms);
}

bool MealPeriods::IsNameTaken(const QString &name, const QString &exceptCode) const
{
    return IsSetupNameTaken(db_, "c_jcsd", name, exceptCode);
}

QString MealPeriods::Save(const MealPeriod &period, const MealPeriod &before, const QString &remarkEnd)
{
    Transaction change(db_);
    LockBookings(change);
    const QString code = SaveSetupRow(change, "c_jcsd", period.row, Values(period), Values(before));
    // The description is put together from the stored columns, so it has to follow the saving of
    // the row, which also gives the code of a new period.
    change.Execute(
        "update c_jcsd set jcsd_qc = '就餐时段：' || jcsd_mc || '，开始时间：' || jcsd_kssj || $2 where jcsd_bh = $1",
        code, remarkEnd);
    // Reads the periods as they are now within this transaction; before the row is saved it would
    // sort bookings by the old hours.
    MoveBookings(change);
    change.Commit();
    return code;
}

void MealPeriods::MustBeUnused(const QString &code) const
{
    RefuseUsed(db_, code);
    RefuseBooked(db_, db_.Value("select jcsd_mc from c_jcsd where jcsd_bh = $1", code));
}

void MealPeriods::Remove(const SeenRow &period)
{
    Transaction change(db_);
    // Read before the row is removed, as RefuseBooked needs the name afterwards.
    const QString name = change.Value("select jcsd_mc from c_jcsd where jcsd_bh = $1", period.code);
    RemoveSetupRow(change, "c_jcsd", period);
    // The checks look at the tables that refer to the period, so they work although its row is
    // already gone in this transaction.
    RefuseUsed(change, period.code);
    RefuseBooked(change, name);
    change.Commit();
}
