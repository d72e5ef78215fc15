#pragma once

#include "rules/ordering/order_dialogs.h"
#include "ui/lists/grid.h"

// The dishes of an order, to be ticked by a click, Space or Enter.
class DishTicks : public Grid {
public:
    explicit DishTicks(const std::vector<CookingNoteTask::Dish> &dishes);

    std::vector<int> Value() const; // positions of the ticked ones
};
