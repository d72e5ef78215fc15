#pragma once

#include "core/tdm.h"
#include "rules/table_service/front_screens.h"

// Guests sit down at one table. The lock is the table's, under the name that the operator sees;
// it is held until the last screen has closed.
class GuestOpening {
public:
    GuestOpening(tdm &dm, const FrontScreens &screens) : dm_(dm), screens_(screens) {}

    // Asks for guests and waiters first. `booking` is the ydxx_id that is taken up, or empty. True when a table was
    // opened.
    bool OpenTableGuest(TableLock lock, const QString &table, const QString &booking = {});
    // One guest, no questions, straight to the order.
    void OpenTableDirect(TableLock lock, const QString &table);

private:
    tdm &dm_;
    const FrontScreens &screens_;
};
