#pragma once

#include "core/seen_row.h"
#include "rules/stock/unit_conversions.h"

// A goods item with its price and quantity, as documents and purchase plans are entered.
struct DocumentLine {
    SeenRow goods; // without an id on stored documents, whose goods can't be deleted
    QString name, unit;
    Money price;
    Quantity quantity; // in base units
    Money amount;
    Quantity baseQuantity; // what was entered: so many base units,
    QString bigUnit;
    Quantity bigQuantity; // so many of these,
    QString smallUnit;
    Quantity smallQuantity; // and so many of these
    Money stockCost;        // unit cost in the stock, where the line comes from a stored document

    static DocumentLine OfGoods(const Row &goods, Quantity quantity = {}); // a row of s_spxx, at its catalogue price
    static DocumentLine From(const Row &row);
    Row AsRow(qint64 id) const;

    DocumentLine Entered(Money price, const UnitCounts &counts, const UnitConversion &units) const;
    // What to propose when it is changed. After a change of its units it is the same quantity, in base units.
    UnitCounts CountsIn(const UnitConversion &units) const;
};

using DocumentLines = std::vector<DocumentLine>;

DocumentLines LinesFrom(const Rows &rows);
// Keeps them until the commit. Throws when one is gone, or is counted in another unit than when it was entered.
void HoldGoods(Transaction &change, const DocumentLines &lines);
Money AmountOf(const DocumentLines &lines);
