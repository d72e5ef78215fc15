#pragma once

#include "rules/catalogue/dish.h"

// Dishes as parts of a larger change: the dish editor and the editor of goods that are sold as they are write them
// alike.

// With its components; nothing when there is no such dish.
std::optional<Dish> LoadDish(Sql &sql, const QString &code);

enum class ShortNumber { Drawn, None };
enum class OnMenu { Default, None }; // the built-in one and the one ticked as default, at its own prices
// Gives its code.
QString AddDish(Transaction &change, const Dish &dish, ShortNumber number = ShortNumber::Drawn,
                OnMenu menu = OnMenu::Default);
// Writes what differs from before. Menus keep their prices, unless they are to follow.
void ChangeDish(Transaction &change, const Dish &dish, const Dish &before);
