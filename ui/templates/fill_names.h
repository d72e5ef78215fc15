#pragma once

#include "core/report_data.h"

class QTextDocument;

// Repeats the rows of the lines and puts each value, as plain text, in the place of its "[名称]". An unknown name stays
// as it stands. It is quick only while nothing has shown or measured the document.
void FillNames(QTextDocument &document, const ReportData &data);
