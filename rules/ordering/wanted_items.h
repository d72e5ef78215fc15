#pragma once

#include "rules/tables/open_bills.h"

// A dish that the system wants to add to a bill, at the price on the table's menu.
struct WantedItem {
    enum Origin {
        Automatic, // comes with the type of the table,
        Joined,    // because of guests who came later
        Booked,    // was ordered with the booking
    };
    Origin origin;
    QString dish, menu;
    Money quantity, price;
};

// Dishes that aren't on the table's menu are left out.
std::vector<WantedItem> AutomaticItemsOf(Sql &sql, const QString &table, int guests);
std::vector<WantedItem> ItemsOfJoinedGuests(Sql &sql, const QString &table, int guests);
std::vector<WantedItem> BookedDishes(Sql &sql, const QString &table, const QString &booking);
