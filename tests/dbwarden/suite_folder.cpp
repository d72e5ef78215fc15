/*
 * Gives each test its own program folder, configuration folder and port, and puts the old program
 * folder back afterwards. The helpers start an engine on that port, wait for it and connect to it
 * through its socket folder.
 */
#include "tests/dbwarden/suite_folder.h"

#include "tests/support/ports.h"

#include <QCoreApplication>
#include <QDir>
#include <QElapsedTimer>
#include <QThread>

SuiteFolderTest::SuiteFolderTest() : port_(FreePort())
{
    QDir(folder_.path()).mkdir("MSDE");
    SetProgramFolder(folder_.filePath("MSDE"));
    qputenv("XDG_CONFIG_HOME", folder_.path().toUtf8());
}

SuiteFolderTest::~SuiteFolderTest()
{
    // Asked before the program folder is put back, because the data folder depends on it. Only a
    // path below /var/lib/dbwarden/ is deleted here.
    const QString home = DataHome("").Folder();
    if (home.startsWith("/var/lib/dbwarden/")) QDir(home).removeRecursively();
    SetProgramFolder(before_);
}

bool SuiteFolderTest::WaitFor(std::function<bool()> holds)
{
    QElapsedTimer time;
    // The condition is tested before the clock, so one that already holds succeeds without
    // processing events.
    for (time.start(); !holds(); QThread::msleep(5)) {
        if (time.hasExpired(30'000)) return false;
        QCoreApplication::processEvents();
    }
    return true;
}

void SuiteFolderTest::StartAndWait(Instance &instance)
{
    ASSERT_TRUE(instance.Start(port_));
    ASSERT_TRUE(WaitFor([&] { return instance.GetState() == Instance::State::Running; })) << qPrintable(instance.Log());
}

std::unique_ptr<Database> SuiteFolderTest::ConnectAsOwner(const Instance &instance)
{
    return MakeConnection({.Server = instance.SocketFolder(),
                           .Port = QString::number(port_),
                           .Load = ConnectionSettings::AsSystemUser,
                           .Database = "postgres"});
}
