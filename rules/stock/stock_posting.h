#pragma once

#include "core/tdm.h"
#include "rules/stock/stock_entry.h"

// Stores the document, changes the stock and logs it, all or nothing. Gives the number that it got.
// The stock may fall below 0, but for goods that are never handed out beyond stock: these may only be sold so.
QString PostStockEntry(Database &db, StockEntry entry, const LoginState &login = DM().login);
