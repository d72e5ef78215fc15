#include "screens/discounts/end_day_edit.h"

#include "core/clock.h"

#include <QKeyEvent>

EndDayEdit::EndDayEdit(const QString &value)
    : DateEdit(value.isEmpty() ? Today().addDays(-1).toString(Qt::ISODate) : value)
{
    if (!value.isEmpty()) return;
    setMinimumDate(date()); // stands for none, and the calendar opens there
    setSpecialValueText(" ");
    connect(this, &QDateEdit::dateChanged, this, [this] { Begin(); });
}

void EndDayEdit::Begin()
{
    if (!IsEmpty()) return;
    setSpecialValueText({});
    clearMinimumDate();
}

void EndDayEdit::keyPressEvent(QKeyEvent *event)
{
    const bool isDigit = !event->text().isEmpty() && event->text().front().isDigit();
    if (IsEmpty() && isDigit) { // there is no day yet whose parts could be typed
        setDate(Today());
        setSelectedSection(YearSection);
    }
    DateEdit::keyPressEvent(event);
}
