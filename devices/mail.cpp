/*
 * Builds a mail as one block of text and hands it to an SMTP server step by step. Deliver checks
 * the addresses and puts the message together before it connects; then each Say sends a line and
 * waits in Await for the answer that allows the next. Any other answer throws an Error, which
 * SendMail turns into a log entry and false.
 */
#include "devices/mail.h"

#include "core/clock.h"
#include "core/debug_log.h"
#include "core/error.h"
#include "core/gbk_text.h"

#include <QDateTime>
#include <QFileInfo>
#include <QRegularExpression>
#include <QSslSocket>

namespace {

constexpr int patience = 15000, plainPort = 25, lineLength = 76;
constexpr char done = '2', goOn = '3'; // the first digit of an answer

QByteArray InLines(const QByteArray &bytes)
{
    const QByteArray text = bytes.toBase64();
    QByteArray lines;
    // 76 characters hold 57 bytes. So 100 bytes, which make 136 characters, become a line of 76
    // and one of 60.
    for (qsizetype i = 0; i < text.size(); i += lineLength) lines += text.mid(i, lineLength) + "\r\n";
    return lines;
}

QByteArray HeaderText(const QString &text) { return "=?gb2312?B?" + GbkBytes(text).toBase64() + "?="; }

QByteArray Address(const QString &address)
{
    // Blanks inside, control characters, angle brackets and anything beyond ASCII are refused, so
    // an address stays within its line and its brackets, and toLatin1 loses nothing.
    static const QRegularExpression plain("\\A[!-;=?-~]+\\z");
    if (!plain.match(address.trimmed()).hasMatch()) throw Error("邮件地址不正确");
    return '<' + address.trimmed().toLatin1() + '>';
}

QByteArray Content(const Tmail &mail)
{
    const QByteArray encoded = "\r\nContent-Transfer-Encoding: base64\r\n\r\n";
    const QByteArray text = "Content-Type: text/plain; charset=gb2312" + encoded +
                            InLines(GbkBytes(mail.body.trimmed()));
    QFile file(mail.attachment);
    if (!mail.hasAttachment || !file.open(QIODevice::ReadOnly)) return text;
    // Base64 has neither '-' nor '_', so the boundary can't turn up inside a part.
    return "Content-Type: multipart/mixed; boundary=\"=_part\"\r\n\r\n--=_part\r\n" + text +
           "--=_part\r\nContent-Type: application/octet-stream\r\nContent-Disposition: attachment; filename=\"" +
           HeaderText(QFileInfo(file).fileName()) + '"' + encoded + InLines(file.readAll()) + "--=_part--\r\n";
}

void Await(QSslSocket &server, char wanted)
{
    QByteArray answer;
    // An answer may have several lines: "250-SIZE" announces more, "250 OK" is the last, and the
    // first digit of the last one decides.
    do {
        while (!server.canReadLine())
            if (!server.waitForReadyRead(patience)) throw Error(server.errorString());
        answer = server.readLine();
    } while (answer.mid(3, 1) == "-");
    if (!answer.startsWith(wanted)) throw Error(QString::fromLatin1(answer).trimmed());
}

void Say(QSslSocket &server, const QByteArray &line, char wanted)
{
    server.write(line + "\r\n");
    Await(server, wanted);
}

void Deliver(const Tmail &mail)
{
    QByteArrayList receivers;
    for (const QString &receiver : mail.to.split(QRegularExpression("[,;]"), Qt::SkipEmptyParts))
        receivers << Address(receiver);
    const QByteArray message = "From: " + Address(mail.from) + "\r\nTo: " + receivers.join(", ") +
                               "\r\nSubject: " + HeaderText(mail.subject) +
                               "\r\nDate: " + Now().toString(Qt::RFC2822Date).toLatin1() +
                               "\r\nX-Priority: 2\r\nMIME-Version: 1.0\r\n" + Content(mail);

    QSslSocket server; // it checks the certificate and the host's name
    if (mail.usesSsl) server.connectToHostEncrypted(mail.host, quint16(mail.port));
    else server.connectToHost(mail.host, plainPort);
    if (!server.waitForConnected(patience) || (mail.usesSsl && !server.waitForEncrypted(patience)))
        throw Error(server.errorString());
    Await(server, done);
    Say(server, "EHLO localhost", done);
    Say(server, "AUTH LOGIN", goOn);
    Say(server, mail.user.toUtf8().toBase64(), goOn);
    Say(server, mail.password.toUtf8().toBase64(), done);
    Say(server, "MAIL FROM:" + Address(mail.from), done);
    // One refused receiver ends it here, before DATA, so nobody gets the mail.
    for (const QByteArray &receiver : receivers) Say(server, "RCPT TO:" + receiver, done);
    Say(server, "DATA", goOn);
    // The message ends with a line break, so this dot stands alone on its line, which ends the
    // mail.
    Say(server, message + '.', done); // no line of it begins with a dot
    // The mail is taken by now, so the answer to QUIT no longer matters.
    server.write("QUIT\r\n");
    server.waitForBytesWritten(patience);
}

} // namespace

bool SendMail(const Tmail &mail)
{
    try {
        Deliver(mail);
        return true;
    } catch (const Error &error) {
        DebugLog("邮件发送失败：" + error.Text());
        return false;
    }
}
