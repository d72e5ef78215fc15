#pragma once

#include "ui/forms/money_edit.h"

// A field for a quantity of goods or dishes, which may be below 0.
inline QuantityEdit *MakeQuantityEdit(Quantity quantity = {})
{
    constexpr int decimals = 3;
    return (new QuantityEdit(quantity, decimals))->AllowNegative();
}
