/*
 * Carries reads to a worker thread and brings what they want shown back to the window's thread.
 * Send numbers the questions, Answer runs in the worker, and Deliver drops an answer whose number
 * has been overtaken.
 */
#include "core/poller.h"

#include "core/debug_log.h"

#include <QCoreApplication>

namespace {

constexpr int patience = 150; // milliseconds

} // namespace

void Poller::Ask(Read read)
{
    if (underWay_ == 0) Send(std::move(read));
}

void Poller::AskAtOnce(Read read)
{
    Send(std::move(read));
    isLate_ = isLate_ || !worker_.WaitUntilIdle(patience);
    // Runs the Deliver that the worker has queued, which would otherwise wait for the event loop.
    if (!isLate_) QCoreApplication::sendPostedEvents(&home_, QEvent::MetaCall);
}

void Poller::Send(Read read)
{
    ++underWay_;
    worker_.Do([this, question = ++wanted_, read = std::move(read)](std::stop_token) {
        const Show show = question == wanted_ ? Answer(read) : Show();
        QMetaObject::invokeMethod(
            &home_, [this, question, show] { Deliver(question, show); }, Qt::QueuedConnection);
    });
}

Poller::Show Poller::Answer(const Read &read)
{
    try {
        if (!db_) db_ = dm_.SecondConnection();
        return read(*db_);
    } catch (const Error &error) {
        db_.reset();
        // Thrown in the window's thread, where Deliver catches it.
        return [error] { throw error; };
    }
}

void Poller::Deliver(unsigned question, const Show &show)
{
    // Counted down before show(), so that it may Ask again.
    if (--underWay_ == 0) isLate_ = false;
    try {
        if (question == wanted_) show();
    } catch (const Error &error) {
        if (onFailure) onFailure(error);
        else DebugLog(error.Text());
    }
}
