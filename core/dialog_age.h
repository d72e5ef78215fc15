#pragma once

#include <QtGlobal>

#include <chrono>

// While a dialog saves, this tells the rules how long it has stood open: the rows that it names are that old.
class DialogAge {
public:
    using Clock = std::chrono::steady_clock;

    explicit DialogAge(Clock::time_point opened);
    ~DialogAge();
    Q_DISABLE_COPY_MOVE(DialogAge)

    static qint64 Milliseconds(); // 0 when no dialog is saving

private:
    Clock::time_point opened_;
    const DialogAge *outer_;
};
