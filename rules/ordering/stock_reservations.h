#pragma once

#include "rules/catalogue/dish_prices.h"
#include "rules/ordering/recipes.h"
#include "rules/stock/stock_balances.h"

// What orders that aren't saved yet hold: dishes in c_tempa, their goods in c_tempb. Every check counts it as taken.
class StockReservations {
public:
    StockReservations(Transaction &change, const LoginState &login) : change_(change), login_(login) {}

    // Reserves portions, with their goods, for an order; below 0 gives them back. The caller has checked them, and read
    // their recipes. `specials` are those among them that are sold at a special price.
    void Reserve(const QString &bill, const Quantities &dishes, const Recipes &recipes, const Specials &specials);
    void Reserve(const QString &bill, const Quantities &dishes, const Specials &specials = {});
    void ReleaseAll();                 // when the operator closes an ordering screen: what he holds for any bill
    void Release(const QString &bill); // when he opens one, or saves the order
    void ReleaseOfAbsent();            // what others held when their programs were killed

    static Sql::Statement Of(const QString &bill, const LoginState &login); // cpbh, cpsl: what he holds for it

    // How much is held, of all bills and operators. Returns that aren't saved yet don't count: they may be taken back.
    static Sql::Statement OfDishes(const QStringList &dishes, const QString &bill); // cpbh, cpsl, elsewhere: not for it
    static Sql::Statement OfGoods(const QStringList &goods);                        // ckckbh, wlbh, wlsl

private:
    Transaction &change_;
    const LoginState &login_;
};
