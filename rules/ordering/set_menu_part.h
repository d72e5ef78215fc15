#pragma once

#include "rules/ordering/order_line.h"

// c_bkkdtc: a dish that is part of a set menu on a bill.
struct SetMenuPart {
    std::optional<qint64> id;
    int unsavedLine = 0;  // position of the set menu's line until that is saved,
    qint64 savedLine = 0; // then its id
    QString bill;
    QString setMenu, setMenuName;
    QString dish;
    QString name;
    QString unit;
    Quantity quantity;   // for the whole line; below 0 on a return
    Money price, amount; // the set menu has them
    Money cost;
    Quantity remaining; // quantity that still counts

    // A dish as part of a set menu's line. `dish` is its row of c_cpxx.
    static SetMenuPart Of(const OrderLine &setMenu, const Row &dish, Quantity quantity);
    static SetMenuPart From(const Row &row); // of c_bkkdtc

    bool BelongsTo(const OrderLine &line) const
    {
        return line.id ? savedLine == *line.id : unsavedLine != 0 && unsavedLine == line.position;
    }
};
