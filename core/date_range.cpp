#include "core/date_range.h"

DateRange DateRange::Of(Period period, QDate today)
{
    const QDate firstOfMonth(today.year(), today.month(), 1);
    switch (period) {
    case Period::Today: break;
    case Period::Yesterday: return {today.addDays(-1), today.addDays(-1)};
    case Period::DayBeforeYesterday: return {today.addDays(-2), today.addDays(-2)};
    case Period::LastSevenDays: return {today.addDays(-6), today};
    case Period::ThisWeek: return {today.addDays(Qt::Monday - today.dayOfWeek()), today};
    case Period::ThisMonth: return {firstOfMonth, today};
    case Period::SinceLastMonth: return {firstOfMonth.addMonths(-1), today};
    case Period::LastMonth: return {firstOfMonth.addMonths(-1), firstOfMonth.addDays(-1)};
    case Period::ThisYear: return {QDate(today.year(), 1, 1), today};
    case Period::AllTime: return {QDate(2000, 1, 1), today};
    case Period::Tomorrow: return {today.addDays(1), today.addDays(1)};
    case Period::WholeWeek: return {Of(Period::ThisWeek, today).first, today.addDays(Qt::Sunday - today.dayOfWeek())};
    case Period::WholeMonth: return {firstOfMonth, firstOfMonth.addMonths(1).addDays(-1)};
    case Period::WholeYear: return {QDate(today.year(), 1, 1), QDate(today.year(), 12, 31)};
    case Period::PastAndFuture: return {QDate(2000, 1, 1), QDate(2099, 12, 31)};
    }
    return {today, today};
}
