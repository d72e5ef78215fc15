#pragma once

#include "core/database.h"
#include "rules/stock/stock_filter.h"

// What lies in the warehouses, and how it came about. Products and quotients come exact; reading them rounds them.
class StockQueries {
public:
    explicit StockQueries(Sql &sql) : sql_(sql) {}

    // By goods: quantity sl, average cost cbj, value zje; used stands on open bills.
    Rows Stock(const StockFilter &filter, bool withEmpty) const;
    // Its lines, with rk coming in and ck going out.
    Rows Movements(const QString &goods, const StockFilter &filter) const;
    // By goods: qcsl before, a sum for each type, rkhj in, ckhj out, qmkc after.
    Rows Changes(const StockFilter &filter) const;
    Rows Purchases(const QString &goods, const StockFilter &filter) const; // newest first

private:
    Sql &sql_;
};
