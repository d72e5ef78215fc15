#include "dbrelay/service/login_turns.h"

using namespace std::chrono_literals;

LoginTurns::Clock::duration LoginTurns::Visitor::Pause() const
{
    constexpr int mostDoublings = 6;
    return 100ms * (1 << std::min(wrong, mostDoublings));
}

LoginTurns::Clock::time_point LoginTurns::Take(const QString &address)
{
    const std::lock_guard lock(guard_);
    const auto visitor = visitors_.find(address);
    if (visitor == visitors_.end()) return Clock::now();
    const Clock::time_point turn = std::max(Clock::now(), visitor->next);
    visitor->next = turn + visitor->Pause(); // those that come at the same time stand in a row
    return turn;
}

void LoginTurns::NoteWrong(const QString &address)
{
    const std::lock_guard lock(guard_);
    Visitor &visitor = visitors_[address];
    ++visitor.wrong;
    visitor.next = std::max(visitor.next, Clock::now() + visitor.Pause());
}

void LoginTurns::NoteRight(const QString &address)
{
    const std::lock_guard lock(guard_);
    visitors_.remove(address);
}
