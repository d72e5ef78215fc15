#pragma once

#include "rules/kitchen/ticket_line.h"
#include "rules/ordering/set_menu_part.h"

// Do the parts of a set menu carry its cooking requests?
enum class PartRequests { None, OfSetMenu };

// In the table's place on a ticket that tells of a move.
inline QString WayBetween(const QString &from, const QString &to) { return "(原餐台)" + from + " (新餐台)" + to; }

// What the kitchen reads of these lines of a bill. A set menu gives its parts in its place when the catalogue says so.
std::vector<TicketLine> TicketLines(Sql &sql, const std::vector<OrderLine> &lines, const std::vector<SetMenuPart> &parts,
                                    PartRequests requests = PartRequests::None);
