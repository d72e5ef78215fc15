/*
 * Sends a choice on the map to a plain opening, a group opening or the opening of a booking.
 * Single tables go through Open, which has OpenBills look at the table before BookingOfGuests is
 * asked; parties go straight to that question. The answer has three values that must be kept
 * apart: nothing stops the command, an empty string means guests without a booking, and a ydxx_id
 * goes to BookedOpening. The caller's lock moves on into GuestOpening.
 */
#include "rules/table_service/opening_commands.h"

#include "core/station_settings.h"
#include "rules/bookings/bookings.h"
#include "rules/bookings/due_bookings.h"
#include "rules/front_profile.h"
#include "rules/table_service/booked_opening.h"
#include "rules/table_service/group_opening.h"
#include "rules/table_service/guest_opening.h"
#include "rules/tables/tables.h"

std::optional<QString> OpeningCommands::BookingOfGuests(const TableChoice &table) const
{
    if (table.code.isEmpty()) return QString();
    if (table.state == TableState::Reserved)
        if (const QString due = DueBookings(dm_.db).FindDueReservation(table.code); !due.isEmpty()) return due;
    // No goes on to the next booking; after the last one the guests count as having none.
    for (const Row &booking : Bookings(dm_.db).Near(table.code)) {
        const Answer areThese = dm_.prompts.AskUnlikely(Bookings::WhoIsExpected(table.displayName, booking) +
                                                        "来的是这些客人吗？");
        if (areThese == Answer::Cancel) return {};
        if (areThese == Answer::Yes) return booking.Trimmed("ydxx_id");
    }
    return QString();
}

void OpeningCommands::OpenForGuests(const TableChoice &table, TableLock lock) { Open(table, std::move(lock), true); }

void OpeningCommands::OpenDirectly(const TableChoice &table, TableLock lock)
{
    Open(table, std::move(lock), PrinterIni::waiterIsRequired.In(dm_.printer));
}

void OpeningCommands::Open(const TableChoice &table, TableLock lock, bool withRegistration)
{
    OpenBills::MustBeFree(dm_.db, table.displayName);
    const auto booking = BookingOfGuests(table);
    if (!booking) return;
    if (!booking->isEmpty()) {
        // The booking's opening takes the tables that it needs.
        {
            // Moving it into an inner scope lets go of the lock before the booked opening runs,
            // not when this method ends.
            const TableLock dropped = std::move(lock);
        }
        return BookedOpening(dm_, screens_).Open(*booking);
    }
    GuestOpening opening(dm_, screens_);
    if (withRegistration) opening.OpenTableGuest(std::move(lock), table.code);
    else opening.OpenTableDirect(std::move(lock), table.code);
}

void OpeningCommands::OpenForParty(const TableChoice &table)
{
    if (table.code.isEmpty() && ThisFront().groupOpeningNeedsTable) return;
    const auto booking = BookingOfGuests(table);
    if (!booking) return;
    if (booking->isEmpty()) GroupOpening(dm_, screens_).OpenTableGroup();
    else BookedOpening(dm_, screens_).Open(*booking);
}
