/*
 * Starts a Python mail server with a fresh certificate and collects the mails it prints. The two
 * sides talk through standard output: first the line "ready", then one line for each mail.
 * TrustCertificate must come before the program under test opens its connection, and Received adds
 * the new lines to those read earlier.
 */
#include "tests/support/mail_server.h"

#include "tests/support/ports.h"

#include <QtNetwork/QSslConfiguration>

#include <gtest/gtest.h>

namespace {

constexpr int patience = 40'000;

// Gets the port as its argument. Line ends in a mail's text become "/", so that a text of several
// lines still fits the one-line form. The last statement keeps the process alive while the server
// works in a thread.
constexpr char script[] = R"(
import email, email.policy, ssl, sys
from aiosmtpd.controller import Controller
from aiosmtpd.smtp import AuthResult

class Reader:
    async def handle_DATA(self, server, session, envelope):
        mail = email.message_from_bytes(envelope.content, policy=email.policy.default)
        files = [part.get_filename() + ':' + part.get_content().decode() for part in mail.iter_attachments()]
        print(','.join(envelope.rcpt_tos), mail['Subject'], mail.get_body().get_content().replace('\n', '/'), *files,
            sep='|', flush=True)
        return '250 OK'

def admit(server, session, envelope, mechanism, who):
    return AuthResult(success=(who.login, who.password) == (b'maker', b'secret'), handled=False)

tls = ssl.create_default_context(ssl.Purpose.CLIENT_AUTH)
tls.load_cert_chain('certificate.pem', 'key.pem')
Controller(Reader(), hostname='127.0.0.1', port=int(sys.argv[1]), ssl_context=tls, auth_required=True,
    auth_require_tls=False,
           authenticator=admit, ready_timeout=30).start()
print('ready', flush=True)
sys.stdin.read()
)";

} // namespace

MailServer::MailServer() : port_(FreePort())
{
    server_.setWorkingDirectory(folder_.path());
    server_.startCommand(
        "openssl req -x509 -newkey ec -pkeyopt ec_paramgen_curve:prime256v1 -nodes -keyout key.pem -out "
        "certificate.pem -subj /CN=localhost -addext subjectAltName=DNS:localhost");
    // The script loads both files as it starts, so openssl has to be done.
    server_.waitForFinished(patience);
    server_.start("/usr/bin/python3", {"-X", "utf8", "-c", script, QString::number(port_)});
    // Ends with a whole line, when the process ends, or after 40 seconds without output. In the
    // last two cases the check below fails and shows Python's errors.
    while (!server_.canReadLine() && server_.waitForReadyRead(patience)) {}
    EXPECT_EQ(server_.readLine(), "ready\n") << server_.readAllStandardError().toStdString();
}

MailServer::~MailServer()
{
    server_.kill();
    server_.waitForFinished();
}

void MailServer::TrustCertificate() const
{
    // Changes the default of the whole process: later connections take it over, also those of
    // later tests.
    QSslConfiguration trust = QSslConfiguration::defaultConfiguration();
    trust.addCaCertificates(folder_.filePath("certificate.pem"));
    QSslConfiguration::setDefaultConfiguration(trust);
}

QStringList MailServer::Received()
{
    // Takes in what has arrived without waiting, so a test has to ask again until its mail is
    // there. An unfinished line stays for the next call.
    server_.waitForReadyRead(0);
    while (server_.canReadLine()) received_ << QString::fromUtf8(server_.readLine()).trimmed();
    return received_;
}
