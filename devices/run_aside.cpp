/*
 * Runs `work` in a new thread while a local event loop keeps this one responsive, then passes on
 * any exception.
 */
#include "devices/run_aside.h"

#include "core/database.h"

#include <QCursor>
#include <QEventLoop>
#include <QGuiApplication>
#include <QThread>

void RunAside(const std::function<void()> &work)
{
    Q_ASSERT(!Transaction::IsOpen());
    std::exception_ptr failure;
    const std::unique_ptr<QThread> thread(QThread::create([&] {
        try {
            work();
        } catch (...) {
            failure = std::current_exception();
        }
    }));
    QEventLoop waiting;
    // Queued, so a thread that finishes before exec() still ends the loop: the quit waits among
    // this thread's events.
    QObject::connect(thread.get(), &QThread::finished, &waiting, &QEventLoop::quit, Qt::QueuedConnection);
    QGuiApplication::setOverrideCursor(Qt::WaitCursor);
    thread->start();
    waiting.exec(QEventLoop::ExcludeUserInputEvents);
    thread->wait();
    QGuiApplication::restoreOverrideCursor();
    if (failure) std::rethrow_exception(failure);
}
