#include "rules/bookings/booking_periods.h"

Rows BookingPeriods::List() const { return db_.Query("select * from c_jcsd order by id"); }

// One ends where the next begins; the last one reaches over midnight.
const MealPeriod *PeriodAt(const std::vector<MealPeriod> &periods, const QTime &time)
{
    const auto start = [](const MealPeriod &period) { return QTime::fromString(period.start.trimmed(), "H:mm"); };
    const MealPeriod *present = nullptr, *last = nullptr;
    for (const MealPeriod &period : periods) {
        if (!last || start(period) > start(*last)) last = &period;
        if (start(period) <= time && (!present || start(period) > start(*present))) present = &period;
    }
    return present ? present : last;
}

std::vector<MealPeriod> BookingPeriods::All() const
{
    std::vector<MealPeriod> periods;
    for (const Row &row : List()) periods.push_back(MealPeriod::From(row));
    return periods;
}
