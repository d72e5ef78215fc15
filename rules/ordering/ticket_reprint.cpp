#include "rules/ordering/ticket_reprint.h"

#include "core/rights.h"
#include "rules/kitchen/kitchen_tickets.h"
#include "rules/ordering/ticket_lines.h"

#include <algorithm>

void ReprintTickets(tdm &dm, const PendingOrder &order, const std::function<std::vector<int>()> &chooseLines)
{
    if (!CheckRight({Module::FrontDesk, 16, "漏单补打"})) return;
    const std::vector<int> lines = chooseLines();
    if (lines.empty()) return;

    std::vector<OrderLine> ordered, returned;
    for (const OrderLine &line : order.lines) {
        if (std::ranges::find(lines, line.autoid) == lines.end()) continue;
        if (line.cpsl < Money{}) {
            returned.push_back(line);
            returned.back().cpdzdj = -line.cpdzdj; // the second amount on this ticket is positive
        } else {
            ordered.push_back(line);
        }
    }
    std::vector<SetMenuPart> returnedParts = order.parts;
    for (SetMenuPart &part : returnedParts) part.tccpsl = -part.tccpsl;

    const auto bill = OpenBills(dm.db).Find(order.bill);
    if (!bill) throw Error("餐台[" + order.tableName + "]的账单已经结账或取消！");
    const std::vector<TicketLine> orderedTickets = TicketLines(dm.db, ordered, order.parts, Portions::OnTheBill);
    const std::vector<TicketLine> returnedTickets = TicketLines(dm.db, returned, returnedParts);

    Transaction change(dm.db);
    const KitchenTickets tickets(dm.login, dm.printer);
    tickets.Queue(change, *bill, {.title = "增菜(补打)", .lines = orderedTickets});
    tickets.Queue(change, *bill, {.title = "退菜(补打)", .lines = returnedTickets});
    change.Commit();
    KitchenTickets::Send();
}
