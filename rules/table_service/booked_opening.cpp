/*
 * Opens the tables of a booking. It looks up what was booked together, lets the booking form
 * choose between the whole booking and one table for others, and goes on to a single opening or a
 * party. The form's callback only chooses; the tables are opened afterwards, from the variables it
 * has filled.
 */
#include "rules/table_service/booked_opening.h"

#include "rules/bookings/bookings.h"
#include "rules/bookings/due_bookings.h"
#include "rules/table_service/group_opening.h"
#include "rules/table_service/guest_opening.h"
#include "rules/tables/tables.h"

void BookedOpening::Open(const QString &booking)
{
    const Rows booked = Bookings(dm_.db).Together(booking);
    if (booked.empty()) throw Error(Bookings::IsOver);

    bool isOver = false, accepted = false;
    std::optional<Row> only;
    Rows tables;
    screens_.booking({booked, booking, [&](const std::optional<Row> &chosen) {
                          // Looked up again at each OK, since the booking may have ended while the
                          // form stood open. True closes the form, and the error follows after it.
                          isOver = Bookings(dm_.db).Together(booking).empty();
                          if (isOver) return true; // the form has nothing to offer any more
                          only = chosen;
                          if (chosen) Tables(dm_).MustBeUsable(chosen->Text("ctxx_bh"));
                          else tables = TablesToOpen(booked);
                          accepted = chosen || !tables.empty();
                          return accepted;
                      }});
    if (isOver) throw Error(Bookings::IsOver);
    if (!accepted) return;
    // If two of three booked tables were left out, the third opens singly but keeps its booking; a
    // table chosen for others comes here with false.
    if (only || tables.size() == 1) return OpenOne(only ? *only : tables.front(), !only);
    GroupOpening(dm_, screens_).OpenTableGroup(tables);
}

Rows BookedOpening::TablesToOpen(const Rows &booked) const
{
    const Tables all(dm_);
    const DueBookings due(dm_.db);
    Rows tables;
    for (const Row &table : booked) {
        if (!all.IsTableFree(table.Text("place"))) continue;
        // They are late, and it was booked again.
        if (table.Int("ydxx_zt") == int(BookingState::Expired) &&
            !due.FindDueReservation(table.Text("ctxx_bh")).isEmpty()) {
            dm_.prompts.Say("餐台[" + table.Trimmed("place") + "]已经留给其他预订的客人！");
            continue;
        }
        // Unlike the two cases above, an error here isn't confined to its table: it ends the whole
        // choice.
        all.MustBeUsable(table.Text("ctxx_bh"));
        tables.push_back(table);
    }
    return tables;
}

void BookedOpening::OpenOne(const Row &table, bool areBooked)
{
    const QString name = table.Trimmed("place"), booking = areBooked ? table.Trimmed("ydxx_id") : QString();
    GuestOpening(dm_, screens_).OpenTableGuest(TableLock::Take(name), table.Trimmed("ctxx_bh"), booking);
}
