#pragma once

#include "rules/kitchen/ticket_line.h"
#include "rules/ordering/pending_order.h"

// How many portions a ticket names.
enum class Portions {
    AsOrdered, // returns are lines of their own
    OnTheBill, // what was returned is gone
    Missing,   // nor is what the guests have on the table already
};

// In the table's place on a ticket that tells of a move.
inline QString WayBetween(const QString &from, const QString &to) { return "(原餐台)" + from + " (新餐台)" + to; }

// What the kitchen reads of these lines of a bill. A set menu gives its parts in its place when the catalogue says so;
// each carries the menu's cooking requests.
std::vector<TicketLine> TicketLines(Sql &sql, const std::vector<OrderLine> &lines,
                                    const std::vector<SetMenuPart> &parts, Portions portions = Portions::AsOrdered);

// Saved lines that the kitchen knows already, but with other cooking requests: it hears of them as "改做法".
std::vector<OrderLine> WithNewRequests(const PendingOrder &order);
