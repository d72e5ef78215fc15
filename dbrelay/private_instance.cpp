#include "dbrelay/private_instance.h"

#include "core/full_disk.h"
#include "core/instance_settings.h"
#include "core/single_instance.h"

#include <QElapsedTimer>
#include <QFileInfo>
#include <QProcess>
#include <QThread>

#include <unistd.h>

namespace {

const QString warden = "MSDE/dbwarden";

void StartWarden()
{
    if (SingleInstance::Runs(warden)) return SingleInstance::Tell(warden, {InstanceIni::tryAgain});
    const QFileInfo program(ProgramFolder() + '/' + warden);
    if (!program.isExecutable()) throw Error("没有安装数据库服务：" + program.filePath());
    if (access(program.path().toLocal8Bit(), W_OK) != 0) throw Error("没有写入权限：" + program.path());
    Settings(InstanceIni::fileFromSuite)
        .Remove(InstanceIni::section, InstanceIni::whyStopped.key); // of an earlier start

    // It lives on in a session of its own. Whoever waits for the end of this program's output must not wait for it too.
    close_range(STDERR_FILENO + 1, ~0U, CLOSE_RANGE_CLOEXEC);
    QProcess process;
    process.setProgram(program.filePath());
    process.setWorkingDirectory(program.path());
    process.setStandardInputFile(QProcess::nullDevice());
    process.setStandardOutputFile(QProcess::nullDevice());
    process.setStandardErrorFile(QProcess::nullDevice());
    if (!process.startDetached()) throw Error("无法启动数据库服务：" + process.errorString());
}

ConnectionSettings OwnerLogin()
{
    return {.Server = QString::fromUtf8(
                Settings(InstanceIni::fileFromSuite).Bytes(InstanceIni::section, InstanceIni::socketFolderKey)),
            .Port = PrivateInstancePort(),
            .Load = ConnectionSettings::AsSystemUser,
            .Database = "postgres"};
}

// An engine that is asked before it has come up writes each try into its log as a fatal error.
bool HasComeUp(const QString &data)
{
    QFile state(data + "/postmaster.pid");
    return state.open(QFile::ReadOnly) && state.readAll().trimmed().endsWith("ready");
}

bool Answers(const ConnectionSettings &login)
{
    if (login.Server.isEmpty()) return false;
    if (access(login.Server.toLocal8Bit(), X_OK) != 0 && errno == EACCES)
        throw Error("数据库服务属于本机的另一用户，请以该用户或 root 身份启动数据服务程序。");
    if (!HasComeUp(login.Server)) return false;
    try {
        MakeConnection(login);
        return true;
    } catch (const DatabaseError &) {
        return false;
    }
}

} // namespace

ConnectionSettings StartPrivateInstance()
{
    constexpr int secondsToShowUp = 15, secondsToAnswer = 300; // after a power cut the engine repairs its data first
    constexpr int secondsToTryAgain = 2;
    constexpr qint64 leastForEngine = 1 << 20;
    StartWarden();
    QElapsedTimer time;
    for (time.start(); !Answers(OwnerLogin()); QThread::msleep(50)) {
        const QString problem = InstanceIni::whyStopped.In(Settings(InstanceIni::fileFromSuite));
        if (!problem.isEmpty() && time.hasExpired(secondsToTryAgain * 1000)) {
            // On a full disk the reason can't be written either.
            const QString fullDisk = FullDisk(OwnerLogin().Server, leastForEngine);
            throw Error("数据库服务没有运行：" +
                        (fullDisk.isEmpty() ? problem : "磁盘 " + fullDisk + " 已满，请清理磁盘！"));
        }
        if (time.hasExpired(secondsToAnswer * 1000) ||
            (time.hasExpired(secondsToShowUp * 1000) && !SingleInstance::Runs(warden)))
            throw Error("数据库服务没有响应，请查看“数据库服务管理”中的记录。");
    }
    return OwnerLogin();
}
