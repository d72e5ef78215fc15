#pragma once

#include "core/database.h"
#include "rules/stock/stock_entry.h"

// What can't be meant on a document that is about to be stored.
class EntryDoubts {
public:
    EntryDoubts(Sql &sql, const StockEntry &entry); // what it must know travels with the next statement

    QString Question() const; // one for the whole document; empty: nothing looks like a slip

private:
    QStringList OddLines() const;
    QStringList ReturnedTwice() const;

    const StockEntry &entry_;
    std::optional<LaterRows> lastPrices_, goneBack_;
};
