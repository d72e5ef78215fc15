#pragma once

#include "core/database.h"

#include <vector>

// A dish gets other prices in the catalogue. Guests pay those of the menus, and menus that had the old ones may follow.
struct PriceChange {
    QString dish; // code
    Money price, memberPrice, newPrice, newMemberPrice;
};
using PriceChanges = std::vector<PriceChange>;

QStringList MenusWithOldPrices(Sql &sql, const PriceChanges &changes); // their names
// Of a menu that had only one of a dish's prices, only that one changes.
void ChangeMenus(Transaction &change, const PriceChanges &changes);
