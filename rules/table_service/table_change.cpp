#include "rules/table_service/table_change.h"

#include "rules/front_rights.h"
#include "rules/kitchen/kitchen_tickets.h"
#include "rules/ordering/order_on_screen.h"
#include "rules/ordering/ticket_lines.h"
#include "rules/tables/tables.h"

bool MoveBillToTable(tdm &dm, const TableChoice &from, const TableChoice &to, bool tellKitchen)
{
    if (!CheckRight(FrontRight::changeTable)) return false; // the shift may have changed while the window stood open
    if (!Tables(dm).IsTableFree(to.displayName)) return false;
    const auto lock = TableLock::Take(to.displayName);
    if (!lock) return false;

    Transaction change(dm.db);
    const OpenBill bill = OpenBills(dm.db).MoveTo(change, from, to);
    if (tellKitchen) {
        const PendingOrder order = ReadOrder(change, bill.number);
        const KitchenNews news{
            .title = "转台",
            .lines = TicketLines(change, order.lines, order.parts, Portions::OnTheBill),
            .table = WayBetween(from.displayName, to.displayName),
        };
        KitchenTickets(dm.login, dm.printer).Queue(change, bill, news);
    }
    change.Commit();
    KitchenTickets::Send();
    return true;
}
