#pragma once

#include <QString>

struct Tmail {
    QString host;
    bool usesSsl = true; // TLS from the first byte, on `port`; else a plain connection on port 25
    bool hasAttachment = false;
    int port = 465;
    QString user, password;
    QString from, to;   // several receivers are joined by "," or ";"
    QString attachment; // a file; one that is missing is left out
    QString subject, body;
};

// Waits for the server, so it belongs into a worker. False when the mail wasn't taken; the debug log says why.
bool SendMail(const Tmail &mail);
