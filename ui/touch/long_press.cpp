#include "ui/touch/long_press.h"

#include <QAbstractButton>
#include <QApplication>
#include <QHelpEvent>
#include <QLabel>
#include <QLineEdit>
#include <QMenu>
#include <QMouseEvent>
#include <QWindow>

namespace {

constexpr int holdingTime = 600;      // milliseconds
constexpr int trembling = 16;         // so many pixels the finger may move
constexpr QPoint besideFinger{24, 0}; // so that lifting it chooses nothing
constexpr QPoint aboveFinger{0, 160}; // so that it hides nothing

} // namespace

LongPress::LongPress()
{
    holding_.setSingleShot(true);
    holding_.setInterval(holdingTime);
    connect(&holding_, &QTimer::timeout, this, &LongPress::OpenMenu);
    qApp->installEventFilter(this);
}

bool LongPress::eventFilter(QObject *watched, QEvent *event)
{
    const bool isFingerInMenu = isOpening_ && qobject_cast<QMenu *>(watched);
    switch (event->type()) {
    case QEvent::MouseButtonPress: {
        const auto &press = *static_cast<QMouseEvent *>(event);
        if (watched->isWindowType()) {
            pressed_.clear();
        } else if (!pressed_ && press.button() == Qt::LeftButton) {
            pressed_ = qobject_cast<QWidget *>(watched); // the first that is asked, not those around it
            place_ = press.globalPosition().toPoint();
            holding_.start();
        }
        break;
    }
    case QEvent::MouseMove:
        if (isFingerInMenu) return true;
        if ((static_cast<QMouseEvent *>(event)->globalPosition().toPoint() - place_).manhattanLength() > trembling)
            holding_.stop();
        break;
    case QEvent::MouseButtonRelease:
        holding_.stop();
        if (isFingerInMenu) isOpening_ = false;
        return isFingerInMenu;
    case QEvent::WindowBlocked: holding_.stop(); break; // the press has opened a dialog
    default: break;
    }
    return false;
}

// A text that is too long for its place has a tip, which a mouse brings by resting on it.
bool LongPress::ShowWholeText() const
{
    if (!qobject_cast<QLabel *>(pressed_)) return false;
    QHelpEvent request(QEvent::ToolTip, pressed_->mapFromGlobal(place_), place_ - aboveFinger);
    return QApplication::sendEvent(pressed_, &request) && request.isAccepted();
}

void LongPress::OpenMenu()
{
    if (!pressed_ || !pressed_->isVisible() || QApplication::activePopupWidget()) return;
    if (qobject_cast<QAbstractButton *>(pressed_) || qobject_cast<QLineEdit *>(pressed_))
        return; // a slow tap is still a tap
    if (ShowWholeText()) return;
    QContextMenuEvent request(QContextMenuEvent::Mouse, pressed_->mapFromGlobal(place_), place_ + besideFinger);
    isOpening_ = true;
    QApplication::sendEvent(pressed_, &request);
    isOpening_ = isOpening_ && QApplication::activePopupWidget();
}
