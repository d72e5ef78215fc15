#pragma once

#include "devices/sheets/sheet_writer.h"

#include <functional>

class Grid;

SheetWriter SheetOf(const Grid &grid);

// Asks for a file, writes the sheet into it and says these words.
void ExportSheet(const std::function<SheetWriter()> &makeSheet, const QString &done);
