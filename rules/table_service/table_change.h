#pragma once

#include "core/tdm.h"
#include "rules/tables/table_choice.h"

// Guests change tables and keep their bill with all that is on it. Whoever calls holds `from` against the other
// stations. False when the operator changes his mind.
bool MoveBillToTable(tdm &dm, const TableChoice &from, const TableChoice &to, bool tellKitchen);
