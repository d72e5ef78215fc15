/*
 * Joins open bills into groups that are settled together, and takes them out again. Linked and
 * Standalone give the tiles to choose from; Combine and Join lead through Link, and Split goes
 * directly, to Change, which runs every alteration. Change asks the operator first, and only then
 * locks the tables and bills, compares them with what was shown, and calls the given write
 * function. A prepayment on a bill that leaves its group needs a decision: it goes along or stays
 * with another member.
 */
#include "rules/table_service/bill_merging.h"

#include "core/system_log.h"
#include "core/table_lock.h"
#include "rules/front_profile.h"
#include "rules/tables/bill_groups.h"
#include "rules/tables/prepayment.h"

#include <algorithm>

namespace {

// Ends in "and", so each user must append a condition. The sum is null for a bill without items.
const QString openBills =
    "select c_bkkd.*, (select sum(bkkdmx_cpzje) from c_bkkdmx where bkkdmx_bh = bkkd_bh) as amount "
    "from c_bkkd join c_ctxx on ctxx_bh = bkkd_ctbh where bkkd_sfzd = 1 and ctxx_mkbh = 0 and ";

// Needs rows of openBills, as the amount isn't a column of c_bkkd.
std::vector<TTableInfo> TilesOf(const Rows &rows)
{
    std::vector<TTableInfo> tiles;
    for (const Row &row : rows) {
        const OpenBill bill = OpenBill::From(row);
        tiles.push_back({
            .code = bill.table,
            .name = bill.tableName,
            .state = TableState::Occupied,
            .guests = bill.guests,
            .amount = row.Amount("amount"),
            .bill = bill.number,
            .masterBill = bill.master,
            .linked = bill.sharedTableNumber !=
                      0, // the bands show the groups; here the sign marks further bills of a shared table
        });
    }
    return tiles;
}

void RefuseChanged(const QString &table) { throw Error("餐台[" + table + "]的账单已经发生变化，请重新操作！"); }

// The window may have stood open for an hour. Locks the bills and their groups, and refuses what isn't as it was shown.
// Gives the first bill.
OpenBill LockAsShown(Transaction &change, const std::vector<TTableInfo> &shown)
{
    QStringList numbers, masters;
    for (const TTableInfo &tile : shown) {
        numbers << tile.bill;
        if (!tile.masterBill.isEmpty()) masters << tile.masterBill;
    }
    // The group lock comes first and the bills follow in order of number, so two stations that
    // merge the same bills wait in turn and not for each other.
    BillGroups::Lock(change);
    // Fetches the other members of the shown groups too, since a bill that leaves or joins affects
    // them.
    const Rows rows = change.Query(
        "select * from c_bkkd where bkkd_sfzd = 1 and (bkkd_bh = any($1::citext[]) or bkkd_zdbh = any($2::citext[])) "
        "order by bkkd_bh for update",
        numbers, masters);
    std::optional<OpenBill> first;
    for (const TTableInfo &tile : shown) {
        // Number, table and master must all agree. A bill that is still open but has moved to
        // another table or group counts as changed.
        const auto row = std::ranges::find_if(rows, [&](const Row &one) {
            return one.Trimmed("bkkd_bh") == tile.bill && one.Trimmed("bkkd_zctmc") == tile.name &&
                   one.Trimmed("bkkd_zdbh") == tile.masterBill;
        });
        if (row == rows.end()) RefuseChanged(tile.name);
        if (!first) first = OpenBill::From(*row);
    }
    // The list must not be empty. Change passes the bill to be altered as its first element.
    return *first;
}

// What was paid ahead on a bill that leaves its group, and the bill that leads the others then.
struct PaidAhead {
    Money amount;
    QString heir, heirTable;
    // Change compares the state before the question with the state under lock, so a new amount or
    // another heir shows up as a difference.
    bool operator==(const PaidAhead &) const = default;

    // Gives nothing if the bill has no group, no prepayment, or no other open bill beside it. The
    // heir is the member marked 'M', otherwise the lowest number: in a group of 1001 (marked),
    // 1002 and 1003, 1002 leaves to 1001, but 1001 leaves to 1002.
    static std::optional<PaidAhead> Of(Sql &sql, const TTableInfo &leaving)
    {
        if (leaving.masterBill.isEmpty()) return {};
        const auto row = sql.First("select leaving.bkkd_yjje, heir.bkkd_bh, heir.bkkd_zctmc from c_bkkd leaving "
                                   "join c_bkkd heir on heir.bkkd_zdbh = leaving.bkkd_zdbh and heir.bkkd_sfzd = 1 "
                                   "and heir.bkkd_bh <> leaving.bkkd_bh "
                                   "where leaving.bkkd_bh = $1 and leaving.bkkd_yjje <> 0 "
                                   "order by heir.bkkd_sfbd = 'M' desc, heir.bkkd_bh limit 1",
                                   leaving.bill);
        if (!row) return {};
        return PaidAhead{row->Amount("bkkd_yjje"), row->Trimmed("bkkd_bh"), row->Trimmed("bkkd_zctmc")};
    }
};

void Log(Transaction &change, const QString &kind, const OpenBill &bill, const QString &group)
{
    WriteSystemLog(change, kind, "餐台：" + bill.tableName + "，开台单号：" + bill.number + group, frontDeskLogModule);
}

} // namespace

std::vector<TTableInfo> BillMerging::Linked() const
{
    // Sorted by master bill first, which keeps the members of a group next to each other.
    return TilesOf(dm_.db.Query(openBills +
                                    "bkkd_sfbd <> '*' and ctxx_ctqybh = any($1::citext[]) "
                                    "order by bkkd_zdbh, ctxx_ctqybh, bkkd_sfbd desc, bkkd_ctbh collate map_order, "
                                    "bkkd_zctxlh",
                                dm_.login.PointAreaList));
}

std::vector<TTableInfo> BillMerging::Standalone() const
{
    // Bills marked '*' belong to no group. Unlike Linked, this isn't limited to the areas of the
    // login; built-in tables appear only if the profile of this front wants them.
    return TilesOf(dm_.db.Query(openBills + "bkkd_sfbd = '*' and (ctxx_xtnz <> 1 or $1::boolean) "
                                            "order by bkkd_ctqybh, bkkd_ctbh collate map_order, bkkd_zctxlh",
                                ThisFront().mergeListsBuiltInTables));
}

void BillMerging::Combine(const TTableInfo &bill, const TTableInfo &target) { Link(bill, target, target.name); }

void BillMerging::Join(const TTableInfo &bill, const QString &masterBill)
{
    const auto master = OpenBills(dm_.db).Find(masterBill);
    if (!master) throw Error("该账单已经结账或取消，不能增加餐台！");
    // The host is read afresh instead of coming from a tile. Giving it its own number as master
    // makes LockAsShown insist that it still leads its group.
    Link(bill, {.name = master->tableName, .bill = masterBill, .masterBill = masterBill}, master->table);
}

// The host's table must be free too: a group that is being settled would close without its new member.
void BillMerging::Link(const TTableInfo &bill, const TTableInfo &host, const QString &hostInQuestion)
{
    // The second text is a statement, because Change adds its own question about the prepayment to
    // it.
    const Questions questions{"餐台[" + bill.name + "]和[" + hostInQuestion + "]进行组合，确定执行吗？",
                              "餐台[" + bill.name + "]改与[" + hostInQuestion + "]组合。"};
    Change({bill, host}, questions, [&](Transaction &change, OpenBill &joining, const QString &prepaid) {
        const BillGroups groups(dm_.db);
        const QString before = joining.IsLinked() ? "，原主账单：" + joining.master : QString();
        // A bill is in one group at a time, so it leaves the old one before it enters that of the
        // host.
        if (joining.IsLinked()) groups.TakeOut(change, joining);
        groups.AddMember(change, host.bill, joining);
        Log(change, "合并账单", joining, "，并入餐台：" + host.name + "，开台单号：" + host.bill + before + prepaid);
    });
}

void BillMerging::Split(const TTableInfo &bill)
{
    const Questions questions{"确定取消餐台[" + bill.name + "]的组合吗？",
                              "餐台[" + bill.name + "]不再与同组餐台一起结账。"};
    Change({bill}, questions, [&](Transaction &change, OpenBill &leaving, const QString &prepaid) {
        BillGroups(dm_.db).TakeOut(change, leaving);
        Log(change, "拆分账单", leaving, "，原主账单：" + leaving.master + prepaid);
    });
}

// No table is held while the operator thinks about the question.
void BillMerging::Change(const std::vector<TTableInfo> &shown, const Questions &questions,
                         const std::function<void(Transaction &, OpenBill &, const QString &)> &write)
{
    // Only a test, to refuse early; the tables are taken after the answer.
    for (const TTableInfo &tile : shown) TableLock::MustBeFree(tile.name);
    const TTableInfo &first = shown.front();
    const auto paid = PaidAhead::Of(dm_.db, first);
    QString prepaid;
    // Stays false without a prepayment, so nothing is moved then.
    bool staysBehind = false;
    if (paid) {
        const QString amount = "预付款" + Prepayment::Of(dm_.db, {first.bill}).Text(dm_.db);
        const Answer answer = dm_.prompts.AskYesNoCancel(questions.leaving + "<br>" + amount + "留给餐台[" +
                                                         paid->heirTable + "]吗？<br>选择“否”，由餐台[" + first.name +
                                                         "]带走。");
        // Cancel gives up the whole change. "No" still carries it out, with the prepayment staying
        // on the bill.
        if (answer == Answer::Cancel) return;
        staysBehind = answer == Answer::Yes;
        prepaid = staysBehind ? "，" + amount + "已转到餐台[" + paid->heirTable + "]" : "，带走" + amount;
    } else if (!dm_.prompts.Confirm(questions.usual)) {
        return;
    }

    QStringList names;
    for (const TTableInfo &tile : shown) names << tile.name;
    // Takes all tables together. Declared before the transaction, the locks are released after it
    // has ended, so no one gets a table while its bill is half changed.
    const TableLock locks = TableLock::TakeAll(names);
    Transaction change(dm_.db);
    OpenBill bill = LockAsShown(change, shown);
    // The operator's answer holds only for the amount and heir in the question. If 200 were to
    // stay with 1001 and that bill has closed since, the operator has to start again.
    if (PaidAhead::Of(change, first) != paid) RefuseChanged(first.name);
    if (staysBehind) Prepayment::Move(change, bill.number, paid->heir);
    // The same transaction carries the move of the prepayment, the new grouping and the log entry,
    // so they are committed together.
    write(change, bill, prepaid);
    change.Commit();
}
