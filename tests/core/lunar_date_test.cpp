/*
 * Checks the conversion of Gregorian days to lunar dates and the written forms of a date. The
 * supported days run from 1901-01-01 to 2051-02-10; a day outside gives an empty LunarDate.
 */
#include "core/lunar_date.h"

#include <gtest/gtest.h>

TEST(LunarDate, KnowsNewYearsLeapMonthsAndItsOwnEnds)
{
    struct Case {
        const char *day;
        LunarDate lunar;
    };
    // A leap month carries the number of the month it repeats, so the second month of 2023 begins
    // again on 2023-03-22 and the third follows on 2023-04-20.
    for (const Case &c : {
             Case{"1900-12-31", {}},
             Case{"1901-01-01", {1900, 11, 11}},
             Case{"1901-01-20", {1900, 12, 1}},
             Case{"1901-02-19", {1901, 1, 1}},
             Case{"2000-02-05", {2000, 1, 1}},
             Case{"2023-03-22", {2023, 2, 1}}, // the leap month
             Case{"2023-04-20", {2023, 3, 1}},
             Case{"2025-07-25", {2025, 6, 1}},
             Case{"2026-02-16", {2025, 12, 29}},
             Case{"2026-02-17", {2026, 1, 1}},
             Case{"2033-12-22", {2033, 11, 1}},
             Case{"2034-01-20", {2033, 12, 1}},
             Case{"2051-02-10", {2050, 12, 29}},
             Case{"2051-02-11", {}},
         })
        EXPECT_EQ(GregorianToLunar(QDate::fromString(c.day, Qt::ISODate)), c.lunar) << c.day;
}

TEST(LunarDate, IsWrittenInSixStyles)
{
    QStringList texts;
    // A day of one digit shows which styles pad it.
    for (int style = 1; style <= 6; ++style) texts << FormatCalendarDate(CalendarStyle(style), {2024, 5, 3});
    EXPECT_EQ(texts.join(' '), "03-25 2024-05-3 2024/05/3 2024年05月3日 二○二四年○五月三日 贰零贰肆年零伍月叁日");
}
