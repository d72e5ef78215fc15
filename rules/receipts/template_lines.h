#pragma once

#include "core/report_data.h"
#include "rules/receipts/bill_receipt.h"
#include "rules/receipts/detail_lines.h"

// The rows of a bill that is printed by its template. With `marks`, returns and gifts are marked and stand apart.
std::vector<ReportData::Values> TemplateLines(Database &db, const QString &settlement, bool marks, bool inOrderOfTime);
std::vector<ReportData::Values> TemplateLines(Database &db, const Settlement &settlement, bool marks);

// c_xpsj: the made-up bill that designers and previews show.
std::vector<ReceiptLine> SampleReceiptLines(Database &db);
std::vector<ReportData::Values> SampleTemplateLines(Database &db);
