#pragma once

#include "ui/forms/money_edit.h"

// A field for a quantity of goods or dishes, which may be below 0.
inline MoneyEdit *MakeQuantityEdit(Money quantity = {})
{
    constexpr int decimals = 3;
    return (new MoneyEdit(quantity, decimals))->AllowNegative();
}
