#pragma once

#include "core/clock.h"

#include <QDate>

// The stretches of time that lists and reports offer with one click. The usual ones end today at the latest.
enum class Period {
    Today,
    Yesterday,
    DayBeforeYesterday,
    LastSevenDays,
    ThisWeek, // since Monday
    ThisMonth,
    SinceLastMonth, // since its first day
    LastMonth,
    ThisYear,
    AllTime,
    // For what is still to come:
    Tomorrow,
    WholeWeek,
    WholeMonth,
    WholeYear,
    PastAndFuture,
};

// Whole days, both ends included.
struct DateRange {
    QDate first, last;

    static DateRange Of(Period period, QDate today = Today());

    // As times are stored: "2024-05-01 00:00" and "2024-05-31 23:59".
    QString FirstMinute() const { return first.toString(Qt::ISODate) + " 00:00"; }
    QString LastMinute() const { return last.toString(Qt::ISODate) + " 23:59"; }

    bool operator==(const DateRange &) const = default;
};
