#pragma once

#include "bookings/calls/call_watch.h"

#include <QFrame>
#include <QMouseEvent>

namespace bookings {

// Tells of a call in the corner of the screen, above those before it. It takes no keys away, and can be clicked
// while a dialog is open. After a minute, or a right click, it is gone.
class CallPopup : public QFrame {
public:
    CallPopup(QWidget &owner, const Call &call, std::function<void()> onClick);

protected:
    void mousePressEvent(QMouseEvent *event) override { event->accept(); }
    void mouseReleaseEvent(QMouseEvent *event) override;

private:
    QPoint FreePlace() const;
    void StandAboveDialogs();

    std::function<void()> onClick_;
};

} // namespace bookings
