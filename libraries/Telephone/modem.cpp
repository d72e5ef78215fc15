/*
 * Finds callers' numbers in the lines that a modem sends, without ever waiting for it. NextCall
 * opens the port if need be and takes lines from NextLine, which reads more only when no whole
 * line is left. Any failure closes the port, and the next NextCall opens it again.
 */
#include "libraries/Telephone/modem.h"

#include <QRegularExpression>

#include <cerrno>
#include <fcntl.h>
#include <termios.h>
#include <unistd.h>

namespace {
constexpr int longestLine = 256, mostAtOnce = 4096;
} // namespace

void Modem::SetType(int type)
{
    // Kept because each later Open has to send it again.
    type_ = QByteArray::number(type);
    Close();
    Open();
}

void Modem::Open()
{
    port_ = open(path_.constData(), O_RDWR | O_NONBLOCK | O_NOCTTY | O_CLOEXEC);
    termios line;
    if (port_ < 0 || tcgetattr(port_, &line) != 0) return Close();
    cfmakeraw(&line); // else the modem gets its own lines back as commands
    // CLOCAL ignores the carrier line, as no data connection exists while listening.
    line.c_cflag |= CLOCAL | CREAD;
    tcsetattr(port_, TCSANOW, &line);
    triedOlderCommand_ = false;
    Send("AT+VCID=" + type_);
}

void Modem::Close()
{
    if (port_ < 0) return;
    tcflush(port_, TCOFLUSH); // else closing waits for what can't be sent
    close(port_);
    port_ = -1;
    received_.clear();
}

void Modem::Send(const QByteArray &command)
{
    const QByteArray bytes = command + '\r';
    if (write(port_, bytes.constData(), bytes.size()) != bytes.size()) Close();
}

void Modem::Read()
{
    char bytes[mostAtOnce];
    const ssize_t count = read(port_, bytes, sizeof bytes);
    // Both line ends become '\r'; "RING\r\n" gives "RING" and an empty line, which matches
    // nothing.
    if (count > 0) received_ += QByteArray(bytes, count).replace('\n', '\r');
    else if (count == 0 || (errno != EAGAIN && errno != EINTR)) Close();
}

// Half a line waits for its rest; endless noise doesn't.
std::optional<QByteArray> Modem::NextLine()
{
    if (port_ >= 0 && !received_.contains('\r')) Read();
    const qsizetype end = received_.indexOf('\r');
    if (end < 0) {
        received_ = received_.right(longestLine);
        return {};
    }
    const QByteArray line = received_.left(end);
    received_.remove(0, end + 1);
    return line;
}

std::optional<QByteArray> Modem::NextCall()
{
    static const QRegularExpression call("NMBR *= *([0-9+*#-]*)"); // "P" and "O" stand for no number
    if (port_ < 0) Open();
    // The limit lets a caller return even if the modem never stops sending.
    for (int lines = 0; lines < mostAtOnce; ++lines) {
        const auto line = NextLine();
        if (!line) break;
        if (const auto found = call.match(QString::fromLatin1(*line)); found.hasMatch())
            return found.captured(1).toLatin1();
        // Only the first error after opening triggers the other command, so a second refusal can't
        // start a loop.
        if (line->contains("ERROR") && !std::exchange(triedOlderCommand_, true)) Send("AT#CID=" + type_);
    }
    return {};
}
