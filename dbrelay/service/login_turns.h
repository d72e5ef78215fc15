#pragma once

#include <QHash>
#include <QString>

#include <chrono>
#include <mutex>

// After wrong logins, the next ones from that address are looked at later and later. Each waits for itself: whoever
// knows the password gets in, however many others try there. Threads share it.
class LoginTurns {
public:
    using Clock = std::chrono::steady_clock;

    Clock::duration Pause(const QString &address) const; // before a login may be looked at
    void NoteWrong(const QString &address);
    void NoteRight(const QString &address);

private:
    mutable std::mutex guard_;
    QHash<QString, int> wrong_; // logins since the last right one
};
