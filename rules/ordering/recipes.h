#pragma once

#include "core/login_state.h"
#include "core/quantities.h"
#include "rules/stock/stock_balances.h"

// A goods item in one portion of a dish.
struct RecipeGoods {
    QString code, name;
    Quantity amount;         // in one portion
    Money unitCost;          // by the catalogue
    bool controlled = false; // never sold beyond stock
};

struct Recipe {
    QString warehouse, department;  // where the dish takes its goods from, and who makes it
    std::vector<RecipeGoods> goods; // each once
    QString refusal;                // why the dish can't be made here: the output plan names no warehouse for it
};

// Some portions of a dish.
struct Portion {
    QString dish;
    Quantity quantity;
};

// Goods that dishes are made of.
struct GoodsUse {
    QString department; // that makes the dishes
    StockPlace place;
    Quantity quantity;
    Money unitCost; // at which they left the stock; until then the catalogue's
};

// What dishes are made of, and where this operating point takes it from.
class Recipes {
public:
    // Also for the parts of the set menus among these dishes.
    Recipes(Sql &sql, const LoginState &login, const QStringList &dishes)
        : Recipes(login, dishes, Ask(sql, login, dishes))
    {
        if (const QStringList parts = OtherParts(); !parts.isEmpty())
            Add(login, parts, sql.Query(GoodsOf(login, parts)));
    }
    // The same without those parts, for who asks more in this trip.
    struct Asked {
        LaterRows parts, goods;
    };
    static Asked Ask(Sql &sql, const LoginState &login, const QStringList &dishes);
    Recipes(const LoginState &login, const QStringList &dishes, const Asked &asked);

    const QStringList &Dishes() const { return dishes_; }
    const std::vector<Portion> &PartsOf(const QString &setMenu) const; // in one set menu
    QString NameOfPart(const QString &dish) const;                     // of one of these
    const Recipe &Of(const QString &dish) const;                       // an empty one for dishes that need no goods
    // Without those of dishes that can't be made here.
    std::vector<GoodsUse> GoodsIn(const std::vector<Portion> &made) const;

    // The rows of stock that these dishes lower. Missing ones are made, but not of goods that are never sold beyond
    // stock.
    StockBalances::Places Places() const;
    QStringList ControlledGoods() const;

private:
    static Sql::Statement GoodsOf(const LoginState &login, const QStringList &dishes);
    void Add(const LoginState &login, const QStringList &dishes, const Rows &goods);
    QStringList OtherParts() const; // that aren't among the dishes

    QStringList dishes_;
    std::map<QString, std::vector<Portion>, CodeOrder> parts_;
    std::map<QString, QString, CodeOrder> partNames_;
    std::map<QString, Recipe, CodeOrder> recipes_;
};
