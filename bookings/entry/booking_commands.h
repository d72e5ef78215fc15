#pragma once

#include "rules/bookings/booking_entry.h"

namespace bookings {

// What every list and board does with a booking: the right first, then the dialog or the question.
// Without a number it names no booking, and nothing happens.
class BookingCommands {
public:
    explicit BookingCommands(BookedFrom place) : place_(place) {}

    // These two give what was saved.
    enum class PeriodBox { Open, Fixed };
    std::optional<Booking> Add(const Booking &preset, PeriodBox period = PeriodBox::Open) const;
    std::optional<Booking> Change(const SeenRow &chosen) const;

    // Nothing when it wasn't done.
    std::optional<Reach> Cancel(const SeenRow &chosen) const;
    // These two say whether it was done.
    bool Restore(const SeenRow &chosen) const;
    bool RestoreAt(const QString &table, const QString &period, QDate day) const;

private:
    BookingEntry Entry() const;
    bool AskAndRestore(const Booking &booking) const;

    BookedFrom place_;
};

// "另外2张餐台[A2、A3]": of its party, for a question whether they follow.
QString OthersOf(const Booking &booking);

// How a new booking begins on a board: on that day, when the period begins, or now.
Booking BookingAt(const QString &period, QDate day, const std::vector<BookedTable> &tables = {});

} // namespace bookings
