/*
 * Draws random choices from one seeded generator: the same seed and order of calls repeat them.
 */
#pragma once

#include <algorithm>
#include <chrono>
#include <random>
#include <thread>

class Dice {
public:
    explicit Dice(unsigned seed) : random_(seed) {}

    /* Both ends can come up. */
    int Between(int from, int to) { return std::uniform_int_distribution(from, to)(random_); }
    bool OneIn(int count) { return Between(1, count) == 1; }
    /* The list must not be empty, as the range would then end below its start. */
    template <class List> auto AnyOf(const List &list)
    {
        return *std::next(list.begin(), Between(0, int(list.size()) - 1));
    }
    template <class List> void Shuffle(List &list) { std::shuffle(list.begin(), list.end(), random_); }
    void Pause(std::chrono::milliseconds atMost) { std::this_thread::sleep_for(atMost * Between(0, 1000) / 1000.0); }

private:
    std::mt19937 random_;
};
