/*
 * Shows an incoming call as a small window in the screen's corner. The constructor fills it, finds
 * a place, shows it and starts the minute after which it closes. Focus changes bring it back above
 * whichever dialog is open then, and a left click hands the command on to the owner.
 */
#include "bookings/calls/call_popup.h"

#include "ui/forms/commands.h"
#include "ui/forms/shown_text.h"

#include <QApplication>
#include <QBoxLayout>
#include <QScreen>
#include <QWindow>

namespace bookings {

namespace {
constexpr QSize popupSize(260, 104);
constexpr int gap = 8;
} // namespace

CallPopup::CallPopup(QWidget &owner, const Call &call, std::function<void()> onClick)
    : QFrame(&owner, Qt::ToolTip), onClick_(std::move(onClick))
{
    setProperty("role", "popup");
    setAttribute(Qt::WA_DeleteOnClose);
    setAttribute(Qt::WA_ShowWithoutActivating);
    setCursor(Qt::PointingHandCursor);
    setFixedSize(popupSize);

    const QString number = call.number.isEmpty() ? "号码未知" : call.number;
    auto *column = new QVBoxLayout(this);
    column->setSpacing(0);
    for (ShownText *line : {new ShownText(call.name.isEmpty() ? "来电提示" : call.name, "title"),
                            new ShownText("客户来电：" + number), new ShownText("点击打开预订窗口", "section")}) {
        line->setAlignment(Qt::AlignCenter);
        column->addWidget(line);
    }
    // Before show(), since FreePlace() looks at the visible pop-ups and must not count this one.
    move(FreePlace());
    show();
    StandAboveDialogs();
    connect(qApp, &QGuiApplication::focusWindowChanged, this, [this] { StandAboveDialogs(); });
    QTimer::singleShot(std::chrono::minutes(1), this, [this] { close(); });
}

// The lowest one; when the screen is full, they lie on each other.
QPoint CallPopup::FreePlace() const
{
    const QRect screen = parentWidget()->screen()->availableGeometry();
    const QWidgetList windows = QApplication::topLevelWidgets();
    const auto isTaken = [&](QPoint place) {
        return std::ranges::any_of(windows, [&](QWidget *other) {
            return dynamic_cast<CallPopup *>(other) && other->isVisible() &&
                   other->geometry().contains(place + rect().center());
        });
    };
    // Each step up is 104 + 8 = 112 pixels. With y from 0 to 1039 the places begin at 927, 815,
    // 703 and so on, and 31 is the last.
    QPoint place = screen.bottomRight() - QPoint(width() + gap, height() + gap);
    while (isTaken(place) && place.y() - height() > screen.top()) place.ry() -= height() + gap;
    return place;
}

// A dialog blocks every window but its own.
void CallPopup::StandAboveDialogs()
{
    QWindow *dialog = QGuiApplication::modalWindow();
    if (!isVisible()) return;
    // A modal dialog lets through the windows that have it as transient parent. Without a dialog
    // the pop-up goes back to its owner.
    windowHandle()->setTransientParent(dialog ? dialog : parentWidget()->windowHandle());
    raise();
}

void CallPopup::mouseReleaseEvent(QMouseEvent *event)
{
    // close() leads to deletion, so the timer holds a copy of the action and hangs on the owner,
    // not on the pop-up.
    if (event->button() == Qt::LeftButton)
        QTimer::singleShot(0, parentWidget(), [action = onClick_] { RunCommand(action); });
    close();
}

} // namespace bookings
