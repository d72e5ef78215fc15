#include "rules/tables/tables.h"

#include "core/system_log.h"
#include "rules/front_rights.h"
#include "rules/staff/money_taken.h"
#include "rules/tables/bill_groups.h"

namespace {

// Nobody opens or frees the table until the transaction ends. What is on it must be read in a later statement.
void LockRow(Transaction &change, const QString &table)
{
    change.Execute("select 1 from c_ctxx where ctxx_bh = $1 for update", table);
}

QString HasLinesText(const QString &name) { return "餐台[" + name + "]已经存在消费项目，不允许取消开台！"; }

// The bill goes, with what it left behind; its group closes the gap.
void Remove(Transaction &change, Database &db, const QString &table, const QString &number, const QString &name,
            Money prepaid)
{
    LockRow(change, table);
    BillGroups::Lock(change);
    change.Execute(
        "select 1 from c_bkkd where (bkkd_bh = $1 or bkkd_zdbh = $1) and bkkd_sfzd = 1 order by bkkd_bh for update",
        number);
    const auto row = change.First("select * from c_bkkd where bkkd_bh = $1 and bkkd_sfzd = 1", number);
    if (!row) throw Error("餐台[" + name + "]的账单已经结账或取消！");
    if (!change.Query("select 1 from c_bkkdmx where bkkdmx_bh = $1 limit 1", number).empty())
        throw Error(HasLinesText(name));
    const OpenBill bill = OpenBill::From(*row);
    MustBeAsShown("预付金额", prepaid, bill.prepaid);

    if (bill.groupMark == GroupMark::Master) BillGroups(db).TakeOut(change, bill);
    change.Execute("delete from c_bkkdwl where bkkdwl_bh = $1", number);
    change.Execute("delete from c_bkkd where bkkd_bh = $1", number);
    change.Execute("update c_ctxx set ctxx_ctzt = 0 where ctxx_bh = $1 and not exists (select 1 from c_bkkd "
                   "where bkkd_ctbh = $1 and bkkd_sfzd = 1)",
                   table);
}

} // namespace

QString TableStateName(int state)
{
    static const QStringList names = {"空闲", "占用", "预订", "脏台", "停用", "锁定"};
    return names.value(state, "其它");
}

std::optional<Row> Tables::Find(const QString &code) const
{
    return dm_.db.First("select * from c_ctxx left join c_ctlx on ctlx_bh = ctxx_ctlxbh where ctxx_bh = $1", code);
}

bool Tables::IsTableFree(const QString &displayName) const
{
    if (displayName.trimmed().isEmpty()) return false;
    const QString taken = OpenBills::WhyTaken(dm_.db, displayName);
    if (!taken.isEmpty()) dm_.prompts.Say(taken);
    return taken.isEmpty();
}

bool Tables::IsUsable(const QString &code) const
{
    const auto table = Find(code);
    const auto state = table ? TableState(table->Int("ctxx_ctzt")) : TableState::Disabled;
    if (IsOpenable(state)) return true;
    dm_.prompts.Say("餐台[" + (table ? table->Trimmed("ctxx_mc") : code) + "]处于不可用的状态。请检查！");
    return false;
}

void Tables::SetTableState(const TableLock &held, const QString &code, TableState state)
{
    Transaction change(dm_.db);
    LockRow(change, code);
    if (const QString taken = OpenBills::WhyTaken(change, held.Name(), code); !taken.isEmpty()) throw Error(taken);
    change.Execute("update c_ctxx set ctxx_ctzt = $1 where ctxx_bh = $2", int(state), code);
    change.Commit();
}

void Tables::CancelOpening(const TableLock &held, const QString &code, const QString &number)
{
    if (!CheckRight(FrontRight::cancelOpening)) return;
    const QString name = held.Name().trimmed();
    const OpenBills bills(dm_.db);
    if (bills.HasLines(number)) return dm_.prompts.Say(HasLinesText(name));

    const auto bill = bills.Find(number);
    const Money prepaid = bill ? bill->prepaid : Money{};
    if (prepaid != Money{} &&
        !dm_.prompts.ConfirmIrreversible("餐台[" + name + "]已预付" + prepaid.Text() + "元，确定已退还并取消开台吗？"))
        return;

    Transaction change(dm_.db);
    Remove(change, dm_.db, code, number, name, prepaid);
    PayMoneyBack(change, {number}, "取消开台", dm_.login);
    change.Commit();
    if (prepaid != Money{})
        WriteSystemLog("取消开台", "餐台：" + name + "，开台单号：" + number + "，已退还预付：" + prepaid.Text() + "元",
                       frontDeskLogModule);
}
