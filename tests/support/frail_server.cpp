/*
 * Runs a private PostgreSQL server in a temporary folder, from initdb to the stop in the
 * destructor. Tests reach it through `settings`, whose server name is that folder. RunTool starts
 * each PostgreSQL program and waits for its end, while Signal stops or continues the running
 * processes directly.
 */
#include "tests/support/frail_server.h"

#include "core/schema_upgrade.h"

#include <QDir>
#include <QProcess>

#include <gtest/gtest.h>

#include <unistd.h>

FrailServer::FrailServer()
{
    settings = {.Server = folder_.path(), .Load = ConnectionSettings::AsSystemUser};
    // PostgreSQL refuses to run as root, so root gives the folder to "postgres" and RunTool
    // changes to that user.
    if (getuid() == 0) QProcess::execute("chown", {"postgres", folder_.path()});
    RunTool("initdb", {"-U", "sa", "--auth=trust", "--encoding=UTF8", "--locale=C", "--no-sync"});
    Start();
    CreateDatabase(settings, true);
}

FrailServer::~FrailServer()
{
    // A server that still hangs couldn't act on the stop.
    GoOn();
    RunTool("pg_ctl", {"-m", "immediate", "stop"});
}

void FrailServer::RunTool(const QString &name, const QStringList &arguments) const
{
    const QDir versions("/usr/lib/postgresql");
    // The entries are sorted by name: of "15" and "16" the last is taken.
    QStringList command = QStringList{versions.filePath(versions.entryList().last() + "/bin/" + name), "-D", "data"} +
                          arguments;
    if (getuid() == 0) command = QStringList{"runuser", "-u", "postgres", "--"} + command;
    QProcess tool;
    tool.setWorkingDirectory(folder_.path());
    tool.start(command.first(), command.mid(1));
    tool.waitForFinished(-1);
    EXPECT_EQ(tool.exitCode(), 0) << tool.readAllStandardError().toStdString();
}

// Its log is written by commits that wait for it, and by hardly anything else.
void FrailServer::Start() const
{
    RunTool("pg_ctl", {"-w", "-l", "log", "start", "-o",
                       "-k " + folder_.path() + " -c listen_addresses='' -c fsync=off -c wal_writer_delay=10s"});
}

void FrailServer::CrashAndRecover()
{
    // An immediate stop writes no checkpoint, so the next start has to recover from the
    // write-ahead log.
    RunTool("pg_ctl", {"-m", "immediate", "stop"});
    Start();
}

QString FrailServer::Log() const
{
    QFile log(folder_.filePath("log"));
    return log.open(QFile::ReadOnly) ? log.readAll() : QByteArray();
}

void FrailServer::Signal(const QString &which) const
{
    QFile pidFile(folder_.filePath("data/postmaster.pid"));
    ASSERT_TRUE(pidFile.open(QFile::ReadOnly));
    // The first line of this file is the process number of the main server.
    const QString server = pidFile.readLine().trimmed();
    // Each session is a child process of its own: stopping the main server alone would leave open
    // sessions answering.
    QFile sessions(QString("/proc/%1/task/%1/children").arg(server));
    ASSERT_TRUE(sessions.open(QFile::ReadOnly));
    // A session may just have ended.
    QProcess::execute("sh", {"-c", "kill " + which + ' ' + server + ' ' + sessions.readAll() + " 2>/dev/null"});
}
