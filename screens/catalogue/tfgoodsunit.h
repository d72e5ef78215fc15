#pragma once

#include "rules/stock/goods_units.h"
#include "screens/setup_variant.h"
#include "ui/forms/edit_dialog.h"

// A unit of measure. Its name stays for ever, since goods and dishes refer to it.
class tfgoodsunit : public EditDialog {
public:
    explicit tfgoodsunit(GoodsUnits &units, const Row *row = nullptr, const SetupVariant &variant = {});
};
