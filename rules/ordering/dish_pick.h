#pragma once

#include "core/database.h"
#include "core/seen_row.h"

// A dish that the operator has chosen from a list.
struct DishPick {
    SeenRow dish;
    Money price;                            // as the list shows it
    Quantity quantity = Quantity::Whole(1); // one that isn't above 0 counts as 1
    bool asksQuantity = false;              // "添加多份"

    static DishPick From(const Row &listed, Quantity quantity); // a row that MenuDishes has found
};
