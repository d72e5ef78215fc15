#include "rules/bookings/booking_periods.h"

Rows BookingPeriods::List() const { return db_.Query("select * from c_jcsd order by id"); }

namespace {
QTime StartOf(const MealPeriod &period) { return QTime::fromString(period.start.trimmed(), "H:mm"); }
} // namespace

// One ends where the next begins; the last one reaches over midnight.
const MealPeriod *PeriodAt(const std::vector<MealPeriod> &periods, const QTime &time)
{
    const MealPeriod *present = nullptr, *last = nullptr;
    for (const MealPeriod &period : periods) {
        if (!last || StartOf(period) > StartOf(*last)) last = &period;
        if (StartOf(period) <= time && (!present || StartOf(period) > StartOf(*present))) present = &period;
    }
    return present ? present : last;
}

RunningMeal MealAt(const std::vector<MealPeriod> &periods, const QDateTime &now)
{
    const MealPeriod *present = PeriodAt(periods, now.time());
    if (!present) return {{}, now, now};
    RunningMeal meal{present->name, now.addDays(-1), now.addDays(1)};
    for (const MealPeriod &period : periods) {
        QDateTime begin = now;
        begin.setTime(StartOf(period));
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
