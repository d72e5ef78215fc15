#include "ui/forms/money_edit.h"

#include "ui/forms/number_validator.h"

MoneyEdit::MoneyEdit(Money value, int decimals) : decimals_(decimals)
{
    setAlignment(Qt::AlignRight | Qt::AlignVCenter);
    setInputMethodHints(Qt::ImhFormattedNumbersOnly);
    setValidator(new NumberValidator(4, false, this));
    SetValue(value);
}

MoneyEdit *MoneyEdit::AllowNegative()
{
    setValidator(new NumberValidator(4, true, this));
    return this;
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
