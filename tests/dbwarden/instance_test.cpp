#include "tests/dbwarden/suite_folder.h"

#include "dbwarden/engine_process.h"

#include <csignal>

#include <netinet/in.h>
#include <unistd.h>

using InstanceTest = SuiteFolderTest;

TEST_F(InstanceTest, KeepsItsDataAndStartsAgainAtOnce)
{
    Instance instance;
    StartAndWait(instance);
    ConnectAsOwner(instance)->Execute("create table kept as select 'yes' as answer");
    instance.Stop();
    EXPECT_FALSE(EngineProcess::Find(instance.SocketFolder()));

    StartAndWait(instance);
    const auto db = ConnectAsOwner(instance);
    EXPECT_EQ(db->Value("select answer from kept"), "yes");
    EXPECT_EQ(db->Value("select current_user || current_setting('fsync')"), "saon");
}

TEST_F(InstanceTest, LeavesATakenPortAlone)
{
    const int other = socket(AF_INET, SOCK_STREAM, 0);
    const sockaddr_in address{.sin_family = AF_INET, .sin_port = htons(uint16_t(port_)), .sin_addr = {htonl(INADDR_LOOPBACK)}};
    ASSERT_EQ(bind(other, reinterpret_cast<const sockaddr *>(&address), sizeof address), 0);
    listen(other, 1);

    Instance instance;
    EXPECT_FALSE(instance.Start(port_));
    EXPECT_FALSE(instance.Start(0));
    EXPECT_FALSE(instance.Start(65536));
    EXPECT_EQ(instance.GetState(), Instance::State::Stopped);
    close(other);
}

TEST_F(InstanceTest, RestartsAKilledEngine)
{
    Instance instance;
    StartAndWait(instance);
    const auto busy = ConnectAsOwner(instance);
    const int killed = EngineProcess::Find(instance.SocketFolder())->pid;
    kill(killed, SIGKILL);
    EXPECT_TRUE(WaitFor([&] {
        const auto engine = EngineProcess::Find(instance.SocketFolder());
        return engine && engine->pid != killed && engine->acceptsConnections;
    }));
    EXPECT_EQ(ConnectAsOwner(instance)->Value("select 1"), "1");
}

TEST_F(InstanceTest, SaysWhyTheEngineDoesNotStart)
{
    Instance instance;
    StartAndWait(instance);
    instance.Stop();
    QFile::remove(instance.SocketFolder() + "/global/pg_control");
    ASSERT_TRUE(instance.Start(port_));
    ASSERT_TRUE(WaitFor([&] { return instance.GetState() == Instance::State::Stopped; }));
    EXPECT_TRUE(Settings("Sys_Setup.ini").Text("SQLServer", "error").contains("pg_control"));
}
