#pragma once

#include "core/database.h"

#include <map>

// What must agree in a restaurant's database, whatever was done in it. Each rule is one statement,
// so the books can be checked while stations work.
class Books {
public:
    enum Book {
        Stock = 1,   // with its documents and the open bills
        Members = 2, // balance, spending and points with their movements
        Bills = 4,   // settlements with their lines, tenders and repayments; bills with tables and groups
        Shifts = 8,  // with the money that they counted, and that with the documents, as long as no handover is cleared
        Recipes = 16,   // the goods that bills use with their dishes, as long as no recipe changes
        Tickets = 32,   // the kitchen's tickets with the lines, where every dish has been printed once
        Counters = 64,  // count cards and sold-out counts, since CarryForward, as long as none is bought or set
        Bookings = 128, // one for a table and meal, as long as none is changed or restored
        Accounts = Stock | Members | Bills | Shifts,
        All = Accounts | Recipes | Tickets | Counters | Bookings,
        Reports = 256, // with the bills and the money that came in, while nobody works and no bill has been cleared
    };

    explicit Books(Sql &sql) : sql_(sql) {}

    // Stock, balances, counters and tickets as they stand now need no record: for what a test has set by hand.
    void CarryForward();
    // A line for each, in plain words; empty when the books agree.
    QString Disagreements(int books = Accounts) const;

private:
    Sql &sql_;
    std::map<QString, std::map<QString, Money>> carried_; // by the rule's words and the key
};
