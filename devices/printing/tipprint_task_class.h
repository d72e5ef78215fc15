#pragma once

#include "core/tcp_client.h"
#include "devices/device_port.h"

#include <memory>

// A printer that the print monitor reaches itself: on the network, or on a serial port.
struct TPrintRecord {
    bool onNetwork = true;
    QString address; // or "COM1" …
    int port = 0;    // or the baud rate
    QString remark;
};

// A connection to it, to see whether it prints. Everything here takes its time and throws when it fails.
class TIpPrint_task_Class {
public:
    explicit TIpPrint_task_Class(const TPrintRecord &printer);

    void PrintTestPage(const QString &picture = {}) const; // a file that is printed first
    void PrintPicture(const QString &fileName) const;

    static bool Ping(const QString &address);

private:
    void SendLine(const QByteArray &bytes) const;

    TPrintRecord printer_;
    std::unique_ptr<TUVCTCPClient> network_;
    std::unique_ptr<DevicePort> serial_;
};
