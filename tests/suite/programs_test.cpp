#include "core/settings.h"
#include "core/single_instance.h"
#include "tests/suite/real_screen.h"
#include "tests/support/bad_line.h"
#include "tests/support/eventually.h"

#include <QDir>
#include <QTemporaryDir>

#include <gtest/gtest.h>

#include <csignal>

namespace {

struct Program {
    QString file;
    QStringList login; // the keys that pass it
    QString title;     // words of its main window
    QString leave;     // the key that answers "do you want to leave?"
};

const Program dbwarden{"MSDE/dbwarden", {}, "数据库服务管理", "y"};
const Program dbrelay{"dbrelay", {}, "数据服务程序", "y"};
const Program chipwriter{"chipwriter", {}, "读写卡软件", "Return"};
const Program frontdesk{"frontdesk", {"F5"}, "---前台营业", "Return"};
const Program tapfront{"tapfront", {"0", "0", "0", "1", "F5"}, "---触摸屏", "y"};
const Program memberhall{"memberhall", {"Tab", "Return"}, "---会员管理", "o"};
const Program bookings{"bookings", {"Tab", "Return"}, "---预订管理", "o"};
const Program stockroom{"stockroom", {"Tab", "Return"}, "---库存管理", "o"};

// The front desk's buttons for its siblings stand side by side.
constexpr int barButtonWidth = 78;
constexpr QPoint seventhBarButton{515, 70};

} // namespace

// The suite as an owner has it: installed into an empty folder, each program a process of its own on a real screen.
class InstalledSuite : public testing::Test {
protected:
    void SetUp() override
    {
        ASSERT_EQ(QProcess::execute(CMAKE_PROGRAM, {"--install", BUILD_FOLDER, "--prefix", folder_.path()}), 0);
        SetProgramFolder(folder_.path());
        Settings("MSDE/Sys_Setup.ini").WriteNumber("SQLServer", "Port", FreePort());

        Start(dbwarden);
        ASSERT_EQ(QProcess::execute(folder_.filePath(dbrelay.file), {"--prepare", "--demonstration"}), 0);
        Start(dbrelay);
    }

    // What a failed test has left running goes with its folder.
    void TearDown() override
    {
        for (const QString &pid : QDir("/proc").entryList(QDir::Dirs))
            if (QFile::symLinkTarget("/proc/" + pid + "/exe").startsWith(folder_.path() + '/')) kill(pid.toInt(), SIGTERM);
        for (auto &[file, process] : processes_) process.waitForFinished();
        const QString data = QString::fromUtf8(Settings("MSDE/Sys_Setup.ini").Bytes("SQLServer", "socket"));
        if (data.startsWith("/var/lib/dbwarden/")) QDir(QFileInfo(data).path()).removeRecursively();
    }

    RealScreen::Window Start(const Program &program)
    {
        QProcess &process = processes_[program.file];
        process.setProcessEnvironment(screen_.Environment());
        process.setProcessChannelMode(QProcess::ForwardedChannels);
        process.start(folder_.filePath(program.file), QStringList());
        if (!program.login.isEmpty()) screen_.Press(screen_.WindowTitled("用户登录"), program.login);
        return screen_.WindowTitled(program.title);
    }

    void Leave(const Program &program)
    {
        const RealScreen::Window window = screen_.WindowTitled(program.title);
        screen_.Close(window);
        screen_.Press(screen_.BoxOver(window), {program.leave});
    }

    void ExpectCleanEnd(const Program &program)
    {
        SCOPED_TRACE(qPrintable(program.file));
        Leave(program);
        QProcess &process = processes_[program.file];
        EXPECT_TRUE(process.waitForFinished());
        EXPECT_EQ(process.exitStatus(), QProcess::NormalExit);
        EXPECT_EQ(process.exitCode(), 0);
    }

    QTemporaryDir folder_;
    RealScreen screen_;
    std::map<QString, QProcess> processes_;
};

TEST_F(InstalledSuite, EveryProgramReachesItsMainWindowAndEndsCleanly)
{
    for (const Program &program : {frontdesk, tapfront, memberhall, bookings, stockroom, chipwriter}) {
        Start(program);
        ExpectCleanEnd(program);
    }
    ExpectCleanEnd(dbrelay);
    ExpectCleanEnd(dbwarden);
}

TEST_F(InstalledSuite, TheFrontDeskStartsItsSiblingsWithoutAnotherLogin)
{
    const RealScreen::Window desk = Start(frontdesk);
    QPoint button = seventhBarButton;
    for (const Program &sibling : {memberhall, bookings, stockroom}) {
        screen_.Click(desk, button);
        Leave(sibling);
        EXPECT_TRUE(Eventually([&] { return !SingleInstance::Runs(sibling.file); }));
        button.rx() += barButtonWidth;
    }
    ExpectCleanEnd(frontdesk);
}
