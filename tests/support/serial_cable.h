#pragma once

#include <QString>

// A serial port of which the test holds the other end.
class SerialCable {
public:
    SerialCable();
    ~SerialCable();

    QString Port() const { return port_; }
    QByteArray Received() const; // what was sent since the last time
    void Send(const QByteArray &bytes);

private:
    int here_ = -1, there_ = -1;
    QString port_;
};
