#pragma once

#include "rules/ordering/pending_order.h"

// Writes what the screen has changed on lines that the bill had already: only these lines, and only these columns.
// The kitchen pass works on the same lines at the same time.
void SaveChanges(Transaction &change, const PendingOrder &order);
