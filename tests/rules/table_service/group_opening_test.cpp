#include "rules/table_service/group_opening.h"

#include "core/moment_text.h"
#include "tests/rules/tables/opening_test.h"
#include "tests/support/refusal.h"

namespace {
class GroupOpeningTest : public OpeningTest {};
} // namespace

TEST_F(GroupOpeningTest, TheFirstTableLeadsTheOthers)
{
    Picks({"A2", "A1", "C1"}, true);
    QString orderedFor;
    screens.ordering = [&](const OpenBill &bill, const QStringList &tables) {
        orderedFor = bill.tableName + ": " + tables.join(',');
        EXPECT_TRUE(IsHeld("A2"));
        EXPECT_FALSE(IsHeld("A1") || IsHeld("C1"));
        return OrderingEnd::Closed;
    };
    EXPECT_TRUE(GroupOpening(dm, screens).OpenTableGroup());
    EXPECT_EQ(orderedFor, "A2: A2,A1,C1");
    EXPECT_EQ(Groups(), "A2 M, A1 D, C1 D");
    EXPECT_EQ(Value("select count(distinct bkkd_jdsj) from c_bkkd"), "1");
    EXPECT_EQ(Log(), QStringList("团体开单: 主单编号：" + BillAt("A2") + "，共3个餐台"));
    EXPECT_FALSE(IsHeld("A2"));
}

TEST_F(GroupOpeningTest, ATableThatFailsDoesNotKeepTheOthersFromOpening)
{
    screens.party = [&](const PartyTask &task) {
        for (const char *table : {"A1", "A2", "A3"}) task.party.Pick(table, table);
        dm.db.Execute("delete from c_ctxx where ctxx_bh = 'A1'");
        task.accept(false);
    };
    prompts.Expect("餐台[A1]已经不存在！");
    EXPECT_TRUE(GroupOpening(dm, screens).OpenTableGroup());
    EXPECT_EQ(Groups(), "A2 M, A3 D");
    EXPECT_EQ(Log(), QStringList("团体开单: 主单编号：" + BillAt("A2") + "，共2个餐台"));
}

TEST_F(GroupOpeningTest, NothingOpensWhileSomethingIsMissing)
{
    screens.party = [&](const PartyTask &task) {
        const auto refusal = [&] { return RefusalOf([&] { task.accept(false); }); };
        EXPECT_EQ(refusal(), "请选择宾客将要使用的餐台！");

        station->Value("select LockTable('A1', 0)");
        EXPECT_EQ(RefusalOf([&] { task.party.Pick("A1", "A1"); }),
                  "当前操作终止！<br>其他操作员正在对餐台[A1]进行操作。");

        task.party.Pick("A2", "A2");
        task.party.tables.front().waiters = "1001";
        task.party.Pick("A3", "A3");
        EXPECT_EQ(task.party.tables.back().waiters, "1001"); // as at the table before
        dm.printer.WriteFlag("five", "inputwaiter", true);
        task.party.tables.back().waiters.clear();
        EXPECT_EQ(refusal(), "系统设置中要求：在开台时必须选择服务员工。<br>请先选择服务员工！");
        EXPECT_THROW(task.accept(false), Incomplete) << "the form goes to the waiters";
        dm.printer.WriteFlag("five", "inputwaiter", false);

        station->Execute("insert into c_bkkd (bkkd_bh, bkkd_ctbh, bkkd_zctmc) values ('other', 'A3', 'A3')");
        EXPECT_EQ(refusal(), "餐台[A3]已经被其他操作员开台占用！");

        task.party.Leave("A3");
        EXPECT_FALSE(IsHeld("A3"));
        EXPECT_TRUE(IsHeld("A2"));
    };
    EXPECT_FALSE(GroupOpening(dm, screens).OpenTableGroup());
    EXPECT_EQ(Groups(), "A3 *");
    EXPECT_FALSE(IsHeld("A2"));
}

TEST_F(GroupOpeningTest, WhoeverPicksABookedTableIsToldWhoIsExpectedThere)
{
    const QString arrival = MinuteText(Now().addSecs(100 * 60));
    dm.db.Execute("insert into c_ydxx (ydxx_id, ydxx_ctbh, ydxx_khmc, ydxx_ydsj) values ('1', 'A1', '王先生', $1), "
                  "('2', 'A2', '李女士', $1)",
                  arrival);
    const QString rest = "]预订的，预抵时间" + arrival.mid(11) + "。<br>确定要给其他客人使用吗？";
    prompts.Expect("餐台[A1]是客户[王先生" + rest, Answer::No);
    prompts.Expect("餐台[A2]是客户[李女士" + rest);
    Picks({"A1", "A2", "A3"});
    GroupOpening(dm, screens).OpenTableGroup();
    EXPECT_EQ(Groups(), "A2 M, A3 D");
}

TEST_F(GroupOpeningTest, FurtherTablesJoinTheGroup)
{
    dm.db.Execute("insert into c_bkkd (bkkd_bh, bkkd_ctbh, bkkd_zctmc) values ('KD1', 'A1', 'A1')");
    GroupOpening opening(dm, screens);
    Picks({"A2"});
    opening.AddLinkedTable("KD1"); // who stood alone leads from now on
    EXPECT_EQ(Groups(), "A1 M, A2 D");
    Picks({"A3"});
    opening.AddLinkedTable(BillAt("A2")); // whoever is asked, the table joins the whole group
    EXPECT_EQ(Groups(), "A1 M, A2 D, A3 D");

    dm.db.Execute("update c_bkkd set bkkd_sfzd = 0"); // settled meanwhile
    prompts.Expect("该账单已经结账或取消，不能增加餐台！");
    Picks({"A4"});
    opening.AddLinkedTable("KD1");
    EXPECT_EQ(Groups(), "");
    EXPECT_EQ(State("A4"), "0");
}
