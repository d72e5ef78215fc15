#pragma once

#include "core/tdm.h"
#include "rules/ordering/pending_order.h"

// Prints the kitchen tickets of saved lines of the order once more, because the first ones went missing. Of an ordered
// dish what is left after returns; the operator chooses them by their position, once his right is checked.
void ReprintTickets(tdm &dm, const PendingOrder &order, const std::function<std::vector<int>()> &chooseLines);
