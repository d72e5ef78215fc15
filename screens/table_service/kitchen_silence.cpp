/*
 * Makes a warning that is visible only while the ticket box is unticked and the login's kitchen
 * ticket mode isn't None.
 */
#include "screens/table_service/kitchen_silence.h"

#include "core/tdm.h"
#include "rules/kitchen/ticket_route.h"

#include <QCheckBox>

ShownText *NewKitchenSilence(const QCheckBox *ticket)
{
    auto *silence = new ShownText("后厨不会知道", "alarm");
    const auto isHeard = [](bool printsTicket) {
        return printsTicket || ModeOf(DM().login, TicketKind::Kitchen) == TicketMode::None;
    };
    if (isHeard(ticket->isChecked())) silence->hide();
    // With the warning as context, the connection ends when it is deleted.
    QObject::connect(ticket, &QCheckBox::toggled, silence, [=](bool ticked) { silence->setHidden(isHeard(ticked)); });
    return silence;
}
