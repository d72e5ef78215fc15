/*
 * Writes a value with the decimals that are always shown, and with more only where they aren't 0.
 */
#include "ui/forms/money_edit.h"

template <class Kind> DecimalEdit<Kind>::DecimalEdit(Kind value, int decimals) : NumberField(4), decimals_(decimals)
{
    SetValue(value);
}

template <class Kind> DecimalEdit<Kind> *DecimalEdit<Kind>::AllowNegative()
{
    SetMinus(Minus::Allowed);
    return this;
}

template <class Kind> DecimalEdit<Kind> *DecimalEdit<Kind>::Whole(Kind value)
{
    auto *field = new DecimalEdit(value, 0);
    field->SetDecimals(0);
    return field;
}

template <class Kind> QString DecimalEdit<Kind>::TextOf(Kind value) const
{
    QString text = value.Exact();
    // 12.5000 with two decimals may shrink to five signs, "12.50"; with none, "12." is left and
    // loses its point. The text must hold a point, or 100 would shrink to 1.
    const qsizetype shortest = text.indexOf('.') + 1 + decimals_;
    while (text.size() > shortest && text.endsWith('0')) text.chop(1);
    if (text.endsWith('.')) text.chop(1);
    return text;
}

// The bodies stand in this file, so a further kind needs its line here.
template class DecimalEdit<Money>;
template class DecimalEdit<Quantity>;
template class DecimalEdit<Rate>;
