#pragma once

#include "devices/sheets/sheet_reader.h"
#include "rules/stock/document_line.h"
#include "rules/stock/partners.h"

// Imports from a worksheet whose first row has the headings. They end at the first row without a code or name.
// Columns count from 0. Each row succeeds or fails alone, and the report says which.
constexpr int noColumn = -1;

struct LineSheetColumns {
    int code = noColumn, price = noColumn, quantity = noColumn; // the code may be a barcode
};
struct ImportedLines {
    DocumentLines lines;
    QStringList report;
};
ImportedLines ImportLines(Sql &sql, const SheetReader &sheet, const LineSheetColumns &columns);

struct PartnerSheetColumns {
    int name = noColumn, person = noColumn, phone = noColumn, address = noColumn, remark = noColumn, debt = noColumn;
};
QStringList ImportPartners(Partners &partners, const SheetReader &sheet, const PartnerSheetColumns &columns,
                           Partner::Kind kind);
