/*
 * Turns a listed row and a quantity into a pick.
 */
#include "rules/ordering/dish_pick.h"

DishPick DishPick::From(const Row &listed, Quantity quantity)
{
    return {SeenRow::From(listed, "cpxx_bh"), listed.Amount("price"), quantity};
}
