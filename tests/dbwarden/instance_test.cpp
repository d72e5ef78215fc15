/*
 * Drives a real database engine through Instance and checks which port it takes, what it keeps and
 * how it comes back after a kill, a power cut or a full disk. Start and StartByItself return
 * before the engine runs, so the tests wait with WaitFor, which also processes the events that
 * Instance needs to go on. Ports are blocked by holding a Listener and freed by closing it.
 */
#include "dbwarden/engine_process.h"
#include "tests/dbwarden/suite_folder.h"
#include "tests/support/ports.h"
#include "tests/support/small_disk.h"

#include <csignal>
#include <unistd.h>

using InstanceTest = SuiteFolderTest;

TEST_F(InstanceTest, KeepsItsDataAndStartsAgainAtOnce)
{
    Instance instance;
    StartAndWait(instance);
    ConnectAsOwner(instance)->Execute("create table kept as select 'yes' as answer");
    instance.Stop();
    // Checked without waiting: the engine process must be gone when Stop returns.
    EXPECT_FALSE(EngineProcess::Find(instance.SocketFolder()));

    StartAndWait(instance);
    const auto db = ConnectAsOwner(instance);
    EXPECT_EQ(db->Value("select answer from kept"), "yes");
    // One query for two facts: the user "sa" and the fsync setting "on" join to "saon".
    EXPECT_EQ(db->Value("select current_user || current_setting('fsync')"), "saon");
}

TEST_F(InstanceTest, OnlyANewOneLooksForAFreePort)
{
    Settings("Sys_Setup.ini").WriteNumber("SQLServer", "Port", port_);
    const int first = Listener(port_);
    Instance instance;
    instance.StartByItself();
    ASSERT_TRUE(WaitFor([&] { return instance.GetState() == Instance::State::Running; }));
    const int found = instance.Port();
    EXPECT_NE(found, port_);
    instance.Stop();

    // The instance has run on this port, so it may not move to another one as it did above.
    const int second = Listener(found);
    instance.StartByItself();
    EXPECT_EQ(instance.GetState(), Instance::State::Stopped);
    EXPECT_EQ(instance.Port(), found) << "the other stations know this one";
    EXPECT_EQ(Settings("Sys_Setup.ini").Text("SQLServer", "error"), "端口号被占用，请重新输入！");
    close(first);
    close(second);

    // TryAgain starts an instance that was held back by a taken port, but not one that was ended
    // by Stop.
    instance.TryAgain();
    EXPECT_TRUE(WaitFor([&] { return instance.GetState() == Instance::State::Running; })) << "the port is free again";
    instance.Stop();
    instance.TryAgain();
    EXPECT_EQ(instance.GetState(), Instance::State::Stopped) << "somebody wanted it so";
}

TEST_F(InstanceTest, StartsByItselfOnceTheDiskHasRoomAgain)
{
    Settings("Sys_Setup.ini").WriteNumber("SQLServer", "Port", port_);
    Settings("Sys_Setup.ini").WriteText("SQLServer", "error", "服务已停止"); // as every evening
    Instance instance(std::chrono::milliseconds(50));
    {
        // The shortage lasts only as long as this object, so the start has to fail inside the
        // block.
        const SmallDisk disk(0);
        instance.StartByItself();
    }
    EXPECT_TRUE(instance.WhyStopped().contains("Sys_Setup.ini")) << instance.WhyStopped().toStdString();
    // Nothing calls Start or TryAgain here; the instance must try again on its own while events
    // are processed.
    EXPECT_TRUE(WaitFor([&] { return instance.GetState() == Instance::State::Running; }));
}

TEST_F(InstanceTest, APortThatIsTakenDuringTheStartIsNoticed)
{
    Settings("Sys_Setup.ini").WriteNumber("SQLServer", "Port", port_);
    Instance instance;
    instance.StartByItself();
    const int first = Listener(instance.Port()); // while the data are being made
    ASSERT_TRUE(WaitFor([&] { return instance.GetState() == Instance::State::Running; }));
    const int found = instance.Port();
    EXPECT_NE(found, port_);

    EngineProcess::End(instance.SocketFolder());
    // Must come before WaitFor, whose event processing lets the instance notice the lost engine
    // and restart it.
    const int second = Listener(found); // before the engine is started again
    ASSERT_TRUE(WaitFor([&] { return instance.GetState() == Instance::State::Stopped; }));
    EXPECT_EQ(instance.WhyStopped(), Instance::portTaken);
    // The engine had already run on this port, so the instance stops and keeps the number instead
    // of looking for a new one.
    EXPECT_EQ(instance.Port(), found);
    close(first);
    close(second);
}

TEST_F(InstanceTest, LeavesATakenPortAlone)
{
    const int other = Listener(port_);
    Instance instance;
    EXPECT_FALSE(instance.Start(port_));
    // 0 and 65536 lie just outside the valid ports 1 to 65535.
    EXPECT_FALSE(instance.Start(0));
    EXPECT_FALSE(instance.Start(65536));
    EXPECT_EQ(instance.GetState(), Instance::State::Stopped);
    close(other);
}

TEST_F(InstanceTest, RestartsAKilledEngine)
{
    Instance instance;
    StartAndWait(instance);
    // Stays open to the end of the test, so the engine is killed with a client attached.
    const auto busy = ConnectAsOwner(instance);
    const int killed = EngineProcess::Find(instance.SocketFolder())->pid;
    kill(killed, SIGKILL);
    // A new pid alone isn't enough, as a fresh engine may not accept connections yet.
    EXPECT_TRUE(WaitFor([&] {
        const auto engine = EngineProcess::Find(instance.SocketFolder());
        return engine && engine->pid != killed && engine->acceptsConnections;
    }));
    EXPECT_EQ(ConnectAsOwner(instance)->Value("select 1"), "1");
}

TEST_F(InstanceTest, StartsAfterAPowerCut)
{
    Instance instance;
    StartAndWait(instance);
    instance.Stop();
    const QString data = instance.SocketFolder(), socket = "/.s.PGSQL." + QString::number(instance.EnginePort());
    // The old number is that of another process now.
    for (const QString &name : {QString("/postmaster.pid"), socket + ".lock"}) {
        QFile file(data + name);
        ASSERT_TRUE(file.open(QFile::WriteOnly));
        // Laid out like the engine's lock files: pid, data folder, start time, port, socket
        // folder. Both %2 become the data folder, and the parent's pid belongs to a living process
        // that is no engine.
        file.write(
            QString("%1\n%2\n1700000000\n%3\n%2\n").arg(getppid()).arg(data).arg(instance.EnginePort()).toUtf8());
    }
    StartAndWait(instance);
    EXPECT_EQ(ConnectAsOwner(instance)->Value("select 1"), "1");
}

TEST_F(InstanceTest, SaysWhyTheEngineDoesNotStart)
{
    Instance instance;
    StartAndWait(instance);
    instance.Stop();
    QFile::remove(instance.SocketFolder() + "/global/pg_control");
    // Start still succeeds, because the engine only finds the missing file once it is launched;
    // the reason arrives later with the state Stopped.
    ASSERT_TRUE(instance.Start(port_));
    ASSERT_TRUE(WaitFor([&] { return instance.GetState() == Instance::State::Stopped; }));
    EXPECT_TRUE(Settings("Sys_Setup.ini").Text("SQLServer", "error").contains("pg_control"));
}
