#pragma once

#include "rules/kitchen/ticket_line.h"
#include "rules/ordering/set_menu_part.h"

// What the kitchen reads of these lines of a bill. A set menu gives its parts in its place when the catalogue says so.
std::vector<TicketLine> TicketLines(Sql &sql, const std::vector<OrderLine> &lines, const std::vector<SetMenuPart> &parts);
