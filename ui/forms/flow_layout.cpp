/*
 * Places works out a rectangle for each item at a given width. heightForWidth and setGeometry both
 * use it, so the height asked for matches the lines really laid out.
 */
#include "ui/forms/flow_layout.h"

namespace {

constexpr int betweenThings = 14, betweenLines = 8;

} // namespace

FlowLayout::FlowLayout(QWidget *parent) : QLayout(parent) { setContentsMargins(0, 0, 0, 0); }

QSize FlowLayout::minimumSize() const
{
    QSize largest(0, 0);
    for (const QLayoutItem *item : items_) largest = largest.expandedTo(item->sizeHint());
    return largest;
}

std::vector<QRect> FlowLayout::Places(int width) const
{
    // All lines are as high as the tallest item, so captions and fields in them line up.
    const int lineHeight = minimumSize().height();
    std::vector<QRect> places;
    QPoint next(0, 0);
    for (const QLayoutItem *item : items_) {
        const QSize size = item->sizeHint();
        // An item at the start of a line stays there even if it is too wide, or it would leave an
        // empty line. At width 200, three items of 90 begin at 0, 104 and 208: the third goes to
        // the next line.
        if (next.x() > 0 && next.x() + size.width() > width) next = {0, next.y() + lineHeight + betweenLines};
        places.emplace_back(next, QSize(size.width(), lineHeight));
        // A hidden item still gets a place, so the indexes match items_, but it takes no width.
        if (!item->isEmpty()) next.rx() += size.width() + betweenThings;
    }
    return places;
}

// QRect::bottom() is the last row inside, one less than the height; hence + 1.
int FlowLayout::heightForWidth(int width) const { return items_.isEmpty() ? 0 : Places(width).back().bottom() + 1; }

void FlowLayout::setGeometry(const QRect &space)
{
    QLayout::setGeometry(space);
    const std::vector<QRect> places = Places(space.width());
    for (int i = 0; i < count(); ++i) items_[i]->setGeometry(places[i].translated(space.topLeft()));
}
