#pragma once

#include "core/seen_row.h"
#include "rules/catalogue/special_prices.h"

// A dish that the operator has chosen from a list, at the price of that list.
struct DishPick {
    SeenRow dish;
    Money price;
    SaleLimits limits;                // of today's specials
    std::optional<Money> fullPrice;   // at which a special is sold beyond its limits; without one it isn't
    Money quantity = Money::Whole(1); // one that isn't above 0 counts as 1
    bool asksQuantity = false;        // "添加多份"

    static DishPick From(const Row &listed, Money quantity); // a row that MenuDishes has found
};
