#pragma once

#include "rules/ordering/pending_order.h"
#include "rules/ordering/recipes.h"

// What the system log tells of an order that is saved: prices and dishes that aren't the menu's, and what was changed
// on lines that the bill had already.
void LogNewLines(Transaction &change, const PendingOrder &order, const Recipes &recipes); // these know its set menus
void LogChangedLines(Transaction &change, const PendingOrder &order);
