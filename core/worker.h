#pragma once

#include <condition_variable>
#include <deque>
#include <functional>
#include <mutex>
#include <thread>

// A thread for slow things, so that nobody waits for them. It does one after the other.
class Worker {
public:
    // One that waits for something looks at `end`; none may throw.
    using Task = std::function<void(std::stop_token end)>;

    Worker();
    ~Worker(); // ends the task in hand; those that haven't begun are dropped

    void Do(Task task);
    bool WaitUntilIdle(int milliseconds); // false when it is still busy then

private:
    void Work(std::stop_token end);

    std::mutex guard_;
    std::condition_variable_any changed_;
    std::deque<Task> tasks_; // the first one is in hand
    std::jthread thread_;
};
