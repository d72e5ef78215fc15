#pragma once

#include "core/database.h"
#include "core/table_lock.h"
#include "rules/table_service/party.h"
#include "rules/table_service/registration.h"
#include "rules/tables/open_bills.h"
#include "rules/tables/table_choice.h"

// What a registration form is asked for.
struct RegistrationTask {
    enum Occasion { NewGuests, BookedGuests, Change }; // only new guests may turn out to be a party at several tables
    Occasion occasion;
    QString table; // code
    QString name;  // as the form shows it
    Registration preset;
    bool offersOrdering;                              // "开台后，开始为宾客点菜"
    std::function<void(const Registration &)> accept; // on OK; the form stays open when it throws
    Money deposit = {};                               // of booked guests
};
enum class RegistrationEnd { Cancelled, Accepted, AsParty }; // AsParty: "团体开台", nothing has been accepted

// The same for a party at several tables.
struct PartyTask {
    enum Occasion { NewParty, BookedParty, MoreTables }; // more tables for guests who are here already
    Occasion occasion;
    Party &party;
    Rows booking; // of a booked party: its tables, with who booked them
    bool offersOrdering;
    std::function<void(bool orderNext)> accept;
};

// A booked table is to be opened: with the whole booking, whose guests have come, or only this one for others?
struct BookingTask {
    Rows tables;
    QString chosen;                                             // ydxx_id of the one that was to be opened
    std::function<bool(const std::optional<Row> &only)> accept; // false: the form stays open
};

enum class OrderingEnd { Closed, Settle }; // Settle: the operator wants the bill next

// The screens that an operation opens on its way. Each front desk fills in its own.
// Without ordering or settlement the way ends before it.
struct FrontScreens {
    std::function<RegistrationEnd(const RegistrationTask &)> registration;
    std::function<void(const PartyTask &)> party;
    std::function<void(const BookingTask &)> booking;
    // The ordering screen on a bill; `tables` are the codes of all tables that are ordered for.
    std::function<OrderingEnd(const OpenBill &bill, const QStringList &tables)> ordering;
    // Gives back what is left to do once the tables aren't held any more: it may wait for the operator.
    std::function<std::function<void()>(const OpenBill &bill)> settlement;
    std::function<void(const TableChoice &from, TableLock lock)> changeTable; // stays open beside the map
    std::function<void()> lockScreen;
};
