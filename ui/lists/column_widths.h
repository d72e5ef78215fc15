#pragma once

#include "ui/lists/grid_column.h"

class QFont;

// What a column needs for its longest text and its caption; the least, where that stands in two lines.
struct ColumnWidth {
    int natural = 0, least = 0; // 0: it is hidden
};
ColumnWidth NaturalWidth(const Column &column, const Rows &rows, const QFont &font, int margins);

// Every text fits and the whole width is used. Where it isn't enough, first the captions give way, then the texts that
// are no names, and the names last.
std::vector<int> FittedWidths(const std::vector<Column> &columns, const std::vector<ColumnWidth> &natural, int width);
