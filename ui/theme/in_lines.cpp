/*
 * Cuts a text wherever the measured width ends, even inside a word.
 */
#include "ui/theme/in_lines.h"

QStringList InLines(QString text, const QFontMetrics &metrics, int width, int mostLines)
{
    QStringList lines;
    while (lines.size() + 1 < mostLines && metrics.horizontalAdvance(text) > width) {
        // At least one character goes, however narrow the width, so the loop ends.
        qsizetype fitting = 1;
        while (metrics.horizontalAdvance(text, int(fitting) + 1) <= width) ++fitting;
        lines << text.first(fitting);
        text.remove(0, fitting);
    }
    return lines << metrics.elidedText(text, Qt::ElideRight, width);
}
