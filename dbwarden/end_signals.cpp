#include "dbwarden/end_signals.h"

#include <QGuiApplication>
#include <QSocketNotifier>

#include <csignal>
#include <fcntl.h>
#include <unistd.h>

namespace {

int ends[2]; // of a pipe, through which a signal reaches the event loop

void Tell(int)
{
    const char signal = 1;
    [[maybe_unused]] const ssize_t told = write(ends[1], &signal, 1); // nothing else is safe in here
}

} // namespace

void OnEndSignal(std::function<void()> action)
{
    if (pipe2(ends, O_CLOEXEC | O_NONBLOCK) != 0) return;
    auto *notifier = new QSocketNotifier(ends[0], QSocketNotifier::Read, qApp);
    QObject::connect(notifier, &QSocketNotifier::activated, [notifier, action] {
        notifier->setEnabled(false);
        action();
    });
    for (const int signal : {SIGTERM, SIGINT, SIGHUP}) std::signal(signal, Tell);
    QObject::connect(qApp, &QGuiApplication::commitDataRequest, [action] { action(); });
}
