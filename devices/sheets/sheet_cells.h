#pragma once

#include <QHash>
#include <QStringList>

// What the readers of both kinds of file find in a sheet.
class SheetCells {
public:
    // A date is a number of days that only the format of its cell marks.
    void AddFormat(int format, const QString &code) { formatCodes_[format] = code; }
    void AddStyle(int format) { styleFormats_ << format; } // in the order of their numbers
    void CountDaysFrom1904() { countsFrom1904_ = true; }

    void SetText(qint64 row, qint64 column, const QString &text);
    void SetNumber(qint64 row, qint64 column, double number, int style);

    int RowCount() const { return rowCount_; }
    QString Text(int row, int column) const { return texts_.value({row, column}); }

private:
    bool IsDate(int style) const;

    QHash<std::pair<int, int>, QString> texts_;
    int rowCount_ = 0;
    qint64 characters_ = 0;
    QHash<int, QString> formatCodes_;
    QList<int> styleFormats_;
    bool countsFrom1904_ = false;
};
