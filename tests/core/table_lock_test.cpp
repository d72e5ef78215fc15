/*
 * Checks the locks that keep two stations off the same table. The program's own functions act as
 * one station and a second database connection as the other, so a lock is always judged from the
 * far side too. TableLock ties a lock to the lifetime of its owner.
 */
#include "core/table_lock.h"

#include "tests/support/refusal.h"
#include "tests/support/test_database.h"

namespace {

class TableLockTest : public DataModuleTest {
protected:
    TableLockTest() : DataModuleTest(TestDatabase::Empty) {}

    // What the other station is told when it takes, releases or tests a lock.
    bool Other(const QString &name, LockMode mode)
    {
        // The database answers 1 when the table was already locked, so false after Take means that
        // this station got the lock.
        return other->Value("select LockTable($1, $2)", name, int(mode)) == "1";
    }
    bool IsLocked(const QString &name) { return Other(name, LockMode::Test); }

    const std::unique_ptr<Database> other = database.Connect();
};

const QString busy = "当前操作终止！<br>其他操作员正在对餐台[A1]进行操作。";

} // namespace

TEST_F(TableLockTest, OnlyTheHolderFreesATable)
{
    EXPECT_FALSE(LockTable("A1", LockMode::Test, true));
    EXPECT_TRUE(LockTable("A1", LockMode::Take, true));
    EXPECT_TRUE(IsLocked(" a1 ")); // the map writes names in capitals
    EXPECT_FALSE(IsLocked("A1+1"));
    // The expected message has to be announced before the call that shows it.
    prompts.Expect(busy);
    EXPECT_TRUE(LockTable("A1", LockMode::Test, true)); // our own, too
    prompts.Expect(busy);
    EXPECT_FALSE(LockTable("A1", LockMode::Take, true));
    // With false as the last argument the refusal comes without a message.
    EXPECT_FALSE(LockTable("A1", LockMode::Take, false));

    Other("A1", LockMode::Release);
    EXPECT_TRUE(IsLocked("A1"));
    EXPECT_TRUE(LockTable("A1", LockMode::Release, false));
    EXPECT_FALSE(IsLocked("A1"));
    EXPECT_TRUE(LockTable("A1", LockMode::Release, false));
}

TEST_F(TableLockTest, ALockGoesWithTheLastScreenThatHoldsIt)
{
    {
        std::optional<TableLock> map = TableLock::Take("A1");
        ASSERT_TRUE(map);
        std::optional<TableLock> settlement = std::move(*map);
        // The lock has moved on to settlement, so clearing the emptied source must not release it.
        map.reset();
        EXPECT_TRUE(IsLocked("A1"));
        // A2 is taken first, and the assignment then drops A1, so for a moment both are held.
        settlement = TableLock::Take("A2"); // on to the next table
        EXPECT_FALSE(IsLocked("A1"));
        EXPECT_TRUE(IsLocked("A2"));
    }
    EXPECT_FALSE(IsLocked("A2"));
    EXPECT_FALSE(Other("A1", LockMode::Take));
    EXPECT_EQ(RefusalOf([] { (void)TableLock::Take("A1"); }), busy);
    // A lock lasts no longer than its connection, so a station that fails can't block a table for
    // good.
    database.Cut(*other); // that station lost its power
    EXPECT_EQ(RefusalOf([] { (void)TableLock::Take("A1"); }), "");
}
