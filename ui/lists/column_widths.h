#pragma once

#include "ui/lists/grid_column.h"

class QFont;

// What a column needs for its caption and its longest text.
int NaturalWidth(const Column &column, const Rows &rows, const QFont &font);

// Every text fits and the whole width is used; where it isn't enough, the long texts give way together.
std::vector<int> FittedWidths(const std::vector<Column> &columns, std::vector<int> naturalWidths, int width);
