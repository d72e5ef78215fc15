/*
 * Queues kitchen tickets anew for chosen lines, raises the print count of the lost tickets they
 * replace, and logs it. Chosen lines are split by the sign of their quantity, since orders and
 * returns go on tickets of their own. The other lines only serve to spare lost tickets that still
 * name them. All is written in one transaction, committed only if something was queued.
 */
#include "rules/ordering/ticket_reprint.h"

#include "core/system_log.h"
#include "rules/front_profile.h"
#include "rules/front_rights.h"
#include "rules/kitchen/kitchen_tickets.h"
#include "rules/ordering/ticket_lines.h"

#include <algorithm>

namespace {

// What is printed anew is missing at no station any more. A lost ticket that also names a dish of `others` still is.
void CountNoLonger(Transaction &change, const QString &bill, const std::vector<TicketLine> &others)
{
    constexpr int unbroken = 4; // so much of a name stands in one line of any ticket
    QStringList replaced;
    for (const Row &lost :
         change.Query("select id, xpdl_dynr from c_xpdl where xpdl_ktdbh = $1 and xpdl_dyzt = 0 and xpdl_lx = $2", bill,
                      int(TicketKind::Kitchen)))
        if (std::ranges::none_of(others, [text = lost.Text("xpdl_dynr")](const TicketLine &line) {
                return text.contains(line.name.left(unbroken));
            }))
            replaced << lost.Text("id");
    change.Execute("update c_xpdl set xpdl_dycs = xpdl_dycs + 1 where id = any($1::bigint[])", replaced);
}

} // namespace

void ReprintTickets(tdm &dm, const PendingOrder &order, const std::function<std::vector<int>()> &chooseLines)
{
    RequireRight(FrontRight::reprintTickets);
    const std::vector<int> lines = chooseLines();
    if (lines.empty()) return;

    std::vector<OrderLine> ordered, returned, others, printed;
    for (const OrderLine &line : order.lines) {
        if (std::ranges::find(lines, line.position) == lines.end()) {
            others.push_back(line);
            continue;
        }
        printed.push_back(line);
        if (line.quantity < Quantity{}) {
            returned.push_back(line);
            returned.back().finalPrice = -line.finalPrice; // the second amount on this ticket is positive
        } else {
            ordered.push_back(line);
        }
    }
    // Parts of ordered lines are turned round as well, but don't reach the ticket: TicketLines
    // takes parts only under a line it was given, and those are returns here.
    std::vector<SetMenuPart> returnedParts = order.parts;
    for (SetMenuPart &part : returnedParts) part.quantity = -part.quantity;

    // The order on screen may be older than the bill's end, so the bill is looked up again.
    const auto bill = OpenBills(dm.db).Find(order.bill);
    if (!bill) throw Error("餐台[" + order.tableName + "]的账单已经结账或取消！");
    const std::vector<TicketLine> orderedTickets = TicketLines(dm.db, ordered, order.parts, Portions::OnTheBill);
    const std::vector<TicketLine> returnedTickets = TicketLines(dm.db, returned, returnedParts);

    const std::vector<TicketLine> otherTickets = TicketLines(dm.db, others, order.parts);

    Transaction change(dm.db);
    // Must come before the new tickets are queued: they are rows of the same table, and could be
    // taken for lost ones.
    CountNoLonger(change, order.bill, otherTickets);
    const KitchenTickets tickets(dm.login, dm.printer);
    const auto first = tickets.Queue(change, *bill, {.title = "增菜(补打)", .lines = orderedTickets});
    const auto second = tickets.Queue(change, *bill, {.title = "退菜(补打)", .lines = returnedTickets});
    // Thrown before the commit, so the raised counts aren't kept when no new ticket replaces the
    // old ones.
    if (first.empty() && second.empty())
        throw Error("没有打印后厨单：所选菜品已经退完，或者设置为不出单。<br>请检查" + ThisFront().printerSetup +
                    "中的“后厨单打印设置”！");
    WriteSystemLog(change, "漏单补打",
                   "餐台：" + order.tableName + "，" + ContentsText(printed) + "，开台单号：" + order.bill,
                   ThisFront().orderLogModule);
    change.Commit();
}
