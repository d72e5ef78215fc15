/*
 * Asks for due reminders on a timer, gathers them in waiting_ and shows them in one pop-up window.
 * The poller's answer comes back as a function that fills waiting_ and then calls ShowWaiting.
 * That also runs whenever the focus window changes, which is how reminders held during a lock get
 * shown after it.
 */
#include "screens/front/reminders/reminder_watch.h"

#include "core/clock.h"
#include "rules/office/reminders.h"
#include "screens/front/reminders/tfremind.h"
#include "screens/staff/lock_screen.h"

#include <QWindow>

namespace {

constexpr int pauseBetweenChecks = 50000; // less than a minute, so that none is passed over

} // namespace

ReminderWatch::ReminderWatch(const tdm &dm) : dm_(dm), poller_(dm)
{
    remind_msg.setInterval(pauseBetweenChecks);
    QObject::connect(&remind_msg, &QTimer::timeout, &remind_msg, [this] { CheckDueReminders(); });
    // Queued, so that it runs after the focus change has been dealt with and not in the middle of
    // it.
    QObject::connect(
        qApp, &QGuiApplication::focusWindowChanged, &remind_msg, [this] { ShowWaiting(); }, Qt::QueuedConnection);
}

ReminderWatch::~ReminderWatch() = default;

void ReminderWatch::CheckDueReminders()
{
    // The query gets copies of the login and the time, so it doesn't read dm_ itself.
    poller_.Ask([this, login = dm_.login, now = Now()](Database &db) {
        return [this, due = Reminders(db).Due(login, now)] {
            Hold(due);
            ShowWaiting();
        };
    });
}

void ReminderWatch::Hold(const Rows &due)
{
    // A reminder found again replaces its older row, so it waits only once.
    for (const Row &row : due) waiting_.insert_or_assign(row.Id(), row);
}

void ReminderWatch::ShowWaiting()
{
    if (LockScreen::IsUp()) {
        // Rows already on show go back to waiting, so that the locked screen hides them and they
        // return later.
        if (popUp_) Hold(popUp_->Withdraw());
        return;
    }
    if (waiting_.empty()) return;
    Rows due;
    // Empties waiting_ in the same step, so the next call doesn't show these rows again.
    for (const auto &[id, row] : std::exchange(waiting_, {})) due.push_back(row);
    if (!popUp_) popUp_ = std::make_unique<TFremind>();
    popUp_->Show(due);
}
