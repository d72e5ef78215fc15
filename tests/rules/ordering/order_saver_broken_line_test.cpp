/*
 * Tests that saving an order keeps its promises when the database server crashes, hangs, loses the
 * line during a commit or has its rows locked by another station. The fixture starts a server and
 * puts one cola on an order over a working connection; each test then causes its fault and calls
 * Save. Questions to the operator are scripted in the order they must appear, and the outcome is
 * read back from the database over separate connections.
 */
#include "core/rights.h"
#include "rules/ordering/order_commands.h"
#include "rules/ordering/order_on_screen.h"
#include "rules/ordering/order_saver.h"
#include "rules/tables/operating_points.h"
#include "tests/support/broken_cable.h"
#include "tests/support/frail_server.h"
#include "tests/support/refusal.h"
#include "tests/support/test_database.h"

namespace {

const QString lost = "与数据库服务器的连接已断开！<br>是否重新连接？";
const QString inDoubt = "尚不清楚刚才的数据是否已经保存，重新连接之前不能继续操作！<br>是否退出程序，稍后再核对？";
const QString notSaved = "连接中断，数据没有保存，请重试！";

// Things happen to the server while a question stands on the screen.
class SlowOperator : public ScriptedPrompts {
public:
    // The event runs before the answer is given, so the server's state has already changed when
    // the program acts on the reply. Exchanging it for null first makes it run at one question
    // only, even if several follow.
    bool Confirm(const QString &question) override
    {
        if (const auto event = std::exchange(meanwhile, nullptr)) event();
        return ScriptedPrompts::Confirm(question);
    }
    std::function<void()> meanwhile;
};

class OrderOnAFrailServerTest : public testing::Test {
protected:
    OrderOnAFrailServerTest()
    {
        SetProgramFolder(folder.path());
        Value("insert into c_bkkd (bkkd_bh, bkkd_ctbh, bkkd_zctmc) values ('K1', 'A1', 'A1')");
    }
    ~OrderOnAFrailServerTest() override { SetProgramFolder(""); }

    // Opens a fresh connection for each statement, so it works after a crash and stays outside the
    // transactions of the tdm under test.
    QString Value(const QString &statement) const { return MakeConnection(server.settings)->Value(statement); }
    PendingOrder OrderACola(tdm &dm) const
    {
        dm.login.OperatorRightsGroup = superGroup;
        OperatingPoints(dm.db).Enter(dm.login, "");
        PendingOrder order = OpenOrder(dm, "K1");
        OrderDialogs dialogs;
        const DishPick cola{.dish = {Value("select cpxx_bh from c_cpxx where cpxx_mc = '可乐'")},
                            .price = Money("6"),
                            .quantity = Quantity("1")};
        EXPECT_TRUE(OrderCommands(dm, order, dialogs).AddDish(cola));
        return order;
    }
    Quantity Colas() const
    {
        return Quantity(Value("select kc_sl from s_kc join s_spxx on spxx_bh = kc_spbh where spxx_mc = '可乐'"));
    }

    QTemporaryDir folder;
    FrailServer server;
    SlowOperator prompts;
};

// The server crashes, and others get the numbers of the transactions that it lost. The operator doesn't reconnect at
// once.
TEST_F(OrderOnAFrailServerTest, WhatIsReportedAsSavedIsSavedOnce)
{
    for (const auto where : {BrokenCable::BeforeTheServer, BrokenCable::BeforeTheAnswer}) {
        // The count at the end covers the whole table, so the line saved in the previous round has
        // to go first.
        Value("delete from c_bkkdmx");
        PendingOrder order;
        LoginState login;
        {
            // The order is prepared over an undamaged connection, because the cable below reacts
            // to commits and the one under test is the commit in Save.
            tdm dm(MakeConnection(server.settings), prompts);
            order = OrderACola(dm);
            login = dm.login;
        }
        const BrokenCable cable(server.settings, "commit", where);
        tdm dm(cable.Connect(), prompts);
        dm.login = login;
        prompts.meanwhile = [&] {
            server.CrashAndRecover();
            // Each insert is a transaction of its own, so five new numbers are used up after
            // recovery. A lost transaction's number may then belong to a stranger's committed one.
            for (int i = 0; i < 5; ++i) Value("insert into c_xtrz (xtrz_lx) values ('别处')");
        };
        prompts.Expect(lost, Answer::No);
        prompts.Expect(inDoubt, Answer::No);
        prompts.Expect(lost);

        OrderSaver saver(dm, order);
        // If the commit never reached the server, Save must refuse and keep the line, so that the
        // second Save can store it. If only the answer was lost, the single Save below must
        // succeed without storing the line twice.
        if (where == BrokenCable::BeforeTheServer) {
            EXPECT_EQ(RefusalOf([&] { saver.Save(); }), notSaved);
            EXPECT_EQ(order.lines.size(), 1u);
        }
        saver.Save();
        EXPECT_EQ(Value("select count(*) from c_bkkdmx"), "1");
    }
}

TEST_F(OrderOnAFrailServerTest, DishesAddedJustBeforeACrashLeaveTheStock)
{
    const Quantity before = Colas();
    tdm dm(MakeConnection(server.settings), prompts);
    PendingOrder order = OrderACola(dm);
    // The crash falls between adding and saving, so Save is the first to notice the dead
    // connection.
    server.CrashAndRecover();
    prompts.Expect(lost);
    OrderSaver(dm, order).Save();
    EXPECT_EQ(Colas(), before - Quantity("1"));
}

TEST_F(OrderOnAFrailServerTest, AServerThatHangsEndsInTheQuestionToReconnect)
{
    tdm dm(MakeConnection(server.settings), prompts);
    PendingOrder order = OrderACola(dm);
    // Shortened only after the order is prepared, so that just the hanging Save runs into the
    // limit.
    dm.db.patience = std::chrono::milliseconds(300);
    server.Hang();
    // The server resumes while the question is open, so reconnecting finds it responsive.
    prompts.meanwhile = [&] { server.GoOn(); };
    prompts.Expect(lost);
    OrderSaver(dm, order).Save();
    EXPECT_EQ(Value("select count(*) from c_bkkdmx"), "1");
}

TEST_F(OrderOnAFrailServerTest, NobodyWaitsForEverForAStationThatDied)
{
    tdm dm(MakeConnection(server.settings), prompts);
    PendingOrder order = OrderACola(dm);
    dm.db.patience = std::chrono::seconds(1); // a server that is only busy is waited for
    const auto dead = MakeConnection(server.settings);
    EXPECT_EQ(dead->Value("show idle_in_transaction_session_timeout"), "1min"); // then the server frees its rows
    Transaction unfinished(*dead);
    // Changes no quantity, but locks every stock row until the transaction ends, including the
    // cola's, which Save needs.
    unfinished.Execute("update s_kc set kc_sl = kc_sl");
    // No question is scripted here: a locked row must end in a refusal, not be taken for a lost
    // connection.
    EXPECT_EQ(RefusalOf([&] { OrderSaver(dm, order).Save(); }), "其他站点正在处理这些数据，请稍后重试！");
    EXPECT_EQ(order.lines.size(), 1u);
}

} // namespace
