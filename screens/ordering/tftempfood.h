#pragma once

#include "rules/ordering/order_dialogs.h"
#include "rules/stock/goods_units.h"
#include "ui/forms/answer_dialog.h"

// A dish that isn't in the catalogue: the kitchen makes it for these guests.
class tftempfood : public AnswerDialog<TemporaryDish> {
public:
    tftempfood();

private:
    GoodsUnits units_;
    Money fee_; // for the requests that were picked
};
