#pragma once

#include "rules/ordering/availability.h"

// New lines whose dishes are gone by the time the order is saved: they aren't sent. A line that is sent leaves less for
// the next one.
struct WithheldLines {
    std::vector<int> lines; // their positions
    QStringList reasons;

    // While the order held its portions, only the kitchen can have sold them out. `dishes` are their rows of c_cpxx.
    static WithheldLines SoldOut(const PendingOrder &order, const Rows &dishes);
    // While a station is cut off for long, others may sell what its order had held.
    static WithheldLines SoldByOthers(Transaction &change, const LoginState &login, const PendingOrder &order,
                                      const Recipes &recipes);
};
