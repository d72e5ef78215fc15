/*
 * Lets the chosen tile be dragged with the left button. A press remembers its place, a move far
 * enough from it lifts a picture of the tile, and the release removes the picture and reports the
 * drop. The callbacks get screen coordinates, which the methods that look under a place or scroll
 * map back to the viewport.
 */
#include "screens/table_service/dragged_bills.h"

#include <QApplication>
#include <QLabel>
#include <QMouseEvent>
#include <QScrollBar>

namespace {

constexpr int scrollingEdge = 80;
constexpr QPoint besidePointer{8, 8}; // what it points at stays in sight

} // namespace

bool DraggedBills::IsUnder(const QPoint &place) const
{
    return viewport()->rect().contains(viewport()->mapFromGlobal(place));
}

int DraggedBills::BillUnder(const QPoint &place) const
{
    return IsUnder(place) ? TileAt(viewport()->mapFromGlobal(place)) : -1;
}

// A group reaches from its band down to the end of its last row, over the whole width.
int DraggedBills::GroupUnder(const QPoint &place) const
{
    if (!IsUnder(place)) return -1;
    const int y = viewport()->mapFromGlobal(place).y();
    // The first tile whose bottom isn't above y wins, so a band counts for the row below it. With
    // bottoms at 120 and 250, y = 130 gives bill 1.
    for (int bill = 0; bill < int(Tiles().size()); ++bill)
        if (y <= PlaceOf(bill).bottom()) return bill;
    return -1;
}

void DraggedBills::ScrollTowards(const QPoint &place)
{
    if (!IsUnder(place)) return;
    const int y = viewport()->mapFromGlobal(place).y();
    // One small step for each call; to keep scrolling, it must be called again. With a height of
    // 600, y below 80 scrolls up and y above 520 down.
    if (y < scrollingEdge) verticalScrollBar()->triggerAction(QScrollBar::SliderSingleStepSub);
    else if (y > viewport()->height() - scrollingEdge)
        verticalScrollBar()->triggerAction(QScrollBar::SliderSingleStepAdd);
}

void DraggedBills::MarkTarget(int bill)
{
    target_ = bill;
    viewport()->update();
}

TileMark DraggedBills::MarkOf(int tile) const
{
    if (target_ < 0) return TableTiles::MarkOf(tile);
    const QString &group = Tiles()[size_t(target_)].masterBill;
    // An empty masterBill means no group. Without that test, one ungrouped bill as target would
    // mark all the ungrouped ones.
    const bool isTarget = tile == target_ || (!group.isEmpty() && Tiles()[size_t(tile)].masterBill == group);
    return isTarget ? TileMark::GroupMate : TableTiles::MarkOf(tile);
}

void DraggedBills::mousePressEvent(QMouseEvent *event)
{
    if (event->button() != Qt::LeftButton) return;
    TableTiles::mousePressEvent(event);
    if (Chosen() >= 0) pressedAt_ = event->globalPosition().toPoint();
}

void DraggedBills::LiftChosen()
{
    // A child widget is clipped to its parent, so the picture belongs to the window and can leave
    // this panel.
    lifted_ = new QLabel(window());
    lifted_->setAttribute(Qt::WA_TransparentForMouseEvents);
    lifted_->setPixmap(viewport()->grab(PlaceOf(Chosen())));
    lifted_->adjustSize();
    lifted_->show();
    viewport()->setCursor(Qt::ClosedHandCursor);
}

void DraggedBills::mouseMoveEvent(QMouseEvent *event)
{
    if (!pressedAt_) return TableTiles::mouseMoveEvent(event);
    const QPoint place = event->globalPosition().toPoint();
    // With a drag distance of 10, a move by 6 and 3 adds up to 9 and lifts nothing. Once lifted,
    // the picture follows even back to the start.
    if (!lifted_ && (place - *pressedAt_).manhattanLength() < QApplication::startDragDistance()) return;
    if (!lifted_) LiftChosen();
    lifted_->move(window()->mapFromGlobal(place) + besidePointer);
    // Has to be set before a bill can be dragged, as does onDropped: calling an empty
    // std::function throws.
    onDragged(place);
}

void DraggedBills::mouseReleaseEvent(QMouseEvent *event)
{
    if (event->button() != Qt::LeftButton) return;
    pressedAt_.reset();
    if (!lifted_) return;
    delete std::exchange(lifted_, nullptr);
    viewport()->unsetCursor();
    onDropped(event->globalPosition().toPoint());
}
