#pragma once

#include "rules/catalogue/payment_methods.h"
#include "rules/staff/money_taken.h"

#include <array>

// Which payments count.
struct TakingsFilter {
    enum Kind { All, Bills, TopUps, Deposits }; // bills: settlements and repayments; deposits: what guests paid ahead

    QString from, to; // "yyyy-mm-dd HH:MM", both included
    QString cashier;  // his name; empty: everybody
    Kind kind = All;
    QString tender; // its name; empty: all
};

// What one operator took in a shift.
struct ShiftTakings {
    std::array<Money, 6> tenders; // the cash without the deposits
    Money deposits;               // what guests paid ahead in cash, less what they got back
    Money invoiced, vouchersHanded, charged;
    QString counted; // the rows of c_skjl behind these sums

    Money By(Tender tender) const { return tenders[size_t(tender)]; }
};

// The money that came in and went out: at settlements, repayments and top-ups, and as deposits.
class Takings {
public:
    explicit Takings(Database &db) : db_(db) {}

    // The newest first: id, bh, mc, lx, fkje, rq, czy, m_kh, bz.
    Rows Receipts(const TakingsFilter &filter) const;
    Rows Summary(const TakingsFilter &filter) const; // one row for each tender: mc, cs, je, czy

    ShiftTakings OfShift(qint64 operatorId) const; // all that no handover has counted yet

private:
    Database &db_;
};
