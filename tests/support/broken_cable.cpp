/*
 * Stands between a PostgreSQL client and its server on Unix sockets, and cuts one connection when
 * a piece containing the given statement comes by. The constructor listens in a temporary folder,
 * which it puts into its settings as the server, and starts Run, which copies bytes both ways. The
 * break either withholds the statement or lets it through and drops the answer. The destructor
 * ends the thread before it closes the listener.
 */
#include "tests/support/broken_cable.h"

#include <fcntl.h>
#include <poll.h>
#include <sys/socket.h>
#include <sys/un.h>
#include <unistd.h>

namespace {

// The name that libpq looks for in a folder given as host, with port 5432.
constexpr const char *socketName = "/.s.PGSQL.5432";

sockaddr_un Address(const QByteArray &folder)
{
    sockaddr_un address{.sun_family = AF_UNIX};
    qstrncpy(address.sun_path, folder + socketName, sizeof address.sun_path);
    return address;
}

QByteArray Receive(int socket)
{
    QByteArray bytes(65536, Qt::Uninitialized);
    bytes.truncate(std::max<ssize_t>(0, read(socket, bytes.data(), size_t(bytes.size()))));
    return bytes;
}

} // namespace

BrokenCable::BrokenCable(const ConnectionSettings &settings, const QByteArray &statement, Break where)
    : settings_(settings), server_(settings.Server.toLocal8Bit()), statement_(statement), where_(where)
{
    settings_.Server = folder_.path();
    const sockaddr_un address = Address(folder_.path().toLocal8Bit());
    listener_ = socket(AF_UNIX, SOCK_STREAM | SOCK_CLOEXEC, 0);
    if (bind(listener_, reinterpret_cast<const sockaddr *>(&address), sizeof address) != 0 ||
        listen(listener_, 5) != 0 || pipe2(stop_, O_CLOEXEC) != 0)
        throw std::runtime_error("no cable");
    thread_ = std::thread([this] { Run(); });
}

BrokenCable::~BrokenCable()
{
    // Nothing is written to the pipe: closing this end makes the other one report a hangup, which
    // wakes the poll without a time limit.
    close(stop_[1]);
    thread_.join();
    close(stop_[0]);
    close(listener_);
}

void BrokenCable::Run()
{
    struct Wire {
        int client, server;
    };
    std::vector<Wire> wires;
    bool broken = false;
    for (;;) {
        std::vector<pollfd> watched{{stop_[0], POLLIN, 0}, {listener_, POLLIN, 0}};
        // Closed ends stay in the list as -1, which poll skips with no events, so wire i keeps its
        // places 2 + 2i and 3 + 2i.
        for (const Wire &wire : wires)
            watched.insert(watched.end(), {{wire.client, POLLIN, 0}, {wire.server, POLLIN, 0}});
        poll(watched.data(), watched.size(), -1);
        if (watched[0].revents) break;

        for (size_t i = 0; i < wires.size(); ++i) {
            Wire &wire = wires[i];
            if (watched[2 + 2 * i].revents) {
                const QByteArray sent = Receive(wire.client);
                // Only the first match breaks, so the same statement gets through when it is sent
                // again.
                const bool breaks = !broken && sent.contains(statement_);
                if (!(breaks && where_ == BeforeTheServer))
                    send(wire.server, sent.data(), size_t(sent.size()), MSG_NOSIGNAL);
                // Blocks until the server has begun to answer, so the client is cut only after the
                // server has responded.
                if (breaks && where_ == BeforeTheAnswer) Receive(wire.server);
                if (breaks || sent.isEmpty()) close(std::exchange(wire.client, -1));
                broken |= breaks;
            }
            if (watched[3 + 2 * i].revents) {
                const QByteArray answer = Receive(wire.server);
                send(wire.client, answer.data(), size_t(answer.size()), MSG_NOSIGNAL);
                if (answer.isEmpty())
                    for (int *end : {&wire.server, &wire.client}) close(std::exchange(*end, -1));
            }
        }
        // New wires come last, since `watched` has no entries for them in this round.
        if (watched[1].revents) {
            const Wire wire{accept4(listener_, nullptr, nullptr, SOCK_CLOEXEC),
                            socket(AF_UNIX, SOCK_STREAM | SOCK_CLOEXEC, 0)};
            const sockaddr_un address = Address(server_);
            connect(wire.server, reinterpret_cast<const sockaddr *>(&address), sizeof address);
            wires.push_back(wire);
        }
    }
    for (const Wire &wire : wires)
        for (const int end : {wire.client, wire.server}) close(end);
}
