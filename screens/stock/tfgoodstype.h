#pragma once

#include "rules/stock/goods_types.h"
#include "screens/setup_variant.h"
#include "ui/forms/edit_dialog.h"

// A kind of goods.
class tfgoodstype : public EditDialog {
public:
    tfgoodstype(GoodsTypes &types, const Row *row, const SetupVariant &variant = {}); // no row: a new one
};
