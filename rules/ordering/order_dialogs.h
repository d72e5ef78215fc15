#pragma once

#include "rules/ordering/dish_pick.h"
#include "rules/ordering/set_menu_choice.h"

// Price and quantity of a dish that has no fixed price.
struct MarketPrice {
    Money price;
    Quantity quantity;
};

// A line that guests give back. The dialog accepts a quantity above 0 and up to `returnable`.
struct ReturnTask {
    const OrderLine &line;
    Quantity returnable, preset;
    bool onlyWhole; // a set menu, or what is missing on the scale: the quantity can't be changed
    bool reasonIsOptional;
    int ofWholeOrder; // how many lines "整单退菜" takes back
};
struct DishReturn {
    Quantity quantity;
    QString reason;
    bool wholeOrder = false;  // "整单退菜"
    bool printTicket = false; // "打印退菜单"
};

// Cooking requests for some lines of the order.
struct CookingNoteTask {
    struct Dish {
        int position;
        QString name;
        bool ticked;
    };
    std::vector<Dish> dishes; // empty: for a temporary dish, without a list
    QStringList requests;     // chosen before
};
struct CookingNote {
    QStringList requests;
    Money fee;               // of the requests that were ticked in the dialog
    std::vector<int> dishes; // positions of the ticked ones
};

struct OrderingEmployee {
    QString name; // empty: nobody
    bool forAllLines = false;
    qint64 id = 0;
};

// A dish that isn't in the catalogue.
struct TemporaryDish {
    QString name, unit, category; // the small category, by name
    Quantity quantity;
    Money price, cost;
    QString note; // cooking requests as comma text
    Money fee;    // for them
};

// The dialogs that commands on an order open on their way. Each front desk fills in its own. Nothing: it was cancelled.
struct OrderDialogs {
    std::function<std::optional<MarketPrice>(const QString &dish, const MarketPrice &preset)> marketPrice;
    std::function<void(SetMenuChoice &choice)> setMenu; // until it is accepted or cancelled
    std::function<std::optional<DishReturn>(const ReturnTask &task)> dishReturn;
    std::function<std::optional<QString>(const OrderLine &line)> giftReason; // never an empty one
    std::function<std::optional<CookingNote>(const CookingNoteTask &task)> cookingNote;
    std::function<std::optional<OrderingEmployee>(const OrderLine &line)> employee;
    std::function<std::optional<TemporaryDish>()> temporaryDish;
};
