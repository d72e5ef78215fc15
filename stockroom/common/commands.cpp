/*
 * Turns command lists into pop-up menus, and wraps the refusals and questions that the inventory's
 * forms share.
 */
#include "stockroom/common/commands.h"

#include "core/error.h"
#include "ui/forms/boxes.h"
#include "ui/forms/popup_menu.h"

namespace stockroom {

void AddToMenu(PopupMenu &menu, const Commands &commands)
{
    for (const Command &command : commands) {
        // Keeps what stands before the first bracket, so "添加(F2)" becomes "添加".
        if (command.caption.isEmpty()) menu.addSeparator();
        else menu.Add(command.caption.section('(', 0, 0), command.run);
    }
}

void OfferCommands(QWidget &list, const Commands &commands)
{
    // The commands are copied, as the menu is filled after this call has ended.
    OfferMenu(list, [commands](PopupMenu &menu) { AddToMenu(menu, commands); });
}

void RefuseAt(QWidget *field, const QString &why)
{
    // Must precede the throw, which leaves the function.
    field->setFocus(Qt::TabFocusReason);
    throw Error(why);
}

bool IsConfirmed(const QString &question) { return ShowConfirmBox(question) == BoxAnswer::Confirmed; }

bool IsCautionConfirmed(const QString &question) { return ShowCautionBox(question) == BoxAnswer::Confirmed; }

} // namespace stockroom
