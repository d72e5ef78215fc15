/*
 * Paints a table header of two rows: the columns' own captions in the lower half and band
 * headings, each spanning a range of columns, in the upper half. sizeHint doubles the usual height
 * to make room for both.
 */
#include "frontdesk/ordering/banded_header.h"

#include <QPainter>
#include <QStyleOptionHeader>

BandedHeader::BandedHeader(std::vector<Band> bands, QWidget *parent) : QHeaderView(Qt::Horizontal, parent), bands_(std::move(bands))
{
    setHighlightSections(false);
    setSectionsClickable(false);
}

QSize BandedHeader::sizeHint() const
{
    const QSize one = QHeaderView::sizeHint();
    return {one.width(), 2 * one.height()};
}

// Each column paints its part of the heading above it.
void BandedHeader::paintSection(QPainter *painter, const QRect &place, int column) const
{
    const int half = place.height() / 2;
    QHeaderView::paintSection(painter, place.adjusted(0, half, 0, 0), column);
    for (const Band &band : bands_) {
        if (column < band.firstColumn || column > band.lastColumn) continue;
        // The heading is laid out over the whole band, then clipped to this section. With three
        // columns of 100 pixels, the caption is centred over 300 and each section paints its own
        // third.
        const int left = sectionViewportPosition(band.firstColumn);
        const int right = sectionViewportPosition(band.lastColumn) + sectionSize(band.lastColumn);
        QStyleOptionHeader heading;
        initStyleOption(&heading);
        heading.rect = QRect(left, place.top(), right - left, half);
        heading.text = band.caption;
        painter->save();
        painter->setClipRect(place);
        style()->drawControl(QStyle::CE_Header, &heading, painter, this);
        painter->restore();
    }
}
