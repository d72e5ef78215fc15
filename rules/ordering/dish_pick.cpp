#include "rules/ordering/dish_pick.h"

DishPick DishPick::From(const Row &listed, Money quantity)
{
    return {
        .dish = {listed.Text("cpxx_bh"), listed.Id("cpxx_id")},
        .price = listed.Amount("price"),
        .limits = {listed.Amount("per_day"), listed.Amount("per_table")},
        .fullPrice = listed.Has("full_price") ? std::optional(listed.Amount("full_price")) : std::nullopt,
        .quantity = quantity,
    };
}
