#pragma once

#include "core/instance_settings.h"
#include "core/settings.h"
#include "dbwarden/data_home.h"

#include <QProcess>
#include <QTimer>

#include <functional>
#include <optional>

// The private database engine of this suite's folder, run as a child of this program. One that a killed dbwarden
// left behind is taken over. What other programs need to know stands in Sys_Setup.ini.
class Instance {
public:
    enum class State { Stopped, Creating, Starting, Running };

    static inline const QString portTaken = "端口号被占用，请重新输入！";

    explicit Instance(std::chrono::milliseconds pauseAfterFailure = std::chrono::seconds(20));
    ~Instance();

    // False when the port is taken. Comes back at once: the engine accepts connections a little later, and after a
    // first start, which makes the data, in some seconds.
    bool Start(int port);
    // The same while nobody is there to type a port. Only a new instance looks for a free one: stations know the port
    // of an old one.
    void StartByItself();
    void TryAgain(); // when the last start failed; it also does so by itself now and then
    void Stop();     // everything is saved, and the port is free again

    State GetState() const { return state_; }
    int Port() const;       // of the last start
    int EnginePort() const; // what that number stands for
    QString SocketFolder() const { return home_ ? home_->Data() : QString(); }
    QString Log() const;
    QString WhyStopped() const { return whyStopped_; }

    std::function<void()> onChange;

private:
    void StartOnNextFreePort();
    void HandleFailedStart();
    void FollowEngine(); // by a timer: moves the state on
    void Run(const QString &tool, const QStringList &arguments);
    void RunEngine();
    void Fail(const QString &why);
    void NoteWhyStopped(const QString &why);
    void SetState(State state);

    const std::chrono::milliseconds pauseAfterFailure_; // then it tries again
    Settings settings_{InstanceIni::file};
    std::optional<DataHome> home_;
    State state_ = State::Stopped;
    bool looksForPort_ = false; // until a new instance has come up
    bool hasFailed_ = false;    // stopped, but nobody wanted that
    QString whyStopped_;
    QProcess child_; // the engine, or first the tool that makes its data
    QTimer watch_;
};
