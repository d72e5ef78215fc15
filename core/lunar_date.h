#pragma once

#include <QDate>

// A day of the Chinese lunar calendar. A day of a leap month carries the number of the month before it.
struct LunarDate {
    int year = 0, month = 0, day = 0; // all 0 outside the years that the calendar knows

    bool operator==(const LunarDate &) const = default;
};

LunarDate GregorianToLunar(QDate date); // from 1901-01-01 to 2051-02-10

struct LunarMonthLength {
    int days = 0;
    int leapDays = 0; // of the leap month that follows it; 0 without one
};
int LunarLeapMonth(int year); // the month after which it comes; 0: none
LunarMonthLength LunarMonthDays(int year, int month);
int LunarYearDays(int year);

enum class CalendarStyle {
    LunarMonthAndDay = 1, // 03-25
    Dashes,               // 2024-05-3
    Slashes,              // 2024/05/3
    Words,                // 2024年05月3日
    Numerals,             // 二○二四年○五月三日
    BankersNumerals,      // 贰零贰肆年零伍月叁日
};
QString FormatCalendarDate(CalendarStyle style, QDate date);
