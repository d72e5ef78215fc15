#pragma once

#include "core/database.h"
#include "tests/storm/journal.h"

// The things that deeds leave.
namespace Trace {
inline const QString Opened = "bills opened";
inline const QString Cancelled = "bills cancelled";
inline const QString Moved = "bills moved";
inline const QString Linked = "bills linked";
inline const QString Portions = "portions"; // returned ones count below 0
inline const QString Gifts = "gifts made or taken back";
inline const QString LinesMoved = "lines moved";
inline const QString Settled = "yuan settled";
inline const QString Settlements = "settlements"; // reversed ones count below 0
inline const QString Repaid = "yuan repaid";
inline const QString Credited = "yuan credited";
inline const QString Transferred = "yuan transferred";
inline const QString Received = "goods received";
inline const QString Counted = "goods counted";
inline const QString Booked = "tables booked";
inline const QString Unbooked = "bookings cancelled";
inline const QString Shifts = "shifts";
} // namespace Trace

// Triggers that note which deed changed what. A note is part of the change's transaction, so it lasts exactly when the
// change does.
namespace Witness {

struct Seen {
    int transactions = 0;
    Traces traces;
};

void Install(Database &db);
void Announce(Database &station, const QString &deed); // what this session changes from now on belongs to it
std::map<QString, Seen> Read(Database &db);            // by deed

} // namespace Witness
