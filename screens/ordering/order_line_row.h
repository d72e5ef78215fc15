#pragma once

#include "rules/ordering/order_line.h"
#include "ui/lists/grid_column.h"

// A line of the order for a Grid, its columns named as in the table; the key is its position, autoid.
// Besides: cpztmc (the name of its state), is_gift, is_saved, to_weigh (nobody has done it yet), and time (of day, when
// it was ordered).
Row RowOf(const OrderLine &line);

Column ServingStateColumn(); // for the stored lines of a bill
