/*
 * Hands out loopback TCP ports: FreePort tries one number after another until Listener can open a
 * socket there.
 */
#include "tests/support/ports.h"

#include <netinet/in.h>
#include <unistd.h>

// Below the ports that connections get: a client that waits for a server there could reach itself.
int FreePort()
{
    // Neighbouring process ids start 16 ports apart, so that parallel tests seldom try the same
    // one: process 1000 begins at 12000 + 16000 % 20000 = 28000.
    constexpr int lowest = 12000, count = 20000, eachProcess = 16;
    static int next = getpid() * eachProcess;
    for (;;) {
        const int port = lowest + next++ % count, listener = Listener(port);
        if (listener < 0) continue;
        close(listener);
        return port;
    }
}

int Listener(int port)
{
    const int listener = socket(AF_INET, SOCK_STREAM | SOCK_CLOEXEC, 0);
    const sockaddr_in address{
        .sin_family = AF_INET, .sin_port = htons(uint16_t(port)), .sin_addr = {htonl(INADDR_LOOPBACK)}};
    if (bind(listener, reinterpret_cast<const sockaddr *>(&address), sizeof address) == 0 &&
        listen(listener, SOMAXCONN) == 0)
        return listener;
    close(listener);
    return -1;
}

int PortOf(int listener)
{
    // For a listener opened with port 0 the system picks the number, so it has to be asked of the
    // socket.
    sockaddr_in address{};
    socklen_t size = sizeof address;
    getsockname(listener, reinterpret_cast<sockaddr *>(&address), &size);
    return ntohs(address.sin_port);
}
