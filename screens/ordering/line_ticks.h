#pragma once

#include "rules/ordering/order_line.h"
#include "ui/lists/grid.h"

// The saved lines of an order, to be ticked by a click, Space or Enter.
class LineTicks : public Grid {
public:
    explicit LineTicks(const std::vector<OrderLine> &lines, int current); // position

    std::vector<int> Value() const; // positions of the ticked ones
};
