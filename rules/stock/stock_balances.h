#pragma once

#include "core/database.h"

#include <map>

// Where a goods item lies.
struct StockPlace {
    QString warehouse, goods; // codes; letter case doesn't matter

    bool operator<(const StockPlace &other) const;
    bool operator==(const StockPlace &other) const { return !(*this < other) && !(other < *this); }
};

// s_kc: how much of a goods item lies in a warehouse.
struct StockBalance {
    Quantity quantity; // may be below 0
    Money cost;
};

// The stock of some goods while a transaction changes it. Nothing else writes s_kc.
class StockBalances {
public:
    using Places = std::map<StockPlace, std::optional<Money>>;

    // Locks the rows, in one order for all stations. A missing row is made at the unit cost given; without one it stays
    // missing.
    StockBalances(Transaction &change, const Places &places);
    // The same for who asks more in this trip.
    struct Asked {
        LaterRows made, locked;
    };
    static Asked Ask(Transaction &change, const Places &places);
    StockBalances(Transaction &change, const Places &places, const Asked &asked);

    const StockBalance *Find(const StockPlace &place) const; // null: this warehouse never had it
    bool IsNew(const StockPlace &place) const { return entries_.at(place).isNew; }

    // Change the balance in memory, line after line, and answer what it is then.
    // The unit cost becomes the average, between the old one and the price.
    StockBalance Receive(const StockPlace &place, Quantity quantity, Money amount);
    StockBalance Issue(const StockPlace &place, Quantity quantity); // a missing row stays missing
    void Set(const StockPlace &place, const StockBalance &balance);

    void Save();                          // all of them at once
    void Remove(const StockPlace &place); // its row, right away

    // The rows that a deleted goods item or warehouse has left behind.
    static void ForgetGoods(Transaction &change, const QString &code);
    static void ForgetWarehouse(Transaction &change, const QString &code);

private:
    struct Entry {
        qint64 id = 0;
        StockBalance balance;
        Quantity change;
        bool posted = false;
        bool isNew = false; // made here, so it has no old cost to average with
    };
    void MakeAndLock(const Places &places);
    void TakeOver(const Asked &asked);
    bool HasAll(const Places &places) const;

    Transaction &change_;
    std::map<StockPlace, Entry> entries_;
};
