#pragma once

#include "core/database.h"
#include "core/quantities.h"
#include "core/seen_row.h"

// Dishes that are sold against a count of portions.
class SoldOutList {
public:
    explicit SoldOutList(Database &db) : db_(db) {}

    Rows List() const;
    Rows OnSale() const;     // all others
    Rows Categories() const; // to choose from

    void Put(const SeenRow &dish, Quantity portions); // so many may still be sold; throws when it is gone
    void TakeOff(const std::vector<SeenRow> &dishes); // they are sold freely again

    // Below 0 when dishes come back. Those without a count stay as they are.
    static void Lower(Transaction &change, const Quantities &sold);

private:
    Database &db_;
};
