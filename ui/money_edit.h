#pragma once

#include "core/money.h"

#include <QLineEdit>

// A field for an amount or a quantity. It takes digits, one point and, where allowed, a minus.
class MoneyEdit : public QLineEdit {
public:
    explicit MoneyEdit(Money value = {}, int decimals = 2);
    Money Value() const; // what isn't a number yet counts as 0
    void SetValue(Money value);
};
