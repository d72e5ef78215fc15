/*
 * Finds and ends the engine's processes that work on one data folder, whoever started them, by
 * looking through /proc. Find reads the engine's number, port and state from postmaster.pid, but
 * believes the file only when that process passes WorksOn. End asks the process from Find to save,
 * then turns to whatever the /proc scan still shows and at last clears the leftovers.
 */
#include "dbwarden/engine_process.h"

#include "core/error.h"

#include <QDir>
#include <QElapsedTimer>
#include <QFile>
#include <QThread>

#include <csignal>

namespace {

// Every process of the engine stands in its data folder, also when somebody has deleted that.
bool WorksOn(const QString &data, const QString &pid)
{
    const QString folder = QFile::symLinkTarget("/proc/" + pid + "/cwd");
    return (folder == data || folder == data + " (deleted)") &&
           QFile::symLinkTarget("/proc/" + pid + "/exe").contains("/postgres");
}

std::vector<int> Processes(const QString &data)
{
    std::vector<int> found;
    for (const QString &pid : QDir("/proc").entryList(QDir::Dirs))
        if (pid.front().isDigit() && WorksOn(data, pid)) found.push_back(pid.toInt());
    return found;
}

bool AllEndWithin(int seconds, const QString &data)
{
    QElapsedTimer time;
    time.start();
    while (!Processes(data).empty()) {
        if (time.hasExpired(seconds * 1000)) return false;
        QThread::msleep(10);
    }
    return true;
}

} // namespace

std::optional<EngineProcess> EngineProcess::Find(const QString &data)
{
    QFile file(data + "/postmaster.pid");
    if (!file.open(QFile::ReadOnly)) return {};
    enum Line { Pid, Folder, Start, Port, Socket, Address, Memory, State };
    const QList<QByteArray> lines = file.readAll().split('\n');
    // The port is on the fourth line, so a file with fewer than four, perhaps still being written,
    // counts as no engine.
    if (lines.size() <= Port || !WorksOn(data, lines[Pid])) return {};
    return EngineProcess{lines[Pid].toInt(), lines[Port].toInt(), lines.value(State).trimmed() == "ready"};
}

void EngineProcess::End(const QString &data)
{
    constexpr int secondsToSave = 10, secondsToEnd = 6;
    if (const auto engine = Find(data)) {
        // SIGINT is the engine's fast shutdown: sessions are cut off and the data saved.
        kill(engine->pid, SIGINT);
        AllEndWithin(secondsToSave, data);
    }
    // With no process left, the first round sends nothing and ends the loop at once.
    for (const int signal : {SIGQUIT, SIGKILL}) {
        for (const int pid : Processes(data)) kill(pid, signal);
        if (AllEndWithin(secondsToEnd, data)) break;
    }
    if (!Processes(data).empty()) throw Error("数据库服务没有响应，无法停止。");
    // The engine's number in these may belong to another process by now, and then no new engine starts.
    QFile::remove(data + "/postmaster.pid");
    for (const QString &socket : QDir(data).entryList({".s.PGSQL.*"}, QDir::Files | QDir::System | QDir::Hidden))
        QFile::remove(data + '/' + socket);
}
