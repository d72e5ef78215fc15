#include "rules/bookings/coming_days.h"

QDate FirstDayOfMonth(QDate day) { return {day.year(), day.month(), 1}; }

QString WeekdayName(QDate day)
{
    static const QStringList names = {"周一", "周二", "周三", "周四", "周五", "周六", "周日"};
    return names.value(day.dayOfWeek() - Qt::Monday);
}

std::vector<ComingDays> ComingDays::From(QDate today)
{
    const QDate sunday = today.addDays(Qt::Sunday - today.dayOfWeek());
    const QDate nextMonth = FirstDayOfMonth(today).addMonths(1);
    return {
        {"今天", {today, today}},
        {"今天至明天", {today, today.addDays(1)}},
        {"今天至后天", {today, today.addDays(2)}},
        {"今天至周末", {today, sunday}},
        {"今天至月底", {today, nextMonth.addDays(-1)}},
        {"下周", {sunday.addDays(1), sunday.addDays(7)}},
        {"下月", {nextMonth, nextMonth.addMonths(1).addDays(-1)}},
    };
}
