#pragma once

#include "screens/table_service/table_tiles.h"

class QLabel;

// Bills that are dragged with the left button or a finger. Places are those of the screen: the way may lead out of this
// panel.
class DraggedBills : public TableTiles {
public:
    std::function<void(const QPoint &place)> onDragged, onDropped; // of the chosen bill

    bool IsUnder(const QPoint &place) const;
    int BillUnder(const QPoint &place) const;  // -1: none
    int GroupUnder(const QPoint &place) const; // a bill of the group whose rows lie there; -1: none
    void ScrollTowards(const QPoint &place);   // a little, when it is near the upper or lower edge
    void MarkTarget(int bill);                 // with its group; -1: none

protected:
    TileMark MarkOf(int tile) const override;
    void mousePressEvent(QMouseEvent *event) override;
    void mouseDoubleClickEvent(QMouseEvent *event) override { mousePressEvent(event); }
    void mouseMoveEvent(QMouseEvent *event) override;
    void mouseReleaseEvent(QMouseEvent *event) override;

private:
    void LiftChosen();

    std::optional<QPoint> pressedAt_;
    QLabel *lifted_ = nullptr; // the tile's picture on its way
    int target_ = -1;
};
