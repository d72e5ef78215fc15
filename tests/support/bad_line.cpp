/*
 * Carries bytes between TCP clients and a server on this computer in one thread, and cuts a
 * connection when the fate function says so. Run polls the listener and both ends of each call,
 * then lets each Call pass on what has arrived. A Call whose Relay returns false is erased, which
 * closes both its sockets.
 */
#include "tests/support/bad_line.h"

#include <list>
#include <netinet/in.h>
#include <netinet/tcp.h>
#include <poll.h>
#include <unistd.h>

namespace {

// What has arrived: nothing when all is quiet, an empty piece at the end.
std::optional<QByteArray> Receive(int socket)
{
    char piece[1 << 16];
    const ssize_t count = recv(socket, piece, sizeof piece, MSG_DONTWAIT);
    if (count < 0 && errno == EAGAIN) return {};
    // An error other than EAGAIN gives an empty piece too, so a reset connection ends the call
    // like an orderly close.
    return QByteArray(piece, std::max<ssize_t>(count, 0));
}

class Call {
public:
    Call(int client, int serverPort) : client(client), server(socket(AF_INET, SOCK_STREAM | SOCK_CLOEXEC, 0))
    {
        const sockaddr_in address{
            .sin_family = AF_INET, .sin_port = htons(quint16(serverPort)), .sin_addr = {htonl(INADDR_LOOPBACK)}};
        connect(server, reinterpret_cast<const sockaddr *>(&address), sizeof address);
        const int yes = 1;
        for (const int end : {client, server}) setsockopt(end, IPPROTO_TCP, TCP_NODELAY, &yes, sizeof yes);
    }
    ~Call()
    {
        close(client);
        close(server);
    }

    bool Relay(const std::function<BadLine::Fate(const QByteArray &)> &fateOf) // false when it is over
    {
        if (const auto sent = Receive(client)) {
            const BadLine::Fate fate = sent->isEmpty() ? BadLine::IsLost : fateOf(*sent);
            if (fate == BadLine::IsLost) return false;
            // The mark stays set, so these bytes still reach the server, and its next answer ends
            // the call unsent.
            losesAnswer_ |= fate == BadLine::LosesAnswer;
            send(server, sent->constData(), size_t(sent->size()), MSG_NOSIGNAL);
        }
        if (const auto answer = Receive(server)) {
            if (answer->isEmpty() || losesAnswer_) return false;
            send(client, answer->constData(), size_t(answer->size()), MSG_NOSIGNAL);
        }
        return true;
    }

    const int client, server;

private:
    bool losesAnswer_ = false;
};

} // namespace

BadLine::BadLine(int serverPort, std::function<Fate(const QByteArray &)> fate)
    : serverPort_(serverPort), fate_(std::move(fate)), listener_(Listener())
{
    thread_ = std::jthread([this](std::stop_token end) { Run(end); });
}

BadLine::~BadLine()
{
    thread_.request_stop();
    // Run uses the listener, so the thread must be over before it is closed.
    thread_.join();
    close(listener_);
}

void BadLine::Run(std::stop_token end)
{
    // A list leaves its elements in place; copying a Call would let two destructors close the same
    // sockets.
    std::list<Call> calls;
    while (!end.stop_requested()) {
        std::vector<pollfd> ends{{listener_, POLLIN, 0}};
        for (const Call &call : calls) ends.insert(ends.end(), {{call.client, POLLIN, 0}, {call.server, POLLIN, 0}});
        // A stop request doesn't wake poll, so the 20 ms limit bounds how long it goes unnoticed.
        poll(ends.data(), ends.size(), 20);
        if (ends[0].revents) calls.emplace_back(accept4(listener_, nullptr, nullptr, SOCK_CLOEXEC), serverPort_);
        for (auto call = calls.begin(); call != calls.end();)
            call = call->Relay(fate_) ? std::next(call) : calls.erase(call);
    }
}
