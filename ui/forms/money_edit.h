#pragma once

#include "core/money.h"
#include "ui/forms/number_field.h"

// A field for an amount, or with no decimals shown, for a quantity. Up to four decimals can be typed.
class MoneyEdit : public NumberField {
public:
    explicit MoneyEdit(Money value = {}, int decimals = 2); // how many are always shown: "12.50"
    MoneyEdit *AllowNegative();
    static MoneyEdit *Whole(Money value); // minutes or days that are stored like amounts

    Money Value() const;                                                       // what isn't a number yet counts as 0
    bool IsNumber() const { return text().isEmpty() || Money::Parse(text()); } // not a lone "." or "-"
    void SetValue(Money value);

private:
    int decimals_;
};
