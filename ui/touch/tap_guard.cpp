/*
 * Filters the events of the whole application and swallows presses that may have been meant for
 * what was there before. A press that passes leaves its window, place and time behind, and the
 * next is measured against them. Windows and floating panels that appear or vanish set a quiet
 * time, and NoticeDialog marks a modal dialog shown during a TapInARow. All times run on the clock
 * of the taps' timestamps, which Now() continues from the latest tap.
 */
#include "ui/touch/tap_guard.h"

#include "ui/touch/floating_panel.h"
#include "ui/touch/keypad.h"

#include <QAbstractButton>
#include <QApplication>
#include <QMouseEvent>
#include <QWindow>

namespace {

constexpr quint64 quickly = 400; // milliseconds
constexpr int fingerWidth = 30;
constexpr const char *doubleTapIsOne = "doubleTapIsOne";

QWidget *PartAt(const QWindow &window, const QPoint &place)
{
    const QWidget *form = QWidget::find(window.winId());
    return form ? form->childAt(place) : nullptr;
}

// A panel that floats over a window counts as a window of its own.
QObject *WindowOrPanelAt(QWindow &window, const QPoint &place)
{
    for (QWidget *part = PartAt(window, place); part && !part->isWindow(); part = part->parentWidget())
        if (dynamic_cast<FloatingPanel *>(part)) return part;
    return &window;
}

bool IsDoubleTapOneAt(const QWindow &window, const QPoint &place)
{
    for (const QWidget *part = PartAt(window, place); part && !part->isWindow(); part = part->parentWidget()) {
        const auto *button = qobject_cast<const QAbstractButton *>(part);
        if ((button && button->isCheckable()) || part->property(doubleTapIsOne).toBool()) return true;
    }
    return false;
}

bool IsCommandAt(const QWindow &window, const QPoint &place)
{
    const auto *button = qobject_cast<const QAbstractButton *>(PartAt(window, place));
    return button && !dynamic_cast<const Keypad *>(button->parentWidget());
}

bool SendAsPress(QObject &window, const QMouseEvent &tap)
{
    // sendEvent marks this copy as not spontaneous, so eventFilter lets it pass instead of judging
    // it again.
    QMouseEvent press(QEvent::MouseButtonPress, tap.position(), tap.globalPosition(), tap.button(), tap.buttons(),
                      tap.modifiers());
    press.setTimestamp(tap.timestamp());
    QApplication::sendEvent(&window, &press);
    return true;
}

} // namespace

TapGuard::TapGuard() { qApp->installEventFilter(this); }

bool TapGuard::eventFilter(QObject *watched, QEvent *event)
{
    const bool isChange = event->type() == QEvent::Show || event->type() == QEvent::Hide ||
                          event->type() == QEvent::Expose; // it is on the screen now
    if (isChange && pause_ > 0 && sinceTap_.isValid() &&
        (watched->isWindowType() || dynamic_cast<FloatingPanel *>(watched)))
        quietUntil_ = Now() + pause_;
    if (isChange && watched->isWindowType()) NoticeDialog(static_cast<const QWindow &>(*watched), event->type());
    const bool isPress = event->type() == QEvent::MouseButtonPress || event->type() == QEvent::MouseButtonDblClick;
    if (!isPress || !watched->isWindowType() || !event->spontaneous()) return false;
    const auto &press = *static_cast<QMouseEvent *>(event);
    auto &window = static_cast<QWindow &>(*watched);
    const QPoint spot = press.position().toPoint();
    // In a surprise the spot doesn't matter. Keys of a Keypad are no commands and go on to the
    // tests below.
    if (IsInSurprise(window, press.timestamp()) && IsCommandAt(window, spot)) return true;
    const QPoint place = press.globalPosition().toPoint();
    // After a tap at 10000, a window shown at 10200 stays quiet until 10700 with a pause of 500,
    // so a press at 10600 is still soon. The distance adds both axes: 20 across and 15 down make
    // 35, which is no repeat.
    const bool isSoon = press.timestamp() < std::max(time_ + quickly, quietUntil_),
               isRepeated = isSoon && (place - place_).manhattanLength() < fingerWidth;
    QObject *tapped = WindowOrPanelAt(window, spot);
    if (isRepeated && tapped != window_) return true;
    if (event->type() == QEvent::MouseButtonDblClick) { // it follows its own press
        // wasRepeated_ comes from the press just before. Within the double-click interval the
        // event stays a double click, or is dropped on a checkable or marked widget; otherwise it
        // becomes a plain press.
        if (wasRepeated_) return IsDoubleTapOneAt(window, spot);
        return SendAsPress(*watched, press);
    }
    wasRepeated_ = press.timestamp() - time_ < quint64(QApplication::doubleClickInterval());
    window_ = tapped;
    place_ = place;
    time_ = press.timestamp();
    sinceTap_.start();
    return false;
}

void TapGuard::NoticeDialog(const QWindow &window, QEvent::Type type)
{
    // The exchange stands last so that only a modal dialog uses up the flag; a second one during
    // the same tap is no surprise.
    if (type == QEvent::Show && window.modality() != Qt::NonModal && std::exchange(isInARow_, false)) {
        surprise_ = &window;
        surpriseUntil_.reset();
    }
    if (type == QEvent::Expose && surprise_ == &window && !surpriseUntil_) surpriseUntil_ = Now() + pause_;
}

bool TapGuard::IsInSurprise(const QObject &window, quint64 time) const
{
    // Until the first Expose there is no end, so a dialog that is slow to appear ignores commands
    // however long it takes.
    return pause_ > 0 && surprise_ == &window && (!surpriseUntil_ || time < *surpriseUntil_);
}

void TakeDoubleTapAsOne(QWidget &widget) { widget.setProperty(doubleTapIsOne, true); }
