#pragma once

#include "rules/catalogue/special_prices.h"
#include "rules/ordering/pending_order.h"
#include "rules/ordering/recipes.h"

// What there is of some dishes and of the goods in them. It is read at once and locked until the transaction ends,
// so that two stations never both sell the last portion.
class DishSupply {
public:
    // `order` is the one on the screen; null when no ordering screen takes part.
    DishSupply(Transaction &change, const LoginState &login, const QString &menu, const QStringList &dishes,
               const PendingOrder *order, const QDate &today);
    // The same in one trip, by recipes that were read before.
    DishSupply(Transaction &change, const LoginState &login, const QString &menu, const Recipes &recipes,
               const PendingOrder *order, const QDate &today);

    const Row &Dish(const QString &code) const; // its row of c_cpxx, with cpxl_mc
    const Recipes &AllRecipes() const { return recipes_; }
    const Recipe &RecipeOf(const QString &dish) const { return recipes_.Of(dish); }
    SaleLimits LimitsOf(const QString &dish) const;   // that hold now on this menu
    SaleLimits LimitsOf(const OrderLine &line) const; // none for one that is sold at the full price

    enum Taken {
        OnThisOrder,
        Today,        // also on today's other bills and their open orders; nothing without an ordering screen
        ByOpenOrders, // of all bills
        ByOtherOrders,
    };
    Money TakenQuantity(const QString &dish, Taken where) const;
    Money PortionsLeft(const QString &dish) const; // of the count that the dish is sold against

    Money ReservedMaterialQty(const StockPlace &place) const; // of goods that are never sold beyond stock
    QString WarehouseName(const QString &code) const;
    StockBalances &Stock() { return *stock_; } // where the dishes take their goods from
    const StockBalances &Stock() const { return *stock_; }

    // These portions are sold: less is left for what is checked next.
    void Take(const Portion &portion) { taken_[portion.dish] += portion.quantity; }
    const Quantities &TakenHere() const { return taken_; }

private:
    Sql::Statement ElsewhereToday(const QString &menu) const;

    Transaction &change_;
    const PendingOrder *order_;
    QDate today_;
    Recipes recipes_;
    std::map<QString, Row, CodeOrder> dishes_; // with the parts of the set menus among them
    std::optional<StockBalances> stock_;
    std::map<QString, SaleLimits, CodeOrder> limits_;
    Quantities reservedDishes_, reservedByOthers_;
    std::map<StockPlace, Money> reservedGoods_;
    Quantities elsewhereToday_; // while one of the dishes has a daily limit
    Quantities taken_;
};
