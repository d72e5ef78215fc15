#include "ui/program/program_start.h"

#include "core/connection_failure.h"
#include "core/debug_log.h"
#include "core/schema_upgrade.h"
#include "core/single_instance.h"
#include "core/tdm.h"
#include "core/this_computer.h"
#include "ui/forms/boxes.h"
#include "ui/forms/hourglass.h"
#include "ui/program/tfdblink.h"
#include "ui/templates/report_preview.h"

#include <QCoreApplication>
#include <QFileInfo>
#include <QProcess>

#include <unistd.h>

namespace {

constexpr int restart = 200; // a result that no run gives otherwise

// Whoever names another computer, or brings a password of his own, means a database that exists: none is made for him
// here.
bool IsForOwnDataServer(const ConnectionSettings &tried)
{
    if (!IsThisComputer(tried.Server) && !tried.Server.startsWith('/')) return false;
    return tried.ServerPass.isEmpty() || tried == ConnectionSettings::Read();
}

// One that runs has done its preparing long ago, and the engine may have been ended since.
void StartDataServer()
{
    StartSibling("dbrelay", SingleInstance::Runs("dbrelay") ? QStringList{"--prepare"} : QStringList());
}

} // namespace

QString Product::VersionAndBuild()
{
    const QString build = QCoreApplication::applicationVersion(); // set by dev/commit.cpp.in
    return build.isEmpty() ? Version : Version + "（" + build + "）";
}

std::unique_ptr<tdm> ConnectDataModule(Prompts &prompts, LoginWay way)
{
    ShowReportsWith(ShowReport);
    std::unique_ptr<Database> connection;
    try {
        if (Settings(dataServerFile).Exists()) connection = TryToConnect(ConnectionSettings::Read(), way);
    } catch (const OutdatedProgram &error) {
        ShowMessageBox(error.Text(), "系统信息");
        return nullptr;
    }
    if (!connection) connection = TFdblink(way).Run();
    return connection ? std::make_unique<tdm>(std::move(connection), prompts, way) : nullptr;
}

std::unique_ptr<Database> TryToConnect(const ConnectionSettings &settings, LoginWay way)
{
    QString why;
    std::unique_ptr<Database> connection;
    try {
        const Hourglass busy;
        connection = MakeConnection(settings, way);
        MustBeUsable(*connection);
        return connection;
    } catch (const OutdatedProgram &error) {
        DebugLog(error.Text());
        throw;
    } catch (const Error &error) {
        why = error.Text();
        DebugLog(why);
    }
    if (connection) { // but its data are of no use here
        ShowMessageBox(why, "系统信息");
        return nullptr;
    }
    ShowMessageBox("数据库不存在或服务器连接失败，请启动数据服务程序创建数据库。<br>" + why, "系统信息");
    // A server that only asks for another password runs already, and the data server would ask for it too.
    const bool isRunning = why == wrongPassword || why == noPassword;
    if (!isRunning && IsForOwnDataServer(settings)) StartDataServer();
    return nullptr;
}

void RestartProgram() { QCoreApplication::exit(restart); }

int RunProgram(int argc, char **argv, int (*run)(int, char **))
{
    const int result = run(argc, argv);
    if (result == restart) execv("/proc/self/exe", argv); // whatever the old run held is free by now
    return result;
}

bool StartSibling(const QString &program, const QStringList &arguments)
{
    const QFileInfo file(ProgramFolder() + '/' + program);
    return file.isExecutable() && QProcess::startDetached(file.filePath(), arguments, file.path());
}
