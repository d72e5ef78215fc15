#pragma once

#include "rules/table_service/serving_check.h"
#include "ui/forms/till_dialog.h"

// How much of a dish is served, or taken back?
class tfcheckfood_num : public TillDialog {
public:
    tfcheckfood_num(ServingAction action, const Row &row);

    std::optional<Quantity> AskQuantity() { return Run() ? std::optional(quantity_->Value()) : std::nullopt; }

private:
    QuantityEdit *quantity_;
};
