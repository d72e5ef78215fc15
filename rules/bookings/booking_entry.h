#pragma once

#include "core/tdm.h"
#include "rules/bookings/booking.h"

// Where the operator works on a booking: the log words it differently.
enum class BookedFrom { List, Board };

// What the reservation desk does to bookings. Each change is stored together with its rows in the log.
class BookingEntry {
public:
    BookingEntry(Database &db, BookedFrom place, const LoginState &login = DM().login)
        : db_(db), place_(place), login_(login)
    {
    }

    // With its one table, and the dishes that still exist; throws when it is gone.
    Booking Read(const SeenRow &booking) const;

    // The number of its first row. Refuses when a table is booked for that meal already.
    QString SaveNewBooking(const Booking &booking);
    // Writes what differs from `before`. New tables join this one, and the deposit is always that of them all. Refuses
    // when the guests are here or don't come, and when a table is booked by others for that meal: then none is changed.
    // Late ones are expected again if their table is held until after this moment.
    void SaveChangedBooking(const Booking &booking, const Booking &before, Reach reach = Reach::OneTable);

    void Cancel(const SeenRow &booking, Reach reach = Reach::OneTable);
    void Restore(const SeenRow &booking, Reach reach = Reach::OneTable);
    // The newest; without a code there is none.
    SeenRow FindCancelled(const QString &table, const QString &period, QDate day) const;

    static constexpr char NotToCancel[] = "该预订状态不对，不能取消！";
    static constexpr char NotToRestore[] = "该预订状态不对，不能恢复预订！";

private:
    void SetState(const SeenRow &booking, Reach reach, BookingState to, const QString &logKind, const QString &refusal);
    void Log(Transaction &change, const QString &kind, const QString &name, const QString &more = {}) const;

    Database &db_;
    BookedFrom place_;
    const LoginState &login_;
};
