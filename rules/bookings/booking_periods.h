#pragma once

#include "core/database.h"
#include "core/date_range.h"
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

// Half past midnight is tonight: who arrives before 4:00 is booked for the evening before. SQL has BookedDay(), too.
QDate BookedDay(const QDateTime &arrival);
QDate BookedDay(const QString &arrival); // as it is stored
// The date on which guests who are booked for that day come: the next one for half past midnight.
QDate ArrivalDate(QDate bookedDay, const QTime &time);

// Everybody who is booked for these days, as arrivals are stored; both ends included.
struct ArrivalsOf {
    explicit ArrivalsOf(const DateRange &bookedDays);
    QString first, last;
};

// Where a time of day belongs; null without periods. The first meal of the day also takes those who come before it.
const MealPeriod *PeriodAt(const std::vector<MealPeriod> &periods, const QTime &time);

// The meal of this moment. It may have begun yesterday; without periods it has no name and lasts no time.
struct RunningMeal {
    QString period;
    QDateTime begin, end;
    QDate day = {}; // for which its guests were booked
};
RunningMeal MealAt(const std::vector<MealPeriod> &periods, const QDateTime &now);

inline QString PeriodCaption(const MealPeriod &period) { return period.name + ' ' + period.start; }
