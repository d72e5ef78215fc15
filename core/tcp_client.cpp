/*
 * Wraps one IPv4 stream socket whose calls wait in poll, not in connect, send or recv. Address,
 * mode and timeout are set while it is closed; then SetActive connects, or Adopt takes over a
 * finished connection. Sending and receiving loop over partial transfers and go through WaitFor
 * before each one, which is where the timeout and the abort flag are looked at. A failed wait or
 * transfer is thrown as EUVCSocketError, naming the call.
 */
#include "core/tcp_client.h"

#include <QDeadlineTimer>
#include <QScopeGuard>
#include <QThread>

#include <cerrno>
#include <cstring>
#include <linux/sockios.h>
#include <netdb.h>
#include <netinet/tcp.h>
#include <poll.h>
#include <sys/ioctl.h>
#include <sys/socket.h>
#include <unistd.h>

// A delegating constructor can't initialise members too, so the code is set in the body. Errors
// made from a text alone keep code 0.
EUVCSocketError::EUVCSocketError(int code, const QString &call)
    : EUVCSocketError(QString::fromUtf8(strerror(code)) + " " + call, call)
{
    code_ = code;
}

TUVCTCPClient::~TUVCTCPClient() { SetActive(false); }

void TUVCTCPClient::MustBeClosed() const
{
    if (Active()) throw Error("Can't change value while socket is active");
}

void TUVCTCPClient::SetRemoteAddr(const TUVCInetAddr &address)
{
    MustBeClosed();
    remote_ = address;
}
void TUVCTCPClient::SetBlockMode(TUVCBlockMode mode)
{
    MustBeClosed();
    mode_ = mode;
}
void TUVCTCPClient::SetTimeout(int milliseconds)
{
    MustBeClosed();
    timeout_ = milliseconds;
}

void TUVCTCPClient::SetActive(bool active)
{
    if (active == Active()) return;
    if (!active) {
        close(socket_);
        socket_ = -1;
        return;
    }
    const addrinfo wanted{.ai_family = AF_INET, .ai_socktype = SOCK_STREAM};
    addrinfo *found = nullptr;
    if (getaddrinfo(remote_.Address.toUtf8(), QByteArray::number(remote_.Port), &wanted, &found) != 0)
        throw EUVCSocketError("host is unreachable", "connect");
    const auto release = qScopeGuard([&] { freeaddrinfo(found); });

    // Non-blocking in both modes, so that only WaitFor decides how long a call may take.
    socket_ = socket(AF_INET, SOCK_STREAM | SOCK_NONBLOCK | SOCK_CLOEXEC, 0);
    if (socket_ < 0) throw EUVCSocketError(errno, "socket");
    // Without this a failed connect would leave Active() true and the settings locked.
    auto closeAgain = qScopeGuard([&] { SetActive(false); });
    if (connect(socket_, found->ai_addr, found->ai_addrlen) < 0 && errno != EINPROGRESS)
        throw EUVCSocketError(errno, "connect");
    // In the other mode a refused connection comes out later, from the first SendBuf, and under
    // the name "send".
    if (mode_ == TUVCBlockMode::bmBlocking) WaitUntilWritable("connect");
    closeAgain.dismiss();
}

void TUVCTCPClient::WaitFor(short event, const char *call) const
{
    constexpr int glanceMilliseconds = 100;               // so often it looks whether it was aborted
    if (!Active()) throw EUVCSocketError(ENOTCONN, call); // poll would wait for nothing
    const QDeadlineTimer limit(timeout_);
    for (pollfd ready{socket_, event, 0}; !aborted_;) {
        // With a timeout of 3000 it polls in slices of 100 ms; with 50 in slices of 50.
        const int count = poll(&ready, 1, std::min(timeout_, glanceMilliseconds));
        // Errors and hang-ups count as ready too; the caller learns of them from SO_ERROR or recv.
        if (count > 0) return;
        if (count < 0 && errno != EINTR) throw EUVCSocketError(errno, call);
        if (limit.hasExpired()) throw EUVCSocketError(ETIMEDOUT, call);
    }
    throw EUVCSocketError(ECONNABORTED, call);
}

void TUVCTCPClient::WaitUntilWritable(const char *call) const
{
    WaitFor(POLLOUT, call);
    int code = 0;
    socklen_t size = sizeof code;
    // A socket whose connect has failed also polls as writable; only SO_ERROR tells the two apart.
    getsockopt(socket_, SOL_SOCKET, SO_ERROR, &code, &size);
    if (code != 0) throw EUVCSocketError(code, call);
}

void TUVCTCPClient::SendBuf(const QByteArray &bytes)
{
    for (qsizetype sent = 0; sent < bytes.size();) {
        WaitUntilWritable("send");
        // Without MSG_NOSIGNAL, writing to a closed connection would raise SIGPIPE and could end
        // the whole program.
        const ssize_t count = send(socket_, bytes.constData() + sent, size_t(bytes.size() - sent), MSG_NOSIGNAL);
        if (count >= 0) sent += count;
        else if (errno != EAGAIN && errno != EINTR) throw EUVCSocketError(errno, "send");
    }
}

void TUVCTCPClient::SendText(const QByteArray &text) { SendBuf(text + '\0'); }

void TUVCTCPClient::WaitUntilTaken() const
{
    const QDeadlineTimer limit(timeout_);
    // SIOCOUTQ gives the bytes not yet acknowledged. A socket with room polls as writable at once,
    // so the sleep keeps this loop from spinning.
    for (int waiting = 1; waiting > 0;) {
        WaitUntilWritable("send"); // a broken connection shows here
        if (ioctl(socket_, SIOCOUTQ, &waiting) < 0) throw EUVCSocketError(errno, "ioctl");
        if (waiting > 0 && limit.hasExpired()) throw EUVCSocketError(ETIMEDOUT, "send");
        if (waiting > 0) QThread::msleep(5);
    }
}

// From here on this object owns the socket and closes it.
void TUVCTCPClient::Adopt(int acceptedSocket)
{
    MustBeClosed();
    socket_ = acceptedSocket;
}

void TUVCTCPClient::BeginDialogue(int timeoutMilliseconds)
{
    const int yes = 1;
    setsockopt(socket_, IPPROTO_TCP, TCP_NODELAY, &yes, sizeof yes);
    timeout_ = timeoutMilliseconds;
}

QByteArray TUVCTCPClient::ReceiveBuf(qsizetype size)
{
    QByteArray bytes; // grows with what arrives, not with what was announced
    char piece[1 << 16];
    while (bytes.size() < size) {
        WaitFor(POLLIN, "recv");
        // Never asks for more than is missing, so bytes of a following message stay in the socket.
        // Of 100000 bytes, once 65536 are in, it asks for 34464 at most.
        const ssize_t count = recv(socket_, piece, std::min(sizeof piece, size_t(size - bytes.size())), 0);
        if (count > 0) bytes.append(piece, count);
        else if (count == 0) throw EUVCSocketError(ECONNRESET, "recv");
        else if (errno != EAGAIN && errno != EINTR) throw EUVCSocketError(errno, "recv");
    }
    return bytes;
}

// The zero timeout makes poll return at once. It ignores a negative descriptor, so a closed client
// gives false.
bool TUVCTCPClient::IsReadable() const
{
    pollfd ready{socket_, POLLIN, 0};
    return poll(&ready, 1, 0) > 0;
}
