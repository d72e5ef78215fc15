#pragma once

#include <chrono>
#include <functional>
#include <thread>

// Exchanges a branch's members with the head office as soon as the program runs, and then as often as its settings say,
// in a thread and on a connection of its own. Of a house's stations, whichever comes first does it for all.
class MemberUpdates {
public:
    // How an exchange went is told in that thread; without `tell` nobody hears of it.
    using Tell = std::function<void(const QString &text, bool isDone)>;
    explicit MemberUpdates(Tell tell = {});

private:
    void Work(std::stop_token end, std::chrono::minutes interval) const;
    std::chrono::seconds UpdateMembers(std::stop_token end, std::chrono::minutes interval) const; // the pause after it

    const Tell tell_;
    std::jthread thread_;
};
