/*
 * Runs a private cupsd out of a temporary folder. The constructor writes its two configuration
 * files, points CUPS_SERVER at its socket and waits until that socket appears, so a queue can be
 * added at once. The administration programs inherit the variable and so reach this daemon.
 */
#include "tests/support/print_service.h"

#include <QDir>
#include <QTest>

#include <gtest/gtest.h>

namespace {

void WriteFile(const QString &path, const QString &text)
{
    QFile file(path);
    // An empty text fails as well, since write then gives 0.
    EXPECT_TRUE(file.open(QFile::WriteOnly) && file.write(text.toUtf8()) > 0);
}

} // namespace

PrintService::PrintService()
{
    const QString folder = folder_.path();
    // Qt has a hexadecimal digit each for owner, user, group and others, so this is mode 0755.
    QFile::setPermissions(folder, QFile::Permissions(0x7755)); // the service gives up root's rights
    for (const char *name : {"spool", "cache", "state", "temp"}) QDir(folder).mkdir(name);
    WriteFile(folder + "/cupsd.conf",
              "Listen " + folder + "/socket\n" +
                  "Browsing No\nDefaultAuthType None\n"
                  "<Location />\nAllow all\n</Location>\n<Location /admin>\nAllow all\n</Location>\n"
                  "<Policy default>\n<Limit All>\nAllow all\n</Limit>\n</Policy>\n");
    WriteFile(folder + "/cups-files.conf",
              QString("ServerRoot %1\nRequestRoot %1/spool\nCacheDir %1/cache\nStateDir %1/state\nTempDir %1/temp\n"
                      "ErrorLog %1/log\nAccessLog %1/log\nPageLog %1/log\n")
                  .arg(folder));
    qputenv("CUPS_SERVER", (folder + "/socket").toUtf8());
    daemon_.setProcessChannelMode(QProcess::ForwardedChannels);
    // With -f the daemon stays in the foreground, so it remains the process that daemon_ holds and
    // can terminate.
    daemon_.start("/usr/sbin/cupsd", {"-f", "-c", folder + "/cupsd.conf", "-s", folder + "/cups-files.conf"});
    EXPECT_TRUE(QTest::qWaitFor([&] { return QFile::exists(folder + "/socket"); }, 10000));
}

PrintService::~PrintService()
{
    qunsetenv("CUPS_SERVER");
    daemon_.terminate();
    EXPECT_TRUE(daemon_.waitForFinished(10000));
}

void PrintService::AddQueue(const QString &name, const QString &device)
{
    // The order counts: after -p, -E enables the queue and lets it accept jobs; before it, it
    // would ask for encryption.
    Administer("lpadmin", {"-p", name, "-E", "-v", device, "-m", "raw"});
}

void PrintService::Administer(const QString &program, const QStringList &arguments)
{
    QProcess command;
    command.start("/usr/sbin/" + program, arguments);
    EXPECT_TRUE(command.waitForFinished() && command.exitCode() == 0) << command.readAllStandardError().toStdString();
}
