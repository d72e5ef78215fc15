/*
 * Shows how many kitchen tickets are unprinted beyond known_ and hides itself at zero; a press
 * lists them, raises known_ to the newest and counts again.
 */
#include "screens/front/unprinted_button.h"

#include "rules/kitchen/unprinted_tickets.h"
#include "ui/forms/boxes.h"
#include "ui/forms/commands.h"
#include "ui/touch/touch_screen.h"

UnprintedButton::UnprintedButton(Database &polling, const LoginState &login) : polling_(polling), login_(login)
{
    setObjectName("unprinted");
    setProperty("role", "alarm");
    setFocusPolicy(Qt::NoFocus);
    hide();
    OnClick(this, [this] {
        const UnprintedTickets tickets = UnprintedTickets::Find(polling_, login_, known_);
        if (tickets.count > 0) ShowMessageBox(tickets.Text());
        // The mark does not go back: with known_ at 12 and newest at 9 it stays 12 for the
        // recount.
        known_ = std::max(known_, tickets.newest);
        ShowCount(UnprintedTickets::Find(polling_, login_, known_).count);
    });
}

void UnprintedButton::ShowCount(int count)
{
    setText(QString::number(count) + (IsTouchScreen() ? "张小票\n未打印" : "张小票未打印"));
    setVisible(count > 0);
}
