/*
 * Draws a header of two storeys: column captions in the lower half, bands in the upper. The base
 * class paints the captions through paintSection, then paintEvent lays one band over each run of
 * neighbouring columns with the same band text.
 */
#include "ui/lists/band_header.h"

#include "ui/lists/grid_model.h"
#include "ui/theme/palette.h"

#include <QPainter>

BandHeader::BandHeader(const GridModel &model) : model_(model) {}

QSize BandHeader::sizeHint() const
{
    const QSize one = QHeaderView::sizeHint();
    return {one.width(), one.height() * 2};
}

void BandHeader::paintSection(QPainter *painter, const QRect &place, int section) const
{
    // Of a header 48 high, the caption gets the lower 24.
    CaptionHeader::paintSection(painter, place.adjusted(0, place.height() / 2, 0, 0), section);
}

void BandHeader::paintEvent(QPaintEvent *event)
{
    // This must be finished before the painter below opens on the same viewport.
    QHeaderView::paintEvent(event);
    QPainter painter(viewport());
    QFont bold = font();
    bold.setBold(true);
    const auto bandOf = [this](int section) { return model_.Columns()[section].band; };
    for (int first = 0, end; first < count(); first = end) {
        // Bands A, A, B give the runs 0 to 1 and 2 to 2. The end is always past the start, so the
        // loop moves on.
        for (end = first + 1; end < count() && bandOf(end) == bandOf(first);) ++end;
        // The last pixel of the run: a section at 100, 50 wide, ends at 149.
        const int left = sectionViewportPosition(first),
                  right = sectionViewportPosition(end - 1) + sectionSize(end - 1) - 1;
        const QRect place(left, 0, right - left, height() / 2);
        painter.setPen(Colour::Edge);
        painter.drawLine(place.bottomLeft(), place.bottomRight());
        painter.drawLine(right, 0, right, place.bottom());
        painter.setPen(Colour::Title);
        painter.setFont(bold);
        if (painter.fontMetrics().horizontalAdvance(bandOf(first)) <= place.width())
            painter.drawText(place, Qt::AlignCenter, bandOf(first));
        else PaintSmall(painter, place, bandOf(first), Qt::AlignHCenter);
    }
}
