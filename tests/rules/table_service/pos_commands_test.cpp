/*
 * Runs table commands and quick keys through PosCommands and checks what reaches the registered
 * operation. The fixture registers one recorder for eight commands; it stores the code in ran and
 * keeps the lock it was handed in held. A refused command leaves ran at None, so the tests queue
 * the refusal text with prompts, run the command and look at ran afterwards. Whether a table is
 * still locked is asked with LockMode::Test.
 */
#include "rules/table_service/pos_commands.h"

#include "tests/support/test_database.h"

using enum TableCommand;

namespace {

class PosCommandsTest : public DataModuleTest {
protected:
    PosCommandsTest()
    {
        for (const TableCommand code :
             {SetFree, SetDirty, OpenForGuests, Order, Settle, CancelOpening, OpenForPartyAnywhere, Refresh})
            commands.Register(code, [this, code](const TableChoice &, std::optional<TableLock> lock) {
                // Moving the lock into the fixture keeps the table locked after the operation
                // returns, until held is reset.
                ran = code, held = std::move(lock);
            });
        dm.db.Execute("insert into c_bkkd (bkkd_bh, bkkd_ctbh, bkkd_zctmc) values ('KD1', 'A1', 'A1')");
    }

    PosCommands commands{dm, [this] { ++refreshed; }};
    TableCommand ran = None;
    int refreshed = 0;
    std::optional<TableLock> held;
    const TableChoice free{.code = "A1", .displayName = "A1"}, occupied{"A1", "A1", "KD1", TableState::Occupied, 2};
};

TEST_F(PosCommandsTest, HandsTheTableLockedToItsOperation)
{
    commands.Run(TableCommand::Order, occupied);
    EXPECT_EQ(ran, Order);
    ASSERT_TRUE(held);
    // Test answers true while the table is taken; once held drops the lock, it answers false.
    EXPECT_TRUE(LockTable("A1", LockMode::Test, false));
    held.reset();
    EXPECT_FALSE(LockTable("A1", LockMode::Test, false));
}

TEST_F(PosCommandsTest, IsRefusedWhileAnotherStationWorksOnTheTable)
{
    const auto other = database.Connect();
    // The other station locks 'a1' in lower case, and that still blocks A1.
    ASSERT_EQ(other->Value("select LockTable('a1', 0)"), "0");
    prompts.Expect("当前操作终止！<br>其他操作员正在对餐台[A1]进行操作。");
    commands.Run(TableCommand::Settle, occupied);
    EXPECT_EQ(ran, None);
}

TEST_F(PosCommandsTest, ASettledBillIsNoticed)
{
    // The choice in occupied still says the table is in use, but its bill is closed in the
    // database. The refusal also calls the refresh callback once and gives the lock back.
    dm.db.Execute("update c_bkkd set bkkd_sfzd = 0");
    prompts.Expect("只有已开台消费的餐台，才能进行[结账]操作！");
    commands.Run(TableCommand::Settle, occupied);
    EXPECT_EQ(ran, None);
    EXPECT_EQ(refreshed, 1);
    EXPECT_FALSE(LockTable("A1", LockMode::Test, false));
}

TEST_F(PosCommandsTest, AsksForTheRightFirst)
{
    dm.login.OperatorRightsGroup = "0001";
    dm.login.RightsCyqt = QString(200, '0');
    prompts.Expect("当前操作员不具备[宾客开台]的操作权限！");
    commands.Run(TableCommand::OpenForGuests, free);
    EXPECT_EQ(ran, None);
}

TEST_F(PosCommandsTest, QuickKeysFitTheTable)
{
    struct Case {
        QuickKey key;
        TableState state;
        const char *refusal;
        TableCommand runs;
    };
    for (const Case &c :
         {Case{QuickKey::Open, TableState::Free, "", OpenForGuests},
          Case{QuickKey::Open, TableState::Reserved, "", OpenForGuests},
          Case{QuickKey::Open, TableState::Occupied, "只有处于“空闲”状态餐台，才能进行[开台]操作！", None},
          Case{QuickKey::Order, TableState::Occupied, "", Order},
          Case{QuickKey::Order, TableState::Free, "只能对已开台的餐台进行[点菜]操作！", None},
          Case{QuickKey::Settle, TableState::Occupied, "", Settle},
          Case{QuickKey::Cancel, TableState::Dirty, "只有已开台消费的餐台，才能进行[撤台]操作！", None}}) {
        // The copy keeps the bill KD1 even where the state says free, so for a given key just the
        // state differs.
        TableChoice table = occupied;
        table.state = c.state;
        // Without this a refused key would still show the command of the case before.
        ran = None;
        held.reset();
        if (*c.refusal) prompts.Expect(c.refusal);
        commands.Press(c.key, table);
        EXPECT_EQ(ran, c.runs) << int(c.key) << ' ' << int(c.state);
    }
    prompts.Expect("请先选择目标餐台，再进行[撤台]操作！");
    commands.Press(QuickKey::Cancel, {});
}

TEST_F(PosCommandsTest, MenusOfferWhatWorks)
{
    const auto free = commands.Menu(TableMenu::Free);
    ASSERT_EQ(free.size(), 2u); // opening, and the states below a heading
    EXPECT_EQ(free[0].code, OpenForGuests);
    EXPECT_EQ(free[1].below.size(), 2u);
    EXPECT_EQ(commands.Menu(TableMenu::Occupied).size(), 3u);
    EXPECT_EQ(commands.Menu(TableMenu::NoTable).size(), 2u);
}

} // namespace
