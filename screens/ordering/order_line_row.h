#pragma once

#include "rules/ordering/order_line.h"
#include "ui/lists/grid_column.h"

// A line of the order for a Grid, its columns named as in the table; the key is its position, autoid.
// Besides: cpztmc (the name of its state), is_gift, is_saved, to_weigh (nobody has done it yet), and time (of day, when
// it was ordered).
Row RowOf(const OrderLine &line);

// For the stored lines of a bill.
Column ServingStateColumn();
Computed DishWithRequests(const char *name, const char *requests); // "米饭（少盐、加辣）", from these fields
