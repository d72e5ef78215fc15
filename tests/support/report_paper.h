#pragma once

#include "core/report_data.h"

// Puts the templates that are shipped into the program folder of this test.
void UseShippedTemplates();

// What a PDF file says: its lines with single blanks, and "\f" after each page.
QString TextOfPdf(const QString &path);
// What the report says on paper. It is kept as NAME.pdf when the environment variable PICTURES names a folder.
QString PrintedText(const ReportData &data, const QString &name = "report");
