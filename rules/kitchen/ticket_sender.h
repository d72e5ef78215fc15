#pragma once

#include "core/tdm.h"

// Brings print jobs (c_xpdl) to their printers and marks those that have arrived. It works in a thread of its own and
// on its own connection, so no order waits for a printer. Every program that prints tickets has one.
class TicketSender {
public:
    explicit TicketSender(const tdm &dm);
    ~TicketSender(); // leaves the printers a moment to finish

    bool WaitUntilSent(int milliseconds);

    static void Send(const std::vector<qint64> &jobs); // does nothing in a program without one

private:
    class SendQueue;

    std::shared_ptr<SendQueue> queue_; // printers hold it weakly: one may finish after it is gone
};
