#pragma once

#include "core/clock.h"
#include "core/login_state.h"
#include "core/settings.h"
#include "rules/tables/open_bills.h"

#include <QDateTime>

struct PendingOrder;
struct WantedItem;

// What became of lines that the system wanted to add.
struct AddedItems {
    QStringList refusals;        // why dishes were left out: a box for each, in this order, after the commit
    std::vector<qint64> tickets; // rows of c_xpdl
};

// Lines that nobody typed: automatic items of the table's type, and dishes that were booked with the table.
// All are checked first, then written together, in the caller's transaction.
class SystemItems {
public:
    SystemItems(const LoginState &login, const Settings &printer) : login_(login), printer_(printer) {}

    // For a bill that was inserted in this transaction, with its number of guests. `booking` is a ydxx_id, or empty.
    // An error costs the items, not the bill: it is undone up to here, and its text is a refusal.
    AddedItems AddAtOpening(Transaction &change, const OpenBill &bill, const QString &booking = {},
                            const QDateTime &now = Now()) const;

    // When guests have joined an open bill, or left it: nothing is taken off then, but the operator hears what is left.
    // `bill` has their new number already; an error goes to the caller.
    AddedItems AddForGuests(Transaction &change, const OpenBill &bill, int joined, const QDateTime &now = Now()) const;

private:
    AddedItems Add(Transaction &change, const OpenBill &bill, const std::vector<std::vector<WantedItem>> &wanted,
                   const QDateTime &now, const PendingOrder *order = nullptr) const;

    const LoginState &login_;
    const Settings &printer_;
};
