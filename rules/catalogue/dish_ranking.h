#pragma once

#include "core/quantities.h"
#include "core/tdm.h"

#include <future>

// How often each dish has been ordered. A million lines take a while to count, so it begins with the login, in the
// background.
class DishRanking {
public:
    explicit DishRanking(const tdm &dm); // starts to count, on a connection of its own

    // Lines on bills, by dish. Waits for the first count; after that only the newest lines are added.
    const std::map<QString, int, CodeOrder> &Counts();

private:
    void CountNewLines();

    const tdm &dm_;
    std::unique_ptr<Database> db_;
    qint64 lastLine_ = 0;
    std::map<QString, int, CodeOrder> counts_;
    std::future<void> first_; // the last member: its end is waited for before the others go
};
