#pragma once

#include "core/tdm.h"
#include "rules/ordering/availability.h"

// Looks at the dishes of these recipes and reserves portions of them in one transaction, so that two stations never
// both sell the last one. `check` answers why not, or nothing; that is told afterwards. Without portions it only looks.
bool ReserveChecked(tdm &dm, const PendingOrder &order, const Recipes &recipes, const Quantities &portions,
                    const std::function<QString(const Availability &available, DishSupply &supply)> &check);

// Reserves without a look; below 0 gives back. Dishes without a code have nothing to reserve.
void ReserveUnchecked(tdm &dm, const PendingOrder &order, Quantities portions);
