#pragma once

#include "core/login_state.h"
#include "core/quantities.h"
#include "rules/ordering/set_menu_part.h"

#include <set>

// The order on the screen: the lines that the bill has already, and the new ones after them.
struct PendingOrder {
    QString bill;
    QString menu;  // code: the table's type has it
    QString table; // code
    QString tableName, areaName, menuName;
    std::vector<OrderLine> lines;
    std::vector<SetMenuPart> parts;
    std::vector<OrderLine> loaded; // the saved lines as they were read
    bool changed = false;          // since then: closing the screen asks whether to save
    int lastPosition = 0;
    std::set<QString, CodeOrder> atUsualPrice; // dishes that the guests also want when the specials are sold

    OrderLine *Find(int position); // null when it is gone
    std::vector<int> AllLines() const;
    OrderLine &Append(OrderLine line);                             // gives it its position
    OrderLine &AppendNew(OrderLine line, const LoginState &login); // ordered now, by whoever is logged in
    void AppendFrom(const PendingOrder &other, const OrderLine &line);
    void Remove(int position); // both with its parts

    Quantities PortionsOf(const OrderLine &line) const; // of its dish and, in a set menu, of the parts

    Quantity TotalQuantity() const; // of all lines
    Money Amount() const;

    // Portions of a dish at this special price: gifts included, less what was returned.
    Quantity SoldAt(const QString &dish, const DishPrice &special) const;
    Quantity OrderedQuantity(const OrderLine &dish) const; // without gifts and parts: what can be returned
    bool HasReturnOf(const OrderLine &dish) const;
};

QString ContentsText(const std::vector<OrderLine> &lines); // "金额：72.00元，菜品：清蒸鲈鱼×1、米饭×2"

// Lines without a dish code are dishes that somebody typed in: each is a dish of its own.
bool SameDish(const OrderLine &a, const OrderLine &b);
