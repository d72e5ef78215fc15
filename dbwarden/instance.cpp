/*
 * Drives the engine through its states with a timer instead of waiting for it. Start checks the
 * port, stores it and launches either initdb or postgres as child_; from then on FollowEngine
 * looks at the child and at the data folder on each tick and moves on from Creating to Starting to
 * Running. Errors end in Fail, which notes the reason and leaves the timer on for another try,
 * while Stop turns it off. SetState keeps timer, flags and onChange in step, so state changes go
 * through it but for one in HandleFailedStart.
 */
#include "dbwarden/instance.h"

#include "core/debug_log.h"
#include "core/error.h"
#include "core/full_disk.h"
#include "core/remote/link_settings.h"
#include "dbwarden/engine_process.h"

#include <QDir>
#include <QRegularExpression>
#include <QStandardPaths>

#include <netinet/in.h>
#include <unistd.h>

namespace {

constexpr int highestPort = 65535;
constexpr qint64 leastForEngine = 20 << 20;

bool IsPort(int number) { return number >= 1 && number <= highestPort; }

// Everywhere in the suite "1433" stands for the port that database servers usually have.
int RealPort(int port)
{
    // A setting of 1433 gives 5432, while 1500 stays 1500.
    constexpr int usualPortInSettings = 1433, usualPortOfEngine = 5432;
    return port == usualPortInSettings ? usualPortOfEngine : port;
}

// The service for branches starts later than the engine: its port looks free, but isn't.
int PortAfter(int port)
{
    constexpr int lowestForUsers = 1024;
    // After 65535 comes 1024. If the service has 1500, then 1499 is followed by 1501.
    const int next = port < highestPort ? port + 1 : lowestForUsers;
    return next == ServiceSettings().Port ? next + 1 : next;
}

QString LogFile() { return ProgramFolder() + "/Log/log.txt"; }

bool IsPortInUse(int port)
{
    const int probe = socket(AF_INET, SOCK_STREAM | SOCK_CLOEXEC, 0), yes = 1;
    // Connections of an engine that has ended don't count.
    setsockopt(probe, SOL_SOCKET, SO_REUSEADDR, &yes, sizeof yes);
    const sockaddr_in address{.sin_family = AF_INET, .sin_port = htons(uint16_t(port)), .sin_addr = {INADDR_ANY}};
    const bool taken = bind(probe, reinterpret_cast<const sockaddr *>(&address), sizeof address) != 0 &&
                       errno == EADDRINUSE;
    close(probe);
    return taken;
}

// Data belong to the version that made them; new ones are made by the newest.
QString FindTool(const QString &tool, const QString &version)
{
    const QDir versions("/usr/lib/postgresql");
    QStringList names = version.isEmpty() ? versions.entryList(QDir::Dirs | QDir::NoDotAndDotDot)
                                          : QStringList{version};
    // Compared as numbers, since as text 9 would come before 10.
    std::sort(names.begin(), names.end(), [](const QString &a, const QString &b) { return a.toInt() > b.toInt(); });
    for (const QString &name : names)
        if (const QString path = versions.filePath(name + "/bin/" + tool); QFile::exists(path)) return path;
    const QString path = QStandardPaths::findExecutable(tool);
    if (path.isEmpty()) throw Error("没有安装数据库服务程序 PostgreSQL " + version + "。");
    return path;
}

} // namespace

Instance::Instance(std::chrono::milliseconds pauseAfterFailure) : pauseAfterFailure_(pauseAfterFailure)
{
    child_.setStandardOutputFile(QProcess::nullDevice());
    child_.setStandardErrorFile(LogFile());
    // An Error must not escape into Qt's event loop, so it becomes a failed start here.
    QObject::connect(&watch_, &QTimer::timeout, [this] {
        try {
            FollowEngine();
        } catch (const Error &error) {
            Fail(error.Text());
        }
    });
}

Instance::~Instance()
{
    onChange = {}; // its owner is being destroyed
    try {
        Stop();
    } catch (const Error &error) {
        DebugLog(error.Text());
    }
}

int Instance::Port() const
{
    const int port = InstanceIni::port.In(settings_);
    return IsPort(port) ? port : InstanceIni::port.missing;
}

int Instance::EnginePort() const { return RealPort(Port()); }

bool Instance::Start(int port)
{
    if (state_ != State::Stopped) return true;
    try {
        settings_.Remove(InstanceIni::section, InstanceIni::whyStopped.key);
        home_.emplace(QString::fromUtf8(settings_.Bytes(InstanceIni::section, InstanceIni::programFolderKey)));
        const auto leftBehind = EngineProcess::Find(home_->Data());
        const bool takeOver = leftBehind && leftBehind->port == RealPort(port);
        if (!takeOver) {
            // An engine left on another port must go, since two can't work on the same data.
            EngineProcess::End(home_->Data());
            if (!IsPort(port) || IsPortInUse(RealPort(port))) return false;
        }
        // Stored only once the port has passed, so a refused number doesn't replace the last one.
        settings_.WriteTogether([&] {
            InstanceIni::port.Store(settings_, port);
            settings_.WriteBytes(InstanceIni::section, InstanceIni::programFolderKey, ProgramFolder().toUtf8());
            settings_.WriteBytes(InstanceIni::section, InstanceIni::socketFolderKey, home_->Data().toUtf8());
        });

        // No child runs in this case: FollowEngine finds the engine by its data folder and moves
        // on to Running.
        if (takeOver) {
            SetState(State::Starting);
        } else if (home_->HasData()) {
            RunEngine();
        } else {
            SetState(State::Creating);
            Run("initdb", {"-D", home_->MakeRoomForData(), "-U", "sa", "--encoding=UTF8", "--locale=C", "--no-sync",
                           "--auth-local=peer", "--auth-host=scram-sha-256"});
        }
    } catch (const Error &error) {
        Fail(error.Text());
    }
    return true;
}

void Instance::StartByItself()
{
    // Start says false only after home_ is set, so the next line may use it. Creating means that
    // there were no data, hence no station that knows the port yet.
    if (Start(Port())) looksForPort_ = state_ == State::Creating;
    else if (home_->HasData()) Fail(portTaken);
    else StartOnNextFreePort();
}

void Instance::TryAgain()
{
    if (hasFailed_) StartByItself();
}

void Instance::StartOnNextFreePort()
{
    // Both callers come here when the stored port itself turned out to be taken. Start also
    // returns true after an error, which ends the loop; the state then tells the two apart.
    int port = PortAfter(Port());
    while (!Start(port)) port = PortAfter(port);
    looksForPort_ = state_ != State::Stopped;
}

// Another program may have taken the port in the moments since it was found free.
void Instance::HandleFailedStart()
{
    if (!IsPortInUse(EnginePort())) return Fail(Log());
    if (!looksForPort_) return Fail(portTaken);
    // Start does nothing in another state. SetState would also switch the timer off and report a
    // stop to the window.
    state_ = State::Stopped;
    StartOnNextFreePort();
}

void Instance::FollowEngine()
{
    if (state_ == State::Stopped) return TryAgain(); // there may be no home yet
    const auto engine = EngineProcess::Find(home_->Data());
    const bool childRuns = child_.state() != QProcess::NotRunning;
    switch (state_) {
    case State::Creating:
        if (childRuns) return;
        if (child_.exitCode() != 0) return Fail(Log());
        home_->KeepNewData();
        return RunEngine();
    case State::Starting:
        if (engine && engine->acceptsConnections) return SetState(State::Running);
        // An engine taken over has no child, and a new one may have no postmaster.pid yet, so
        // either sign of life means waiting on.
        if (!engine && !childRuns) HandleFailedStart();
        return;
    case State::Running:
        if (engine) return;
        DebugLog("数据库服务意外停止，正在重新启动。");
        return RunEngine();
    case State::Stopped: return;
    }
}

void Instance::RunEngine()
{
    EngineProcess::End(home_->Data()); // what a killed one left behind
    Run("postgres", {"-D", home_->Data(), "-c", "config_file=" + home_->WriteConfiguration(EnginePort())});
    SetState(State::Starting);
}

void Instance::Run(const QString &tool, const QStringList &arguments)
{
    child_.waitForFinished();
    QDir(ProgramFolder()).mkdir("Log");
    // QFile::rename doesn't overwrite, so the older copy has to go first; one earlier log is kept.
    QFile::remove(LogFile() + "bak");
    QFile::rename(LogFile(), LogFile() + "bak");
    child_.setWorkingDirectory(home_->Folder());
    // Runs in the new process between fork and exec, with its own copy of home_.
    child_.setChildProcessModifier([home = *home_] {
        setsid(); // Ctrl+C in a terminal is for this program, which then stops the engine
        home.BecomeOwner();
    });
    child_.start(FindTool(tool, home_->EngineVersion()), arguments);
    if (!child_.waitForStarted()) throw Error(child_.errorString());
}

void Instance::Stop()
{
    // Cleared first, so that SetState turns the timer off and nothing starts again.
    hasFailed_ = false;
    if (state_ == State::Stopped) return watch_.stop();
    NoteWhyStopped("服务已停止，可在“数据库服务管理”中启动。");
    SetState(State::Stopped);
    // initdb works in another folder and End wouldn't find it, so it is terminated here.
    if (child_.state() != QProcess::NotRunning && !EngineProcess::Find(home_->Data())) child_.terminate();
    EngineProcess::End(home_->Data());
    child_.waitForFinished();
}

QString Instance::Log() const
{
    constexpr int most = 100'000;
    QFile file(LogFile());
    if (!file.open(QFile::ReadOnly)) return {};
    file.seek(std::max<qint64>(0, file.size() - most));
    return QString::fromUtf8(file.readAll());
}

void Instance::Fail(const QString &why)
{
    const QStringList lines = why.split('\n', Qt::SkipEmptyParts);
    // Clients turned away while the engine comes up leave lines such as "FATAL: the database
    // system is starting up"; these are no reasons. The last line that matches is taken, or else
    // the last line of the text.
    const QStringList reasons = lines.filter(QRegularExpression("(FATAL|PANIC|error):(?!.*starting up)"));
    const QString fullDisk = home_ ? FullDisk(home_->Folder(), leastForEngine) : QString();
    if (!fullDisk.isEmpty()) NoteWhyStopped("磁盘 " + fullDisk + " 已满。请清理磁盘，数据库服务随后会自动启动。");
    else NoteWhyStopped(reasons.isEmpty() ? lines.value(lines.size() - 1) : reasons.last());
    // Set before SetState, which chooses by it whether the timer goes on.
    hasFailed_ = true;
    SetState(State::Stopped);
}

void Instance::NoteWhyStopped(const QString &why)
{
    whyStopped_ = why;
    DebugLog(why);
    try {
        InstanceIni::whyStopped.Store(settings_, why);
    } catch (const Error &error) { // a user who can't write here can't run the engine either
        DebugLog(error.Text());
    }
}

void Instance::SetState(State state)
{
    state_ = state;
    if (state == State::Running || state == State::Stopped) looksForPort_ = false;
    if (state != State::Stopped) hasFailed_ = false;
    switch (state) {
    case State::Creating:
    case State::Starting: watch_.start(std::chrono::milliseconds(50)); break;
    case State::Running: watch_.start(std::chrono::seconds(1)); break;
    case State::Stopped:
        if (hasFailed_) watch_.start(pauseAfterFailure_);
        else watch_.stop();
    }
    // Called last, when the state, flags and timer already agree.
    if (onChange) onChange();
}
