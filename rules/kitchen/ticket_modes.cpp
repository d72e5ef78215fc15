#include "rules/kitchen/ticket_modes.h"

#include "rules/kitchen/route_settings.h"

void ReadTicketModes(tdm &dm)
{
    LoginState &login = dm.login;
    login.TicketPrintType = dm.db.Value("select xtsz_dylx from c_xtsz order by id limit 1").toInt();
    const RouteSettings settings(dm);
    login.KitchenTicketPrintMode = int(settings.Load(PrintTypeOf(login), TicketKind::Kitchen).mode);
    login.CheckTicketPrintMode = int(settings.Load(PrintTypeOf(login), TicketKind::DishCheck).mode);
}
