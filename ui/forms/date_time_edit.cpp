#include "ui/forms/date_time_edit.h"

#include "ui/forms/click_selects.h"

DateTimeEdit::DateTimeEdit(const QDateTime &value, Precision precision) : QDateTimeEdit(value), precision_(precision)
{
    SelectClickedSection(*this);
    setDisplayFormat("yyyy-MM-dd HH:mm");
    if (precision == Precision::Month) setDisplayFormat("yyyy-MM");
    if (precision != Precision::Day) return;
    setDisplayFormat("yyyy-MM-dd");
    setCalendarPopup(true);
}

QString DateTimeEdit::FirstMinute() const
{
    if (precision_ == Precision::Month) return Value() + "-01 00:00";
    return precision_ == Precision::Day ? Value() + " 00:00" : Value();
}

QString DateTimeEdit::LastMinute() const
{
    if (precision_ == Precision::Month) return Value() + "-" + QString::number(date().daysInMonth()) + " 23:59";
    return precision_ == Precision::Day ? Value() + " 23:59" : Value();
}
