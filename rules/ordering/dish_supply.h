#pragma once

#include "rules/ordering/pending_order.h"
#include "rules/ordering/recipes.h"

// Some portions of a dish at one price.
struct Sale {
    Quantity quantity;
    DishPrice price;
};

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

    DishPrices PricesOf(const QString &dish) const; // on this menu, now
    // Of a special price, which may hold on another menu: that one's daily limit. Others have none.
    SaleLimits LimitsOf(const QString &dish, const DishPrice &price) const;
    // The prices at which these portions are sold: the special one as far as its limits reach, then the usual one.
    // A set menu has one price. `shown` is what the operator was told; the menu's price may have changed since.
    std::vector<Sale> Sell(const Portion &portion, std::optional<Money> shown = {});
    // What to tell when not all of them are specials any more; else an empty text.
    QString BeyondLimits(const QString &dish, const std::vector<Sale> &sales) const;
    void SellAt(const DishPrice &price, Quantity quantity);
    const Specials &SpecialsHere() const { return specialsHere_; }

    enum Where {
        OnThisOrder,
        Today, // also on today's other bills, saved or not
    };
    Quantity SoldAt(const QString &dish, const DishPrice &special, Where where) const;
    std::optional<Quantity> SpecialsLeft(const QString &dish) const; // below 0 there are too many; nothing: any number
    Quantity HeldByOpenOrders(const QString &dish) const;            // of all bills
    Quantity HeldByOtherOrders(const QString &dish) const;
    Quantity PortionsLeft(const QString &dish) const; // of the count that the dish is sold against

    Quantity ReservedMaterialQty(const StockPlace &place) const; // of goods that are never sold beyond stock
    QString WarehouseName(const QString &code) const;
    StockBalances &Stock() { return *stock_; } // where the dishes take their goods from
    const StockBalances &Stock() const { return *stock_; }

    // These portions are sold: less is left for what is checked next.
    void Take(const Portion &portion) { taken_[portion.dish] += portion.quantity; }
    const Quantities &TakenHere() const { return taken_; }

private:
    Transaction &change_;
    const PendingOrder *order_;
    Recipes recipes_;
    std::map<QString, Row, CodeOrder> dishes_; // with the parts of the set menus among them
    std::optional<StockBalances> stock_;
    std::map<QString, DishPrices, CodeOrder> prices_;
    Quantities reservedDishes_, reservedByOthers_;
    std::map<StockPlace, Quantity> reservedGoods_;
    Specials specialsElsewhere_, dailyLimits_; // today, of specials with a daily limit
    Quantities taken_;
    Specials specialsHere_;
};
