#pragma once

#include "core/login_state.h"
#include "core/quantities.h"
#include "rules/stock/stock_balances.h"

// What a bill uses of a goods item from one place.
struct GoodsUse {
    QString department; // that made the dishes
    Money quantity;
    Money unitCost;
};

using GoodsUses = std::map<StockPlace, GoodsUse>;

// c_bkkdwl: the goods that a bill has used. The settlement makes its stock documents from them.
class MaterialUse {
public:
    explicit MaterialUse(Transaction &change) : change_(change) {}

    // Adds to what the bill has used already; department and cost are those of the first use.
    void Add(const QString &bill, const GoodsUses &uses);

    // Takes goods from stock for a bill, at the catalogue's cost; below 0 they come back.
    void TakeFromStock(const QString &bill, const std::map<StockPlace, Money> &goods, const LoginState &login);

    // Goods in dishes that go to another bill, or that are made once more for it. What `from` hasn't used is left out.
    enum Way { Moved, MadeAgain };
    void PassOn(const QString &from, const QString &to, const Quantities &goods, Way way);

private:
    Transaction &change_;
};
