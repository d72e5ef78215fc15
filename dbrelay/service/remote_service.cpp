/*
 * Listens on a TCP port and keeps a RemoteSession for each connection it admits. One thread polls
 * the listener, admits callers and tidies the list; a second one runs the role's Watch. The list
 * is shared with callers of Branches, so both sides take guard_ before they touch it.
 */
#include "dbrelay/service/remote_service.h"

#include <arpa/inet.h>
#include <poll.h>
#include <unistd.h>

namespace {

constexpr int tidyMilliseconds = 100;
constexpr int mostStrangers = 256;   // connections that haven't logged in: the oldest makes room for the next
constexpr int mostSessions = 768;    // a process has 1024 files
constexpr int mostOfOneAddress = 64; // logged in: each may hold a long text or answer

QString LoginPair(const ServiceSettings &settings)
{
    if (settings.User.isEmpty() || settings.Pass.isEmpty()) throw Error("请先设置分店登录的用户名和密码！");
    return settings.User + loginSeparator + settings.Pass;
}

} // namespace

// The members are made in the order of their declaration: a missing login pair or a failing
// database throws before there is a socket, so only the failure below has to close it.
RemoteService::RemoteService(const ServiceSettings &settings, const ConnectionSettings &database,
                             std::chrono::seconds longestCall)
    : loginPair_(LoginPair(settings)), role_(database),
      listener_(socket(AF_INET, SOCK_STREAM | SOCK_NONBLOCK | SOCK_CLOEXEC, 0))
{
    const int yes = 1;
    setsockopt(listener_, SOL_SOCKET, SO_REUSEADDR, &yes, sizeof yes);
    sockaddr_in address{.sin_family = AF_INET, .sin_port = htons(quint16(settings.Port))};
    socklen_t size = sizeof address;
    auto *any = reinterpret_cast<sockaddr *>(&address);
    // A port beyond 16 bits would be cut silently, 65537 to 1, hence the comparison.
    if (quint16(settings.Port) != settings.Port || bind(listener_, any, size) < 0 || listen(listener_, SOMAXCONN) < 0) {
        close(listener_);
        throw Error(QString("无法使用端口[%1]，它可能已被其它程序占用！").arg(settings.Port));
    }
    getsockname(listener_, any, &size);
    port_ = ntohs(address.sin_port);
    // The threads start last because they use the listener, the role and the list at once.
    thread_ = std::jthread([this](std::stop_token end) { Listen(end); });
    watch_ = std::jthread([this, longestCall](std::stop_token end) { role_.Watch(end, longestCall); });
}

RemoteService::~RemoteService()
{
    // Listen must have ended before the listener is closed and the list is walked without the
    // lock. The sessions are destroyed after this body but before role_ and turns_, to which they
    // hold references.
    thread_.request_stop();
    watch_.request_stop();
    thread_.join();
    close(listener_);
    for (RemoteSession &session : sessions_) session.Abort(); // all at once: each takes a moment to notice
}

QStringList RemoteService::Branches() const
{
    const std::lock_guard lock(guard_);
    QStringList names;
    for (const RemoteSession &session : sessions_)
        if (session.IsLoggedIn() && !session.HasEnded()) names << session.Name();
    return names;
}

void RemoteService::Listen(std::stop_token end)
{
    while (!end.stop_requested()) {
        pollfd waiting{listener_, POLLIN, 0};
        const bool hasCaller = poll(&waiting, 1, tidyMilliseconds) > 0;
        const std::lock_guard lock(guard_);
        if (hasCaller) Admit();
        Tidy();
    }
}

void RemoteService::Admit()
{
    sockaddr_in address{};
    socklen_t size = sizeof address;
    const int socket = accept4(listener_, reinterpret_cast<sockaddr *>(&address), &size, SOCK_NONBLOCK | SOCK_CLOEXEC);
    // The caller may be gone again since poll; the listener doesn't block, so this returns at
    // once.
    if (socket < 0) return;
    if (sessions_.size() >= mostSessions) {
        close(socket);
        return;
    }
    char name[INET_ADDRSTRLEN] = {};
    inet_ntop(AF_INET, &address.sin_addr, name, sizeof name);
    sessions_.emplace_back(socket, name, loginPair_, role_, turns_);
}

void RemoteService::Tidy()
{
    // Removing a session joins its thread, which is short here: ended_ is the last thing that
    // thread sets.
    sessions_.remove_if([](const RemoteSession &session) { return session.HasEnded(); });
    int strangers = 0;
    QHash<QString, int> known;
    // Counting starts at the newest, so the surplus falls on the oldest: of 257 strangers, the
    // first to come is aborted.
    for (auto session = sessions_.rbegin(); session != sessions_.rend(); ++session) {
        const bool isTooMany = session->IsLoggedIn() ? ++known[session->Address()] > mostOfOneAddress
                                                     : ++strangers > mostStrangers || session->IsLateWithLogin();
        // This only asks the session to end; a later Tidy removes it once its thread is through.
        if (isTooMany) session->Abort();
    }
}
