#pragma once

#include "core/tdm.h"

// Which documents a list shows.
struct BillFilter {
    QString from, to; // "yyyy-mm-dd HH:MM", both included
    QString text;     // part of a number, a note or a name
    QString member;   // m_bh; empty: every member
};

enum class Debt { Any, Owing, None };

// c_bkjz: bills after their settlement.
class SettledBills {
public:
    explicit SettledBills(tdm &dm) : dm_(dm) {}

    // With m_kh and m_mc, the highest number first.
    Rows QueryBills(const BillFilter &filter, Debt debt = Debt::Any) const;
    // With fees and make-ups: ctmc, cpxl_mc, cpbh, cpmc, bz, cpdw, cpdj, cpsl, cpdzl, cpzje, jdr.
    Rows Details(const QString &number) const;
    Rows RepaymentsOf(const QString &number) const; // c_hyfkmx with m_kh and m_mc

    // These need the right to reverse. Who acts on a row of a list passes its id too, and never hits another settlement
    // than the one he saw.
    // Asks first. Its bills are open again then.
    bool ReverseSettlement(const QString &number, std::optional<qint64> id = {});
    void DeleteSettledBill(const QString &number, std::optional<qint64> id = {}); // asks nothing; its bills go with it
    // What to tell him before he deletes it: the money that came in for it leaves his drawer, and a debt is gone. A
    // line for each, or nothing.
    QString PaidAndOwed(const QString &number) const;

private:
    bool MayReverse(const Row &settlement) const;

    tdm &dm_;
};
