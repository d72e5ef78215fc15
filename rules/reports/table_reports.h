#pragma once

#include "rules/reports/report_terms.h"

// These reports take the bills that were opened in the span.

// Bills not yet settled, with what they have consumed (xfje; null without a line) and the server's time (now).
Rows TablesInUse(Sql &sql, const TimeSpan &span, const QString &tableType, const QString &search);
// How long the guests of such a row have been here: "2小时5分", "3小时".
QString StayOf(const Row &table);

// Settled bills by table: ktzcs bills, bkzs guests, xfze consumed, rjxf by each guest, tjxf on each bill.
Rows TableTurnover(Sql &sql, const TimeSpan &span, const QString &tableType, const QString &search);

enum class Guests { All, Present, Gone };
// Every line, with its amount (je).
Rows ConsumptionLines(Sql &sql, const TimeSpan &span, Guests guests, const QString &search);
// The lines summed by dish under their categories: pjdj mean price, xfsl quantity, xfje amount.
Rows ConsumptionByCategory(Sql &sql, const TimeSpan &span, Guests guests, const QString &category,
                           const QString &search);
