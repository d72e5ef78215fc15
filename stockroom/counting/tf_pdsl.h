#pragma once

#include "rules/stock/stocktaking.h"
#include "ui/forms/till_dialog.h"

namespace stockroom {

// What was counted of one goods item.
class TF_pdsl : public TillDialog {
public:
    TF_pdsl(const CountedGoods &goods, const QString &warehouse);
    Quantity Counted() const { return counted_->Value(); }

private:
    QuantityEdit *counted_;
};

} // namespace stockroom
