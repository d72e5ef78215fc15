#pragma once

#include "core/database.h"
#include "rules/catalogue/meal_periods.h"

// The meal periods as the reservation desk keeps them: those of every module, in the order in which they were made.
class BookingPeriods {
public:
    explicit BookingPeriods(Database &db) : db_(db) {}

    Rows List() const;
    std::vector<MealPeriod> All() const;

private:
    Database &db_;
};

inline QString PeriodCaption(const MealPeriod &period) { return period.name + ' ' + period.start; }
