#pragma once

#include "core/database.h"
#include "rules/bookings/booking.h"

// Lists of c_ydxx, each row with its table's name, ctxx_mc.
class BookingLists {
public:
    explicit BookingLists(Sql &sql) : sql_(sql) {}

    // By when the guests come, or when it was entered, both ends included. The text is a part of the table's code or
    // name, the customer or his phone.
    enum class By { Arrival, Entry };
    Rows Saved(const QString &from, const QString &to, std::optional<BookingState> state, const QString &text,
               By by = By::Arrival) const;

    // Guests who are expected, and whose arrival, or the end of whose hold, lies within the next minutes.
    enum class Reminder { Arrival, EndOfHold };
    Rows Reminders(Reminder of, int minutes, const QDateTime &now) const;

private:
    Sql &sql_;
};
