#pragma once

#include "tests/support/ports.h"

#include <QByteArray>

#include <condition_variable>
#include <deque>
#include <mutex>
#include <thread>

// A printer on a free TCP port of this machine. It keeps what is sent to it, a document for each connection.
class NetworkPrinter {
public:
    NetworkPrinter();
    ~NetworkPrinter();

    int Port() const { return PortOf(listener_); }
    QByteArray NextDocument(); // waits for it; fails the test when none comes

private:
    void Work();

    const int listener_;
    std::mutex guard_;
    std::condition_variable arrived_;
    std::deque<QByteArray> documents_;
    std::thread thread_;
};
