#pragma once

#include "rules/ordering/pending_order.h"

// Writes what the screen has changed on lines that the bill had already: only these lines, and only these columns.
// The kitchen pass works on the same lines at the same time.
void SaveChanges(Transaction &change, const PendingOrder &order);

// After a lost connection the table was free for a while: throws when one of these lines has been moved, returned,
// weighed, given free or priced anew since it was read. The bill is locked already.
void RequireLinesAsRead(Transaction &change, const PendingOrder &order, const std::vector<OrderLine> &read);
