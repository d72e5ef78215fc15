/*
 * Runs the ordering screen and then settlement under one table lock, which is moved on from
 * function to function. SettleTable checks the right, and SettleGroup locks the rest of the group
 * and shows the settlement screen. What that screen returns is a function that runs after
 * SettleGroup's locks are gone.
 */
#include "rules/table_service/order_then_settle.h"

#include "core/quantities.h"
#include "rules/front_rights.h"
#include "rules/ordering/open_items.h"
#include "rules/table_service/cancel_opening.h"
#include "rules/tables/bill_groups.h"

namespace {

// The whole group is held until this returns.
std::function<void()> SettleGroup(tdm &dm, const FrontScreens &screens, TableLock lock, const QString &number)
{
    const OpenBills bills(dm.db);
    const auto bill = bills.Find(number);
    // A bill that wasn't found goes past here and is refused below, after the locks.
    if (bill && !bills.HasLines(number)) {
        if (dm.prompts.Confirm("当前餐台尚未添加消费，不能结账。<br>是否将其恢复为[可供]状态？"))
            CancelOpening(dm, lock, number);
        return {};
    }

    QStringList others = bill ? BillGroups(dm.db).NamesToLock(*bill) : QStringList();
    // The caller's table is already held by lock, so it isn't taken a second time.
    others.removeIf([&](const QString &name) { return SameCode(name, lock.Name().trimmed()); });
    const TableLock locks = TableLock::TakeAll(others);
    const auto settled = bills.Find(number); // with all locks in hand nothing changes any more
    if (!settled) throw Error("只有已开台消费的餐台，才能进行[结账]操作！");
    const QString open = OpenItemsOn(dm.db, number);
    if (!open.isEmpty() &&
        dm.prompts.AskUnlikely("本单还有未处理的菜品：<br>" + open + "<br>确定要继续结账吗？") != Answer::Yes)
        return {};
    return screens.settlement(*settled);
}

} // namespace

void OrderThenSettle(tdm &dm, const FrontScreens &screens, TableLock lock, const OpenBill &bill,
                     const QStringList &tables)
{
    // Without an ordering screen nothing opens, and settlement doesn't follow either.
    if (screens.ordering && screens.ordering(bill, tables) == OrderingEnd::Settle)
        SettleTable(dm, screens, std::move(lock), bill.number);
}

void OrderNext(tdm &dm, const FrontScreens &screens, TableLock lock, const OpenBill &bill, const QStringList &tables)
{
    RequireRight(FrontRight::order);
    OrderThenSettle(dm, screens, std::move(lock), bill, tables);
}

void SettleTable(tdm &dm, const FrontScreens &screens, TableLock lock, const QString &number)
{
    if (!screens.settlement) return;
    RequireRight(FrontRight::settle);
    // Kept until the call has returned, so that followUp runs with no table of the group held by
    // it.
    const std::function<void()> followUp = SettleGroup(dm, screens, std::move(lock), number);
    if (followUp) followUp();
}
