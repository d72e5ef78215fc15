#pragma once

#include "core/tdm.h"
#include "core/worker.h"

#include <QObject>

// Reads for a timer, in a thread and on a connection of its own: no window waits for a server that is slow or gone.
class Poller {
public:
    using Show = std::function<void()>;             // runs in the window's thread
    using Read = std::function<Show(Database &db)>; // runs in the poller's: it brings copies of all it needs

    explicit Poller(const tdm &dm) : dm_(dm) {}

    void Ask(Read read); // does nothing while the question before is still under way
    void DropAnswer() { isWanted_ = false; }

    std::function<void(const Error &error)> onFailure; // without it the debug log hears of it

private:
    void Deliver(const Show &show);

    const tdm &dm_;
    bool isUnderWay_ = false, isWanted_ = false;
    QObject home_; // lives in the window's thread
    std::unique_ptr<Database> db_;
    Worker worker_; // the last, so that it ends first
};
