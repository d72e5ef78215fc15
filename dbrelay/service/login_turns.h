#pragma once

#include <QHash>
#include <QString>

#include <chrono>
#include <mutex>

// Wrong logins are answered slower and slower: after each, the next one from that address is looked at later. Threads
// share it.
class LoginTurns {
public:
    using Clock = std::chrono::steady_clock;

    Clock::time_point Take(const QString &address); // when this login may be looked at
    void NoteWrong(const QString &address);
    void NoteRight(const QString &address);

private:
    struct Visitor {
        int wrong = 0;
        Clock::time_point next;

        Clock::duration Pause() const;
    };

    std::mutex guard_;
    QHash<QString, Visitor> visitors_; // who had a wrong login last
};
