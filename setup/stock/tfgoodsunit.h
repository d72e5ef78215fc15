#pragma once

#include "rules/stock/goods_units.h"
#include "ui/edit_dialog.h"

// A new unit of measure for goods and dishes.
class tfgoodsunit : public EditDialog {
public:
    explicit tfgoodsunit(GoodsUnits &units);
};
