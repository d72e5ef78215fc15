#pragma once

#include "core/tdm.h"
#include "rules/table_service/front_screens.h"

// Guests who have booked: their tables are opened as one table or as a party.
class BookedOpening {
public:
    BookedOpening(tdm &dm, const FrontScreens &screens) : dm_(dm), screens_(screens) {}

    void Open(const QString &booking); // ydxx_id

private:
    // Without those that others have: the operator has been told of them.
    Rows TablesToOpen(const Rows &booked) const;
    void OpenOne(const Row &table, bool areBooked); // else others sit down there, and the booking stays as it is

    tdm &dm_;
    const FrontScreens &screens_;
};
