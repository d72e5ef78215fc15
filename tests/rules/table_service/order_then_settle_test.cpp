/*
 * Settles tables with SettleTable against a test database and checks who is held, asked or refused
 * on the way. The fixture opens a group of three tables and a single one. Its settlement callback
 * writes down the bill number and the tables held, and the follow-up it returns adds those held
 * afterwards. Tests alter rows or locks, queue the expected prompts, settle and compare that
 * record.
 */
#include "rules/table_service/order_then_settle.h"

#include "tests/rules/tables/opening_test.h"

namespace {

class SettleTableTest : public OpeningTest {
protected:
    SettleTableTest()
    {
        // Bills 1 to 3 share bkkd_zdbh '1' and settle as one group. Bill 4 stands alone and gets
        // no lines below.
        dm.db.Execute(
            "insert into c_bkkd (bkkd_bh, bkkd_ctbh, bkkd_zctmc, bkkd_sfbd, bkkd_zdbh) values"
            " ('1', 'A1', 'A1', 'M', '1'), ('2', 'A2', 'A2', 'D', '1'), ('3', 'A3', 'A3', 'D', '1'), ('4', 'A4', 'A4', "
            "'*', '')");
        dm.db.Execute("insert into c_bkkdmx (bkkdmx_bh) values ('1'), ('2'), ('3')");
        screens.settlement = [this](const OpenBill &bill) {
            settled = bill.number + ":" + Held();
            return [this] { settled += ", then:" + Held(); };
        };
    }
    QString Held()
    {
        QString held;
        for (const char *table : {"A1", "A2", "A3", "A4"}) held += IsHeld(table) ? " " + QString(table) : "";
        return held;
    }
    void Settle(const QString &number, const QString &name)
    {
        Press(prompts, [&] { SettleTable(dm, screens, TableLock::Take(name), number); });
    }

    QString settled;
};

} // namespace

TEST_F(SettleTableTest, TheWholeGroupIsHeldWhileItIsSettled)
{
    Settle("2", "a2");
    // The empty tail shows that the locks are given back before the follow-up runs.
    EXPECT_EQ(settled, "2: A1 A2 A3, then:");
}

TEST_F(SettleTableTest, WhatIsOpenOnTheBillsIsNamedBeforeTheyArePaid)
{
    dm.db.Execute(
        "insert into c_bkkdmx (bkkdmx_bh, bkkdmx_cpmc, bkkdmx_cpsl, bkkdmx_cphcsl, bkkdmx_cpdj, bkkdmx_cpzje, "
        "bkkdmx_cpzt, bkkdmx_cpywzt, bkkdmx_sfxycz, bkkdmx_sfycz, bkkdmx_sfsjc) values "
        "('1', '老鸭汤', 1, 1, 68, 68, 4, 0, 0, 0, 0), ('1', '米饭', 1, 1, 2, 0, 4, 2, 0, 0, 0), "
        "('1', '鲈鱼', 1, 1, 75, 75, 0, 0, 1, 0, 1), ('1', '多宝鱼', 1, 1, 75, 75, 0, 0, 1, 1, 1), "
        "('2', '鲈鱼', 1.5, 1.5, 75, 112.5, 0, 0, 1, 0, 1), ('2', '包间', 1, 1, 0, 0, 0, 0, 0, 0, 1), "
        "('2', '黄鱼', 2.343, 2.343, 68, 159.32, 0, 0, 1, 0, 1), "
        "('2', '麻将', 1, 0, 0, 0, 0, 0, 0, 0, 1)");
    // Quantities 1 and 1.5 count as not yet weighed, 2.343 doesn't. Lines from the other bill
    // carry their table, [A2].
    const QString question = "本单还有未处理的菜品：<br>缺菜，仍在收费：老鸭汤<br>尚未称重：鲈鱼、[A2]鲈鱼<br>"
                             "尚未定价：[A2]包间<br>确定要继续结账吗？";
    prompts.Expect(question, Answer::No);
    Settle("1", "A1");
    EXPECT_EQ(settled, "");
    EXPECT_FALSE(IsHeld("A2"));
    prompts.Expect(question);
    Settle("1", "A1");
    EXPECT_EQ(settled, "1: A1 A2 A3, then:");
}

TEST_F(SettleTableTest, ABigPartyWaitsNoLongerThanASmallOne)
{
    // The first count is for a group of two, the second for four, so a query per table would make
    // them differ.
    const auto trips = [&] { return Statements([&] { Settle("1", "A1"); }); };
    dm.db.Execute("update c_bkkd set bkkd_zdbh = '' where bkkd_bh = '3'");
    const int two = trips();
    dm.db.Execute("update c_bkkd set bkkd_zdbh = '1'");
    EXPECT_EQ(trips(), two);
    EXPECT_EQ(settled, "1: A1 A2 A3 A4, then:");
}

TEST_F(SettleTableTest, OneTableInWorkElsewhereKeepsTheGroupFromSettling)
{
    station->Value("select LockTable('A3', 0)");
    prompts.Expect("当前操作终止！<br>其他操作员正在对餐台[A3]进行操作。");
    Settle("2", "A2");
    EXPECT_EQ(settled, "");
    // The refusal over A3 must not leave the rest of the group locked.
    EXPECT_FALSE(IsHeld("A1"));
}

TEST_F(SettleTableTest, ABillWithoutLinesCanBeTakenBack)
{
    prompts.Expect("当前餐台尚未添加消费，不能结账。<br>是否将其恢复为[可供]状态？");
    Settle("4", "A4");
    // Empty means both that no settlement was shown and that A4 has no bill any more.
    EXPECT_EQ(settled + BillAt("A4"), "");
}

TEST_F(SettleTableTest, NoBillIsSettledTwice)
{
    dm.db.Execute("update c_bkkd set bkkd_sfzd = 0");
    prompts.Expect("只有已开台消费的餐台，才能进行[结账]操作！");
    Settle("1", "A1");
    EXPECT_EQ(settled, "");
}
