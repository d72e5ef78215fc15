#pragma once

#include "devices/sheets/sheet_writer.h"

#include <functional>

class Grid;

SheetWriter SheetOf(const Grid &grid);

// Asks for a file, to which it proposes this title, writes the sheet into it and says that it is done.
void ExportSheet(const std::function<SheetWriter()> &makeSheet, const QString &title, const QString &done);
