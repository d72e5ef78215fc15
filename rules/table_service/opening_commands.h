#pragma once

#include "core/tdm.h"
#include "rules/table_service/front_screens.h"
#include "rules/tables/table_choice.h"

// How the map opens tables. A table for which guests are expected is opened through their booking. One that isn't held
// for them yet, or not any more, may be opened for others.
class OpeningCommands {
public:
    OpeningCommands(tdm &dm, const FrontScreens &screens) : dm_(dm), screens_(screens) {}

    void OpenForGuests(const TableChoice &table, TableLock lock);
    // Without a registration, unless the house wants a waiter named.
    void OpenDirectly(const TableChoice &table, TableLock lock);
    void OpenForParty(const TableChoice &table);

private:
    void Open(const TableChoice &table, TableLock lock, bool withRegistration);
    // Its ydxx_id; empty when they haven't booked, and nothing when the operator changes his mind.
    std::optional<QString> BookingOfGuests(const TableChoice &table) const;

    tdm &dm_;
    const FrontScreens &screens_;
};
