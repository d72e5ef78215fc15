#include "rules/table_service/opening_commands.h"

#include "core/station_settings.h"
#include "rules/bookings/due_bookings.h"
#include "rules/front_profile.h"
#include "rules/table_service/booked_opening.h"
#include "rules/table_service/group_opening.h"
#include "rules/table_service/guest_opening.h"
#include "rules/tables/tables.h"

QString OpeningCommands::DueBooking(const TableChoice &table) const
{
    return table.state == TableState::Reserved ? DueBookings(dm_.db).FindDueReservation(table.code) : QString();
}

void OpeningCommands::OpenForGuests(const TableChoice &table, TableLock lock) { Open(table, std::move(lock), true); }

void OpeningCommands::OpenDirectly(const TableChoice &table, TableLock lock)
{
    Open(table, std::move(lock), PrinterIni::waiterIsRequired.In(dm_.printer));
}

void OpeningCommands::Open(const TableChoice &table, TableLock lock, bool withRegistration)
{
    OpenBills::MustBeFree(dm_.db, table.displayName);
    if (const QString booking = DueBooking(table); !booking.isEmpty()) {
        // The booking's opening takes the tables that it needs.
        {
            const TableLock dropped = std::move(lock);
        }
        return BookedOpening(dm_, screens_).Open(booking);
    }
    GuestOpening opening(dm_, screens_);
    if (withRegistration) opening.OpenTableGuest(std::move(lock), table.code);
    else opening.OpenTableDirect(std::move(lock), table.code);
}

void OpeningCommands::OpenForParty(const TableChoice &table)
{
    if (table.code.isEmpty() && ThisFront().groupOpeningNeedsTable) return;
    const QString booking = DueBooking(table);
    if (booking.isEmpty()) GroupOpening(dm_, screens_).OpenTableGroup();
    else BookedOpening(dm_, screens_).Open(booking);
}
