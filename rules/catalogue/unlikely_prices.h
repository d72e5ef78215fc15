#pragma once

#include "rules/catalogue/dish.h"
#include "rules/catalogue/special_price_setup.h"

// What can't be meant about a price, in words for the operator; empty when all can be. Nobody is asked again about what
// was so before, nor where the price is agreed with the guests.

// A dish that is free, or costs less than what it is made of. `before` is null for a new one.
struct UnlikelyDish {
    QString price, memberPrice, components;
    UnlikelyDish(const Dish &dish, const Dish *before);
};

// Dishes that cost nothing on a menu from now on. Both are rows as a Menu has them.
QString UnlikelyOnMenu(const Rows &dishes, const Rows &before);

// A special that is free, or above the usual price. `dish` is a row of SpecialPriceSetup::List or DishSearch::OnMenu.
struct UnlikelySpecial {
    QString price, memberPrice;
    UnlikelySpecial(const SpecialPrice &now, const SpecialPrice &before, const Row &dish);
};
