#pragma once

#include "core/report_data.h"
#include "core/tdm.h"

// What every template of the front desk can say about the house. Its title is the company's name followed by
// `document`.
ReportData::Values CompanyValues(Database &db, const QString &titleName, const QString &document);
// The same for slips, with the three footers and the time of printing.
ReportData::Values SlipValues(tdm &dm, const QString &document);
