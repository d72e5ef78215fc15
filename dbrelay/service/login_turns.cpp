/*
 * Counts wrong logins by address and derives from the count how long the next login from there has
 * to wait; a right one clears it.
 */
#include "dbrelay/service/login_turns.h"

using namespace std::chrono_literals;

LoginTurns::Clock::duration LoginTurns::Pause(const QString &address) const
{
    constexpr int mostDoublings = 5; // 3.2 s: a branch waits 5 s for an answer to its login
    const std::lock_guard lock(guard_);
    const int wrong = wrong_.value(address);
    // One wrong login gives 200 ms, two give 400 ms, five or more 3.2 s.
    return wrong == 0 ? 0ms : 100ms * (1 << std::min(wrong, mostDoublings));
}

void LoginTurns::NoteWrong(const QString &address)
{
    const std::lock_guard lock(guard_);
    ++wrong_[address];
}

void LoginTurns::NoteRight(const QString &address)
{
    const std::lock_guard lock(guard_);
    wrong_.remove(address);
}
