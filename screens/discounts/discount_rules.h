#pragma once

#include "rules/settlement/discount_plan.h"
#include "screens/setup_variant.h"

#include <QWidget>

class Grid;

// The special rates of a discount plan for one kind of item. They are only written with the plan.
class DiscountRules : public QWidget {
public:
    // Rows of DiscountPlans::Rules, of every kind.
    DiscountRules(Database &db, int kind, const Rows &rules, const SetupVariant &variant);

    std::vector<DiscountRule> Value() const;

private:
    void Add();
    void Change();
    void Remove();

    Database &db_;
    int kind_;
    const SetupVariant variant_;
    Grid *grid_;
};
