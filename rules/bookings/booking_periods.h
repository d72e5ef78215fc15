#pragma once

#include "core/database.h"
#include "rules/catalogue/meal_periods.h"

#include <QTime>

// The meal periods as the reservation desk keeps them: those of every module, in the order in which they were made.
class BookingPeriods {
public:
    explicit BookingPeriods(Database &db) : db_(db) {}

    Rows List() const;
    std::vector<MealPeriod> All() const;

private:
    Database &db_;
};

// Where a time of day belongs; null without periods.
const MealPeriod *PeriodAt(const std::vector<MealPeriod> &periods, const QTime &time);

// The meal of this moment. It may have begun yesterday; without periods it has no name and lasts no time.
struct RunningMeal {
    QString period;
    QDateTime begin, end;
};
RunningMeal MealAt(const std::vector<MealPeriod> &periods, const QDateTime &now);

inline QString PeriodCaption(const MealPeriod &period) { return period.name + ' ' + period.start; }
