#pragma once

#include "rules/ordering/availability.h"
#include "rules/ordering/wanted_items.h"

// Picks the items that may be sold, and adds up what they take. Each one leaves less for the next.
class ItemSelection {
public:
    explicit ItemSelection(DishSupply &supply) : supply_(supply), available_(supply) {}

    // Items of one origin. Answers why some are left out, in the order in which the operator hears it.
    QStringList Add(const std::vector<WantedItem> &wanted);

    const std::vector<WantedItem> &Items() const { return items_; }
    const std::vector<std::vector<GoodsUse>> &Goods() const { return goods_; } // of each item

private:
    enum Stage { OfItem, OfPart, OfStock }; // the operator hears the refusals in this order
    struct Refusal {
        Stage stage;
        QString text;
    };
    std::vector<Refusal> Check(const WantedItem &item) const;
    void Take(const WantedItem &item);

    DishSupply &supply_;
    Availability available_;
    std::vector<WantedItem> items_;
    std::vector<std::vector<GoodsUse>> goods_;
};
