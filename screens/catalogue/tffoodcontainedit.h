#pragma once

#include "rules/catalogue/dish.h"
#include "ui/forms/edit_dialog.h"

// How much of a component is in one portion.
class tffoodcontainedit : public EditDialog {
public:
    enum class Occasion { Add, Change };
    tffoodcontainedit(const DishComponent &component, Occasion occasion);

    std::optional<Quantity> AskQuantity(); // nothing when it was cancelled

private:
    QuantityEdit *quantity_;
};
