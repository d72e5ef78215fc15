/*
 * Checks which first and last minute a Period covers, counted from a given day, so the
 * expectations don't move with the clock. The day is included: seven days up to 3 January begin on
 * 28 December.
 */
#include "core/date_range.h"

#include <gtest/gtest.h>

TEST(DateRange, CrossesWeeksMonthsAndYears)
{
    struct Case {
        Period period;
        const char *today, *first, *last;
    };
    for (const Case &c : {
             // Two days back from 1 March 2024 skips 29 February, so the leap day has to be
             // counted.
             Case{Period::DayBeforeYesterday, "2024-03-01", "2024-02-28", "2024-02-28"},
             Case{Period::LastSevenDays, "2024-01-03", "2023-12-28", "2024-01-03"},
             Case{Period::ThisWeek, "2024-03-03", "2024-02-26", "2024-03-03"}, // a Sunday
             Case{Period::ThisWeek, "2024-03-04", "2024-03-04", "2024-03-04"},
             Case{Period::SinceLastMonth, "2024-01-31", "2023-12-01", "2024-01-31"},
             Case{Period::LastMonth, "2024-03-31", "2024-02-01", "2024-02-29"},
         }) {
        const DateRange range = DateRange::Of(c.period, QDate::fromString(c.today, Qt::ISODate));
        EXPECT_EQ(range.FirstMinute().toStdString(), std::string(c.first) + " 00:00") << c.today;
        EXPECT_EQ(range.LastMinute().toStdString(), std::string(c.last) + " 23:59") << c.today;
    }
}
