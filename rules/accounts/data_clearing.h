#pragma once

#include "core/tdm.h"

#include <set>

// What can be cleared, in the order in which it is offered and logged.
enum class Clearing {
    Everything,
    AllButPeople,
    Reasons,
    SpecialPrices,
    Operators,
    Employees,
    BillsInRange,
    Stock,
    Bookings,
    OneBill,
    BookingsInRange,
    Handovers,
    HandoversInRange,
    Log,
};

QString CaptionOf(Clearing what);

struct ClearingChoice {
    struct Range {
        QString from, to; // "yyyy-MM-dd HH:mm", both included
    };

    std::set<Clearing> ticked;
    Range bills = {}, bookings = {}, handovers = {};
    QString bill = {};               // number of the one settlement
    bool dropsRightsStrings = false; // those of the groups that go

    bool Has(Clearing what) const { return ticked.contains(what); }
};

// Empties parts of the database. Built-in rows, the walk-in member and operator 0001 always stay.
class DataClearing {
public:
    enum class Outcome { Refused, NoBillNamed, Failed, Done }; // the operator has been told; to decline is to refuse

    explicit DataClearing(tdm &dm) : dm_(dm) {}

    Outcome Run(const ClearingChoice &choice);                                 // checks, asks, clears and logs
    QString Question(const ClearingChoice &choice) const;                      // what will go, of which days, how many
    std::function<void(int deleted, int all)> onBillDeleted = [](int, int) {}; // those of a range take long

private:
    Outcome Refuse(const QString &why, Outcome outcome = Outcome::Refused) const;
    void ClearTables(const ClearingChoice &choice);
    void DeleteOneBill(const ClearingChoice &choice);
    void DeleteBills(const ClearingChoice &choice);

    tdm &dm_;
    QStringList keptOperators_; // that still hold money
    QStringList keptDeposits_;  // of guests who didn't come
};
