#pragma once

#include "rules/catalogue/output_plans.h"
#include "rules/ordering/availability.h"
#include "rules/ordering/material_use.h"
#include "rules/ordering/wanted_items.h"

// Picks the items that may be sold, and adds up what they take. Each one leaves less for the next.
class ItemSelection {
public:
    ItemSelection(DishSupply &supply, const LoginState &login) : supply_(supply), available_(supply), plan_(login) {}

    // Items of one origin. Answers why some are left out, in the order in which the operator hears it.
    QStringList Add(const std::vector<WantedItem> &wanted);

    const std::vector<WantedItem> &Items() const { return items_; }
    const GoodsUses &Goods() const { return goods_; }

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
    OutputPlans plan_;
    std::vector<WantedItem> items_;
    GoodsUses goods_;
};
