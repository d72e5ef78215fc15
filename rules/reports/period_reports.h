#pragma once

#include "rules/reports/report_terms.h"

#include <QDate>

// The business of a period in fifteen figures: xfzje consumed, sszje received in it for whatever bill, yhzje granted
// (zkyhhj discounts, mdhj waivers, mlhj round-offs), qkzje owed, xscb cost of sales, kfpje invoiced, ffdjqje vouchers
// handed out, hyczje top-ups, zdsl settlements, bkrs guests, ktzcs bills, xzhysl new members.
Row BusinessTotals(Sql &sql, const TimeSpan &span);

// One day's sales (jr) beside those of its month so far (yc), of the same day a month (sy) and a year ago (sn), of its
// year so far (bn) and of last year's month so far (sntq); ycbz, sybz and snbz are the day in percent of the first
// three. mc names the row.
enum class DayAnalysisBy { Category, Dish };
Rows DayAnalysis(Sql &sql, QDate day, DayAnalysisBy by, const QString &search);

// Sales day by day, the newest first: rq, yyehj all dishes, fwfje service fees, zdxfbcje make-ups to the minimum charge
// and dxcbz their share. Each of the given categories has the two columns that `CategoryColumns` names.
struct CategoryColumns {
    QString code, name;
    QByteArray Sales() const { return "yye" + code.toLower().toUtf8(); }
    QByteArray Share() const { return "bz" + code.toLower().toUtf8(); }
};
std::vector<CategoryColumns> CategoriesOfMonthAnalysis(Sql &sql);
Rows MonthAnalysis(Sql &sql, const TimeSpan &span, const std::vector<CategoryColumns> &categories);

// Settlements one by one, or summed by month (rq), the newest first: bkrs guests, xfje consumed, ysje receivable and
// ssje received (both with the deposits), yhje granted, qkje still owed. A settlement shows all that was paid on it, a
// month all that came in then.
Rows DailyTrend(Sql &sql, const TimeSpan &span);
Rows MonthlyTrend(Sql &sql, const TimeSpan &span);
