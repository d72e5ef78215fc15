#pragma once

#include "ui/lists/grid_column.h"

class QFont;

// What a column needs for its longest text and its caption; less, where that stands in two lines; and the least, where
// that one has two characters.
struct ColumnWidth {
    int natural = 0, less = 0, least = 0; // 0: it is hidden
    bool staysWhole = false;              // its text is a number
};
ColumnWidth NaturalWidth(const Column &column, const Rows &rows, const QString &footer, const QFont &font, int margins);

// Every text fits and the whole width is used. Where it isn't enough, first the captions give way, then the texts that
// are no names, and the names last. Numbers are never cut.
std::vector<int> FittedWidths(const std::vector<Column> &columns, const std::vector<ColumnWidth> &natural, int width);
