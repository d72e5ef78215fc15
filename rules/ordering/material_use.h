#pragma once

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

private:
    Transaction &change_;
};
