#pragma once

#include "devices/sheets/sheet_cells.h"

// The first sheet of an .xls or .xlsx file as texts. Numbers come without needless zeros, dates as "yyyy-mm-dd".
class SheetReader {
public:
    explicit SheetReader(const QString &path); // throws an Error that says why the file can't be read

    static SheetReader Aside(const QString &path); // in another thread, under the hourglass: a large one takes a while

    int RowCount() const { return rowCount_; } // up to the last one that holds something, without the sums of a list
    // Both from 0. Trimmed, and empty outside the sheet.
    QString Text(int row, int column) const { return cells_.Text(row + bands_, column); }
    QStringList Captions(int most = 30) const; // the first row, up to its first empty cell

private:
    bool EndsWithSums() const;

    SheetCells cells_;
    int bands_ = 0; // rows above the captions
    int rowCount_;
};
