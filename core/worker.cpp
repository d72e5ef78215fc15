/*
 * Runs queued tasks one at a time on its own thread, which sleeps until Do adds one or a stop is
 * requested.
 */
#include "core/worker.h"

Worker::Worker() : thread_([this](std::stop_token end) { Work(end); }) {}

// thread_ is declared last and so destroyed first: it requests the stop and joins while the queue
// and the mutex still exist.
Worker::~Worker() = default;

void Worker::Do(Task task)
{
    const std::lock_guard lock(guard_);
    tasks_.push_back(std::move(task));
    changed_.notify_all();
}

bool Worker::WaitUntilIdle(int milliseconds)
{
    std::unique_lock lock(guard_);
    return changed_.wait_for(lock, std::chrono::milliseconds(milliseconds), [this] { return tasks_.empty(); });
}

void Worker::Work(std::stop_token end)
{
    std::unique_lock lock(guard_);
    while (changed_.wait(lock, end, [this] { return !tasks_.empty(); }) && !end.stop_requested()) {
        const Task &task = tasks_.front(); // stays in place while others are added
        lock.unlock();
        task(end);
        lock.lock();
        // Removed only after it has run, so WaitUntilIdle counts the task in hand as well.
        tasks_.pop_front();
        changed_.notify_all();
    }
}
