#pragma once

#include "core/date_range.h"

#include <vector>

QDate FirstDayOfMonth(QDate day);
QString WeekdayName(QDate day); // "周一" … "周日"

// The stretches of days ahead that the booking board offers with one click.
struct ComingDays {
    QString caption;
    DateRange days;

    static std::vector<ComingDays> From(QDate today);
};
