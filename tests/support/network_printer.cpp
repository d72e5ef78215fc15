/*
 * A background thread takes connections one after another, reads each to its end and queues the
 * bytes as one document; the test takes them out in order of arrival.
 */
#include "tests/support/network_printer.h"

#include <gtest/gtest.h>

#include <sys/socket.h>
#include <unistd.h>

// The thread starts last, because thread_ is declared after the socket, lock and queue that Work
// uses.
NetworkPrinter::NetworkPrinter() : listener_(Listener()), thread_([this] { Work(); }) {}

NetworkPrinter::~NetworkPrinter()
{
    // Shutting the socket down makes a blocked accept fail, which ends Work; the descriptor is
    // closed only when the thread no longer uses it.
    shutdown(listener_, SHUT_RDWR);
    thread_.join();
    close(listener_);
}

void NetworkPrinter::Work()
{
    for (int guest; (guest = accept(listener_, nullptr, nullptr)) >= 0; close(guest)) {
        QByteArray document;
        char bytes[4096];
        for (ssize_t count; (count = read(guest, bytes, sizeof bytes)) > 0;) document.append(bytes, count);
        const std::lock_guard lock(guard_);
        documents_.push_back(document);
        arrived_.notify_one();
    }
}

QByteArray NetworkPrinter::NextDocument()
{
    std::unique_lock lock(guard_);
    if (!arrived_.wait_for(lock, std::chrono::seconds(20), [this] { return !documents_.empty(); })) {
        ADD_FAILURE() << "nothing was printed";
        return {};
    }
    const QByteArray document = documents_.front();
    documents_.pop_front();
    return document;
}
