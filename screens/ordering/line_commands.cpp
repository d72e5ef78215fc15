#include "screens/ordering/line_commands.h"

#include "core/comma_text.h"
#include "core/station_settings.h"
#include "rules/front_rights.h"
#include "screens/ordering/state_notes.h"
#include "screens/ordering/tfchange_timeprice.h"
#include "screens/ordering/tfmovefood.h"
#include "ui/forms/popup_menu.h"

using enum LineCommand;

bool LineCommands::Run(LineCommand command, int line)
{
    switch (command) {
    case MoveToTable:
        RequireRight(FrontRight::moveDishes);
        return tfmovefood(dm_, order_, line).exec() == QDialog::Accepted;
    case Hurry: return commands_.HurryItem({line}, PrinterIni::printsHurryTickets.In(dm_.printer));
    case OneMore: return commands_.ChangeQuantity(line, QuantityChange::OneMore);
    case OneLess: return commands_.ChangeQuantity(line, QuantityChange::OneLess);
    case ChangeQuantity: return commands_.ChangeQuantity(line, QuantityChange::Typed);
    case DeleteOrReturn: return commands_.DeleteOrReturnItem(line);
    case CookingNote: return commands_.EditCookingNote(line);
    case Gift: return commands_.GiftItem(line);
    case OrderingEmployee: return commands_.SetOrderingEmployee(line);
    case ConfirmWeight: return commands_.ConfirmWeight(line);
    case ChangePrice: return commands_.ChangeMarketPrice(line, TFchange_timeprice::AskNewPrice);
    case AtOnce: return commands_.SetItemState({line}, ServingState::AtOnce);
    case Urgent: return commands_.SetItemState({line}, ServingState::Urgent);
    case Held: return commands_.SetItemState({line}, ServingState::Held);
    case Started: return commands_.SetItemState({line}, ServingState::Started);
    case AllAtOnce: return commands_.SetItemState(order_.AllLines(), ServingState::AtOnce);
    case AllUrgent: return commands_.SetItemState(order_.AllLines(), ServingState::Urgent);
    case AllHeld: return commands_.SetItemState(order_.AllLines(), ServingState::Held);
    case AllStarted: return commands_.SetItemState(order_.AllLines(), ServingState::Started);
    }
    return false;
}

QString LineCommands::Caption(LineCommand command, const OrderLine &line)
{
    switch (command) {
    case MoveToTable: return "菜品转台";
    case Hurry: return "宾客催菜";
    case OneMore: return "增加数量(+)";
    case OneLess: return "减少数量(-)";
    case ChangeQuantity: return "修改数量(/)";
    case DeleteOrReturn: return line.IsSaved() ? "宾客退菜" : "删除菜品";
    case CookingNote: return "做法要求";
    case Gift: return line.IsGift() ? "取消赠送" : "此菜赠送";
    case OrderingEmployee: return "下单员工";
    case ConfirmWeight: return "菜品称重确认";
    case ChangePrice: return "更改项目单价";
    case AtOnce: return ServingStateName(ServingState::AtOnce);
    case Urgent: return ServingStateName(ServingState::Urgent);
    case Held: return ServingStateName(ServingState::Held);
    case Started: return ServingStateName(ServingState::Started);
    case AllAtOnce: return "整单" + ServingStateName(ServingState::AtOnce);
    case AllUrgent: return "整单" + ServingStateName(ServingState::Urgent);
    case AllHeld: return "整单" + ServingStateName(ServingState::Held);
    case AllStarted: return "整单" + ServingStateName(ServingState::Started);
    }
    return {};
}

QString LineCommands::Remark(const OrderLine &line)
{
    return "[" + line.name + "]的备注：(" + ServingStateName(line.serving) + ")" +
           (line.IsReturn() ? line.reason : ReadCommaText(line.requests).join(','));
}

bool LineCommands::Fits(LineCommand command, const OrderLine &line)
{
    if (command == OneMore || command == OneLess || command == ChangeQuantity) return line.CanChangeQuantity();
    if (command == ChangePrice) return line.IsToBePriced();
    return command != ConfirmWeight || line.CanBeWeighed();
}

std::optional<LineCommand> LineCommands::OfKey(int key)
{
    switch (key) {
    case Qt::Key_Plus: return OneMore;
    case Qt::Key_Minus: return OneLess;
    case Qt::Key_Slash: return ChangeQuantity;
    default: return {};
    }
}

void LineCommands::Fill(PopupMenu &menu, const OrderLine &line, const std::function<void(LineCommand)> &run)
{
    const auto add = [&](PopupMenu &into, LineCommand command) {
        into.Add(
            Caption(command, line), [=] { run(command); }, Fits(command, line));
    };
    PopupMenu &state = menu.AddMenu("菜品状态");
    for (const LineCommand command : {AtOnce, Urgent, Held, Started}) add(state, command);
    state.Add("菜品状态说明", [] { StateNotes().exec(); });
    PopupMenu &whole = menu.AddMenu("整单状态");
    for (const LineCommand command : {AllAtOnce, AllUrgent, AllHeld, AllStarted}) add(whole, command);
    menu.addSeparator();
    for (const LineCommand command : {Hurry, OneMore, OneLess, ChangeQuantity}) add(menu, command);
    for (const LineCommand command : {ConfirmWeight, ChangePrice})
        if (Fits(command, line)) add(menu, command);
    menu.addSeparator();
    add(menu, DeleteOrReturn);
    if (line.IsSaved()) add(menu, MoveToTable);
    for (const LineCommand command : {CookingNote, Gift, OrderingEmployee}) add(menu, command);
}
