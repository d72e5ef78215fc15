/*
 * Opens several tables as one group, or adds tables to a bill that is already open, and checks who
 * leads, who is skipped and what is refused. GroupOpening shows the party screen, and the test's
 * callback plays the operator: it picks tables, which locks them, and then accepts. Groups() sums
 * up the outcome, with M for the leading bill, D for one that depends on it and * for one that
 * stands alone. The later tests deal with booked tables, where the rules must tell the guests who
 * booked from strangers before a table is given away.
 */
#include "rules/table_service/group_opening.h"

#include "core/moment_text.h"
#include "tests/rules/tables/opening_test.h"
#include "tests/support/refusal.h"

namespace {
class GroupOpeningTest : public OpeningTest {};
} // namespace

TEST_F(GroupOpeningTest, TheFirstTableLeadsTheOthers)
{
    // The order of picking decides who leads, not the table code: A2 comes before A1 here and gets
    // the M.
    Picks({"A2", "A1", "C1"}, true);
    QString orderedFor;
    // What is locked during ordering can only be seen while the screen is open, hence the checks
    // inside the callback. The leading table stays locked for its order, and the others are
    // already free for other stations.
    screens.ordering = [&](const OpenBill &bill, const QStringList &tables) {
        orderedFor = bill.tableName + ": " + tables.join(',');
        EXPECT_TRUE(IsHeld("A2"));
        EXPECT_FALSE(IsHeld("A1") || IsHeld("C1"));
        return OrderingEnd::Closed;
    };
    EXPECT_TRUE(GroupOpening(dm, screens).OpenTableGroup());
    EXPECT_EQ(orderedFor, "A2: A2,A1,C1");
    EXPECT_EQ(Groups(), "A2 M, A1 D, C1 D");
    // All bills of the group carry the same opening time, so they count as opened together.
    EXPECT_EQ(Value("select count(distinct bkkd_jdsj) from c_bkkd"), "1");
    EXPECT_EQ(Log(), QStringList("团体开单: 主单编号：" + BillAt("A2") + "，共3个餐台"));
    EXPECT_FALSE(IsHeld("A2"));
}

TEST_F(GroupOpeningTest, ATableThatFailsDoesNotKeepTheOthersFromOpening)
{
    screens.party = [&](const PartyTask &task) {
        for (const char *table : {"A1", "A2", "A3"}) task.party.Pick(table, table);
        // A1 disappears after it was picked, so the failure comes in accept and not in Pick. A2 is
        // then the first table that opens, and it leads.
        dm.db.Execute("delete from c_ctxx where ctxx_bh = 'A1'");
        task.accept(false);
    };
    prompts.Expect("餐台[A1]已经不存在！");
    EXPECT_TRUE(GroupOpening(dm, screens).OpenTableGroup());
    EXPECT_EQ(Groups(), "A2 M, A3 D");
    // The log counts the tables that were opened, two of the three picked.
    EXPECT_EQ(Log(), QStringList("团体开单: 主单编号：" + BillAt("A2") + "，共2个餐台"));
}

TEST_F(GroupOpeningTest, NothingOpensWhileSomethingIsMissing)
{
    // Walks through the refusals one after another on the same form, which stays usable after
    // each. Nothing is ever accepted, so OpenTableGroup returns false at the end.
    screens.party = [&](const PartyTask &task) {
        const auto refusal = [&] { return RefusalOf([&] { task.accept(false); }); };
        EXPECT_EQ(refusal(), "请选择宾客将要使用的餐台！");

        // The other station's connection holds the lock on A1, so the table can't even be picked.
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
        // Has to be off again before the next check, because A3 still has no waiter and the
        // refusal could be about that.
        dm.printer.WriteFlag("five", "inputwaiter", false);

        // Written straight to the database, past the lock this form has on A3. Accepting must
        // therefore look for open bills again and not rely on the lock alone.
        station->Execute("insert into c_bkkd (bkkd_bh, bkkd_ctbh, bkkd_zctmc) values ('other', 'A3', 'A3')");
        EXPECT_EQ(refusal(), "餐台[A3]已经被其他操作员开台占用！");

        // Giving a table back releases that lock at once and leaves the others alone.
        task.party.Leave("A3");
        EXPECT_FALSE(IsHeld("A3"));
        EXPECT_TRUE(IsHeld("A2"));
    };
    EXPECT_FALSE(GroupOpening(dm, screens).OpenTableGroup());
    // The one bill at A3 is the other station's.
    EXPECT_EQ(Groups(), "A3 *");
    EXPECT_FALSE(IsHeld("A2"));
}

TEST_F(GroupOpeningTest, WhoeverPicksABookedTableIsToldWhoIsExpectedThere)
{
    const QString arrival = MinuteText(Now().addSecs(100 * 60));
    dm.db.Execute("insert into c_ydxx (ydxx_id, ydxx_ctbh, ydxx_khmc, ydxx_ydsj) values ('1', 'A1', '王先生', $1), "
                  "('2', 'A2', '李女士', $1)",
                  arrival);
    // Cuts the date off a moment such as "2090-05-01 19:00": its first 11 characters go and
    // "19:00" is left.
    const QString rest = "]预订的，预抵时间" + arrival.mid(11) + "。<br>确定要给其他客人使用吗？";
    prompts.Expect("餐台[A1]是客户[王先生" + rest, Answer::No);
    prompts.Expect("餐台[A2]是客户[李女士" + rest);
    Picks({"A1", "A2", "A3"});
    GroupOpening(dm, screens).OpenTableGroup();
    // The table kept for its booking drops out without stopping the rest, and the next one leads.
    EXPECT_EQ(Groups(), "A2 M, A3 D");
}

// At A2 others sat when they came; for A3 they telephoned once more.
TEST_F(GroupOpeningTest, AFurtherTableThatTheGuestsHaveBookedThemselvesIsTheirs)
{
    dm.db.Execute("insert into c_ydcp (ydcp_bh, ydcp_cpbh, ydcp_sl) values ('1', '0503', 1)");
    // Four bookings under one name. The first is opened at A1; the second belongs to the same
    // party, the third shares the telephone number, and the fourth has nothing but the name in
    // common.
    dm.db.Execute("insert into c_ydxx (ydxx_id, ydxx_ctbh, ydxx_khmc, ydxx_lxdh, ydxx_zh, ydxx_zt, ydxx_ydyj, "
                  "ydxx_xfrs, ydxx_ydcpbh, ydxx_ydsj) select id, 'A' || id, '王先生', phone, party, state, deposit, 8, "
                  "'1', $1 from (values ('1', '555', '1', 3, 0), ('2', '', '1', 0, 0), ('3', '555', '', 0, 50), "
                  "('4', '', '', 0, 0)) booked (id, phone, party, state, deposit)",
                  MinuteText(Now().addSecs(100 * 60)));
    // The bill names its booking, and that is how the guests at A1 are known as those who booked.
    dm.db.Execute("insert into c_bkkd (bkkd_bh, bkkd_ctbh, bkkd_zctmc, bkkd_ydbh) values ('KD1', 'A1', 'A1', '1')");
    // Asked for A4 alone: party or telephone number make A2 and A3 theirs, the name by itself
    // doesn't.
    prompts.Expect("餐台[A4]是客户[王先生]预订的，预抵时间" + Value("select max(substr(ydxx_ydsj, 12)) from c_ydxx") +
                       "。<br>确定要给其他客人使用吗？",
                   Answer::No); // another one of this name
    Picks({"A2", "A3", "A4"});
    GroupOpening(dm, screens).AddLinkedTable("KD1");
    EXPECT_EQ(Groups(), "A1 M, A2 D, A3 D");
    // Booking, guests and prepayment of each new bill. The third booking was made separately, so
    // its own deposit of 50 comes along.
    EXPECT_EQ(Value("select string_agg(concat_ws(' ', bkkd_ydbh, bkkd_bkrs, trim_scale(bkkd_yjje)), ', ' order by id) "
                    "from c_bkkd where bkkd_bh <> 'KD1'"),
              "2 8 0, 3 8 50");
    EXPECT_EQ(Value("select count(*) from c_bkkdmx where bkkdmx_cpbh = '0503'"), "2") << "with the agreed dishes";
    // One digit per booking: the first three are opened, and the one at A4 still waits.
    EXPECT_EQ(Value("select string_agg(ydxx_zt::text, '' order by id) from c_ydxx"), "3330");
    EXPECT_EQ(Log().filter("预订开台"),
              QStringList({"预订开台: 客户名称：王先生预订餐台：A2", "预订开台: 客户名称：王先生预订餐台：A3"}));
}

// A company has one number for all its guests, and "1" stands where nobody left his.
TEST_F(GroupOpeningTest, TheSameNumberAloneMakesNobodysTableTheirs)
{
    const QString arrival = MinuteText(Now().addSecs(100 * 60));
    // All four bookings have the number "1". Bookings 1 and 3 differ in name; 2 and 4 agree in
    // name as well, but it is the one that stands for unnamed customers.
    dm.db.Execute("insert into c_ydxx (ydxx_id, ydxx_ctbh, ydxx_khmc, ydxx_lxdh, ydxx_zt, ydxx_ydsj) "
                  "select id, 'A' || id, name, '1', state, $1 from (values ('1', '王先生', 3), ('2', '默认客户', 3), "
                  "('3', '李女士', 0), ('4', '默认客户', 0)) booked (id, name, state)",
                  arrival);
    dm.db.Execute("insert into c_bkkd (bkkd_bh, bkkd_ctbh, bkkd_zctmc, bkkd_ydbh) values ('KD1', 'A1', 'A1', '1'), "
                  "('KD2', 'A2', 'A2', '2')");
    for (const auto &[bill, booked, free, customer] :
         {std::array{"KD1", "A3", "A5", "李女士"}, {"KD2", "A4", "A6", "默认客户"}}) {
        prompts.Expect(QString("餐台[%1]是客户[%2]预订的，预抵时间%3。<br>确定要给其他客人使用吗？")
                           .arg(booked, customer, arrival.mid(11)),
                       Answer::No);
        // The second table is booked by nobody, so the operator's No to the first still leaves one
        // to open.
        Picks({booked, free});
        GroupOpening(dm, screens).AddLinkedTable(bill);
    }
    // The bookings at A3 and A4 are untouched, although their tables were picked.
    EXPECT_EQ(Value("select string_agg(ydxx_zt::text, '' order by id) from c_ydxx"), "3300");
}

TEST_F(GroupOpeningTest, FurtherTablesJoinTheGroup)
{
    dm.db.Execute("insert into c_bkkd (bkkd_bh, bkkd_ctbh, bkkd_zctmc) values ('KD1', 'A1', 'A1')");
    GroupOpening opening(dm, screens);
    Picks({"A2"});
    opening.AddLinkedTable("KD1"); // who stood alone leads from now on
    // Linking a table turns the lone bill from * into M. Without that the new bill would depend on
    // one that leads nobody.
    EXPECT_EQ(Groups(), "A1 M, A2 D");
    Picks({"A3"});
    opening.AddLinkedTable(BillAt("A2")); // whoever is asked, the table joins the whole group
    EXPECT_EQ(Groups(), "A1 M, A2 D, A3 D");

    // Closes every bill, so the group has no open bill left to join.
    dm.db.Execute("update c_bkkd set bkkd_sfzd = 0"); // settled meanwhile
    prompts.Expect("该账单已经结账或取消，不能增加餐台！");
    Picks({"A4"});
    opening.AddLinkedTable("KD1");
    // Empty also because A4 got no bill: Groups() leaves out the settled ones.
    EXPECT_EQ(Groups(), "");
    EXPECT_EQ(State("A4"), "0");
}
