#pragma once

#include "devices/sheets/sheet_cells.h"

// The first sheet of an .xlsx file.
SheetCells ReadXlsxSheet(const QByteArray &file);
