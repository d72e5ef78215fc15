#pragma once

#include <QHash>
#include <QStringList>

#include <vector>

// A number keeps the decimals that its text shows, and may be a percentage, "12.50%". What is no number after all stays
// a text.
struct SheetCell {
    QString text;
    bool isNumber = false;
};

// A spreadsheet as an .xls file. Its columns are as wide as their texts. What doesn't fit on one page goes on on the
// next, under the same headers.
class SheetWriter {
public:
    void AddHeader(const QStringList &captions); // in bold
    void AddRow(const std::vector<SheetCell> &cells);
    // Throws an Error when there are too many columns or the file can't be written.
    void Save(const QString &path) const;

private:
    struct Page {
        int rows = 0;
        QByteArray cells; // as they will stand in the file
    };

    void WriteHeader(const QStringList &captions);
    void AddText(int column, int style, const QString &text);
    void MakeRoom(int column, const QString &text);
    QByteArray Records(const Page &page, bool isInFront) const;

    std::vector<Page> pages_{1};
    std::vector<QStringList> headers_;
    quint32 textCells_ = 0;
    QStringList texts_; // each once
    QHash<QString, quint32> textPlaces_;
    std::vector<int> widths_; // in digits
};
