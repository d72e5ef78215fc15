/*
 * Leads commands on tables from a menu, a key or a double click to the handlers registered for
 * them. Press and Open judge by the state in the TableChoice that they are given and pass a
 * fitting command to Run, which checks the right, takes the lock and looks up the bill before it
 * hands over. The rows in All say which of these steps a command needs. Handlers must be
 * registered before Menu is asked, since it leaves out commands that have none.
 */
#include "rules/table_service/pos_commands.h"

#include "rules/front_rights.h"
#include "rules/tables/open_bills.h"

#include <algorithm>
#include <utility>

using enum TableCommand;

namespace {

// The order of rows doesn't matter, as Find goes by code and Menu brings its own order. The last
// two values are locksTable and needsBill: printing, for example, needs an open bill but takes no
// lock.
const std::vector<PosCommand> &All()
{
    static const std::vector<PosCommand> commands = {
        {SetFree, "空闲", FrontRight::setTableState, true, false},
        {SetOccupied, "占用", FrontRight::setTableState, true, false},
        {SetReserved, "预订", FrontRight::setTableState, true, false},
        {SetDirty, "脏台", FrontRight::setTableState, true, false},
        {SetDisabled, "停用", FrontRight::setTableState, true, false},
        {OpenForGuests, "宾客开台", FrontRight::openForGuests, true, false},
        {OpenDirectly, "直接开台(点菜)", FrontRight::openDirectly, true, false},
        {OpenForParty, "团体开台", FrontRight::openForParty, false, false},
        {Order, "点菜加单", FrontRight::order, true, true},
        {Settle, "宾客结账", FrontRight::settle, true, true},
        {Prepay, "宾客预付", FrontRight::prepay, true, true},
        {PresetDiscount, "优惠预设", FrontRight::presetDiscount, true, true},
        {ChangeRegistration, "修改登记", FrontRight::changeRegistration, true, true},
        {AddLinkedTable, "增加(关联)餐台", FrontRight::addLinkedTable, true, true},
        {MergeBills, "合并账单", FrontRight::mergeBills, false, false},
        {SplitBills, "拆分账单", FrontRight::splitBills, false, false},
        {PrintConsumption, "打印消费清单", {}, false, true},
        {ChangeTable, "调换餐台", FrontRight::changeTable, true, true},
        {CancelOpening, "取消开台", FrontRight::cancelOpening, true, true},
        {CopyBill, "复制账单", FrontRight::copyBill, true, true},
        {PrintPrepayment, "打印预付收据", {}, false, true},
        {OpenForPartyAnywhere, "团体开台", FrontRight::openForParty, false, false},
        {MergeTables, "合并餐台", FrontRight::mergeBills, false, false},
        {Refresh, "刷新餐台", {}, false, false},
        {LockScreen, "锁定屏幕", {}, false, false},
    };
    return commands;
}

const PosCommand *Find(TableCommand code)
{
    const auto found = std::find_if(All().begin(), All().end(),
                                    [&](const PosCommand &command) { return command.code == code; });
    return found == All().end() ? nullptr : &*found;
}

// What a quick key stands for and the state it needs: an openable table when onFreeTable is true,
// an occupied one when it is false.
struct QuickRule {
    QString verb;
    bool onFreeTable;
    TableCommand code;
    QString refusal;
};

const QuickRule &RuleOf(QuickKey key)
{
    static const std::map<QuickKey, QuickRule> rules = {
        {QuickKey::Open, {"开台", true, OpenForGuests, "只有处于“空闲”状态餐台，才能进行[开台]操作！"}},
        {QuickKey::Order, {"点菜", false, Order, "只能对已开台的餐台进行[点菜]操作！"}},
        {QuickKey::Settle, {"结账", false, Settle, "只有已开台消费的餐台，才能进行[结账]操作！"}},
        {QuickKey::Cancel, {"撤台", false, CancelOpening, "只有已开台消费的餐台，才能进行[撤台]操作！"}},
    };
    // Throws std::out_of_range for a key without a rule, so a new QuickKey needs a row above.
    return rules.at(key);
}

// What a command on a bill says when another station has settled or cancelled it meanwhile.
QString BillIsGone(TableCommand code, const QString &table)
{
    for (const QuickKey key : {QuickKey::Order, QuickKey::Settle, QuickKey::Cancel})
        if (RuleOf(key).code == code) return RuleOf(key).refusal;
    return "餐台[" + table + "]的账单已经结账或取消，不能进行操作！";
}

} // namespace

void PosCommands::Run(TableCommand code, const TableChoice &table)
{
    const PosCommand *command = Find(code);
    const auto handler = handlers_.find(code);
    // The right comes last, so it isn't checked for a command that has no handler.
    if (!command || handler == handlers_.end() || !CheckRight(command->right)) return;

    std::optional<TableLock> lock;
    if (command->locksTable) {
        lock = TableLock::Take(table.displayName);
        if (!lock) return;
    }
    // Asked after the lock is taken, because the choice on the map may be older than what another
    // station has done to the bill.
    if (command->needsBill && !OpenBills(dm_.db).StillOpen(table.bill, table.code, table.displayName)) {
        // Freed before the message, so the table isn't held while the operator reads it.
        lock.reset();
        dm_.prompts.Say(BillIsGone(code, table.displayName));
        refreshMap_();
        return;
    }
    handler->second(table, std::move(lock));
}

std::optional<QuickKey> NextStep(const TTableInfo &table)
{
    if (table.code.isEmpty()) return {};
    if (IsOpenable(table.state)) return QuickKey::Open;
    if (table.state != TableState::Occupied) return {};
    // An occupied table with an amount of 0 gets Order; with 88 it gets Settle.
    return table.amount == Money{} ? QuickKey::Order : QuickKey::Settle;
}

void PosCommands::Press(QuickKey key, const TableChoice &table)
{
    const QuickRule &rule = RuleOf(key);
    if (table.code.isEmpty()) dm_.prompts.Say("请先选择目标餐台，再进行[" + rule.verb + "]操作！");
    else if (rule.onFreeTable ? !IsOpenable(table.state) : table.state != TableState::Occupied)
        dm_.prompts.Say(rule.refusal);
    else Run(rule.code, table);
}

void PosCommands::Open(const TableChoice &table)
{
    if (table.code.isEmpty()) return;
    if (IsOpenable(table.state)) Run(OpenForGuests, table);
    else if (table.state == TableState::Occupied) Run(Order, table);
}

TableMenu PosCommands::MenuFor(const TableChoice &table)
{
    if (table.code.isEmpty()) return TableMenu::NoTable;
    if (IsOpenable(table.state)) return TableMenu::Free;
    return table.state == TableState::Occupied ? TableMenu::Occupied : TableMenu::OutOfUse;
}

std::vector<MenuEntry> PosCommands::Menu(TableMenu menu) const
{
    static const std::map<TableMenu, std::vector<TableCommand>> codes = {
        // None separates groups
        {TableMenu::Free, {OpenForGuests, OpenDirectly, OpenForParty}},
        {TableMenu::Occupied,
         {Order, Settle, None, Prepay, PresetDiscount, ChangeRegistration, None, AddLinkedTable, MergeBills, SplitBills,
          None, PrintConsumption, PrintPrepayment, None, ChangeTable, CancelOpening, CopyBill}},
        {TableMenu::OutOfUse, {}},
        {TableMenu::NoTable, {OpenForPartyAnywhere, MergeTables, None, Refresh, LockScreen}},
    };
    // Turns a list of codes into entries and drops those without a handler. Each code listed in
    // this method must have a row in All, because Find's result is used directly.
    const auto entries = [&](const std::vector<TableCommand> &wanted) {
        std::vector<MenuEntry> working;
        // A separator is remembered until an entry follows. With handlers for just Order and
        // ChangeTable, the four separators between them leave one line, above ChangeTable; a
        // separator before the first entry or after the last leaves none.
        bool beginsGroup = false;
        for (const TableCommand code : wanted) {
            if (Has(code)) working.push_back({Find(code)->caption, code, {}, std::exchange(beginsGroup, false)});
            else if (code == None) beginsGroup = !working.empty();
        }
        return working;
    };
    std::vector<MenuEntry> all = entries(codes.at(menu));
    // The state changes go under one heading, whose code is None, and only if at least one of them
    // has a handler. SetOccupied and SetReserved are not offered here.
    if (menu == TableMenu::Free || menu == TableMenu::OutOfUse)
        if (auto states = entries({SetFree, SetDirty, SetDisabled}); !states.empty())
            all.push_back({"更改餐台状态", None, std::move(states), !all.empty()});
    return all;
}
