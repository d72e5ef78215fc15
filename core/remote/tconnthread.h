#pragma once

#include <chrono>
#include <thread>

class TRmoClient;

// The heartbeat of a client. It has a thread of its own, so that an attempt to reconnect keeps no window waiting.
class TConnthread {
public:
    TConnthread(TRmoClient &client, std::chrono::milliseconds interval);

private:
    void Execute(std::stop_token end);

    TRmoClient &client_;
    const std::chrono::milliseconds interval_;
    std::jthread thread_;
};
