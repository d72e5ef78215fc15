#include "ui/forms/money_edit.h"

MoneyEdit::MoneyEdit(Money value, int decimals) : NumberField(4), decimals_(decimals) { SetValue(value); }

MoneyEdit *MoneyEdit::AllowNegative()
{
    SetMinus(Minus::Allowed);
    return this;
}

MoneyEdit *MoneyEdit::Whole(Money value)
{
    auto *field = new MoneyEdit(value, 0);
    field->SetDecimals(0);
    return field;
}

Money MoneyEdit::Value() const { return Money::Parse(text()).value_or(Money{}); }

void MoneyEdit::SetValue(Money value)
{
    QString text = value.Exact();
    const qsizetype shortest = text.indexOf('.') + 1 + decimals_;
    while (text.size() > shortest && text.endsWith('0')) text.chop(1);
    if (text.endsWith('.')) text.chop(1);
    setText(text);
}
