#pragma once

#include <QByteArray>

class QTextDocument;

// Fills an empty document with the text of an RTF file: font, size, colour, bold, italic and underline. All else is
// left out. False when it is no RTF, or cut off.
bool ReadRtf(const QByteArray &rtf, QTextDocument &document);
