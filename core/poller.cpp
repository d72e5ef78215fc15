#include "core/poller.h"

#include "core/debug_log.h"

void Poller::Ask(Read read)
{
    if (isUnderWay_) return;
    isUnderWay_ = isWanted_ = true;
    worker_.Do([this, read = std::move(read)](std::stop_token) {
        Show show;
        try {
            if (!db_) db_ = dm_.SecondConnection();
            show = read(*db_);
        } catch (const Error &error) {
            db_.reset();
            show = [error] { throw error; };
        }
        QMetaObject::invokeMethod(
            &home_, [this, show] { Deliver(show); }, Qt::QueuedConnection);
    });
}

void Poller::Deliver(const Show &show)
{
    isUnderWay_ = false;
    try {
        if (isWanted_) show();
    } catch (const Error &error) {
        if (onFailure) onFailure(error);
        else DebugLog(error.Text());
    }
}
