#include "rules/table_service/bill_merging.h"

#include "core/system_log.h"
#include "core/table_lock.h"
#include "rules/front_profile.h"
#include "rules/tables/bill_groups.h"

#include <algorithm>

namespace {

const QString openBills =
    "select c_bkkd.*, (select sum(bkkdmx_cpzje) from c_bkkdmx where bkkdmx_bh = bkkd_bh) as amount "
    "from c_bkkd join c_ctxx on ctxx_bh = bkkd_ctbh where bkkd_sfzd = 1 and ctxx_mkbh = 0 and ";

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

// The window may have stood open for an hour. Locks the bills and their groups, and refuses what isn't as it was shown.
std::vector<OpenBill> LockAsShown(Transaction &change, const std::vector<TTableInfo> &shown)
{
    QStringList numbers, masters;
    for (const TTableInfo &tile : shown) {
        numbers << tile.bill;
        if (!tile.masterBill.isEmpty()) masters << tile.masterBill;
    }
    BillGroups::Lock(change);
    const Rows rows = change.Query(
        "select * from c_bkkd where bkkd_sfzd = 1 and (bkkd_bh = any($1::citext[]) or bkkd_zdbh = any($2::citext[])) "
        "order by bkkd_bh for update",
        numbers, masters);
    std::vector<OpenBill> bills;
    for (const TTableInfo &tile : shown) {
        const auto row = std::ranges::find_if(rows, [&](const Row &one) {
            return one.Trimmed("bkkd_bh") == tile.bill && one.Trimmed("bkkd_zctmc") == tile.name &&
                   one.Trimmed("bkkd_zdbh") == tile.masterBill;
        });
        if (row == rows.end()) throw Error("餐台[" + tile.name + "]的账单已经发生变化，请重新操作！");
        bills.push_back(OpenBill::From(*row));
    }
    return bills;
}

void Log(Transaction &change, const QString &kind, const OpenBill &bill, const QString &group)
{
    WriteSystemLog(change, kind, "餐台：" + bill.tableName + "，开台单号：" + bill.number + group, frontDeskLogModule);
}

} // namespace

std::vector<TTableInfo> BillMerging::Linked() const
{
    return TilesOf(dm_.db.Query(openBills +
                                    "bkkd_sfbd <> '*' and ctxx_ctqybh = any($1::citext[]) "
                                    "order by bkkd_zdbh, ctxx_ctqybh, bkkd_sfbd desc, bkkd_ctbh collate map_order, "
                                    "bkkd_zctxlh",
                                dm_.login.PointAreaList));
}

std::vector<TTableInfo> BillMerging::Standalone() const
{
    return TilesOf(dm_.db.Query(openBills + "bkkd_sfbd = '*' and (ctxx_xtnz <> 1 or $1::boolean) "
                                            "order by bkkd_ctqybh, bkkd_ctbh collate map_order, bkkd_zctxlh",
                                ThisFront().mergeListsBuiltInTables));
}

void BillMerging::Combine(const TTableInfo &bill, const TTableInfo &target) { Link(bill, target, target.name); }

void BillMerging::Join(const TTableInfo &bill, const QString &masterBill)
{
    const auto master = OpenBills(dm_.db).Find(masterBill);
    if (!master) throw Error("该账单已经结账或取消，不能增加餐台！");
    Link(bill, {.name = master->tableName, .bill = masterBill, .masterBill = masterBill}, master->table);
}

// The host's table must be free too: a group that is being settled would close without its new member.
void BillMerging::Link(const TTableInfo &bill, const TTableInfo &host, const QString &hostInQuestion)
{
    Change({bill, host}, "餐台[" + bill.name + "]和[" + hostInQuestion + "]进行组合，确定执行吗？",
           [&](Transaction &change, std::vector<OpenBill> &bills) {
               BillGroups(dm_.db).AddMember(change, host.bill, bills.front());
               Log(change, "合并账单", bills.front(), "，并入餐台：" + host.name + "，开台单号：" + host.bill);
           });
}

void BillMerging::Split(const TTableInfo &bill)
{
    Change({bill}, "确定取消餐台[" + bill.name + "]的组合吗？", [&](Transaction &change, std::vector<OpenBill> &bills) {
        BillGroups(dm_.db).TakeOut(change, bills.front());
        Log(change, "拆分账单", bills.front(), "，原主账单：" + bills.front().master);
    });
}

// No table is held while the operator thinks about the question.
void BillMerging::Change(const std::vector<TTableInfo> &shown, const QString &question,
                         const std::function<void(Transaction &, std::vector<OpenBill> &)> &write)
{
    for (const TTableInfo &tile : shown) TableLock::MustBeFree(tile.name);
    if (!dm_.prompts.Confirm(question)) return;

    QStringList names;
    for (const TTableInfo &tile : shown) names << tile.name;
    const TableLock locks = TableLock::TakeAll(names);
    Transaction change(dm_.db);
    std::vector<OpenBill> bills = LockAsShown(change, shown);
    write(change, bills);
    change.Commit();
}
