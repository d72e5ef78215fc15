#pragma once

#include "rules/reports/report_terms.h"

// Particular lines of the bills whose guests left in the span. Their quantity (sl) is positive for a return, too.
enum class MarkedLines { Returns, Gifts, SpecialPrices }; // the last: sold at one

// Summed by dish, under the name (place) of their operating point or department.
enum class MarkedBy { Point, Department };
Rows MarkedLinesSummary(Sql &sql, const TimeSpan &span, MarkedLines lines, MarkedBy by, const QString &search);

// One by one, the newest first, with their value at the undiscounted price (je).
enum class SearchIn { Dish, Point, Department, Settlement };
Rows MarkedLinesDetail(Sql &sql, const TimeSpan &span, MarkedLines lines, SearchIn in, const QString &search);
