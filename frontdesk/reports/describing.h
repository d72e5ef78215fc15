#pragma once

#include "rules/reports/report_choices.h"
#include "rules/reports/report_terms.h"
#include "ui/lists/report_screen.h"

// What the descriptions of the reports are put together from.

inline TimeSpan SpanOf(const Asked &asked) { return {asked.from, asked.to}; }

inline const Decimals quantity{2};
inline const ReportFilters::Range openingTime{"开台时间："}, settlingTime{"结账时间："};

Column Summed(const QString &caption, const QByteArray &field, Format format = Amount{});
// Gives these columns a heading, and adds them to the others.
void AddBand(std::vector<Column> &columns, const QString &heading, std::vector<Column> band);

// A filter list of names, "all" first.
ReportFilters::List NameList(Sql &sql, ReportChoice choice, const QString &caption, const QString &all);
// A filter list with an entry for each value of an enumeration, in its order; and the value that was chosen from it.
ReportFilters::List WayList(const QString &caption, const QStringList &ways, const QStringList &searchCaptions = {});
template <class Way> Way WayOf(const Asked &asked, int list = 0) { return Way(asked.chosen[list].toInt()); }

// The usual report: one page with one list.
ReportScreen::Description OneList(const QString &title, ReportFilters::Description filters, ReportPage::List list);
