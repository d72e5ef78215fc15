#pragma once

#include "core/tdm.h"
#include "rules/stock/stock_entry.h"

// Nothing is stored: the text asks about what can't be meant. If it is, the entry comes again and says so.
struct UnlikelyEntry : Error {
    using Error::Error;
};

// Stores the document, changes the stock and logs it, all or nothing. Gives the number that it got.
// The stock may fall below 0, but for goods that are never handed out beyond stock: these may only be sold so.
QString PostStockEntry(Database &db, StockEntry entry, const LoginState &login = DM().login);
