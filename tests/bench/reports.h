/*
 * Shares the timing of a report over two periods and the search for the page a window shows.
 */
#pragma once

#include "tests/bench/bench.h"
#include "ui/lists/report_screen.h"

// Two lines: the last 30 days and the last 365.
void MeasureMonthAndYear(const QString &what, ReportScreen &screen, int monthLimit = Limit::MonthSummary,
                         int yearLimit = Limit::YearSummary);

// Hidden pages are passed over, as they may still be children of the window. Throws when none of
// this class is visible.
template <class Report> Report &ShownIn(QWidget &window)
{
    for (QWidget *widget : window.findChildren<QWidget *>())
        if (auto *report = dynamic_cast<Report *>(widget); report && report->isVisible()) return *report;
    throw std::logic_error("no such report is shown");
}
