#pragma once

#include "rules/reports/report_terms.h"

// These reports take the bills that were settled in the span. A line's output department is the one that the output
// plan of its operating point names for its category today.

// The dishes by what they brought in, one row for each price: autoid rank, xmmc name, dj price, xmfl category,
// xssl quantity, xsje amount, yhje discount, hhje amount after it.
Rows SalesRanking(Sql &sql, const TimeSpan &span, const QString &category, const QString &search);

// By dish: pjcb mean cost price, xssl quantity, xsje amount, xscb cost, xslr profit, lrl margin in percent.
Rows CostOfSales(Sql &sql, const TimeSpan &span, const QString &department, const QString &category,
                 const QString &search);

// The goods that left the stock for these bills: wlbh goods, llsl issued, tlsl given back with returned dishes, xhsl
// used.
Rows GoodsUsed(Sql &sql, const TimeSpan &span, const QString &department, const QString &goodsType,
               const QString &search);
