#pragma once

#include "rules/kitchen/ticket_line.h"
#include "rules/ordering/set_menu_part.h"

// Do the parts of a set menu carry its cooking requests?
enum class PartRequests { None, OfSetMenu };

// What the kitchen reads of these lines of a bill. A set menu gives its parts in its place when the catalogue says so.
std::vector<TicketLine> TicketLines(Sql &sql, const std::vector<OrderLine> &lines, const std::vector<SetMenuPart> &parts,
                                    PartRequests requests = PartRequests::None);
