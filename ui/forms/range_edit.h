#pragma once

#include "ui/forms/date_time_edit.h"
#include "ui/forms/ttimegroupbutton.h"

// From "至" to, with the button of quick ranges behind them. It begins with the whole of today.
class RangeEdit : public QWidget {
public:
    explicit RangeEdit(Precision precision = Precision::Minute, const QuickRanges &ranges = DeskRanges());

    void SetDays(const DateRange &days) { quick->SetDays(days); }
    DateRange Days() const { return {from->date(), to->date()}; }

    DateTimeEdit *const from; // the object "DateTimePicker1"
    DateTimeEdit *const to;   // "DateTimePicker2"
    Ttimegroupbutton *const quick;
};
