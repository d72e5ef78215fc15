/*
 * Puts two time fields, the word between them and the quick button on one line; focus given to the
 * whole goes to the first field.
 */
#include "ui/forms/range_edit.h"

#include "core/clock.h"

#include <QHBoxLayout>
#include <QLabel>

// `quick` is handed the other two, so the class must declare it after them.
RangeEdit::RangeEdit(Precision precision, const QuickRanges &ranges)
    : from(new DateTimeEdit(Today().startOfDay(), precision)), to(new DateTimeEdit(Today().endOfDay(), precision)),
      quick(new Ttimegroupbutton(from, to, ranges))
{
    from->setObjectName("DateTimePicker1");
    to->setObjectName("DateTimePicker2");
    auto *until = new QLabel("至");
    until->setBuddy(to);
    auto *line = new QHBoxLayout(this);
    line->setContentsMargins(0, 0, 0, 0);
    line->addWidget(from);
    line->addWidget(until);
    line->addWidget(to);
    line->addWidget(quick);
    setFocusProxy(from);
}
