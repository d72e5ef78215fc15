/*
 * Installs dbrelay and dbwarden into a temporary suite folder and runs dbrelay --prepare there as
 * a real process. The tests follow an installation from nothing through a restart, lost settings
 * and a changed password, then connect from other folders as further stations, and finally leave
 * parts out. They judge by the exit code, the printed text and the stored settings. The program
 * folder is global to the process, so the fixture puts the former one back.
 */
#include "core/connection.h"
#include "core/sa_password.h"
#include "core/single_instance.h"
#include "tests/support/hands.h"
#include "tests/support/ports.h"
#include "ui/program/tfdblink.h"

#include <QCoreApplication>
#include <QDir>
#include <QProcess>
#include <QTemporaryDir>
#include <QThread>

#include <gtest/gtest.h>

#include <csignal>

// The two programs as they are installed, in a suite folder of their own.
class PreparationTest : public testing::Test {
protected:
    PreparationTest()
    {
        SetProgramFolder(folder_.path());
        // Whatever is written to the user's configuration goes into the temporary folder instead
        // of the real one.
        qputenv("XDG_CONFIG_HOME", folder_.path().toUtf8());
        Install("dbrelay");
    }

    ~PreparationTest() override
    {
        // The order matters: the warden has to end before its data are deleted, and the settings
        // that name those data are read while the program folder still points here.
        EndWarden(SIGTERM);
        const QString data = InstanceFolder();
        // The data can lie outside the temporary folder and wouldn't vanish with it. The check of
        // the path keeps the recursive removal from touching anything else.
        if (data.startsWith("/var/lib/dbwarden/")) QDir(QFileInfo(data).path()).removeRecursively();
        SetProgramFolder(before_);
    }

    void Install(const QString &program)
    {
        const QString built = QCoreApplication::applicationDirPath() + "/../suite/" + program;
        // QFile::copy doesn't create folders, and MSDE/dbwarden needs one.
        QDir(folder_.path()).mkpath(QFileInfo(program).path());
        ASSERT_TRUE(QFile::copy(built, folder_.filePath(program))) << "not built: " << qPrintable(built);
    }

    void InstallInstance()
    {
        Install("MSDE/dbwarden");
        Settings("MSDE/Sys_Setup.ini").WriteNumber("SQLServer", "Port", FreePort());
    }

    // What it said; its exit code first.
    QString Prepare()
    {
        // The result looks like "0 text", the exit code followed by both output channels. Callers
        // test for "0 " with the blank, so that a longer number can't match.
        QProcess dbrelay;
        dbrelay.start(folder_.filePath("dbrelay"), {"--prepare", "--demonstration"});
        dbrelay.waitForFinished(60'000);
        return QString::number(dbrelay.exitCode()) + ' ' +
               QString::fromUtf8(dbrelay.readAllStandardOutput() + dbrelay.readAllStandardError());
    }

    QString InstanceFolder() const
    {
        return QString::fromUtf8(Settings("MSDE/Sys_Setup.ini").Bytes("SQLServer", "socket"));
    }

    void EndWarden(int signal)
    {
        // Processes are recognised by the program file they run, not by name, so a warden from
        // another folder is left alone. The loop then waits until this one has really ended.
        for (const QString &pid : QDir("/proc").entryList(QDir::Dirs))
            if (QFile::symLinkTarget("/proc/" + pid + "/exe") == folder_.filePath("MSDE/dbwarden"))
                kill(pid.toInt(), signal);
        while (SingleInstance::Runs("MSDE/dbwarden")) QThread::msleep(5);
    }

    // Initialised before the constructor's body runs, so it still holds the folder from before
    // SetProgramFolder.
    const QString before_ = ProgramFolder();
    QTemporaryDir folder_;
};

TEST_F(PreparationTest, LeadsFromNothingToALoginOfEveryProgram)
{
    InstallInstance();
    ASSERT_TRUE(Prepare().startsWith("0 ")) << "from nothing";
    QFile log(folder_.filePath("MSDE/Log/log.txt"));
    ASSERT_TRUE(log.open(QFile::ReadOnly));
    EXPECT_FALSE(log.readAll().contains("FATAL")) << "the first thing that a new user reads";
    const ConnectionSettings made = ConnectionSettings::Read();
    // Reads the settings afresh each time, since Prepare may have rewritten them. The query also
    // proves that the demonstration data are there, not just that the login works.
    const auto everyProgramLogsIn = [] {
        for (const LoginWay way : {LoginWay::AsSettingsSay, LoginWay::WithPassword, LoginWay::AsAdministrator})
            EXPECT_NE(MakeConnection(ConnectionSettings::Read(), way)->Value("select count(*) from c_ctxx"), "0");
    };
    everyProgramLogsIn();
    EXPECT_EQ(Settings("printer.ini").Text("one", "billtitle"), "柳岸小馆") << "on the receipts";
    ConnectionSettings asSystemUser = made;
    asSystemUser.Load = ConnectionSettings::AsSystemUser;
    EXPECT_TRUE(MakeConnection(asSystemUser)->IsConnected());

    EXPECT_EQ(Prepare(), "0 数据库已就绪。\n") << "everything stands";
    // A second run must not change a password or port that stations already use.
    EXPECT_EQ(ConnectionSettings::Read(), made);

    EndWarden(SIGTERM);
    EXPECT_TRUE(Prepare().startsWith("0 ")) << "after a restart of the computer";
    EXPECT_EQ(ConnectionSettings::Read(), made);

    // The stored password is gone while the front desk needs none. Prepare has to make the other
    // ways of logging in work again without changing the chosen way.
    asSystemUser.ServerPass.clear();
    asSystemUser.Write();
    EXPECT_TRUE(Prepare().startsWith("0 ")) << "the front desk logs in without a password";
    everyProgramLogsIn();
    EXPECT_EQ(ConnectionSettings::Read().Load, ConnectionSettings::AsSystemUser);

    QFile::remove(folder_.filePath("DataServer.ini"));
    EXPECT_TRUE(Prepare().startsWith("0 ")) << "without its settings";
    const auto db = MakeConnection(ConnectionSettings::Read());
    // The old password was lost with the file, so a new one has been set.
    EXPECT_NE(ConnectionSettings::Read().ServerPass, made.ServerPass);

    // Marked as chosen, the password may not be replaced. Prepare reports the change instead, and
    // "chosen" must still work afterwards.
    ChangeSaPassword(*db, "chosen", PasswordOrigin::Chosen);
    EXPECT_TRUE(Prepare().contains("密码已更改")) << "a chosen password is the operator's business";
    ConnectionSettings typed = ConnectionSettings::Read();
    typed.ServerPass = "chosen";
    EXPECT_TRUE(MakeConnection(typed)->IsConnected());
}

TEST_F(PreparationTest, ASecondStationFindsTheFirstOnesDatabase)
{
    InstallInstance();
    ASSERT_TRUE(Prepare().startsWith("0 "));
    const ConnectionSettings first = ConnectionSettings::Read();
    ChangeSaPassword(*MakeConnection(first), "chosen", PasswordOrigin::Chosen);

    const auto connects = [](const std::map<QString, QString> &typed) {
        // The typing is arranged before Run opens the dialog, because Run doesn't return until the
        // dialog is done. With an empty map just F5 is pressed, so the stored values have to
        // suffice.
        WhenShown<TFdblink>([&](TFdblink &dialog) {
            for (const auto &[field, text] : typed) Type(dialog, field, text);
            SavePicture(dialog, "second_station");
            Press(dialog, Qt::Key_F5);
        });
        const auto db = TFdblink(LoginWay::AsSettingsSay).Run();
        return db && db->Value("select count(*) from c_ctxx") != "0";
    };
    const QTemporaryDir second, third;
    SetProgramFolder(second.path());
    EXPECT_EQ(GetSqlServerPort(), "8006");
    EXPECT_TRUE(connects({{"数据库服务器：", "127.0.0.2"}, {"端口号：", first.Port}, {"登录密码：", "chosen"}}));
    EXPECT_TRUE(connects({})) << "with what it has stored";
    SetProgramFolder(third.path());
    // Address and port in one field, separated by a comma. The port has to be split off and stored
    // on its own.
    EXPECT_TRUE(connects({{"数据库服务器：", "127.0.0.2, " + first.Port}, {"登录密码：", "chosen"}}));
    EXPECT_EQ(ConnectionSettings::Read().Port, first.Port);
    // The destructor finds the warden's data through the settings in this folder.
    SetProgramFolder(folder_.path());
}

TEST_F(PreparationTest, SaysWhatIsMissing)
{
    EXPECT_TRUE(Prepare().contains("没有安装数据库服务"));

    ConnectionSettings elsewhere{.Server = "127.0.0.1", .Port = QString::number(FreePort()), .ServerPass = "secret"};
    elsewhere.Write();
    InstallInstance();
    // Without this file the local instance looks as if it had never been set up, which would
    // invite creating one. The stored settings name another server, though, so no warden may be
    // started.
    QFile::remove(folder_.filePath("MSDE/Sys_Setup.ini"));
    EXPECT_TRUE(Prepare().startsWith("1 ")) << "another server that doesn't answer";
    EXPECT_EQ(ConnectionSettings::Read(), elsewhere) << "isn't replaced by an empty one";
    EXPECT_FALSE(SingleInstance::Runs("MSDE/dbwarden"));
}
