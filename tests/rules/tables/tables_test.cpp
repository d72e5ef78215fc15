/*
 * States of tables and the cancelling of openings are tested together, because a table may only
 * become free when no bill is left on it. Bills are written directly, then the rules run under a
 * lock taken by the display name, and the state, the groups, the log and the refusals are
 * compared. Screens aren't needed here; questions to the operator are answered by the prompts set
 * up beforehand.
 */
#include "rules/tables/tables.h"

#include "rules/table_service/cancel_opening.h"
#include "tests/rules/tables/opening_test.h"
#include "tests/support/refusal.h"

namespace {

class TablesTest : public OpeningTest {
protected:
    // Marks the table as occupied along with the bill. Calling it twice with one table and
    // different names makes a shared table.
    void Bill(const QString &number, const QString &table, const QString &name, const QString &mark = "*",
              const QString &master = {})
    {
        dm.db.Execute(
            "insert into c_bkkd (bkkd_bh, bkkd_ctbh, bkkd_zctmc, bkkd_sfbd, bkkd_zdbh) values ($1, $2, $3, $4, $5)",
            number, table, name, mark, master);
        dm.db.Execute("update c_ctxx set ctxx_ctzt = 1 where ctxx_bh = $1", table);
    }
    // The lock goes by the display name, such as A9+1, the cancelling by the bill's number; both
    // have to mean the same guests.
    void Cancel(const QString &number, const QString &name) { CancelOpening(dm, TableLock::Take(name), number); }
};

} // namespace

TEST_F(TablesTest, NoTableChangesItsStateUnderItsGuests)
{
    Tables(dm).SetTableState(TableLock::Take("A1"), "A1", TableState::Dirty);
    EXPECT_EQ(State("A1"), "3");

    Bill("1", "A9", "A9");
    // Both names must be refused with the name of the table itself, A9.
    for (const char *name : {"A9", "A9+1"}) { // the place for further guests is the same table
        try {
            Tables(dm).SetTableState(TableLock::Take(name), "A9", TableState::Free);
            ADD_FAILURE() << name;
        } catch (const Error &error) {
            EXPECT_EQ(error.Text(), "餐台[A9]已经被其他操作员开台占用！");
        }
    }
    EXPECT_EQ(State("A9"), "1");
}

TEST_F(TablesTest, ACancelledOpeningLeavesItsGroupInOrder)
{
    struct Case {
        int tables;
        QString cancelled, left;
    };
    // Groups would put "!" behind a bill with a wrong master. So when bill 1 goes from a group of
    // three, A3 must point to bill 2 afterwards, and a bill left alone must have its master
    // cleared.
    for (const Case &c : {
             Case{1, "1", ""},
             Case{2, "1", "A2 *"},
             Case{2, "2", "A1 *"},       // who is left alone is no group
             Case{3, "1", "A2 M, A3 D"}, // the next one leads
             Case{3, "2", "A1 M, A3 D"},
         }) {
        // The numbers start at 1 again in each case.
        dm.db.Execute("delete from c_bkkd");
        for (int n = 1; n <= c.tables; ++n)
            Bill(QString::number(n), QString("A%1").arg(n), QString("A%1").arg(n),
                 c.tables == 1 ? "*"
                 : n == 1      ? "M"
                               : "D",
                 c.tables == 1 ? "" : "1");
        Cancel(c.cancelled, "A" + c.cancelled);
        EXPECT_EQ(Groups(), c.left);
        EXPECT_EQ(State("A" + c.cancelled), "0");
    }
}

TEST_F(TablesTest, ASharedTableIsFreeWhenItsLastGuestsAreGone)
{
    Bill("1", "A9", "A9");
    Bill("2", "A9", "A9+1");
    // Each bill has a row of its own here, and cancelling the first must leave the second one's.
    dm.db.Execute(
        "insert into c_bkkdwl (bkkdwl_bh, bkkdwl_ckbh, bkkdwl_wlbh) values ('1', '1', '101'), ('2', '1', '101')");
    Cancel("1", "A9");
    // The other guests are still at the table, so it stays occupied until the second bill goes.
    EXPECT_EQ(State("A9"), "1");
    EXPECT_EQ(Value("select string_agg(bkkdwl_bh, ' ') from c_bkkdwl"), "2");
    Cancel("2", "A9+1");
    EXPECT_EQ(State("A9"), "0");
}

TEST_F(TablesTest, AnOrderOrAPrepaymentIsNotLostWithTheOpening)
{
    Bill("1", "A1", "A1");
    dm.db.Execute("insert into c_bkkdmx (bkkdmx_bh) values ('1')");
    // Ordered items are refused outright, without a question; a prepayment is only asked about.
    EXPECT_EQ(RefusalOf([&] { Cancel("1", "A1"); }), "餐台[A1]已经存在消费项目，不允许取消开台！");
    EXPECT_EQ(Groups(), "A1 *");

    dm.db.Execute("delete from c_bkkdmx");
    dm.db.Execute("update c_bkkd set bkkd_yjje = 200");
    const QString question = "餐台[A1]已预付200.00元，确定已退还并取消开台吗？";
    // A No leaves the bill as it was and isn't a refusal.
    prompts.Expect(question, Answer::No);
    Cancel("1", "A1");
    EXPECT_EQ(Groups(), "A1 *");
    // The amount changes after the question was put, so the Yes was given for 200.00 and not for
    // 300.00. The prepayment has to be compared once more before the bill is cancelled.
    prompts.Expect(question, Answer::Yes, [&] { dm.db.Execute("update c_bkkd set bkkd_yjje = 300"); });
    EXPECT_EQ(RefusalOf([&] { Cancel("1", "A1"); }),
              "预付金额已被其他操作员改为300.00元，本次操作没有保存。请退出后重新操作！");
    EXPECT_EQ(Groups(), "A1 *");
    dm.db.Execute("update c_bkkd set bkkd_yjje = 200");
    prompts.Expect(question);
    Cancel("1", "A1");
    EXPECT_EQ(Groups(), "");
    // The first row of the log is looked at, so the attempts that came to nothing must not have
    // logged anything before it. An empty log gives an empty text and fails the check.
    EXPECT_TRUE(Log().value(0).contains("200.00")) << Log().join('\n').toStdString();
}
