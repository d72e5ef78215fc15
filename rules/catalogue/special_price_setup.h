#pragma once

#include "core/seen_row.h"

// c_tjcp: what a dish of a menu costs on some days, and how much of it there is.
struct SpecialPrice {
    qint64 id = 0;      // 0 while it is new
    SeenRow menu, dish; // they stay
    Money price, memberPrice;
    SeenRow mealPeriod = {"*"};      // only in this meal period; "*" in all
    Quantity dailyLimit, tableLimit; // portions a day and a table; 0 = any number
    QString weekdays;                // their digits

    static SpecialPrice From(const Row &row);
};

// The weekdays in the order in which they are stored and shown.
inline const QString weekdayDigits = "7123456";
QString WeekdayNames(const QString &digits); // "73": "日三"

class SpecialPriceSetup {
public:
    explicit SpecialPriceSetup(Database &db) : db_(db) {}

    // Of all menus or one; with cd_mc, period, the dish's name, mnemonic and own prices, menu_price and price_agreed.
    Rows List(const QString &menu = {}) const;
    QString Save(const SpecialPrice &price, const SpecialPrice &before = {}); // its id
    void Remove(const SeenRow &price);
    void RemoveAll(const SeenRow &menu);

private:
    Database &db_;
};
