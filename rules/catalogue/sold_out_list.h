#pragma once

#include "core/database.h"
#include "core/quantities.h"

// Dishes that are sold against a count of portions.
class SoldOutList {
public:
    explicit SoldOutList(Sql &sql) : sql_(sql) {}

    Rows List() const;
    Rows OnSale() const;     // all others
    Rows Categories() const; // to choose from

    void Put(const QString &dish, Money portions); // so many may still be sold
    void TakeOff(const QStringList &dishes);       // they are sold freely again

    // Below 0 when dishes come back. Those without a count stay as they are.
    static void Lower(Transaction &change, const Quantities &sold);

private:
    Sql &sql_;
};
