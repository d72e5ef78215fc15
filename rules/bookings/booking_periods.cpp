/*
 * Converts between arrival times, booked days and meal periods. All of it rests on one start of
 * the day: BookedDay, ArrivalDate and ArrivalsOf shift by it, and the earliest period is stretched
 * back to it. A period is known by its start alone, so PeriodAt and MealAt find its end from the
 * starts of the others.
 */
#include "rules/bookings/booking_periods.h"

#include "core/moment_text.h"

namespace {

// The BookedDay() in SQL has to use the same hour, as queries mix its results with bounds from
// here.
const QTime dayBegins(4, 0);

// The first one takes all who come since the day began.
std::vector<QTime> StartsOf(const std::vector<MealPeriod> &periods)
{
    std::vector<QTime> starts;
    for (const MealPeriod &period : periods) starts.push_back(QTime::fromString(period.start.trimmed(), "H:mm"));
    const auto first = std::ranges::min_element(starts);
    // The value is copied first, because replace would otherwise compare with the very element it
    // overwrites. Starts of 10:30 and 17:00 become 4:00 and 17:00.
    if (first != starts.end() && *first > dayBegins) std::ranges::replace(starts, QTime(*first), dayBegins);
    return starts;
}

} // namespace

Rows BookingPeriods::List() const { return db_.Query("select * from c_jcsd order by id"); }

QDate BookedDay(const QDateTime &arrival) { return arrival.date().addDays(arrival.time() < dayBegins ? -1 : 0); }

// Boards ask this of thousands: to read them by a format would take longer than all the rest.
QDate BookedDay(const QString &arrival)
{
    const QTime time = QTime::fromString(arrival.mid(11), Qt::ISODate);
    return QDate::fromString(arrival.left(10), Qt::ISODate).addDays(time.isValid() && time < dayBegins ? -1 : 0);
}

QDate ArrivalDate(QDate bookedDay, const QTime &time) { return bookedDay.addDays(time < dayBegins ? 1 : 0); }

// For the 5th alone this gives 04:00 on the 5th to 03:59 on the 6th.
ArrivalsOf::ArrivalsOf(const DateRange &bookedDays)
    : first(MinuteText({bookedDays.first, dayBegins})),
      last(MinuteText(QDateTime(bookedDays.last.addDays(1), dayBegins).addSecs(-60)))
{
}

// One ends where the next begins; the last one reaches over midnight.
const MealPeriod *PeriodAt(const std::vector<MealPeriod> &periods, const QTime &time)
{
    const std::vector<QTime> starts = StartsOf(periods);
    int present = -1, last = -1;
    for (int i = 0; i < std::ssize(starts); ++i) {
        if (last < 0 || starts[i] > starts[last]) last = i;
        if (starts[i] <= time && (present < 0 || starts[i] > starts[present])) present = i;
    }
    // At 1:00 no period has begun yet, so yesterday's last one still runs.
    const int found = present < 0 ? last : present;
    return found < 0 ? nullptr : &periods[found];
}

RunningMeal MealAt(const std::vector<MealPeriod> &periods, const QDateTime &now)
{
    const MealPeriod *present = PeriodAt(periods, now.time());
    if (!present) return {{}, now, now};
    // Starts a day wide and is narrowed by each start: with 4:00 and 17:00, at 18:00 it runs from
    // 17:00 to 4:00 tomorrow.
    RunningMeal meal{present->name, now.addDays(-1), now.addDays(1), BookedDay(now)};
    for (const QTime &start : StartsOf(periods)) {
        QDateTime begin = now;
        begin.setTime(start);
        if (begin > now) begin = begin.addDays(-1);
        meal.begin = std::max(meal.begin, begin);
        meal.end = std::min(meal.end, begin.addDays(1));
    }
    return meal;
}

std::vector<MealPeriod> BookingPeriods::All() const
{
    std::vector<MealPeriod> periods;
    for (const Row &row : List()) periods.push_back(MealPeriod::From(row));
    return periods;
}
