#pragma once

#include <QColor>
#include <QString>

#include <vector>

class QFont;
class QPainter;

// The marked-up texts of message boxes: <B> <I> <U> … </F>, <RED> and other colours … </C>, <BR>.
// Names typed by operators stand in them, so everything else is drawn as it is; an unknown tag is dropped.
struct TextRun {
    enum Style { Plain, Bold, Italic, Underlined };

    QString text; // "\n" starts a new line
    Style style = Plain;
    QColor colour;

    bool operator==(const TextRun &) const = default;
};

std::vector<TextRun> RunsOf(const QString &taggedText);

// "[大厅1号]": what stands in square brackets turns red.
QString MarkNames(const QString &text);

// Draws the text from (0, 0) on, wrapped at the width. Gives the number of lines.
int DrawTaggedText(QPainter &painter, const QString &text, int width);
int TaggedTextHeight(const QString &text, const QFont &font, int width);
