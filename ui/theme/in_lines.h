#pragma once

#include <QFontMetrics>
#include <QStringList>

// A text that is too long for one line goes on in the next ones, as far as there is room for them. What doesn't fit the
// last one ends in "…".
QStringList InLines(QString text, const QFontMetrics &metrics, int width, int mostLines);
