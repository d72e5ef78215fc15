/*
 * Copies the print type and the modes of both ticket kinds from the settings into the login state.
 */
#include "rules/kitchen/ticket_modes.h"

#include "rules/kitchen/route_settings.h"

void ReadTicketModes(tdm &dm)
{
    LoginState &login = dm.login;
    const RouteSettings settings(dm);
    // Has to come first: PrintTypeOf below reads this field.
    login.TicketPrintType = int(settings.Type());
    login.KitchenTicketPrintMode = int(settings.Load(PrintTypeOf(login), TicketKind::Kitchen).mode);
    login.CheckTicketPrintMode = int(settings.Load(PrintTypeOf(login), TicketKind::DishCheck).mode);
}
