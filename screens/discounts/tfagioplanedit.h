#pragma once

#include "rules/settlement/discount_plan.h"
#include "screens/setup_variant.h"
#include "ui/forms/edit_dialog.h"

// A special rate for a category or a dish, and what the bill must have for it.
class tfagioplanedit : public EditDialog {
public:
    enum class Occasion { Add, Change };
    // For a rule of that kind.
    tfagioplanedit(Database &db, const DiscountRule &rule, Occasion occasion, const SetupVariant &variant);

    std::optional<DiscountRule> AskRule(); // nothing when it was cancelled

private:
    void AddItem(Database &db);

    DiscountRule rule_;
    std::function<Option()> item_; // what is chosen
};
