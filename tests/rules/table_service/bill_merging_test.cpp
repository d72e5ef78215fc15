/*
 * Joins the bills of several tables into groups, parts them again, and checks marks and refusals.
 * Each group has one master bill, to which its members point. Combine() here plays the user who
 * drags one tile onto another: it lines up the answer to the question and then starts a group or
 * joins the target's. Other tests use tiles read earlier, or a second connection, to see what
 * happens when the data changes behind the user's back.
 */
#include "rules/table_service/bill_merging.h"

#include "rules/front_profile.h"
#include "rules/tables/bill_groups.h"
#include "tests/rules/table_service/seated_test.h"
#include "tests/support/refusal.h"

#include <future>

namespace {

class BillMergingTest : public SeatedTest {
protected:
    BillMergingTest()
    {
        for (const char *table : {"A2", "A3", "C1"}) Open(table);
    }
    // Read afresh on each call. A table in neither list gives an empty tile, which shows up later
    // as an odd failure rather than here.
    TTableInfo Tile(const QString &name)
    {
        for (const auto &tiles : {merging.Linked(), merging.Standalone()})
            for (const TTableInfo &tile : tiles)
                if (tile.name == name) return tile;
        return {};
    }
    // "A1DA3 A3MA3" means that A1 is a member of A3's group and A3 is its master.
    QString Groups() // each linked bill with its mark and its master's table
    {
        return Value(
            "select string_agg(concat(b.bkkd_zctmc, b.bkkd_sfbd, m.bkkd_zctmc), ' ' order by b.id) from c_bkkd b "
            "left join c_bkkd m on m.bkkd_bh = b.bkkd_zdbh where b.bkkd_sfbd <> '*' or b.bkkd_zdbh <> ''");
    }
    void Combine(const QString &dragged, const QString &target, Answer answer = Answer::Yes)
    {
        prompts.Expect("餐台[" + dragged + "]和[" + target + "]进行组合，确定执行吗？", answer);
        if (Tile(target).masterBill.isEmpty()) merging.Combine(Tile(dragged), Tile(target));
        else merging.Join(Tile(dragged), Tile(target).masterBill);
    }
    void Split(const QString &table)
    {
        prompts.Expect("确定取消餐台[" + table + "]的组合吗？");
        merging.Split(Tile(table));
    }

    BillMerging merging{dm};
};

TEST_F(BillMergingTest, AGroupAlwaysHasOneMasterAndTwoBills)
{
    Combine("A1", "A3", Answer::No);
    EXPECT_EQ(Groups(), "");
    Combine("A1", "A3");
    Combine("A2", "A3");
    EXPECT_EQ(Groups(), "A1DA3 A2DA3 A3MA3");
    EXPECT_EQ(merging.Linked().front().name, "A3");
    // When the master leaves, A1 takes over the group. When A2 leaves as well, one bill would
    // remain, so the group is dissolved.
    Split("A3");
    EXPECT_EQ(Groups(), "A1MA1 A2DA1");
    Split("A2");
    EXPECT_EQ(Groups(), "");
}

TEST_F(BillMergingTest, NobodyJoinsAGroupThatIsBeingSettled)
{
    Combine("A2", "A1");
    OtherStation("A1", LockMode::Take);
    EXPECT_EQ(RefusalOf([&] { merging.Join(Tile("A3"), bill); }), Held("A1"));
    EXPECT_EQ(RefusalOf([&] { merging.Split(Tile("A1")); }), Held("A1"));
    EXPECT_EQ(Groups(), "A1MA1 A2DA1");
}

TEST_F(BillMergingTest, BillsThatChangedSinceTheyWereShownAreRefused)
{
    // Read before the changes below, so a1 does not know of its group and c1 still counts as open.
    const TTableInfo a1 = Tile("A1"), a3 = Tile("A3"), c1 = Tile("C1");
    Combine("A1", "A2");
    dm.db.Execute("update c_bkkd set bkkd_sfzd = 0 where bkkd_bh = $1", c1.bill);
    // The changed bill is once the dragged one and twice the target; the message has to name it in
    // either place.
    for (const auto &[dragged, target, changed] : {std::tuple{a1, a3, "A1"}, {a3, a1, "A1"}, {a3, c1, "C1"}}) {
        prompts.Expect("餐台[" + dragged.name + "]和[" + target.name + "]进行组合，确定执行吗？");
        const auto combine = [&, one = dragged, two = target] { merging.Combine(one, two); };
        EXPECT_EQ(RefusalOf(combine), "餐台[" + QString(changed) + "]的账单已经发生变化，请重新操作！");
    }
    EXPECT_EQ(RefusalOf([&] { merging.Join(a3, c1.bill); }), "该账单已经结账或取消，不能增加餐台！");
    EXPECT_EQ(Groups(), "A1DA2 A2MA2");
}

TEST_F(BillMergingTest, TwoStationsThatChangeOneGroupDontWaitForEachOther)
{
    Combine("A2", "A1");
    OpenBill third = *OpenBills(dm.db).Find(Tile("A3").bill);
    // A connection of its own: dm.db is busy with the waiting split, and within the open
    // transaction of the other station pg_stat_activity would keep showing its first snapshot.
    const auto watcher = database.Connect();
    Transaction change(*other);
    // Not committed yet, so the split started below runs into the locks of this change.
    BillGroups(*other).AddMember(change, Tile("A2").bill, third);

    auto split = std::async(std::launch::async, [&] { return RefusalOf([&] { Split("A2"); }); });
    // Goes on as soon as the split really waits; otherwise the two might simply run one after the
    // other.
    while (!watcher->First(
        "select from pg_stat_activity where datname = current_database() and wait_event_type = 'Lock'")) {}
    // Would end in a deadlock if the waiting split held a lock that this call needs.
    EXPECT_EQ(RefusalOf([&] { BillGroups(*other).TakeOut(change, third); }), "");
    change.Commit();
    EXPECT_EQ(split.get(), "");
    EXPECT_EQ(Groups(), "");
}

TEST_F(BillMergingTest, WhatIsListedDependsOnThePointAndTheDesk)
{
    dm.db.Execute("insert into c_bkkd (bkkd_bh, bkkd_ctbh, bkkd_zctmc) select 'KD1', ctxx_bh, ctxx_mc from c_ctxx "
                  "where ctxx_xtnz = 1");
    dm.login.PointAreaList = {"002"};
    // Five bills are open by now, those of the four tables and KD1, but four are listed.
    EXPECT_EQ(merging.Standalone().size(), 4u);
    Combine("C1", "A1");
    // The group has two bills, of which this point sees one.
    EXPECT_EQ(merging.Linked().size(), 1u);
    const WorkingAs touch(touchFront);
    // The bar's retail bill is offered while working at the touch front.
    EXPECT_EQ(Tile("吧台零售").bill, "KD1");
}

} // namespace
