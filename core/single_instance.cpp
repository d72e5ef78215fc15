/*
 * Marks a running program by a datagram socket bound to a name in Linux's abstract namespace. The
 * bind of the first start succeeds, and those of later ones fail while that socket is open. Runs
 * probes the name with a connect, and Tell sends words to it, joined by newlines. The notifier
 * that Hear sets up reads them in the first program's event loop and hands them to the callback.
 */
#include "core/single_instance.h"

#include "core/settings.h"

#include <QCryptographicHash>
#include <QFileInfo>
#include <QSocketNotifier>

#include <cstring>
#include <sys/socket.h>
#include <sys/un.h>
#include <unistd.h>

namespace {

// A socket name that stands in no folder: the system forgets it together with the process.
template <class Use> bool WithAddress(const QString &program, Use use)
{
    // The hash covers the folder, and it keeps the name at 11 + 40 bytes, which fit into sun_path
    // however long the path is.
    const QString path = QFileInfo(ProgramFolder()).canonicalFilePath() + '/' + program;
    const QByteArray name = "restaurant-" + QCryptographicHash::hash(path.toUtf8(), QCryptographicHash::Sha1).toHex();
    sockaddr_un address{.sun_family = AF_UNIX};
    // The first byte stays zero, which makes the name abstract. Such a name ends where the given
    // size ends, so the size must leave out the unused rest of sun_path.
    memcpy(address.sun_path + 1, name.constData(), size_t(name.size()));
    return use(reinterpret_cast<const sockaddr *>(&address),
               socklen_t(offsetof(sockaddr_un, sun_path) + 1 + size_t(name.size()))) == 0;
}

constexpr int mostBytesHeard = 4096;

int NewSocket() { return socket(AF_UNIX, SOCK_DGRAM | SOCK_CLOEXEC, 0); }

} // namespace

SingleInstance::SingleInstance(const QString &program) : socket_(NewSocket())
{
    first_ = WithAddress(program,
                         [this](const sockaddr *address, socklen_t size) { return bind(socket_, address, size); });
}

SingleInstance::~SingleInstance() { close(socket_); }

bool SingleInstance::Runs(const QString &program)
{
    const int probe = NewSocket();
    const bool runs = WithAddress(
        program, [probe](const sockaddr *address, socklen_t size) { return connect(probe, address, size); });
    close(probe);
    return runs;
}

void SingleInstance::Hear(std::function<void(const QStringList &words)> act)
{
    heard_ = std::make_unique<QSocketNotifier>(socket_, QSocketNotifier::Read);
    QObject::connect(heard_.get(), &QSocketNotifier::activated, [this, act = std::move(act)] {
        QByteArray words(mostBytesHeard, Qt::Uninitialized);
        const ssize_t size = recv(socket_, words.data(), size_t(words.size()), MSG_DONTWAIT);
        // A message without words still calls `act`, with an empty list; a failed recv doesn't.
        if (size >= 0) act(QString(words.left(size)).split('\n', Qt::SkipEmptyParts));
    });
}

void SingleInstance::Tell(const QString &program, const QStringList &words)
{
    const QByteArray bytes = words.join('\n').toUtf8().left(mostBytesHeard);
    const int socket = NewSocket();
    WithAddress(program, [&](const sockaddr *address, socklen_t size) {
        return sendto(socket, bytes.constData(), size_t(bytes.size()), MSG_DONTWAIT, address, size) < 0;
    });
    close(socket);
}
