#pragma once

#include <QByteArray>

class QTextDocument;

// The text as RTF, with font, size, colour, bold, italic and underline.
QByteArray WriteRtf(const QTextDocument &document);
