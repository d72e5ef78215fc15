#include "rules/ordering/dish_pick.h"

DishPick DishPick::From(const Row &listed, Money quantity)
{
    return {SeenRow::From(listed, "cpxx_bh"), listed.Amount("price"), quantity};
}
