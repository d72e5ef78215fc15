#include "screens/ordering/line_commands.h"

#include "screens/ordering/state_notes.h"
#include "ui/forms/commands.h"

#include <QMenu>

namespace {

// 801 to 804 set the state of a line, 811 to 814 that of the whole order.
const std::map<int, ServingState> states = {
    {1, ServingState::AtOnce}, {2, ServingState::Urgent}, {3, ServingState::Held}, {4, ServingState::Started}};

} // namespace

bool LineCommands::Run(int command, int line)
{
    switch (command) {
    case 701: return commands_.HurryItem({line}, dm_.printer.Flag("five", "printhurrybill"));
    case 702: return commands_.ChangeQuantity(line, QuantityChange::OneMore);
    case 703: return commands_.ChangeQuantity(line, QuantityChange::OneLess);
    case 704: return commands_.ChangeQuantity(line, QuantityChange::Typed);
    case 705: return commands_.DeleteOrReturnItem(line);
    case 706: return commands_.EditCookingNote(line);
    case 707: return commands_.GiftItem(line);
    case 708: return commands_.SetOrderingEmployee(line);
    case 712: return commands_.ConfirmWeight(line);
    default: break;
    }
    const bool wholeOrder = command / 10 == 81;
    return commands_.SetItemState(wholeOrder ? order_.AllLines() : OrderCommands::Lines{line}, states.at(command % 10));
}

QString LineCommands::Caption(int command, const OrderLine &line)
{
    switch (command) {
    case 701: return "宾客催菜";
    case 702: return "增加数量(+)";
    case 703: return "减少数量(-)";
    case 704: return "修改数量(/)";
    case 705: return line.IsSaved() ? "宾客退菜" : "删除菜品";
    case 706: return "做法要求";
    case 707: return line.IsGift() ? "取消赠送" : "此菜赠送";
    case 708: return "下单员工";
    case 712: return "菜品称重确认";
    default: return (command / 10 == 81 ? "整单" : "") + ServingStateName(states.at(command % 10));
    }
}

bool LineCommands::Fits(int command, const OrderLine &line)
{
    if (command >= 702 && command <= 704) return line.CanChangeQuantity();
    return command != 712 || line.CanBeWeighed();
}

int LineCommands::OfKey(int key)
{
    switch (key) {
    case Qt::Key_Plus: return 702;
    case Qt::Key_Minus: return 703;
    case Qt::Key_Slash: return 704;
    default: return 0;
    }
}

void LineCommands::Fill(QMenu &menu, const OrderLine &line, const std::function<void(int)> &run)
{
    const auto add = [&](QMenu &into, int command) {
        QAction *entry = into.addAction(Caption(command, line));
        entry->setEnabled(Fits(command, line));
        OnCommand(entry, [=] { run(command); });
    };
    QMenu &state = *menu.addMenu("菜品状态");
    for (const int command : {801, 802, 803, 804}) add(state, command);
    OnCommand(state.addAction("菜品状态说明"), [] { StateNotes().exec(); });
    QMenu &whole = *menu.addMenu("整单状态");
    for (const int command : {811, 812, 813, 814}) add(whole, command);
    menu.addSeparator();
    for (const int command : {701, 702, 703, 704}) add(menu, command);
    if (Fits(712, line)) add(menu, 712);
    menu.addSeparator();
    for (const int command : {705, 706, 707, 708}) add(menu, command);
}
