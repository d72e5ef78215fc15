#pragma once

#include "core/tdm.h"
#include "rules/ordering/availability.h"

using SaleCheck = std::function<QString(const Availability &available, DishSupply &supply)>; // why not, or nothing

// Looks at the dishes of these recipes and reserves portions of them in one transaction, so that two stations never
// both sell the last one. Gives what `check` has against it. Without portions it only looks.
QString ReserveUnless(tdm &dm, const PendingOrder &order, const Recipes &recipes, const Quantities &portions,
                      const SaleCheck &check);
// The same, and throws it.
void ReserveChecked(tdm &dm, const PendingOrder &order, const Recipes &recipes, const Quantities &portions,
                    const SaleCheck &check);

// What an order holds more of; below 0 less.
struct HeldPortions {
    HeldPortions() = default;
    HeldPortions(const OrderLine &line, Quantity quantity) { Add(line, quantity); }
    void Add(const OrderLine &line, Quantity quantity);

    Quantities all;
    Specials specials;
};
// Reserves without a look. Dishes without a code have nothing to reserve.
void ReserveUnchecked(tdm &dm, const PendingOrder &order, HeldPortions more);
