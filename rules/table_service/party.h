#pragma once

#include "core/table_lock.h"

#include <functional>
#include <vector>

// One table of a party.
struct PartyTable {
    QString code, name;
    int guests = 1;
    QString waiters; // staff numbers joined by ","
    QString manager; // staff number
    QString booking; // ydxx_id, when it was booked
    QString note;    // of the booking
    QString customer;
};

// The tables at which one party will sit, in the order in which they were picked.
// A table that is picked is held against the other stations; booked ones are not.
class Party {
public:
    void Pick(const QString &code, const QString &name); // unless the operator changes his mind
    std::function<bool(PartyTable &table)> mayPick;      // may add what was booked for it
    void Leave(const QString &code);

    std::vector<PartyTable> tables;

    // Lets go of all tables but this one.
    TableLock KeepOnly(const QString &name);

private:
    std::vector<TableLock> locks_;
};
