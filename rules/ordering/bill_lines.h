#pragma once

#include "core/login_state.h"
#include "rules/ordering/set_menu_part.h"

// Writes new lines of bills, with the parts of their set menus. Afterwards all of them know their ids.
// The parts find their lines by `position`.
void InsertBillLines(Transaction &change, const LoginState &login, std::vector<OrderLine> &lines,
                     std::vector<SetMenuPart> &parts);
