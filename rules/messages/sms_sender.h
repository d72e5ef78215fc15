#pragma once

#include "core/database.h"

#include <chrono>
#include <thread>

// Sends the queued messages as long as it lives, and queues each day's birthday greetings.
// It has a thread and a connection of its own. Several programs may do so at once.
class SmsSender {
public:
    using Connect = std::function<std::unique_ptr<Database>()>;
    explicit SmsSender(Connect connect, std::chrono::milliseconds interval = std::chrono::seconds(10));

    // One round through the queue. What fails waits for the next.
    static void SendWaiting(Database &db, std::stop_token end = {});

private:
    std::jthread thread_;
};
