#pragma once

#include "devices/sheets/sheet_cells.h"

// The first sheet of an .xls file (BIFF8).
SheetCells ReadXlsSheet(const QByteArray &file);
