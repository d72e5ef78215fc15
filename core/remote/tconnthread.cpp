/*
 * Calls the client's ReconnectTimer once per interval on its own thread, until the thread is asked
 * to stop.
 */
#include "core/remote/tconnthread.h"

#include "core/remote/trmoclient.h"

#include <condition_variable>

// The thread starts in this initializer and uses the other members at once, so thread_ must stay
// declared last.
TConnthread::TConnthread(TRmoClient &client, std::chrono::milliseconds interval)
    : client_(client), interval_(interval), thread_([this](std::stop_token end) { Execute(end); })
{
}

void TConnthread::Execute(std::stop_token end)
{
    std::mutex guard;
    std::unique_lock lock(guard);
    // A stop request ends the wait early, so destruction needn't sit out the interval.
    std::condition_variable_any pause;
    while (!pause.wait_for(lock, end, interval_, [&] { return end.stop_requested(); })) client_.ReconnectTimer();
}
