#include "rules/ordering/dish_pick.h"

DishPick DishPick::From(const Row &listed, Money quantity)
{
    return {
        .dish = listed.Text("cpxx_bh"),
        .price = listed.Amount("price"),
        .limits = {listed.Amount("per_day"), listed.Amount("per_table")},
        .quantity = quantity,
        .name = listed.Trimmed("cpxx_mc"),
    };
}
