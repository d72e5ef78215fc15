#include "rules/bookings/booking_periods.h"

Rows BookingPeriods::List() const { return db_.Query("select * from c_jcsd order by id"); }

std::vector<MealPeriod> BookingPeriods::All() const
{
    std::vector<MealPeriod> periods;
    for (const Row &row : List()) periods.push_back(MealPeriod::From(row));
    return periods;
}
