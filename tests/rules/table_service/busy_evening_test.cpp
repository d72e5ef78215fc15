/*
 * Plays random evenings with fixed seeds and compares the database with a simple book of its own
 * after each step. The actions pick bills, tables and dishes by chance, call the real rules and
 * note in names, dishes and heard what should come of it. CheckBills() then holds these notes
 * against the stored bills and the kitchen's slips, and Books looks for disagreements in stock,
 * bills, recipes and counters. An action that finds nothing to do returns early and notes nothing.
 */
#include "rules/ordering/dish_transfer.h"
#include "rules/table_service/bill_merging.h"
#include "rules/table_service/table_change.h"
#include "tests/rules/table_service/seated_test.h"
#include "tests/support/books.h"

#include <QMap>

#include <random>

namespace {

// Guests order, change tables, join and part at random. The test keeps its own book of what is on each bill.
class BusyEveningTest : public SeatedTest, public testing::WithParamInterface<int> {
protected:
    BusyEveningTest()
    {
        // Large enough that no dish and no goods run out in 80 steps.
        dm.db.Execute("update c_cpxx set cpxx_sfgq = 1, cpxx_gqsl = 1000");
        dm.db.Execute("update s_kc set kc_sl = 1000");
        // The stock was set past the documents, so the books must take it over as their start
        // before the first check.
        books.CarryForward();
        names[bill] = "A1";
        for (const char *table : {"A2", "A3", "C1", "C2"}) names[Open(table)] = table;
    }

    // count must not be 0; callers check for empty lists first.
    size_t Below(size_t count) { return random() % count; }
    QString AnyBill() { return names.keys()[qsizetype(Below(size_t(names.size())))]; }

    void OrderAt(const QString &number)
    {
        const char *dish = std::array{"双人套餐", "红烧肉", "米饭", "啤酒"}[Below(4)];
        order = OpenOrder(dm, number);
        Add(dish);
        Save();
        dishes[number] << dish;
        heard << "增菜" + number;
    }
    void ChangeTable(const QString &number)
    {
        const QString table = "A" + QString::number(1 + Below(8));
        // A table in use is left alone; moving a bill there is not among the cases played here.
        if (names.values().contains(table)) return;
        MoveBillToTable(dm, Table(names[number], number), Table(table), true);
        names[number] = table;
        // A bill without dishes gives the kitchen nothing to hear about.
        if (!dishes[number].isEmpty()) heard << "转台" + number;
    }
    void Transfer(const QString &from, const QString &to, bool copies)
    {
        order = OpenOrder(dm, from);
        if (from == to || order.lines.empty()) return;
        // A copy, so the name is still at hand after the transfer, whatever becomes of
        // order.lines.
        const OrderLine line = order.lines[Below(order.lines.size())];
        DishTransfer transfer(dm, order);
        if (copies) transfer.Copy({line.position}, {{names[to], names[to]}});
        else transfer.Move({line.position}, {names[to], names[to]}, true);
        // Takes away one entry, as the same dish may be on the bill several times.
        if (!copies) dishes[from].removeOne(line.name);
        dishes[to] << line.name;
        heard << (copies ? "增菜" : "转台") + to;
    }
    void Merge()
    {
        const std::vector<TTableInfo> alone = merging.Standalone(), linked = merging.Linked();
        // A grouped bill is dragged in one case out of four, or when no single ones are left. As
        // there are always five bills, the list chosen is never empty.
        const bool changesGroup = !linked.empty() && (alone.empty() || Below(4) == 0);
        const TTableInfo dragged = changesGroup ? linked[Below(linked.size())] : alone[Below(alone.size())];
        const TTableInfo target = changesGroup || (!linked.empty() && Below(2)) ? linked[Below(linked.size())]
                                                                                : alone[Below(alone.size())];
        // A bill cannot be joined with itself or with the group it is already in.
        if (target.bill == dragged.bill || (changesGroup && target.masterBill == dragged.masterBill)) return;
        const bool joins = !target.masterBill.isEmpty();
        // When joining a group, the question names the master's table and not that of the tile
        // picked.
        prompts.Expect("餐台[" + dragged.name + "]和[" + names[joins ? target.masterBill : target.bill] +
                       "]进行组合，确定执行吗？");
        if (joins) merging.Join(dragged, target.masterBill);
        else merging.Combine(dragged, target);
    }
    void Split()
    {
        const std::vector<TTableInfo> linked = merging.Linked();
        if (linked.empty()) return;
        const TTableInfo leaving = linked[Below(linked.size())];
        prompts.Expect("确定取消餐台[" + leaving.name + "]的组合吗？");
        merging.Split(leaving);
    }

    void CheckBills()
    {
        for (const QString &number : names.keys()) {
            // The database sorts the dishes by name, so the own list is sorted before comparing.
            // Its order and that of the database have to agree for the names used. A bill without
            // dishes gives "A2:" on both sides.
            dishes[number].sort();
            EXPECT_EQ(Value("select concat(bkkd_ctbh, ':', (select string_agg(bkkdmx_cpmc, ' ' order by bkkdmx_cpmc) "
                            "from c_bkkdmx where bkkdmx_bh = bkkd_bh)) from c_bkkd where bkkd_bh = $1",
                            number),
                      names[number] + ":" + dishes[number].join(' '));
        }
        // The master carries its own number too, so a proper group has at least two rows with the
        // same bkkd_zdbh.
        EXPECT_EQ(Value("select bkkd_zdbh from c_bkkd where bkkd_zdbh <> '' group by 1 having count(*) = 1"), "")
            << "a group of one";
        QStringList told;
        // Deletes the slips while reading them, so the next look finds only new ones. Several
        // slips of one step with the same title and bill count once.
        for (const Row &row : dm.db.Query(
                 "with sent as (delete from c_xpdl returning *) select distinct xpdl_xpbt, xpdl_ktdbh from sent"))
            told << row.Text("xpdl_xpbt") + row.Text("xpdl_ktdbh");
        EXPECT_EQ(told, std::exchange(heard, {}));
    }

    std::mt19937 random{unsigned(GetParam())};
    BillMerging merging{dm};
    Books books{dm.db};
    QMap<QString, QString> names;      // of each bill its table,
    QMap<QString, QStringList> dishes; // and what is on it
    QStringList heard;                 // what the kitchen must have been told since the last look
};

TEST_P(BusyEveningTest, NothingIsLostOrDoubledAndTheKitchenHearsOfEverything)
{
    // Stops at the first failure, since later steps would only repeat it.
    for (int step = 0; step < 80 && !HasFailure(); ++step) {
        SCOPED_TRACE(step);
        // Both are drawn even when the action needs one or none, and always in this order; a
        // change here alters the whole course of a seed.
        const QString one = AnyBill(), two = AnyBill();
        switch (Below(7)) {
        case 0: OrderAt(one); break;
        case 1: ChangeTable(one); break;
        case 2: Transfer(one, two, false); break;
        case 3: Transfer(one, two, true); break;
        case 4: Split(); break;
        // Covers 5 and 6, so merging comes up twice as often as any other action.
        default: Merge();
        }
        CheckBills();
        EXPECT_EQ(books.Disagreements(Books::Stock | Books::Bills | Books::Recipes | Books::Counters), "");
    }
}

// The same seed gives the same sequence of random numbers, so a failing step can be played again.
INSTANTIATE_TEST_SUITE_P(Seeds, BusyEveningTest, testing::Values(1, 2, 3));

} // namespace
