/*
 * Times the reports over a month and a year, most of them on a screen of their own and the
 * business totals as a bare rule. MeasureMonthAndYear picks the two ranges of days and hands each
 * to MeasureQuery, which times the query and fails when it finds nothing, since an empty report
 * would keep any limit. Reports marked as lists get wider limits than those that sum up.
 */
#include "tests/bench/reports.h"

#include "frontdesk/reports/marked_line_screens.h"
#include "frontdesk/reports/period_screens.h"
#include "frontdesk/reports/sales_screens.h"
#include "frontdesk/reports/staff_screens.h"
#include "frontdesk/reports/table_screens.h"
#include "frontdesk/reports/takings_screens.h"
#include "rules/reports/period_reports.h"
#include "tests/frontdesk/front_desk_test.h"

namespace {

// Five runs in place of the usual 20, for queries that may take up to two seconds each.
constexpr int fewRuns = 5;

// Both ends count: 30 gives today and the 29 days before it, 1 gives today alone.
DateRange LastDays(int count) { return {QDate::currentDate().addDays(1 - count), QDate::currentDate()}; }

void MeasureQuery(const QString &what, int limit, ReportScreen &screen, const DateRange &days)
{
    // Set off the clock, so that changing the days is not part of the time.
    screen.SetDays(days);
    Measure(what, limit, [&] { screen.Query(); }, {.times = fewRuns});
    EXPECT_FALSE(screen.GetGrid().GetRows().empty()) << qPrintable(what) << " shows nothing";
}

} // namespace

void MeasureMonthAndYear(const QString &what, ReportScreen &screen, int monthLimit, int yearLimit)
{
    MeasureQuery(what + " of a month", monthLimit, screen, LastDays(30));
    MeasureQuery(what + " of a year", yearLimit, screen, LastDays(365));
}

using Reports = FrontDeskTest;

TEST_F(Reports, MonthAndYear)
{
    struct Report {
        QString name;
        ReportScreen::Description description;
        bool isList = false;
        QString tab = {};
    };
    for (const Report &report : {
             Report{"month analysis", tfconsume_monthinfo(dm.db)},
             Report{"trend", tfconsume_directioninfo(dm.db)},
             Report{"table turnover", tfconsume_deskuserateinfo(dm.db)},
             Report{"consumption lines", tfconsume_detailinfo(dm.db), true},
             Report{"consumption by category", tfconsume_typeinfo(dm.db)},
             Report{"sales ranking", tfconsume_sellorderinfo(dm.db)},
             Report{"cost of sales", tfconsume_sellcostinfo(dm.db)},
             Report{"goods used", tfconsume_goodsinfo(dm.db)},
             Report{"returns", tfconsume_givebackinfo(dm.db)},
             Report{"gifts one by one", tfconsume_freefoodinfo(dm.db), false, "菜品赠送明细"},
             Report{"special prices", tfconsume_specpriceinfo(dm.db)},
             Report{"waiters", tfconsume_waiterinfo(dm.db)},
             Report{"commissions", tfconsume_commisioninfo(dm.db)},
             Report{"takings", tfconsume_receivemoneyinfo(dm)},
             Report{"shift handovers", tfconsume_changedutyinfo(dm)},
         }) {
        ReportScreen screen(report.description);
        screen.show();
        // The tab is chosen before the first query, so that both lines measure its list and not
        // the one the screen opens with.
        if (!report.tab.isEmpty()) Click(screen, report.tab);
        // Lists may take 400 ms for a month and 2,000 ms for a year, the others 200 and 500.
        if (report.isList) MeasureMonthAndYear(report.name, screen, Limit::MonthList, Limit::YearList);
        else MeasureMonthAndYear(report.name, screen);
    }

    for (const auto &[what, days, limit] : {std::tuple{"totals of a month (rule)", LastDays(30), Limit::MonthSummary},
                                            {"totals of a year (rule)", LastDays(365), Limit::YearSummary}})
        Measure(what, limit,
                [&, days = days] {
                    // Runs from the first minute of the first day to the last minute of the last,
                    // so both days count in full.
                    BusinessTotals(dm.db, {days.FirstMinute(), days.LastMinute()});
                },
                {.times = fewRuns});

    // It sums the year up to its day, whatever else it shows.
    const QDate lastOfYear(QDate::currentDate().year() - 1, 12, 31);
    ReportScreen day(tfconsume_dayinfo(dm.db));
    day.show();
    // 31 December plus 31 days is 31 January of this year, and one year less makes it that of last
    // year. Only 31 days are summed up to it, hence the limit of a month.
    MeasureQuery("day analysis of 31 January", Limit::MonthSummary, day,
                 {lastOfYear.addDays(31).addYears(-1), lastOfYear});
    // Here the sum covers the whole year, so the limit of a year applies.
    MeasureQuery("day analysis of 31 December", Limit::YearSummary, day, {lastOfYear, lastOfYear});
    // Stays chosen for the line below; the two above were measured in the way the screen opens
    // with.
    Type(day, "统计方式：", "按项目统计");
    MeasureQuery("the same by dish", Limit::YearSummary, day, {lastOfYear, lastOfYear});

    ReportScreen tables(tfconsume_deskinfo(dm.db));
    tables.show();
    MeasureQuery("tables in use", Limit::Screen, tables, LastDays(1));
}
