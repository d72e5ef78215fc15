#include "dbwarden/engine_process.h"

#include "core/error.h"

#include <QDir>
#include <QElapsedTimer>
#include <QFile>
#include <QThread>

#include <csignal>

namespace {

// Every process of the engine stands in its data folder.
bool WorksOn(const QString &data, const QString &pid)
{
    return QFile::symLinkTarget("/proc/" + pid + "/cwd") == data && QFile::symLinkTarget("/proc/" + pid + "/exe").contains("/postgres");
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
    const QList<QByteArray> lines = file.readAll().split('\n'); // pid, folder, start, port, socket, address, memory, state
    if (lines.size() < 4 || !WorksOn(data, lines[0])) return {};
    return EngineProcess{lines[0].toInt(), lines[3].toInt(), lines.size() > 7 && lines[7].trimmed() == "ready"};
}

void EngineProcess::End(const QString &data)
{
    if (const auto engine = Find(data)) {
        kill(engine->pid, SIGINT);
        AllEndWithin(10, data);
    }
    for (const int signal : {SIGQUIT, SIGKILL}) {
        for (const int pid : Processes(data)) kill(pid, signal);
        if (AllEndWithin(6, data)) break;
    }
    if (!Processes(data).empty()) throw Error("数据库服务没有响应，无法停止。");
    QFile::remove(data + "/postmaster.pid"); // its number may belong to another process by now
}
