#pragma once

#include <chrono>
#include <functional>
#include <thread>

// Exchanges a branch's members with the head office as soon as the program runs, and then as often as its settings say,
// in a thread and on a connection of its own. Of a house's stations, whichever comes first does it for all.
class MemberUpdates {
public:
    // Told in that thread: how the last exchange went, and whether lists of members are to be read again.
    using Tell = std::function<void(const QString &text, bool isNews)>;
    explicit MemberUpdates(Tell tell = [](const QString &, bool) {});

    static void TellAgain(); // the members were exchanged by hand

private:
    void Work(std::stop_token end, std::chrono::minutes interval);
    std::chrono::seconds UpdateMembers(std::stop_token end, std::chrono::minutes interval); // the pause after it

    const Tell tell_;
    QString told_;
    std::jthread thread_;
};
