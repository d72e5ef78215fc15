#pragma once

#include "rules/catalogue/dish_prices.h"
#include "rules/tables/open_bills.h"

// A dish that the system wants to add to a bill, at what it costs on the table's menu.
struct WantedItem {
    enum Origin {
        Automatic, // comes with the type of the table
        Joined,    // because of guests who came later
        Booked,    // was ordered with the booking
    };
    Origin origin;
    QString dish, menu;
    Quantity quantity;
    DishPrice price = {};
    QString note = {}; // cooking requests
    bool isOnMenu = true;
    bool isAgreed = false; // this price, whatever the menu says
};

// All of them also when they aren't on the table's menu, or have left it meanwhile: whoever opens it is told.
std::vector<WantedItem> AutomaticItemsOf(Sql &sql, const QString &table, int guests);
// For a bill that has its new number of guests already. What came with guests before, and wasn't given back, counts.
std::vector<WantedItem> ItemsOfJoinedGuests(Sql &sql, const OpenBill &bill, int joined);
// What such a bill charges for more guests than it has, as "茶位6位".
QStringList LeftByGuests(Sql &sql, const OpenBill &bill);
// What comes with the bill's table and isn't on the bill, by name: guests who moved there were charged elsewhere.
QStringList NotChargedYet(Sql &sql, const OpenBill &bill);
std::vector<WantedItem> BookedDishes(Sql &sql, const QString &table, const QString &booking);
