#include "screens/front/pos_commands.h"

#include "tests/support/refusal.h"
#include "tests/support/test_database.h"

using enum TableCommand;

namespace {

// Notes which command has led to its screen, and whether the table was held there.
class PosCommandsTest : public DataModuleTest {
protected:
    PosCommandsTest()
    {
        dm.db.Execute("insert into c_bkkd (bkkd_bh, bkkd_ctbh, bkkd_zctmc) values ('KD1', 'A1', 'A1')");
        dm.db.Execute("insert into c_bkkdmx (bkkdmx_bh) values ('KD1')");
    }
    void Show(TableCommand command)
    {
        ran = command;
        wasHeld = IsHeld();
    }
    static bool IsHeld() { return LockTable("A1", LockMode::Test, false); }

    FrontScreens screens{
        .registration = [this](const RegistrationTask &) { return Show(OpenForGuests), RegistrationEnd::Cancelled; },
        .ordering = [this](const OpenBill &, const QStringList &) { return Show(Order), OrderingEnd::Closed; },
        .settlement = [this](const OpenBill &) { return Show(Settle), std::function<void()>(); },
    };
    PosCommands commands{dm, screens, [this] { ++refreshed; }};
    TableCommand ran = None;
    bool wasHeld = false;
    int refreshed = 0;
    const TableChoice free{.code = "A2", .displayName = "A2"}, occupied{"A1", "A1", "KD1", TableState::Occupied, 2};
};

TEST_F(PosCommandsTest, HoldsTheTableUntilItsScreenHasClosed)
{
    commands.Run(TableCommand::Order, occupied);
    EXPECT_EQ(ran, Order);
    EXPECT_TRUE(wasHeld);
    EXPECT_FALSE(IsHeld());
    EXPECT_EQ(refreshed, 1);
}

TEST_F(PosCommandsTest, IsRefusedWhileAnotherStationWorksOnTheTable)
{
    const auto other = database.Connect();
    ASSERT_EQ(other->Value("select LockTable('a1', 0)"), "0");
    EXPECT_EQ(RefusalOf([&] { commands.Run(TableCommand::Settle, occupied); }),
              "当前操作终止！<br>其他操作员正在对餐台[A1]进行操作。");
    EXPECT_EQ(ran, None);
}

TEST_F(PosCommandsTest, ASettledBillIsNoticed)
{
    dm.db.Execute("update c_bkkd set bkkd_sfzd = 0");
    EXPECT_EQ(RefusalOf([&] { commands.Run(TableCommand::Settle, occupied); }),
              "只有已开台消费的餐台，才能进行[结账]操作！");
    EXPECT_EQ(ran, None);
    EXPECT_EQ(refreshed, 1);
    EXPECT_FALSE(IsHeld());
}

TEST_F(PosCommandsTest, AsksForTheRightFirst)
{
    dm.login.OperatorRightsGroup = "0001";
    dm.login.RightsCyqt = QString(200, '0');
    EXPECT_EQ(RefusalOf([&] { commands.Run(TableCommand::OpenForGuests, free); }),
              "当前操作员不具备[宾客开台]的操作权限！");
    EXPECT_EQ(ran, None);
}

TEST_F(PosCommandsTest, QuickKeysFitTheTable)
{
    struct Case {
        TableCommand key;
        TableState state;
        const char *refusal;
        TableCommand runs;
    };
    for (const Case &c :
         {Case{TableCommand::OpenForGuests, TableState::Free, "", OpenForGuests},
          Case{TableCommand::OpenForGuests, TableState::Reserved, "", OpenForGuests},
          Case{TableCommand::OpenForGuests, TableState::Occupied, "只有处于“空闲”状态餐台，才能进行[开台]操作！", None},
          Case{TableCommand::Order, TableState::Occupied, "", Order},
          Case{TableCommand::Order, TableState::Free, "只能对已开台的餐台进行[点菜]操作！", None},
          Case{TableCommand::Settle, TableState::Occupied, "", Settle},
          Case{TableCommand::CancelOpening, TableState::Dirty, "只有已开台消费的餐台，才能进行[撤台]操作！", None}}) {
        TableChoice table = IsOpenable(c.state) ? free : occupied;
        table.state = c.state;
        ran = None;
        EXPECT_EQ(RefusalOf([&] { commands.Press(c.key, table); }), c.refusal);
        EXPECT_EQ(ran, c.runs) << int(c.key) << ' ' << int(c.state);
    }
    EXPECT_EQ(RefusalOf([&] { commands.Press(TableCommand::CancelOpening, {}); }),
              "请先选择目标餐台，再进行[撤台]操作！");
}

TEST_F(PosCommandsTest, MenusFitTheTable)
{
    const auto free = PosCommands::Menu(TableMenu::Free);
    ASSERT_EQ(free.size(), 4u); // opening, and the states below a heading
    EXPECT_EQ(free[0].code, OpenForGuests);
    EXPECT_EQ(free[3].below.size(), 3u);
    EXPECT_EQ(PosCommands::Menu(TableMenu::OutOfUse).size(), 1u);
    EXPECT_EQ(PosCommands::Menu(TableMenu::Occupied).size(), 13u);
    EXPECT_EQ(PosCommands::Menu(TableMenu::NoTable).size(), 4u);
}

} // namespace
