#include "tests/support/network_printer.h"

#include <gtest/gtest.h>

#include <netinet/in.h>
#include <sys/socket.h>
#include <unistd.h>

NetworkPrinter::NetworkPrinter() : socket_(socket(AF_INET, SOCK_STREAM | SOCK_CLOEXEC, 0))
{
    sockaddr_in address{.sin_family = AF_INET, .sin_addr = {htonl(INADDR_LOOPBACK)}};
    socklen_t size = sizeof address;
    bind(socket_, reinterpret_cast<sockaddr *>(&address), size);
    listen(socket_, 5);
    getsockname(socket_, reinterpret_cast<sockaddr *>(&address), &size);
    port_ = ntohs(address.sin_port);
    thread_ = std::thread([this] { Work(); });
}

NetworkPrinter::~NetworkPrinter()
{
    shutdown(socket_, SHUT_RDWR);
    thread_.join();
    close(socket_);
}

void NetworkPrinter::Work()
{
    for (int guest; (guest = accept(socket_, nullptr, nullptr)) >= 0; close(guest)) {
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
