#include "rules/kitchen/ticket_modes.h"

#include "core/tdm.h"

void ReadTicketModes(tdm &dm)
{
    LoginState &login = dm.login;
    login.TicketPrintType = dm.db.Value("select xtsz_dylx from c_xtsz order by id limit 1").toInt();
    const bool central = login.TicketPrintType == 1;
    const auto mode = [&](int kind, const char *section) {
        return central ? dm.db.Value("select wldy_dyfs from c_wldy where wldy_dylx = $1 order by id limit 1", kind).toInt()
                       : dm.printer.Number(section, "printtype");
    };
    login.KitchenTicketPrintMode = mode(0, "two");
    login.CheckTicketPrintMode = mode(1, "three");
}
