#pragma once

#include "rules/stock/unit_conversions.h"
#include "screens/setup_variant.h"
#include "ui/forms/edit_dialog.h"

class GoodsUnits;

// The other units in which a goods item is bought or handed out.
class tfunitconvert : public EditDialog {
public:
    tfunitconvert(UnitConversions &conversions, const GoodsUnits &units, const Row &goods,
                  const SetupVariant &variant = {}); // a row of UnitConversions::List

private:
    struct OtherUnit {
        ChoiceEdit *unit;
        QuantityEdit *ratio;
    };
    OtherUnit AddUnit(const QString &what, const std::vector<Option> &units, const QString &unit, Quantity ratio);
};
