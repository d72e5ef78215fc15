#pragma once

#include "rules/ordering/order_dialogs.h"
#include "rules/stock/goods_units.h"
#include "ui/forms/edit_dialog.h"

// A dish that isn't in the catalogue: the kitchen makes it for these guests.
class tftempfood : public EditDialog {
public:
    tftempfood();

    std::optional<TemporaryDish> Run();

private:
    GoodsUnits units_;
    TemporaryDish entered_;
};
