#pragma once

#include <QString>

// Settings files, printers and the remote link speak GBK; "?" takes the place of what it lacks.
QByteArray GbkBytes(const QString &text);
QString GbkText(const QByteArray &bytes);
bool IsGbk(const QString &text); // nothing would get lost

// Texts for columns whose width counts GBK bytes: a Chinese character takes two.
QString FitWidth(const QString &text, int width); // exactly as wide: filled with blanks, or cut without splitting a character
QString PadRight(const QString &text, int width); // these leave a text alone that is wider
QString PadLeft(const QString &text, int width);
QString PadCenter(const QString &text, int width); // the same blanks on both sides, so it may be one byte short
