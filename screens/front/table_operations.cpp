/*
 * Gives each table command its function by registering closures with a PosCommands. A closure
 * receives the chosen table and an optional lock, carries out its operation and then refreshes the
 * map. The closures share one set of front screens, since they are called long after this
 * registration has returned. Operations that need more than one call are the helpers above, which
 * fetch the bill themselves and return quietly if it isn't found.
 */
#include "screens/front/table_operations.h"

#include "rules/ordering/order_on_screen.h"
#include "rules/receipts/deposit_receipts.h"
#include "rules/receipts/print_bill.h"
#include "rules/settlement/discount_plans.h"
#include "rules/table_service/cancel_opening.h"
#include "rules/table_service/group_opening.h"
#include "rules/table_service/opening_commands.h"
#include "rules/table_service/order_then_settle.h"
#include "rules/table_service/registration_change.h"
#include "rules/tables/tables.h"
#include "screens/ordering/tfmultisendfood.h"
#include "screens/table_service/tfagioset.h"
#include "screens/table_service/tfdeposit.h"
#include "screens/table_service/tfopentable_group.h"
#include "screens/table_service/tfreserve_confirm.h"
#include "screens/table_service/tfunique_cut_bills.h"

namespace {

// Works on its own copy, in which party and booking are replaced whatever the caller had set.
FrontScreens WithSharedScreens(FrontScreens screens)
{
    screens.party = [](const PartyTask &task) { tfopentable_group(task).exec(); };
    screens.booking = [](const BookingTask &task) { tfreserve_confirm(task).exec(); };
    return screens;
}

// The receipt is printed only if the form was completed and asks for it.
void TakePrepayment(const TableChoice &table)
{
    OpenBills bills(DM().db);
    const auto bill = bills.Find(table.bill);
    if (!bill) return;
    tfdeposit form(bills, *bill);
    if (form.Run() && form.PrintsReceipt()) PrintPrepaymentReceipt(DM(), table.bill);
}

// Takes the lock by value, so it is given up here if the bill isn't found, and passed on
// otherwise.
void AddConsumption(const FrontScreens &screens, const TableChoice &table, TableLock lock)
{
    if (const auto bill = OpenBills(DM().db).Find(table.bill))
        OrderThenSettle(DM(), screens, std::move(lock), *bill, {table.code});
}

void PresetDiscountPlan(const TableChoice &table)
{
    OpenBills bills(DM().db);
    const auto bill = bills.Find(table.bill);
    if (!bill) return;
    const Rows plans = DiscountPlans(DM().db).Usable(DM().login.DiningSlotCode);
    // A form closed without a choice returns nothing, and the bill keeps its plan.
    if (const auto plan = tfagioset("[" + table.code + "]" + table.displayName, plans, bill->discountPlan).Run())
        bills.SetDiscountPlan(table.bill, *plan);
}

void CopyBillItems(const TableChoice &table)
{
    PendingOrder order = ReadOrder(DM().db, table.bill);
    tfmultisendfood(DM(), order, 0, false).exec();
}

void ShowMergeSplitBills(const QString &title) { tfunique_cut_bills(DM(), title).exec(); }

} // namespace

void RegisterTableOperations(PosCommands &commands, FrontScreens own, std::function<void()> refreshMap)
{
    // Each closure copies the shared pointer, which keeps the screens alive as long as one of them
    // exists.
    const auto screens = std::make_shared<const FrontScreens>(WithSharedScreens(std::move(own)));
    // Wraps an operation so that the map is refreshed after it. The inner closure copies the
    // operation and refreshMap, because both are locals here. If the operation throws, the refresh
    // is skipped and the error goes to the caller.
    const auto add = [&](TableCommand code, auto operation) {
        commands.Register(code, [=](const TableChoice &table, std::optional<TableLock> lock) {
            operation(table, std::move(lock));
            refreshMap();
        });
    };
    using Lock = std::optional<TableLock>;
    // These operations read *lock without a check, so their commands must be called with a lock.
    const auto setState = [&](TableCommand code, TableState state) {
        add(code, [=](const TableChoice &table, Lock lock) { Tables(DM()).SetTableState(*lock, table.code, state); });
    };
    setState(TableCommand::SetFree, TableState::Free);
    setState(TableCommand::SetOccupied, TableState::Occupied);
    setState(TableCommand::SetReserved, TableState::Reserved);
    setState(TableCommand::SetDirty, TableState::Dirty);
    setState(TableCommand::SetDisabled, TableState::Disabled);

    add(TableCommand::OpenForGuests, [=](const TableChoice &table, Lock lock) {
        OpeningCommands(DM(), *screens).OpenForGuests(table, std::move(*lock));
    });
    add(TableCommand::OpenDirectly, [=](const TableChoice &table, Lock lock) {
        OpeningCommands(DM(), *screens).OpenDirectly(table, std::move(*lock));
    });
    // Both codes share one operation, which uses no lock.
    for (const TableCommand code : {TableCommand::OpenForParty, TableCommand::OpenForPartyAnywhere})
        add(code, [=](const TableChoice &table, Lock) { OpeningCommands(DM(), *screens).OpenForParty(table); });
    add(TableCommand::Order,
        [=](const TableChoice &table, Lock lock) { AddConsumption(*screens, table, std::move(*lock)); });
    // The lock is moved into SettleTable, so the closure itself no longer has it while the bill is
    // being settled.
    add(TableCommand::Settle,
        [=](const TableChoice &table, Lock lock) { SettleTable(DM(), *screens, std::move(*lock), table.bill); });
    // The lock parameter has no name but still owns the lock, so a locked table stays locked until
    // the form is closed.
    add(TableCommand::Prepay, [](const TableChoice &table, Lock) { TakePrepayment(table); });
    add(TableCommand::PresetDiscount, [](const TableChoice &table, Lock) { PresetDiscountPlan(table); });
    add(TableCommand::ChangeRegistration, [=](const TableChoice &table, Lock lock) {
        ModifyOpenRegistration(DM(), *screens, std::move(*lock), table.bill);
    });
    add(TableCommand::AddLinkedTable,
        [=](const TableChoice &table, Lock) { GroupOpening(DM(), *screens).AddLinkedTable(table.bill); });
    // The dialog gets only its title and not the chosen table, so the same operation serves the
    // command that needs none.
    for (const TableCommand code : {TableCommand::MergeBills, TableCommand::MergeTables})
        add(code, [](const TableChoice &, Lock) { ShowMergeSplitBills("合并账单"); });
    add(TableCommand::SplitBills, [](const TableChoice &, Lock) { ShowMergeSplitBills("拆分账单"); });
    add(TableCommand::CopyBill, [](const TableChoice &table, Lock) { CopyBillItems(table); });
    add(TableCommand::PrintConsumption, [](const TableChoice &table, Lock) { PrintConsumptionList(DM(), table.bill); });
    // CancelOpening only borrows the lock; it is released when this closure returns.
    add(TableCommand::CancelOpening,
        [](const TableChoice &table, Lock lock) { CancelOpening(DM(), *lock, table.bill); });
    add(TableCommand::PrintPrepayment,
        [](const TableChoice &table, Lock) { PrintPrepaymentReceipt(DM(), table.bill); });
    add(TableCommand::Refresh, [](const TableChoice &, Lock) {}); // as after every command
}
