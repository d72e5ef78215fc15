#pragma once

#include "core/tdm.h"
#include "rules/ordering/pending_order.h"

// Prints the kitchen tickets of saved lines of the order once more, because the first ones went missing. Of an ordered dish
// what is left after returns; `lines` are their autoid.
void ReprintTickets(tdm &dm, const PendingOrder &order, const std::vector<int> &lines);
