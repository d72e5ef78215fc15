#pragma once

#include "core/database.h"

// A dish gets other prices in the catalogue. Guests pay those of the menus, and menus that had the old ones may follow.
struct PriceChange {
    QString dish; // code
    Money price, memberPrice, newPrice, newMemberPrice;

    QStringList MenusWithOldPrices(Sql &sql) const; // their names
    void ChangeMenus(Transaction &change) const;    // of a menu that had only one of them, only that one
};
