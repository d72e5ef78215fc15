/*
 * Checks how a station finds its database: ConnectDataModule tries the stored settings, and the
 * dialog TFdblink takes over when another try may help. The fixture uses an empty program folder
 * and an empty test database, and confirms and counts the boxes, so the count tells how many tries
 * were refused. A test writes settings, prepares what to do in the dialog with WhenShown, and then
 * starts; afterwards it looks at the result, the settings kept and the log. StrictServer stands in
 * for a running server that refuses a password.
 */
#include "ui/program/tfdblink.h"

#include "core/debug_log.h"
#include "core/single_instance.h"
#include "core/tdm.h"
#include "tests/support/eventually.h"
#include "tests/support/hands.h"
#include "tests/support/ports.h"
#include "tests/support/test_database.h"
#include "ui/forms/boxes.h"
#include "ui/program/program_start.h"

#include <netinet/in.h>
#include <thread>
#include <unistd.h>

namespace {

const QString failure = "数据库不存在或服务器连接失败，请启动数据服务程序创建数据库。<br>";

// Tells one client that his password is wrong.
class StrictServer {
public:
    // The thread waits in accept for one client. The destructor joins it, so a test that makes a
    // StrictServer has to connect to it once, or it would wait for ever.
    StrictServer() : thread_([this] { Refuse(accept(listener_, nullptr, nullptr)); }) {}
    ~StrictServer()
    {
        thread_.join();
        close(listener_);
    }

    const int port = FreePort();

private:
    // Speaks just enough of PostgreSQL's protocol to refuse. Requests for encryption are 8 bytes
    // long and get an N for no; the first message of another length is taken for the startup
    // message and ends the loop.
    static void Refuse(int client)
    {
        constexpr int lengthOfEncryptionRequest = 8;
        char asked[1024];
        while (recv(client, asked, sizeof asked, 0) == lengthOfEncryptionRequest) send(client, "N", 1, MSG_NOSIGNAL);
        // Each field is a letter and a text ended by a zero byte, and one more zero ends the list.
        // The bars stand for the zeros, which would cut the literal short.
        const QByteArray fields = QByteArray("SFATAL|C28P01|Mpassword authentication failed for user \"sa\"||")
                                      .replace('|', '\0');
        // The length goes out in network byte order and counts its own 4 bytes but not the E
        // before it: 61 bytes of fields give 65.
        const quint32 length = htonl(quint32(fields.size()) + sizeof length);
        const QByteArray answer = 'E' + QByteArray(reinterpret_cast<const char *>(&length), sizeof length) + fields;
        send(client, answer.constData(), size_t(answer.size()), MSG_NOSIGNAL);
        close(client);
    }

    // Members are initialised in this order: the listener needs the port, and the thread uses the
    // listener at once, so it comes last.
    const int listener_ = Listener(port);
    std::jthread thread_;
};

// A station whose settings lead nowhere yet.
class ConnectionTest : public testing::Test {
protected:
    ConnectionTest()
    {
        SetProgramFolder(folder.path());
        // After the fixed beginning no two words of small Latin letters may follow each other, so
        // an untranslated message of the server can't slip through to the user.
        AnswerBoxesWith([this](BoxKind, const QString &text) {
            EXPECT_TRUE(
                (text.startsWith(failure) && !text.mid(failure.size()).contains(QRegularExpression("[a-z] [a-z]"))) ||
                text == "服务器名称不能为空！" || text == "数据库[postgres]中没有本系统的数据！" ||
                text == "数据库已由新版本的程序升级，请先更新这台电脑上的程序！")
                << text.toStdString();
            ++boxes;
            return BoxAnswer::Confirmed;
        });
    }
    void Write(const ConnectionSettings &settings)
    {
        settings.Write();
        Settings("DataServer.ini").WriteText("DataServer", "Database", settings.Database);
    }

    QTemporaryDir folder;
    TestDatabase database{TestDatabase::Empty};
    int boxes = 0;
};

TEST_F(ConnectionTest, StartsWithTheSettingsThatWork)
{
    Write(database.settings);
    BoxPrompts prompts;
    EXPECT_TRUE(ConnectDataModule(prompts));
    EXPECT_EQ(boxes, 0);
}

TEST_F(ConnectionTest, AfterAWrongServerTheDialogConnects)
{
    ConnectionSettings wrong = database.settings;
    wrong.Server = "/nowhere";
    Write(wrong);
    WhenShown<TFdblink>([&](TFdblink &dialog) {
        SavePicture(dialog, "connection");
        // The first box came from the stored settings before the dialog opened; the empty name
        // brings the second.
        Type(dialog, "数据库服务器：", "");
        Press(dialog, Qt::Key_F5);
        EXPECT_EQ(boxes, 2);
        Type(dialog, "数据库服务器：", "/elsewhere");
        Press(dialog, Qt::Key_Return); // leads on
        EXPECT_EQ(boxes, 2);
        Press(dialog, Qt::Key_Return);
        EXPECT_EQ(boxes, 3);
        // Read while the dialog is still open, after its failed tries.
        EXPECT_EQ(ConnectionSettings::Read().Server, "/nowhere"); // what doesn't work isn't kept
        Type(dialog, "数据库服务器：", database.settings.Server);
        Press(dialog, Qt::Key_F5);
    });
    BoxPrompts prompts;
    EXPECT_TRUE(ConnectDataModule(prompts));
    EXPECT_EQ(ConnectionSettings::Read().Server, database.settings.Server);
}

TEST_F(ConnectionTest, ReadsAnewWhatTheDataServerWroteMeanwhile)
{
    ConnectionSettings wrong = database.settings;
    wrong.Server = "/nowhere";
    Write(wrong);
    WhenShown<TFdblink>([&](TFdblink &dialog) {
        // Stands for another program that changes the files while the dialog waits. F5 without any
        // typing must use the new settings, so the one box is that of the first try.
        Write(database.settings);
        Press(dialog, Qt::Key_F5);
    });
    BoxPrompts prompts;
    EXPECT_TRUE(ConnectDataModule(prompts));
    EXPECT_EQ(boxes, 1);
}

TEST_F(ConnectionTest, ADatabaseOfSomebodyElseIsLeftAlone)
{
    ConnectionSettings other = database.settings;
    // This database exists and can be reached but has none of the system's tables, so it is
    // refused with a message of its own.
    other.Database = "postgres";
    Write(other);
    WhenShown<TFdblink>([&](TFdblink &dialog) {
        EXPECT_EQ(boxes, 1);
        Press(dialog, Qt::Key_Escape);
    });
    BoxPrompts prompts;
    EXPECT_FALSE(ConnectDataModule(prompts));
    EXPECT_TRUE(DebugLogEntries().last().endsWith("数据库[postgres]中没有本系统的数据！")) << "why it didn't start";
}

TEST_F(ConnectionTest, WhatOnlyAnUpdateHelpsEndsTheStart)
{
    // A version far above the program's own. No dialog is prepared for the start below, as other
    // settings would not help.
    database.Connect()->Execute("insert into c_dbver values (999)");
    Write(database.settings);
    BoxPrompts prompts;
    EXPECT_FALSE(ConnectDataModule(prompts)); // no dialog waits for a key
    EXPECT_EQ(boxes, 1);
    EXPECT_TRUE(DebugLogEntries().last().contains("请先更新这台电脑上的程序")) << "why it didn't start";
    WhenShown<TFdblink>([&](TFdblink &dialog) { // somebody tries another server, and it is this one
        Press(dialog, Qt::Key_F5);
        Press(dialog, Qt::Key_Escape);
    });
    // In the dialog the same refusal only shows its box and leaves it open, so Escape is still
    // needed and Run returns false.
    EXPECT_FALSE(TFdblink(LoginWay::AsSettingsSay).Run());
    EXPECT_EQ(boxes, 2);
}

TEST_F(ConnectionTest, OnlyATryAtItsOwnComputerStartsTheDataServer)
{
    QFile dbrelay(folder.filePath("dbrelay")); // notes how it was started
    ASSERT_TRUE(dbrelay.open(QFile::WriteOnly));
    // Appends its first argument in brackets to a file with a relative name, so it has to be
    // started in the program folder for starts() to find it.
    dbrelay.write("#!/bin/sh\necho \"($1)\" >> starts\n");
    dbrelay.close();
    dbrelay.setPermissions(QFile::ReadOwner | QFile::ExeOwner);
    const auto starts = [&] {
        QFile file(folder.filePath("starts"));
        return file.open(QFile::ReadOnly) ? file.readAll().simplified() : QByteArray();
    };
    const QString port = QString::number(FreePort());

    // The first three tries must start nothing: another address, a password that isn't the stored
    // one, and a server that answers, though with a refusal.
    TryToConnect({.Server = "127.0.0.2", .Port = port}, LoginWay::AsSettingsSay);
    TryToConnect({.Server = "127.0.0.1", .Port = port, .ServerPass = "of another folder's database"},
                 LoginWay::AsSettingsSay);
    const StrictServer strict; // it runs already
    TryToConnect({.Server = "127.0.0.1", .Port = QString::number(strict.port)}, LoginWay::AsSettingsSay);
    // Own computer, no password, and nobody listening on the port: now the data server is started,
    // without an argument.
    TryToConnect({.Server = "127.0.0.1", .Port = port}, LoginWay::AsSettingsSay);
    ASSERT_TRUE(Eventually([&] { return !starts().isEmpty(); }));

    // While this is held the data server counts as running already, so the next try starts it with
    // --prepare instead.
    const SingleInstance running("dbrelay");
    Write({.Server = "127.0.0.1", .Port = port, .ServerPass = "stored"});
    TryToConnect(ConnectionSettings::Read(), LoginWay::AsSettingsSay);
    EXPECT_TRUE(Eventually([&] { return starts().endsWith("(--prepare)"); })) << "it brings the engine back";
    // The comparison with the whole text also proves that the earlier tries started nothing, even
    // belatedly.
    EXPECT_EQ(starts(), "() (--prepare)");
}

TEST_F(ConnectionTest, TheStoredPasswordGoesToNoOtherServer)
{
    ConnectionSettings stored = database.settings;
    stored.Server = "/nowhere";
    stored.ServerPass = "secret";
    Write(stored);
    WhenShown<TFdblink>([&](TFdblink &dialog) {
        // Just the server is typed. The stored password belongs to /nowhere, so it must be neither
        // sent here nor kept with the new name.
        Type(dialog, "数据库服务器：", database.settings.Server);
        Press(dialog, Qt::Key_F5);
    });
    ASSERT_TRUE(TFdblink(LoginWay::AsSettingsSay).Run());
    EXPECT_EQ(ConnectionSettings::Read().ServerPass, "") << "what is kept is what was sent";
}

TEST_F(ConnectionTest, AProgramThatLogsInWithAPasswordAsksForNoOtherWay)
{
    ConnectionSettings stored = database.settings;
    stored.Server = "/nowhere";
    stored.Load = ConnectionSettings::AsSystemUser;
    Write(stored);
    WhenShown<TFdblink>([&](TFdblink &dialog) {
        Type(dialog, "数据库服务器：", database.settings.Server);
        Type(dialog, "登录密码：", "secret");
        Press(dialog, Qt::Key_F5);
    });
    // The settings ask for the system user, but this way of logging in needs a name and password,
    // and the way that worked is what gets stored.
    ASSERT_TRUE(TFdblink(LoginWay::AsAdministrator).Run());
    EXPECT_EQ(ConnectionSettings::Read().Load, ConnectionSettings::AsServerUser);
}

// Nothing was written beforehand, so the dialog opens on a station without settings, and leaving
// it must not create the file.
TEST_F(ConnectionTest, LeavingTheDialogEndsTheStart)
{
    WhenShown<TFdblink>([](TFdblink &dialog) { Press(dialog, Qt::Key_Escape); });
    BoxPrompts prompts;
    EXPECT_FALSE(ConnectDataModule(prompts));
    EXPECT_FALSE(Settings("DataServer.ini").Exists());
}

} // namespace
