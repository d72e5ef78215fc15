/*
 * Lets two tills with connections of their own settle at the same moment and checks that money,
 * bills and numbers are used once. A lock held by a third connection stops both inside their
 * commit; once the database reports them waiting, it is released and they race. Each Till records
 * what its cashier is told, which shows who was refused and why. The last tests use the same means
 * for new guests at a table that is being paid, and for a connection that breaks during the
 * commit.
 */
#include "rules/tables/open_bills.h"
#include "tests/rules/settlement/settlement_test.h"
#include "tests/support/broken_cable.h"
#include "tests/support/refusal.h"

#include <future>

namespace {

// A till with a connection of its own. It notes what its cashier is told, and he reconnects in the end.
class Till : public Prompts {
public:
    bool ShowReport(const ReportData &, ReportOutput) override { return true; }
    explicit Till(std::unique_ptr<Database> connection) : dm(std::move(connection), *this)
    {
        dm.login.OperatorCode = "0001";
    }

    void Say(const QString &text) override { told << text; }
    // Says no as often as declines tells and then yes, so 2 means that the third question is
    // accepted. Other questions are answered with no and are not counted.
    bool Confirm(const QString &question) override { return question.endsWith("是否重新连接？") && declines-- <= 0; }
    Answer AskYesNoCancel(const QString &) override { return Answer::Cancel; }
    std::optional<Money> AskMoney(const QString &, const QString &, Money) override { return {}; }

    bool Commit()
    {
        return Press(*this, [this] { SettlementCommit(dm).Commit(*settlement); });
    }
    void Load(const QString &bill, const QString &member, const char *cash, const char *storedValue)
    {
        settlement = SettlementLoader(dm).Load(bill);
        // The member comes before the payments, because selecting another member clears the stored
        // value entered so far.
        settlement->SelectMember(SettlementLoader(dm).Member(member));
        settlement->Pay(Tender::Cash, {Money(cash), ""});
        settlement->Pay(Tender::StoredValue, {Money(storedValue), ""});
    }

    // Declared before dm, which receives this object as its Prompts while it is built; what the
    // answers need must exist by then.
    QStringList told;
    int declines = 0; // to reconnect
    tdm dm;
    std::optional<Settlement> settlement;
};

class TwoTillsTest : public SettlementTest {
protected:
    TwoTillsTest()
    {
        Seat("1", "A1");
        Seat("2", "A2");
        for (const char *bill : {"1", "2"}) {
            Order(bill, "红烧肉", "5"); // 260 for members without a discount
            dm.db.Execute("insert into c_bkkdwl (bkkdwl_bh, bkkdwl_ckbh, bkkdwl_wlbh, bkkdwl_wlsl) "
                          "values ($1, '00000000000001', '102', 1)",
                          bill);
        }
        // One bill of 260 can be paid from 300, but not both.
        dm.db.Execute("update c_hygl set m_knje = 300, m_lxbh = ''");
    }
    void WaitFor(const char *waiting)
    {
        // Asks the server again and again until exactly this many sessions wait for a lock. That
        // is more reliable than a fixed pause, which could be too short on a slow machine.
        while (Value("select count(*) from pg_stat_activity "
                     "where datname = current_database() and wait_event_type = 'Lock'") != waiting) {}
    }
    // Both have begun and stand before the same door when it opens.
    void SettleAtOnce(const QString &door)
    {
        const auto keeper = database.Connect();
        Transaction closed(*keeper);
        // The lock must be held before the tills start, or one of them could be finished before
        // the other begins.
        closed.Execute(door);
        // A thread of its own is required. A deferred call would begin only at get(), and WaitFor
        // would never see two sessions waiting.
        auto first = std::async(std::launch::async, [&] { return here.Commit(); });
        auto second = std::async(std::launch::async, [&] { return there.Commit(); });
        WaitFor("2");
        closed.Commit();
        // Waits for both threads, so the test may read the tills afterwards without a lock.
        settled = int(first.get()) + int(second.get());
    }
    QString Balance(const char *member)
    {
        return Value("select trim_scale(m_knje) from c_hygl where m_bh = $1", member);
    }

    Till here{database.Connect()}, there{database.Connect()};
    int settled = 0; // how many of both
};

} // namespace

TEST_F(TwoTillsTest, OneBalanceIsSpentOnce)
{
    here.Load("1", "0000000001", "0", "260");
    there.Load("2", "0000000001", "0", "260");
    // The row of the member is the door, as both have to change the same balance.
    SettleAtOnce("select 1 from c_hygl where m_bh = '0000000001' for update");
    EXPECT_EQ(settled, 1);
    EXPECT_EQ((here.told + there.told).join('|'), "支付金额不能大于会员储值卡可用余额：[40]元！");
    EXPECT_EQ(Balance("0000000001"), "40");
    // One settlement was stored and one bill is still open.
    EXPECT_EQ(Value("select concat((select count(*) from c_bkjz), (select sum(bkkd_sfzd) from c_bkkd))"), "11");

    // Whoever was told something was refused. His settlement already shows the new balance of 40,
    // so he can correct the payment and commit without loading again: 40 + 220 makes 260.
    Till &refused = here.told.isEmpty() ? there : here; // he takes what is left, and cash
    EXPECT_EQ(refused.settlement->Member().balance, Money("40"));
    refused.settlement->Pay(Tender::StoredValue, {Money("40"), ""});
    refused.settlement->Pay(Tender::Cash, {Money("220"), ""});
    EXPECT_TRUE(refused.Commit());
    EXPECT_EQ(Balance("0000000001"), "0");
}

TEST_F(TwoTillsTest, OneGroupIsSettledOnce)
{
    // Bill 2 now belongs to the group of bill 1, and each till loads the group through a different
    // bill. The loser must notice that his bill was settled with the other one; the member pays
    // 100 once.
    dm.db.Execute("update c_bkkd set bkkd_sfbd = case bkkd_bh when '1' then 'M' else 'D' end, bkkd_zdbh = '1'");
    here.Load("1", "0000000001", "500", "100");
    there.Load("2", "0000000001", "500", "100");
    SettleAtOnce("select 1 from c_ctxx where ctxx_bh = 'A1' for update");
    EXPECT_EQ(settled, 1);
    EXPECT_EQ((here.told + there.told).join('|'), "账单已经被其他操作员结账或取消，本次结账没有入账！");
    EXPECT_EQ(Balance("0000000001"), "200");
    EXPECT_EQ(Value("select count(*) from c_bkjz"), "1");
    EXPECT_FALSE(SettlementLoader(dm).Load("1"));
}

TEST_F(TwoTillsTest, OneNumberIsGivenOnce)
{
    here.Load("1", "0000000001", "260", "0");
    there.Load("2", "0000000002", "260", "0");
    EXPECT_EQ(here.settlement->number, there.settlement->number);
    // This lock lets both read the table but not write. Both can therefore hold the same number
    // when they come to insert, and one has to take a new one.
    SettleAtOnce("lock table c_bkjz in share mode");
    EXPECT_EQ(settled, 2);
    EXPECT_NE(here.settlement->number, there.settlement->number);
    // The new number has to reach the bill, the stored settlement and s_djxx alike, and also the
    // settlement in memory.
    for (const Till *till : {&here, &there})
        EXPECT_EQ(Value("select bkkd_jzdbh from c_bkjz join c_bkkd on bkkd_jzdbh = bkjz_bh "
                        "join s_djxx on djxx_jzdbh = bkjz_bh where bkkd_bh = $1",
                        till->settlement->Bills()[0].number),
                  till->settlement->number);
}

TEST_F(TwoTillsTest, ATableIsNotFreedUnderNewGuests)
{
    here.Load("1", "0000000001", "260", "0");
    const auto station = database.Connect();
    Transaction opening(*station);
    // The new guests are entered but not yet committed, so the till has to wait for them. If it
    // looked at the table too early, it would set it free although they are sitting there.
    OpenBills(*station).Insert(opening, {.table = "A1", .tableName = "A1+1"}, dm.login);
    auto settled = std::async(std::launch::async, [&] { return here.Commit(); });
    WaitFor("1");
    opening.Commit();
    EXPECT_TRUE(settled.get());
    EXPECT_EQ(Value("select ctxx_ctzt from c_ctxx where ctxx_bh = 'A1'"), "1");
}

// Whatever the cashier answers and wherever the line breaks: he learns what became of it, and the member pays once.
TEST_F(TwoTillsTest, ABrokenLineDoesNotHideWhatHappened)
{
    const QString notStored = "连接中断，数据没有保存，请重试！";
    struct Case {
        const char *statement;
        BrokenCable::Break where;
        int declines;
        QString told;
    };
    // A break before the server receives the commit leaves nothing stored. If only the answer is
    // lost, the data is stored, and the till must find that out after reconnecting instead of
    // reporting a failure. The two refusals to reconnect must not change either result.
    for (const Case &c : {
             Case{"update c_hygl", BrokenCable::BeforeTheAnswer, 0, notStored},
             Case{"commit", BrokenCable::BeforeTheServer, 0, notStored},
             Case{"commit", BrokenCable::BeforeTheServer, 2, notStored},
             Case{"commit", BrokenCable::BeforeTheAnswer, 0, ""},
             Case{"commit", BrokenCable::BeforeTheAnswer, 2, ""},
         }) {
        // Opens the bills again, refills the balance and removes the settlement of the case
        // before.
        dm.db.Execute("update c_bkkd set bkkd_sfzd = 1, bkkd_jzdbh = ''");
        dm.db.Execute("update c_hygl set m_knje = 300");
        dm.db.Execute("delete from c_bkjz");
        const BrokenCable cable(database.settings, c.statement, c.where);
        Till till(cable.Connect());
        till.Load("1", "0000000001", "0", "260");
        till.declines = c.declines;
        EXPECT_EQ(till.Commit(), c.told.isEmpty()) << c.statement;
        EXPECT_EQ(till.told.join('|'), c.told);
        if (!c.told.isEmpty()) { EXPECT_TRUE(till.Commit()) << "pressed once more"; }
        // 300 - 260, taken once, even where the cashier pressed twice.
        EXPECT_EQ(Balance("0000000001"), "40");
        EXPECT_EQ(Value("select bkjz_bh from c_bkjz"), till.settlement->number);
    }
}
