#pragma once

#include <QProcess>
#include <QTemporaryDir>

// A real SMTP server on this computer, with TLS from the first byte and a certificate for "localhost".
// It lets "maker" in with the password "secret".
class MailServer {
public:
    MailServer();
    ~MailServer();

    int Port() const { return port_; }
    void TrustCertificate() const;
    // Of each mail: receivers, subject, text and attachments as a mail program reads them, joined by "|".
    QStringList Received();

private:
    QTemporaryDir folder_;
    QProcess server_;
    int port_;
    QStringList received_;
};
