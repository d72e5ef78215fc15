#pragma once

#include "rules/ordering/pending_order.h"
#include "rules/ordering/recipes.h"

// What a line of a bill uses of a goods item.
struct LineUse {
    qint64 line; // its id
    GoodsUse goods;
    Quantity more;      // what leaves the stock now; below 0 it comes back
    Quantity back = {}; // what of that the guests return
};

// c_bkkdwl: the goods that the lines of bills have used, each at the cost at which it left the stock.
// The settlement makes its stock documents from them.
class MaterialUse {
public:
    explicit MaterialUse(Transaction &change) : change_(change) {}

    // The dishes on new lines, which have their ids already, are made here by these recipes.
    static std::vector<LineUse> OfNew(const Recipes &recipes, const std::vector<OrderLine> &lines,
                                      const std::vector<SetMenuPart> &parts);
    static QStringList DishesOn(const std::vector<OrderLine> &lines, const std::vector<SetMenuPart> &parts);
    // What was weighed or returned on saved lines changes the goods that they took, whatever the recipe says by now.
    std::vector<LineUse> OfChanged(const PendingOrder &order) const;

    void Book(const QString &bill, std::vector<LineUse> uses); // takes the goods from the stock, or gives them back
    void Record(const QString &bill, const std::vector<LineUse> &uses); // when the stock has been lowered already

private:
    Transaction &change_;
};
