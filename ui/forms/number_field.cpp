/*
 * Sets up a line edit for numbers and sorts its keys: a minus or point refused outright brings up
 * a box, all else goes to QLineEdit, where the validator decides. SetMinus() and SetDecimals()
 * both end in a new validator, since its pattern is fixed when it is made.
 */
#include "ui/forms/number_field.h"

#include "ui/forms/boxes.h"
#include "ui/forms/click_selects.h"
#include "ui/forms/number_validator.h"

#include <QKeyEvent>

NumberField::NumberField(int decimals) : decimals_(decimals)
{
    setAlignment(Qt::AlignRight | Qt::AlignVCenter);
    setInputMethodHints(decimals > 0 ? Qt::ImhFormattedNumbersOnly : Qt::ImhDigitsOnly);
    setSizePolicy(QSizePolicy::Fixed, QSizePolicy::Fixed);
    SetMinus(Minus::Refused);
    SelectTextOnClick(*this);
}

void NumberField::SetMinus(Minus minus)
{
    minus_ = minus;
    setValidator(new NumberValidator(decimals_, minus != Minus::Refused, this));
}

void NumberField::SetDecimals(int decimals)
{
    decimals_ = decimals;
    SetMinus(minus_);
}

QSize NumberField::sizeHint() const { return ShortFieldSize(*this, QLineEdit::sizeHint()); }

// Input methods ignore the hints, so they are switched off here.
QVariant NumberField::inputMethodQuery(Qt::InputMethodQuery query) const
{
    return query == Qt::ImEnabled ? false : QLineEdit::inputMethodQuery(query);
}

// A read-only field is asked first, so it opens no box. RefusedOnSaving lets the minus through
// here; HasWrongMinus() finds it later.
void NumberField::keyPressEvent(QKeyEvent *event)
{
    if (isReadOnly()) QLineEdit::keyPressEvent(event);
    else if (event->text() == "-" && minus_ == Minus::Refused) ShowMessageBox(noMinus);
    else if (event->text() == "." && decimals_ == 0) ShowMessageBox("这里只能输入整数！");
    else QLineEdit::keyPressEvent(event);
}

// Ten signs in the field's own font plus the frame: 90 wide gives the least, 120, and 110 gives
// 134.
QSize ShortFieldSize(const QWidget &field, QSize usual)
{
    constexpr int least = 120, frame = 24;
    return {std::max(least, field.fontMetrics().horizontalAdvance("0000000.00") + frame), usual.height()};
}
