#pragma once

#include "core/database.h"
#include "rules/settlement/payment.h"

#include <array>

// Which payments count.
struct TakingsFilter {
    enum Kind { All, Bills, TopUps, Deposits }; // bills: settlements and repayments; deposits: of bills that are still open

    QString from, to; // "yyyy-mm-dd HH:MM", both included
    QString cashier;  // his name; empty: everybody
    Kind kind = All;
    QString tender; // its name; empty: all
};

// What one operator took in a shift.
struct ShiftTakings {
    std::array<Money, 6> tenders; // the cash without the deposits
    Money deposits;               // of the bills that he settled, and of those that he opened and are still open
    Money invoiced, vouchersHanded, charged;

    Money By(Tender tender) const { return tenders[size_t(tender)]; }
};

// The money that came in: at settlements, repayments and top-ups, and as deposits.
class Takings {
public:
    explicit Takings(Database &db) : db_(db) {}

    // One row for each tender of a document, the newest first: id, bh, mc, lx, fkje, rq, czy, m_kh, bz. A deposit is cash.
    Rows Receipts(const TakingsFilter &filter) const;
    Rows Summary(const TakingsFilter &filter) const; // one row for each tender: mc, cs, je, czy

    ShiftTakings OfShift(const QString &cashier, const QString &after, const QString &until) const;

private:
    Database &db_;
};
