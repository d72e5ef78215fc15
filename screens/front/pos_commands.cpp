/*
 * Runs the commands of the table map from one list that gives each code its caption, right, needs
 * and function. Press and Open first compare the command with the table's state and then go
 * through Run, which asks for the right, takes the lock, looks at the bill and calls the function.
 * The function gets all it works with in a TableWork, and either hands the lock on or holds it
 * until it returns. Run then refreshes the map, also when an Error ended the command. The menus
 * are built from the same list, so captions stand in one place.
 */
#include "screens/front/pos_commands.h"

#include "rules/front_rights.h"
#include "rules/ordering/open_items.h"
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

#include <algorithm>
#include <utility>

namespace {

// The state is a template argument because `run` is a plain function pointer and can't carry a
// captured value. Needs a lock, so its rows must set locksTable.
template <TableState state> void SetState(TableWork on) { Tables(on.dm).SetTableState(*on.lock, on.table.code, state); }

void OpenForParty(TableWork on) { OpeningCommands(on.dm, on.screens).OpenForParty(on.table); }

// Reads the bill's data afresh and does nothing if it isn't found. The lock moves on into
// OrderThenSettle, which has it for as long as it needs it.
void Order(TableWork on)
{
    if (const auto bill = OpenBills(on.dm.db).Find(on.table.bill))
        OrderThenSettle(on.dm, on.screens, std::move(*on.lock), *bill, {on.table.code});
}

// The lock stays in `on`, so the table is held while the form is open and the receipt is printed.
void TakePrepayment(TableWork on)
{
    OpenBills bills(on.dm.db);
    const auto bill = bills.Find(on.table.bill);
    if (!bill) return;
    tfdeposit form(bills, *bill);
    if (form.Run() && form.PrintsReceipt()) PrintPrepaymentReceipt(on.dm, on.table.bill);
}

// Offers the plans usable in the login's dining slot, with the bill's present plan handed to the
// form. The bill changes only if the form returns a plan.
void PresetDiscount(TableWork on)
{
    OpenBills bills(on.dm.db);
    const auto bill = bills.Find(on.table.bill);
    if (!bill) return;
    const Rows plans = DiscountPlans(on.dm.db).Usable(on.dm.login.DiningSlotCode);
    tfagioset form("[" + on.table.code + "]" + on.table.displayName, plans, bill->discountPlan,
                   AgreedDishesOn(on.dm.db, on.table.bill));
    if (const auto plan = form.Run()) bills.SetDiscountPlan(on.table.bill, *plan);
}

// Reads the order before the dialog opens; the table's lock lasts until the dialog is closed.
void CopyBill(TableWork on)
{
    PendingOrder order = ReadOrder(on.dm.db, on.table.bill);
    tfmultisendfood(on.dm, order, 0, false).exec();
}

void MergeBills(TableWork on) { tfunique_cut_bills(on.dm, "合并账单").exec(); }

// Each with its right, whether it locks the table, whether it needs the table's bill, and what it does.
const std::vector<PosCommand> &All()
{
    // Rows are found by code, so their order here has no effect. A row whose function uses
    // *on.lock must have true in the first flag, since the optional is empty otherwise. One that
    // works on the table's bill has true in the second, so that Run refuses it when the bill is
    // gone.
    static const std::vector<PosCommand> commands = {
        {TableCommand::SetFree, "空闲", FrontRight::setTableState, true, false, SetState<TableState::Free>},
        {TableCommand::SetOccupied, "占用", FrontRight::setTableState, true, false, SetState<TableState::Occupied>},
        {TableCommand::SetReserved, "预订", FrontRight::setTableState, true, false, SetState<TableState::Reserved>},
        {TableCommand::SetDirty, "脏台", FrontRight::setTableState, true, false, SetState<TableState::Dirty>},
        {TableCommand::SetDisabled, "停用", FrontRight::setTableState, true, false, SetState<TableState::Disabled>},
        {TableCommand::OpenForGuests, "宾客开台", FrontRight::openForGuests, true, false,
         [](TableWork on) { OpeningCommands(on.dm, on.screens).OpenForGuests(on.table, std::move(*on.lock)); }},
        {TableCommand::OpenDirectly, "直接开台(点菜)", FrontRight::openDirectly, true, false,
         [](TableWork on) { OpeningCommands(on.dm, on.screens).OpenDirectly(on.table, std::move(*on.lock)); }},
        {TableCommand::OpenForParty, "团体开台", FrontRight::openForParty, false, false, OpenForParty},
        {TableCommand::Order, "点菜加单", FrontRight::order, true, true, Order},
        {TableCommand::Settle, "宾客结账", FrontRight::settle, true, true,
         [](TableWork on) { SettleTable(on.dm, on.screens, std::move(*on.lock), on.table.bill); }},
        {TableCommand::Prepay, "宾客预付", FrontRight::prepay, true, true, TakePrepayment},
        {TableCommand::PresetDiscount, "优惠预设", FrontRight::presetDiscount, true, true, PresetDiscount},
        {TableCommand::ChangeRegistration, "修改登记", FrontRight::changeRegistration, true, true,
         [](TableWork on) { ModifyOpenRegistration(on.dm, on.screens, std::move(*on.lock), on.table.bill); }},
        {TableCommand::AddLinkedTable, "增加(关联)餐台", FrontRight::addLinkedTable, true, true,
         [](TableWork on) { GroupOpening(on.dm, on.screens).AddLinkedTable(on.table.bill); }},
        {TableCommand::MergeBills, "合并账单", FrontRight::mergeBills, false, false, MergeBills},
        {TableCommand::SplitBills, "拆分账单", FrontRight::splitBills, false, false,
         [](TableWork on) { tfunique_cut_bills(on.dm, "拆分账单").exec(); }},
        {TableCommand::PrintConsumption,
         "打印消费清单",
         {},
         false,
         true,
         [](TableWork on) { PrintConsumptionList(on.dm, on.table.bill); }},
        {TableCommand::ChangeTable, "调换餐台", FrontRight::changeTable, true, true,
         [](TableWork on) { on.screens.changeTable(on.table, std::move(*on.lock)); }},
        {TableCommand::CancelOpening, "取消开台", FrontRight::cancelOpening, true, true,
         [](TableWork on) { CancelOpening(on.dm, *on.lock, on.table.bill); }},
        {TableCommand::CopyBill, "复制账单", FrontRight::copyBill, true, true, CopyBill},
        {TableCommand::PrintPrepayment,
         "打印预付收据",
         {},
         false,
         true,
         [](TableWork on) { PrintPrepaymentReceipt(on.dm, on.table.bill); }},
        {TableCommand::OpenForPartyAnywhere, "团体开台", FrontRight::openForParty, false, false, OpenForParty},
        {TableCommand::MergeTables, "合并餐台", FrontRight::mergeBills, false, false, MergeBills},
        {TableCommand::Refresh, "刷新餐台", {}, false, false, [](TableWork) {}}, // as after every command
        {TableCommand::LockScreen, "锁定屏幕", {}, false, false, [](TableWork on) { on.screens.lockScreen(); }},
    };
    return commands;
}

// The code must have a row, for the result is used without a check; None has no row.
const PosCommand &Find(TableCommand code) { return *std::ranges::find(All(), code, &PosCommand::code); }

// What a quick key demands of the table: an openable one if onFreeTable is set, an occupied one
// otherwise. The verb goes into the request to choose a table first, the refusal is shown when the
// state doesn't fit.
struct QuickKey {
    TableCommand code;
    QString verb;
    bool onFreeTable;
    QString refusal;
};

const std::vector<QuickKey> &QuickKeys()
{
    static const std::vector<QuickKey> keys = {
        {TableCommand::OpenForGuests, "开台", true, "只有处于“空闲”状态餐台，才能进行[开台]操作！"},
        {TableCommand::Order, "点菜", false, "只能对已开台的餐台进行[点菜]操作！"},
        {TableCommand::Settle, "结账", false, "只有已开台消费的餐台，才能进行[结账]操作！"},
        {TableCommand::CancelOpening, "撤台", false, "只有已开台消费的餐台，才能进行[撤台]操作！"},
    };
    return keys;
}

// What a command on a bill says when another station has settled or cancelled it meanwhile.
QString BillIsGone(TableCommand code, const QString &table)
{
    // Settle gives the same refusal as its quick key. Prepay has no quick key, so at table A3 it
    // gives the general sentence with A3 in it.
    for (const QuickKey &key : QuickKeys())
        if (key.code == code) return key.refusal;
    return "餐台[" + table + "]的账单已经结账或取消，不能进行操作！";
}

// Whatever the caller has set for party and booking is replaced; its other screens stay.
FrontScreens WithSharedScreens(FrontScreens own)
{
    own.party = [](const PartyTask &task) { tfopentable_group(task).exec(); };
    own.booking = [](const BookingTask &task) { tfreserve_confirm(task).exec(); };
    return own;
}

} // namespace

// The tdm is kept by reference and must outlive this object.
PosCommands::PosCommands(tdm &dm, FrontScreens own, std::function<void()> refreshMap)
    : dm_(dm), screens_(WithSharedScreens(std::move(own))), refreshMap_(std::move(refreshMap))
{
}

void PosCommands::Run(TableCommand code, const TableChoice &table)
{
    const PosCommand &command = Find(code);
    // Stands outside the try, so a refusal here leaves the map as it is: nothing has been touched
    // yet.
    RequireRight(command.right);
    try {
        std::optional<TableLock> lock;
        // The lock comes before the look at the bill, so that for a locking command the answer
        // still holds when its function runs. The two print commands need a bill but take no lock.
        if (command.locksTable) lock = TableLock::Take(table.displayName);
        if (command.needsBill && !OpenBills(dm_.db).StillOpen(table.bill, table.code, table.displayName))
            throw Error(BillIsGone(code, table.displayName));
        // The lock goes along with the work, so this function no longer holds it when the map is
        // refreshed.
        command.run({dm_, screens_, table, std::move(lock)});
    } catch (const Error &) {
        // The command may have failed because the map was out of date, so it is refreshed before
        // the error goes on to the caller. Exceptions other than Error pass without a refresh.
        refreshMap_();
        throw;
    }
    refreshMap_();
}

// An occupied table with an amount of 0 gives Order, one with 25 gives Settle. A table that is
// neither openable nor occupied gives nothing, as does an empty code.
std::optional<TableCommand> NextStep(const TTableInfo &table)
{
    if (table.code.isEmpty()) return {};
    if (IsOpenable(table.state)) return TableCommand::OpenForGuests;
    if (table.state != TableState::Occupied) return {};
    return table.amount == Money{} ? TableCommand::Order : TableCommand::Settle;
}

void PosCommands::Press(TableCommand code, const TableChoice &table)
{
    // The code must be one of those in QuickKeys, since the result isn't checked.
    const QuickKey &key = *std::ranges::find(QuickKeys(), code, &QuickKey::code);
    if (table.code.isEmpty()) throw Error("请先选择目标餐台，再进行[" + key.verb + "]操作！");
    // The state is the one the caller's map shows. With Settle an occupied table passes and any
    // other is refused; whether its bill is really still open is found out in Run.
    if (key.onFreeTable ? !IsOpenable(table.state) : table.state != TableState::Occupied) throw Error(key.refusal);
    Run(code, table);
}

// Stays silent where Press would refuse: without a table, or with one out of use, nothing happens.
// An occupied table goes to Order even when it already has an amount, where NextStep would say
// Settle.
void PosCommands::Open(const TableChoice &table)
{
    if (table.code.isEmpty()) return;
    if (IsOpenable(table.state)) Run(TableCommand::OpenForGuests, table);
    else if (table.state == TableState::Occupied) Run(TableCommand::Order, table);
}

TableMenu PosCommands::MenuFor(const TableChoice &table)
{
    // Comes first, so that the state isn't looked at when no table is chosen.
    if (table.code.isEmpty()) return TableMenu::NoTable;
    if (IsOpenable(table.state)) return TableMenu::Free;
    return table.state == TableState::Occupied ? TableMenu::Occupied : TableMenu::OutOfUse;
}

std::vector<MenuEntry> PosCommands::Menu(TableMenu menu)
{
    using enum TableCommand;
    // Each TableMenu value needs an entry, even an empty one, because at() throws for a missing
    // key.
    static const std::map<TableMenu, std::vector<TableCommand>> codes = {
        // None separates groups
        {TableMenu::Free, {OpenForGuests, OpenDirectly, OpenForParty}},
        {TableMenu::Occupied,
         {Order, Settle, None, Prepay, PresetDiscount, ChangeRegistration, None, AddLinkedTable, MergeBills, SplitBills,
          None, PrintConsumption, PrintPrepayment, None, ChangeTable, CancelOpening, CopyBill}},
        {TableMenu::OutOfUse, {}},
        {TableMenu::NoTable, {OpenForPartyAnywhere, MergeTables, None, Refresh, LockScreen}},
    };
    // None makes no entry of its own but marks the next one, which takes the mark and clears it.
    // {Order, Settle, None, Prepay} becomes three entries, of which only Prepay begins a group.
    const auto entries = [](const std::vector<TableCommand> &wanted) {
        std::vector<MenuEntry> all;
        bool beginsGroup = false;
        for (const TableCommand code : wanted) {
            if (code == None) beginsGroup = true;
            else all.push_back({Find(code).caption, code, {}, std::exchange(beginsGroup, false)});
        }
        return all;
    };
    std::vector<MenuEntry> all = entries(codes.at(menu));
    // The heading runs nothing itself and holds the state commands below it. For Free it follows
    // three entries and gets a line above; for OutOfUse it is the first entry and gets none. An
    // occupied table isn't offered it.
    if (menu == TableMenu::Free || menu == TableMenu::OutOfUse)
        all.push_back({"更改餐台状态", None, entries({SetFree, SetDirty, SetDisabled}), !all.empty()});
    return all;
}
