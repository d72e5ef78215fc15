/*
 * Runs Kannel's two programs and its fake carrier as child processes on local ports. The
 * constructor writes their configuration and the program's SMS settings, Start launches them in
 * the order of their connections, and Delivered reads the messages from the carrier's output. The
 * program folder must be set before a Kannel is made, because the constructor writes into it.
 */
#include "tests/support/kannel.h"

#include "core/settings.h"
#include "core/tcp_client.h"
#include "tests/support/eventually.h"
#include "tests/support/ports.h"

#include <QStringDecoder>

#include <gtest/gtest.h>

namespace {

// Tries a real connection. A refused one throws, which here just means that the port isn't open
// yet.
bool Listens(int port)
{
    TUVCTCPClient probe;
    probe.SetRemoteAddr({"127.0.0.1", quint16(port)});
    probe.SetBlockMode(TUVCBlockMode::bmBlocking);
    try {
        probe.SetActive(true);
    } catch (const EUVCSocketError &) { // not yet
    }
    return probe.Active();
}

} // namespace

Kannel::Kannel() : carrierPort_(FreePort()), boxPort_(FreePort()), sendPort_(FreePort())
{
    QFile::link(QCoreApplication::applicationDirPath() + "/../suite/SMS.so", ProgramFolder() + "/SMS.so");
    Settings("DataServer.ini").WriteText("SMS", "Line0", QString("http://127.0.0.1:%1/cgi-bin/sendsms").arg(sendPort_));

    QFile file(folder_.filePath("kannel.conf"));
    file.open(QIODevice::WriteOnly);
    file.write(
        QString(
            "group = core\nadmin-port = %1\nadmin-password = admin\nadmin-interface = 127.0.0.1\nsmsbox-port = %2\n\n"
            "group = smsc\nsmsc = fake\nport = %3\nconnect-allow-ip = 127.0.0.1\n\n"
            "group = smsbox\nbearerbox-host = 127.0.0.1\nsendsms-port = %4\nsendsms-interface = 127.0.0.1\n"
            "global-sender = 100\n\n"
            "group = sendsms-user\nusername = house\npassword = secret\nmax-messages = 5\nconcatenation = true\n"
            "black-list-regex = ^199\n")
            .arg(FreePort())
            .arg(boxPort_)
            .arg(carrierPort_)
            .arg(sendPort_)
            .toUtf8());
    for (QProcess *box : {&bearerbox_, &smsbox_}) box->setStandardErrorFile(QProcess::nullDevice());
    // Delivered then finds the messages whichever of the two channels they are printed to.
    carrier_.setProcessChannelMode(QProcess::MergedChannels);
}

void Kannel::Start()
{
    const QStringList settings{folder_.filePath("kannel.conf")};
    bearerbox_.start("/usr/sbin/bearerbox", settings);
    // The other two programs connect to these ports, so both must be open before they start.
    ASSERT_TRUE(Eventually([&] { return Listens(boxPort_) && Listens(carrierPort_); }))
        << "is Kannel installed? (dev/setup)";
    smsbox_.start("/usr/sbin/smsbox", settings);
    carrier_.start("/usr/lib/kannel/test/fakesmsc",
                   {"-H", "127.0.0.1", "-r", QString::number(carrierPort_), "-m", "0", "1 2 text x"});
    ASSERT_TRUE(Eventually([&] { return Listens(sendPort_); }));
}

void Kannel::Stop()
{
    for (QProcess *process : {&carrier_, &smsbox_, &bearerbox_}) {
        process->kill();
        process->waitForFinished();
    }
}

QStringList Kannel::Delivered()
{
    static const QRegularExpression message("Got message \\d+: <100 (\\S+) ucs-2 (\\S+)>");
    // Reading empties the process's buffer and may end within a line. So all output is kept and
    // searched from the start each time.
    printed_ += carrier_.readAll();
    QStringList messages;
    for (const QRegularExpressionMatch &match : message.globalMatch(QString::fromLatin1(printed_))) {
        // A plus sign stands for a space and is replaced first, because a real plus arrives as
        // %2B. The bytes are UTF-16, high byte first: %00A gives 00 41, an "A".
        const QByteArray text = QByteArray::fromPercentEncoding(match.captured(2).toLatin1().replace('+', ' '));
        messages << match.captured(1) + ' ' + QString(QStringDecoder(QStringConverter::Utf16BE)(text));
    }
    return messages;
}
