#pragma once

#include "tests/support/ports.h"

#include <QByteArray>

#include <functional>
#include <thread>

// A line to a port on this computer that breaks when a test says so.
class BadLine {
public:
    enum Fate {
        Passes,
        IsLost,     // the connection breaks, and these bytes never arrive
        LosesAnswer // they arrive, and the connection breaks when the server answers
    };
    // `fate` is asked, in the line's own thread, about each piece that a client sends.
    BadLine(int serverPort, std::function<Fate(const QByteArray &sent)> fate);
    ~BadLine();

    int Port() const { return PortOf(listener_); }

private:
    void Run(std::stop_token end);

    const int serverPort_;
    const std::function<Fate(const QByteArray &)> fate_;
    const int listener_;
    std::jthread thread_;
};
