/*
 * Cuts database connections on purpose and checks how they come back. The fixture registers a
 * login and locks table A1 on the main connection, while a second one, other, plays another
 * station. The next query after a cut finds the connection gone and asks the operator through
 * prompts, which have to be expected beforehand. The main connection is back only when its table
 * lock is regained too; a timer's connection returns without a question.
 */
#include "core/instance_settings.h"
#include "core/presence.h"
#include "core/table_lock.h"
#include "tests/support/test_database.h"

namespace {

class ReconnectTest : public DataModuleTest {
protected:
    ReconnectTest() : DataModuleTest(TestDatabase::Empty)
    {
        EXPECT_TRUE(CheckLoginPresence(dm.db, "admin", "0001", frontDeskModule));
        lock = TableLock::Take("A1");
    }

    const std::unique_ptr<Database> other = database.Connect();
    std::optional<TableLock> lock;
};

} // namespace

TEST_F(ReconnectTest, BringsBackPresenceAndLocks)
{
    database.Cut(dm.db);
    prompts.Expect("与数据库服务器的连接已断开！<br>是否重新连接？");
    EXPECT_EQ(Value("select count(*) from c_xtsz"), "1");
    EXPECT_FALSE(CheckLoginPresence(*other, "admin", "0001", frontDeskModule));
    EXPECT_EQ(other->Value("select LockTable('A1', 2)"), "1");
}

TEST_F(ReconnectTest, AsksAgainWhenAnotherStationWasFaster)
{
    database.Cut(dm.db);
    other->Query("select LockTable('A1', 0)");
    prompts.Expect("与数据库服务器的连接已断开！<br>是否重新连接？");
    // The server is reachable again, but A1 now belongs to the other station, so a second question
    // follows. No gives up, and the query throws.
    prompts.Expect("当前操作终止！<br>其他操作员正在对餐台[A1]进行操作。<br>是否重新连接？", Answer::No);
    EXPECT_THROW(Value("select 1"), DatabaseError);

    other->Query("select LockTable('A1', 1)"); // he asked the others to let go, and tries again
    prompts.Expect("与数据库服务器的连接已断开！<br>是否重新连接？");
    EXPECT_EQ(Value("select LockTable('A1', 2)"), "1");
}

TEST_F(ReconnectTest, AFullDiskIsNamedWhereTheDataLie)
{
    QDir(folder.path()).mkdir("MSDE");
    // /proc reports no free space, so as the socket folder it looks like a full disk.
    Settings(InstanceIni::fileFromSuite).WriteBytes(InstanceIni::section, InstanceIni::socketFolderKey, "/proc");
    ConnectionSettings server = database.settings;
    server.Database = "postgres";
    // Sent through the postgres database because PostgreSQL doesn't let a session close the
    // database it is connected to.
    MakeConnection(server)->ExecuteScript("alter database " + database.settings.Database + " allow_connections false");
    database.Cut(dm.db);
    prompts.Expect("与数据库服务器的连接已断开！<br>是否重新连接？");
    prompts.Expect("仍然无法连接数据库服务器！<br>磁盘 /proc 已满，请清理磁盘！<br>是否重新连接？", Answer::No);
    EXPECT_THROW(Value("select 1"), DatabaseError);
    lock.reset(); // asks nothing: it went with the connection
}

TEST_F(ReconnectTest, ATimersConnectionComesBackByItself)
{
    const auto timer = dm.SecondConnection();
    database.Cut(*timer);
    EXPECT_EQ(timer->Value("select count(*) from c_xtsz"), "1");
}
