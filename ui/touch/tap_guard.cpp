#include "ui/touch/tap_guard.h"

#include <QGuiApplication>
#include <QMouseEvent>

namespace {

constexpr quint64 quickly = 400; // milliseconds
constexpr int fingerWidth = 30;

} // namespace

TapGuard::TapGuard() { qApp->installEventFilter(this); }

bool TapGuard::eventFilter(QObject *watched, QEvent *event)
{
    const bool isPress = event->type() == QEvent::MouseButtonPress || event->type() == QEvent::MouseButtonDblClick;
    if (!isPress || !watched->isWindowType()) return false;
    const auto &press = *static_cast<QMouseEvent *>(event);
    const QPoint place = press.globalPosition().toPoint();
    const bool isRepeated = press.timestamp() - time_ < quickly && (place - place_).manhattanLength() < fingerWidth;
    if (isRepeated && watched != window_) return true;
    window_ = watched;
    place_ = place;
    time_ = press.timestamp();
    return false;
}
