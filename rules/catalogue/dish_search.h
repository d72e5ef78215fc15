#pragma once

#include "core/database.h"

// Dishes to pick one from: cpxx_bh, cpxx_mc, cpxx_dw, cpxx_bzdj, with their categories cpxl_mc and cpdl_mc.
class DishSearch {
public:
    explicit DishSearch(Sql &sql) : sql_(sql) {}

    Rows All(const QString &text) const; // by a part of a name, mnemonic, code, barcode or category
    Rows InPlaceOf(const QString &dish, const QString &text) const; // what a set menu may have instead of this part

    // Whole lists, with the mnemonic cpxx_jm to narrow them by; without cpdl_mc.
    Rows Enabled() const;
    Rows OnMenu(const QString &menu) const; // at their own prices, with menu_price and price_agreed

private:
    Rows Find(const QString &condition, const QString &text, const QString &exceptDish) const;

    Sql &sql_;
};
