/*
 * A pseudo-terminal pair serves as the cable: the program opens the port by its name, and the test
 * uses the other end.
 */
#include "tests/support/serial_cable.h"

#include <gtest/gtest.h>

#include <fcntl.h>
#include <pty.h>
#include <termios.h>
#include <unistd.h>

SerialCable::SerialCable()
{
    char name[100] = "";
    EXPECT_EQ(openpty(&here_, &there_, name, nullptr, nullptr), 0);
    // Without this, Received would block after the last byte instead of returning what it has.
    fcntl(here_, F_SETFL, O_NONBLOCK);
    port_ = name;
}

SerialCable::~SerialCable()
{
    close(here_);
    close(there_);
}

QByteArray SerialCable::Received() const
{
    QByteArray bytes;
    char some[1000];
    for (ssize_t count; (count = read(here_, some, sizeof some)) > 0;) bytes.append(some, count);
    return bytes;
}

void SerialCable::Send(const QByteArray &bytes)
{
    EXPECT_EQ(write(here_, bytes.constData(), bytes.size()), bytes.size());
}
