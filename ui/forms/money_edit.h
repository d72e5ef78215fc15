#pragma once

#include "core/money.h"
#include "ui/forms/number_field.h"

// A field for an amount, a quantity or a rate. Up to four decimals can be typed.
template <class Kind> class DecimalEdit : public NumberField {
public:
    explicit DecimalEdit(Kind value = {}, int decimals = 2); // how many are always shown: "12.50"
    DecimalEdit *AllowNegative();
    static DecimalEdit *Whole(Kind value); // minutes, days or points

    Kind Value() const { return Kind::Parse(text()).value_or(Kind{}); }       // what isn't a number yet counts as 0
    bool IsNumber() const { return text().isEmpty() || Kind::Parse(text()); } // not a lone "." or "-"
    void SetValue(Kind value) { setText(TextOf(value)); }
    QString UsualText() const override { return TextOf(Value()); }

private:
    QString TextOf(Kind value) const;

    int decimals_;
};

using MoneyEdit = DecimalEdit<Money>;
using QuantityEdit = DecimalEdit<Quantity>;
using RateEdit = DecimalEdit<Rate>;
