/*
 * Installs the built programs into a temporary folder and works them through their windows. SetUp
 * starts dbwarden, lets dbrelay prepare and run to its end, and only then starts dbrelay to stay,
 * so each test begins with both services up. Start waits for a program's main window, Leave closes
 * it as a user would, and TearDown ends whatever still runs from the folder.
 */
#pragma once

#include "core/settings.h"
#include "tests/suite/real_screen.h"
#include "tests/support/ports.h"

#include <QDir>
#include <QTemporaryDir>

#include <gtest/gtest.h>

#include <csignal>

struct Program {
    // Relative to the installation folder, and the key in processes_.
    QString file;
    // When empty, Start doesn't wait for a login window.
    QStringList login; // the keys that pass it
    // WindowTitled finds it within a title, while Shows wants the whole title to be equal.
    QString title;     // words of its main window
};

const Program dbwarden{"MSDE/dbwarden", {}, "数据库服务管理"};
const Program dbrelay{"dbrelay", {}, "数据服务程序"};
const Program chipwriter{"chipwriter", {}, "读写卡软件"};
const Program frontdesk{"frontdesk", {"F5"}, "---前台营业"};
const Program tapfront{"tapfront", {"0", "0", "0", "1", "F5"}, "---触摸屏"};
const Program memberhall{"memberhall", {"Tab", "Return"}, "---会员管理"};
const Program bookings{"bookings", {"Tab", "Return"}, "---预订管理"};
const Program stockroom{"stockroom", {"Tab", "Return"}, "---库存管理"};

// The suite as an owner has it: installed into an empty folder, each program a process of its own on a real screen.
class InstalledSuite : public testing::Test {
protected:
    // Stands apart because a failed ASSERT only leaves the function it is in. SetUp stops through
    // ASSERT_NO_FATAL_FAILURE.
    void Install()
    {
        ASSERT_EQ(RunQuietly(CMAKE_PROGRAM, {"--install", BUILD_FOLDER, "--prefix", folder_.path()}), 0);
        SetProgramFolder(folder_.path());
        // Written before dbwarden starts.
        Settings("MSDE/Sys_Setup.ini").WriteNumber("SQLServer", "Port", FreePort());
    }

    void SetUp() override
    {
        ASSERT_NO_FATAL_FAILURE(Install());
        Start(dbwarden);
        ASSERT_EQ(RunQuietly(folder_.filePath(dbrelay.file), {"--prepare", "--demonstration"}), 0);
        Start(dbrelay);
    }

    // What a failed test has left running goes with its folder.
    void TearDown() override
    {
        // Goes by the executable's path, since programs started by other programs aren't in
        // processes_. The slash keeps a folder "/tmp/a1" from matching "/tmp/a12".
        for (const QString &pid : QDir("/proc").entryList(QDir::Dirs))
            if (QFile::symLinkTarget("/proc/" + pid + "/exe").startsWith(folder_.path() + '/'))
                kill(pid.toInt(), SIGTERM);
        for (auto &[file, process] : processes_) process.waitForFinished();
        // Read while folder_ still exists. A socket "/var/lib/dbwarden/x/s" has the folder
        // "/var/lib/dbwarden/x" removed, and a path elsewhere is left alone.
        const QString data = QString::fromUtf8(Settings("MSDE/Sys_Setup.ini").Bytes("SQLServer", "socket"));
        if (data.startsWith("/var/lib/dbwarden/")) QDir(QFileInfo(data).path()).removeRecursively();
    }

    // Waits without limit. A crash or a failed start gives -1, so it can't pass for exit code 0.
    static int RunQuietly(const QString &program, const QStringList &arguments)
    {
        QProcess process;
        process.setProcessChannelMode(QProcess::ForwardedErrorChannel);
        process.start(program, arguments);
        return process.waitForFinished(-1) && process.exitStatus() == QProcess::NormalExit ? process.exitCode() : -1;
    }

    void Launch(const Program &program)
    {
        QProcess &process = processes_[program.file];
        process.setProcessEnvironment(screen_.Environment());
        process.setProcessChannelMode(QProcess::ForwardedChannels);
        process.start(folder_.filePath(program.file), QStringList());
    }

    RealScreen::Window Start(const Program &program)
    {
        Launch(program);
        if (!program.login.isEmpty()) screen_.Press(screen_.WindowTitled("用户登录"), program.login);
        return screen_.WindowTitled(program.title);
    }

    void Leave(const Program &program)
    {
        // Taken before closing, because BoxOver finds the question by the window's process.
        const RealScreen::Window window = screen_.WindowTitled(program.title);
        screen_.Close(window);
        screen_.Press(screen_.BoxOver(window), {"y"});
    }

    // Only for programs that went through Launch. For one that another program started, processes_
    // has no running process and the wait fails.
    void ExpectCleanEnd(const Program &program)
    {
        SCOPED_TRACE(qPrintable(program.file));
        Leave(program);
        QProcess &process = processes_[program.file];
        EXPECT_TRUE(process.waitForFinished());
        EXPECT_EQ(process.exitStatus(), QProcess::NormalExit);
        EXPECT_EQ(process.exitCode(), 0);
    }

    // Declared first and so destroyed last, after the processes that run from it.
    QTemporaryDir folder_;
    RealScreen screen_;
    std::map<QString, QProcess> processes_;
};
