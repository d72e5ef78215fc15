#pragma once

#include "rules/stock/goods_units.h"
#include "ui/edit_dialog.h"

// A unit of measure for goods and dishes.
class tfgoodsunit : public EditDialog {
public:
    tfgoodsunit(GoodsUnits &units, const Row *row); // no row: a new one
};
