/*
 * Sends bytes to a device file and returns once its output queue is empty. The constructor opens
 * the file without blocking and sets up the line; Write then feeds the device as it finds room and
 * hands over to WaitUntilSent. System errors and standstills in these steps end in GiveUp, which
 * throws an Error with the path and the reason.
 */
#include "devices/device_port.h"

#include "core/error.h"

#include <QDeadlineTimer>
#include <QFile>
#include <QThread>

#include <cerrno>
#include <climits>
#include <cstring>
#include <fcntl.h>
#include <poll.h>
#include <sys/ioctl.h>
#include <termios.h>
#include <unistd.h>

namespace {

constexpr int patience = 5000; // milliseconds in which something must move

void SetUpSerialPort(int port, int baud)
{
    termios line;
    // A device without line settings, such as a parallel port, fails here and needs no setting up.
    if (tcgetattr(port, &line) != 0) return;
    cfmakeraw(&line); // no byte is changed on its way
    line.c_cflag |= CLOCAL;
    if (baud != 0 && cfsetspeed(&line, speed_t(baud)) != 0) throw Error("串口的波特率设置不正确。请检查！");
    tcsetattr(port, TCSANOW, &line);
}

} // namespace

DevicePort::DevicePort(const QString &path, int baud)
    : path_(path), port_(open(QFile::encodeName(path), O_WRONLY | O_APPEND | O_NOCTTY | O_NONBLOCK | O_CLOEXEC))
{
    if (port_ < 0) GiveUp(errno);
    try {
        SetUpSerialPort(port_, baud);
    } catch (const Error &) {
        // The destructor doesn't run for an object whose constructor throws.
        close(port_);
        throw;
    }
}

DevicePort::~DevicePort() { close(port_); }

void DevicePort::GiveUp(int code) const
{
    if (port_ >= 0) tcflush(port_, TCOFLUSH); // closing would wait for it
    throw Error(path_ + "：" + QString::fromUtf8(strerror(code)));
}

void DevicePort::Write(const QByteArray &bytes) const
{
    for (qsizetype sent = 0; sent < bytes.size();) {
        pollfd ready{port_, POLLOUT, 0};
        if (poll(&ready, 1, patience) == 0) GiveUp(ETIMEDOUT);
        const ssize_t count = write(port_, bytes.constData() + sent, size_t(bytes.size() - sent));
        if (count >= 0) sent += count;
        else if (errno != EAGAIN && errno != EINTR) GiveUp(errno);
    }
    WaitUntilSent();
}

void DevicePort::WaitUntilSent() const
{
    QDeadlineTimer limit(patience);
    int waiting = 0, before = INT_MAX;
    while (ioctl(port_, TIOCOUTQ, &waiting) == 0 && waiting > 0) {
        // The limit starts anew whenever the queue has shrunk, so only a standstill counts: 2400
        // bytes at 2400 baud take about ten seconds and still get through.
        if (waiting < before) limit.setRemainingTime(patience);
        if (limit.hasExpired()) GiveUp(ETIMEDOUT);
        before = waiting;
        QThread::msleep(5);
    }
}
