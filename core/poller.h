#pragma once

#include "core/tdm.h"
#include "core/worker.h"

#include <QObject>

#include <atomic>

// Reads for a timer, in a thread and on a connection of its own: no window waits for a server that is slow or gone.
class Poller {
public:
    using Show = std::function<void()>;             // runs in the window's thread
    using Read = std::function<Show(Database &db)>; // runs in the poller's: it brings copies of all it needs

    explicit Poller(const tdm &dm) : dm_(dm) {}

    void Ask(Read read); // does nothing while the question before is still under way
    // For a click: it takes the place of the question before. A prompt answer is shown before this returns, a late one
    // when it comes.
    void AskAtOnce(Read read);
    void DropAnswer() { ++wanted_; }

    std::function<void(const Error &error)> onFailure; // without it the debug log hears of it

private:
    void Send(Read read);
    Show Answer(const Read &read);
    void Deliver(unsigned question, const Show &show);

    const tdm &dm_;
    std::atomic<unsigned> wanted_ = 0; // the number of the only question that still counts
    int underWay_ = 0;
    bool isLate_ = false; // then no further click waits
    QObject home_;        // lives in the window's thread
    std::unique_ptr<Database> db_;
    Worker worker_; // the last, so that it ends first
};
