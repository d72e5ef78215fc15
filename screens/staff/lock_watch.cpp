/*
 * Keeps a program from taking input while a lock screen of the same operator is up. An event
 * filter on the whole application asks, for each input event, whether a SingleInstance with the
 * operator's lock name is running; if so, it swallows the event and shows a short notice.
 */
#include "screens/staff/lock_watch.h"

#include "core/single_instance.h"
#include "ui/forms/shown_text.h"

#include <QApplication>
#include <QEvent>
#include <QHBoxLayout>

namespace {

bool IsInput(QEvent::Type type)
{
    // Releases and mouse moves aren't listed and pass through.
    static constexpr QEvent::Type input[] = {QEvent::KeyPress,
                                             QEvent::ShortcutOverride,
                                             QEvent::InputMethod,
                                             QEvent::MouseButtonPress,
                                             QEvent::MouseButtonDblClick,
                                             QEvent::Wheel,
                                             QEvent::TouchBegin,
                                             QEvent::Drop};
    return std::ranges::find(input, type) != std::end(input);
}

} // namespace

LockWatch::LockWatch(const LoginState &login) : login_(login), notice_(nullptr, Qt::ToolTip | Qt::FramelessWindowHint)
{
    notice_.setProperty("role", "popup");
    auto *row = new QHBoxLayout(&notice_);
    row->setContentsMargins(24, 20, 24, 20);
    row->addWidget(new ShownText("屏幕已经锁定，请先在前台输入密码解锁！", "title"));
    hide_.setSingleShot(true);
    hide_.callOnTimeout(&notice_, &QWidget::hide);
    qApp->installEventFilter(this);
}

// The lock screen and the watch must both take the name from here: operator 7 gives "locked by 7"
// on either side.
QString LockWatch::LockOf(const LoginState &login) { return "locked by " + QString::number(login.OperatorId); }

bool LockWatch::eventFilter(QObject *, QEvent *event)
{
    // The type is tested first, so the lookup of the lock is spared for the many other events.
    if (!IsInput(event->type()) || !SingleInstance::Runs(LockOf(login_))) return false;
    event->accept(); // so that no shortcut takes it either
    if (const QWidget *window = QApplication::activeWindow()) {
        notice_.adjustSize();
        notice_.move(window->frameGeometry().center() - notice_.rect().center());
    }
    notice_.show();
    // Starting again resets the timer: with input at 0 and 2 seconds, the notice goes at 5.
    hide_.start(std::chrono::seconds(3));
    return true;
}
