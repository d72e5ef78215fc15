#pragma once

#include "rules/reports/report_terms.h"

// By waiter: at how many settlements of the span he served (cs), and what was receivable there (je).
// Those who are no employees any more share one row without number and name.
Rows WaiterPerformance(Sql &sql, const TimeSpan &span, const QString &employeeName);
Rows SettlementsOfWaiter(Sql &sql, const TimeSpan &span, const QString &employeeNumber);

// What a plan pays each employee for the bills settled in the span. By amount, by count and both:
// ajetc, acstc, tczje in all; zdje, zdcs, zdxj for whole bills; cpje, cpcs, cpxj for dishes.
Rows Commissions(Sql &sql, const TimeSpan &span, const QString &plan, const QString &employeeName);
// What those sums are made of: xfje consumed, ygtc_tcfs and ygtc_tcjebl of the rule, tcje its commission.
Rows BillCommissions(Sql &sql, const TimeSpan &span, const QString &plan, const QString &employeeNumber);
Rows DishCommissions(Sql &sql, const TimeSpan &span, const QString &plan, const QString &employeeNumber);
