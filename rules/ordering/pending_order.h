#pragma once

#include "rules/ordering/set_menu_part.h"

// The order on the screen: the lines that the bill has already, and the new ones.
struct PendingOrder {
    QString bill;
    std::vector<OrderLine> lines;
    std::vector<SetMenuPart> parts;

    Money TakenQuantity(const QString &dish) const;   // parts of set menus and gifts included, less what was returned
    Money OrderedQuantity(const QString &dish) const; // without gifts and parts: what can be returned
};
