#include "rules/table_service/pos_commands.h"

#include "rules/tables/open_bills.h"

#include <algorithm>

namespace {

Right Desk(int position, const QString &caption) { return {Module::FrontDesk, position, caption}; }

const std::vector<PosCommand> &All()
{
    static const std::vector<PosCommand> commands = {
        {1, "空闲", Desk(5, "更改餐台状态"), true, false},
        {2, "占用", Desk(5, "更改餐台状态"), true, false},
        {3, "预订", Desk(5, "更改餐台状态"), true, false},
        {4, "脏台", Desk(5, "更改餐台状态"), true, false},
        {5, "禁用", Desk(5, "更改餐台状态"), true, false},
        {101, "宾客开台", Desk(1, "宾客开台"), true, false},
        {102, "直接开台(点菜)", Desk(2, "直接开台"), true, false},
        {103, "团体开台", Desk(3, "团体开台"), false, false},
        {201, "点菜加单", Desk(11, "添加消费"), true, true},
        {202, "宾客结账", Desk(21, "宾客结账"), true, true},
        {203, "宾客预付", Desk(22, "宾客预付"), true, true},
        {204, "优惠预设", Desk(23, "优惠预设"), true, true},
        {205, "修改登记", Desk(4, "修改开台登记"), true, true},
        {206, "增加(关联)餐台", Desk(8, "增加(关联)餐台"), true, true},
        {208, "合并账单", Desk(6, "合并账单"), false, false},
        {209, "拆分账单", Desk(7, "拆分账单"), false, false},
        {210, "打印消费清单", {}, false, true},
        {211, "调换餐台", Desk(9, "调换餐台"), true, true},
        {212, "取消开台", Desk(10, "取消开台"), true, true},
        {213, "复制账单", Desk(12, "复制账单"), true, true},
        {216, "打印预付收据", {}, false, true},
        {401, "团体开台", Desk(3, "团体开台"), false, false},
        {402, "合并餐台", Desk(6, "合并账单"), false, false},
        {403, "刷新餐台", {}, false, false},
        {404, "锁定屏幕", {}, false, false},
    };
    return commands;
}

const PosCommand *Find(int code)
{
    const auto found = std::find_if(All().begin(), All().end(), [&](const PosCommand &command) { return command.code == code; });
    return found == All().end() ? nullptr : &*found;
}

struct QuickRule {
    QString verb;
    bool onFreeTable;
    int code;
    QString refusal;
};

const QuickRule &RuleOf(QuickKey key)
{
    static const std::map<QuickKey, QuickRule> rules = {
        {QuickKey::Open, {"开台", true, 101, "只有处于“空闲”状态餐台，才能进行[开台]操作！"}},
        {QuickKey::Order, {"点菜", false, 201, "只能对已开台的餐台进行[点菜]操作！"}},
        {QuickKey::Settle, {"结账", false, 202, "只有已开台消费的餐台，才能进行[结账]操作！"}},
        {QuickKey::Cancel, {"撤台", false, 212, "只有已开台消费的餐台，才能进行[撤台]操作！"}},
    };
    return rules.at(key);
}

// What a command on a bill says when another station has settled or cancelled it meanwhile.
QString BillIsGone(int code, const QString &table)
{
    for (const QuickKey key : {QuickKey::Order, QuickKey::Settle, QuickKey::Cancel})
        if (RuleOf(key).code == code) return RuleOf(key).refusal;
    return "餐台[" + table + "]的账单已经结账或取消，不能进行操作！";
}

bool IsFree(const TableChoice &table) { return table.state == 0 || table.state == 2; }

} // namespace

void PosCommands::Run(int code, const TableChoice &table)
{
    const PosCommand *command = Find(code);
    const auto handler = handlers_.find(code);
    if (!command || handler == handlers_.end() || !CheckRight(command->right)) return;

    std::optional<TableLock> lock;
    if (command->locksTable && !(lock = TableLock::Take(table.displayName))) return;
    if (command->needsBill && !OpenBills(dm_.db).StillOpen(table.bill, table.code, table.displayName)) {
        lock.reset();
        dm_.prompts.Say(BillIsGone(code, table.displayName));
        refreshMap_();
        return;
    }
    handler->second(table, std::move(lock));
}

void PosCommands::Press(QuickKey key, const TableChoice &table)
{
    const QuickRule &rule = RuleOf(key);
    if (table.code.isEmpty()) dm_.prompts.Say("请先选择目标餐台，再进行[" + rule.verb + "]操作！");
    else if (rule.onFreeTable ? !IsFree(table) : table.state != 1) dm_.prompts.Say(rule.refusal);
    else Run(rule.code, table);
}

void PosCommands::Open(const TableChoice &table)
{
    if (table.code.isEmpty()) return;
    if (IsFree(table)) Run(101, table);
    else if (table.state == 1) Run(201, table);
}

TableMenu PosCommands::MenuFor(const TableChoice &table)
{
    if (table.code.isEmpty()) return TableMenu::NoTable;
    if (IsFree(table)) return TableMenu::Free;
    return table.state == 1 ? TableMenu::Occupied : TableMenu::OutOfUse;
}

std::vector<MenuEntry> PosCommands::Menu(TableMenu menu) const
{
    static const std::map<TableMenu, std::vector<int>> codes = {
        {TableMenu::Free, {101, 102, 103}},
        {TableMenu::Occupied, {201, 202, 203, 204, 205, 206, 208, 209, 210, 216, 211, 212, 213}},
        {TableMenu::OutOfUse, {}},
        {TableMenu::NoTable, {401, 402, 403, 404}},
    };
    const auto entries = [&](const std::vector<int> &wanted) {
        std::vector<MenuEntry> working;
        for (const int code : wanted)
            if (Has(code)) working.push_back({Find(code)->caption, code, {}});
        return working;
    };
    std::vector<MenuEntry> all = entries(codes.at(menu));
    if (menu == TableMenu::Free || menu == TableMenu::OutOfUse)
        if (auto states = entries({1, 4, 5}); !states.empty()) all.push_back({"更改餐台状态", 0, std::move(states)});
    return all;
}
