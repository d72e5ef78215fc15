#pragma once

#include "core/date_range.h"
#include "rules/bookings/booking_board.h"
#include "ui/forms/entry_fields.h"

namespace bookings {

// What the filter rows of both boards are made of.
constexpr int usualDays = 30;

NumberEdit *MakeSmallNumber(int value);
ChoiceEdit *MakeTableTypes(const QString &all); // this entry first, and chosen
QString DaysText(const DateRange &days);
QString WhoseText(const BookingBoard::Cell &cell); // who has booked; empty when nobody has

} // namespace bookings
