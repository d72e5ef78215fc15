#pragma once

#include <QHeaderView>

// The captions of a list's columns. One that is wider than its column stands in two small lines, so that the texts
// below decide how much room a column takes. The header keeps its height.
class CaptionHeader : public QHeaderView {
public:
    CaptionHeader();

    static int LeastWidth(const QString &caption, QFont font); // in two lines

protected:
    // In small print, and in two lines where that isn't enough.
    void PaintSmall(QPainter &painter, const QRect &place, const QString &caption, int side) const;
    void paintSection(QPainter *painter, const QRect &place, int section) const override;
};
