#pragma once

#include <QString>

// A device that takes bytes: a serial or parallel port, or a pseudo terminal. One that is off holds nobody up for long.
class DevicePort {
public:
    explicit DevicePort(const QString &path, int baud = 0); // the speed of a serial port; 0: as it is set
    ~DevicePort();
    DevicePort(const DevicePort &) = delete;

    void Write(const QByteArray &bytes) const; // until the device has them all

private:
    [[noreturn]] void GiveUp(int code) const;
    void WaitUntilSent() const;

    QString path_;
    int port_;
};
