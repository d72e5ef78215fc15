#pragma once

#include <QStringList>

#include <vector>

// Settings files, printers and the remote link speak GBK; "?" takes the place of what it lacks.
QByteArray GbkBytes(const QString &text);
QString GbkText(const QByteArray &bytes);
bool IsGbk(const QString &text); // nothing would get lost

// Texts for columns whose width counts GBK bytes: a Chinese character takes two.
// Exactly as wide: filled with blanks, or cut without splitting a character.
QString FitWidth(const QString &text, int width);
QString PadRight(const QString &text, int width); // these leave a text alone that is wider
QString PadLeft(const QString &text, int width);
QString PadCenter(const QString &text, int width); // the same blanks on both sides, so it may be one byte short

// For long texts: lines that are no wider, parted after a comma or a blank where there is one, else between two
// characters.
QStringList WrapWidth(const QString &text, int width);
QStringList FilledLines(const QString &text, int width); // one as it is while it fits; each is filled with blanks

// A row of a printed table, of which all can be read. A long name goes on below, and what is too wide for its column
// doesn't touch the next one. Where the columns have no room for that, the row takes more lines, up to `width` wide.
struct TextCell {
    QString text;
    int width = 0;
    bool isName = false;
};
QStringList TextRow(const std::vector<TextCell> &cells, int width);
