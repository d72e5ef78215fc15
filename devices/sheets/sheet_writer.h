#pragma once

#include <QHash>
#include <QStringList>

#include <vector>

// A number keeps the decimals that its text shows. What is no number after all stays a text.
struct SheetCell {
    QString text;
    bool isNumber = false;
};

// A spreadsheet of one page as an .xls file. Its columns are as wide as their texts.
class SheetWriter {
public:
    void AddHeader(const QStringList &captions); // in bold
    void AddRow(const std::vector<SheetCell> &cells);
    void Save(const QString &path) const; // throws an Error when there are too many rows or the file can't be written

private:
    void AddText(int column, int style, const QString &text);
    void MakeRoom(int column, const QString &text);

    int rows_ = 0;
    QByteArray cells_; // as they will stand in the file
    quint32 textCells_ = 0;
    QStringList texts_; // each once
    QHash<QString, quint32> textPlaces_;
    std::vector<int> widths_; // in digits
};
