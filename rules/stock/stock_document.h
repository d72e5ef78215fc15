#pragma once

#include "rules/stock/document_line.h"
#include "rules/stock/stock_balances.h"
#include "rules/stock/stock_document_type.h"

// s_djmx: a goods item on a stock document.
struct StockDocumentLine {
    QString goods, name, unit;
    QString warehouse;
    Money price;
    Quantity quantity;
    Money amount;
    Money costAfter;
    std::optional<Quantity> stockAfter;   // stock afterwards; nothing when the warehouse never had the goods
    std::optional<Quantity> baseQuantity; // what was entered in base units, where that isn't all
    QString bigUnit, smallUnit;
    Quantity bigQuantity, smallQuantity; // what was entered in them
    std::optional<int> type;             // where that isn't the document's

    static StockDocumentLine Of(const DocumentLine &line, const QString &warehouse, const StockBalance &afterwards);
};

// The columns of s_djmx under the names of a DocumentLine.
inline const QString storedLineColumns =
    "djmx_spbh as bh, djmx_spmc as mc, djmx_dw as dw, djmx_dj as dj, djmx_zsl as sl, djmx_zje as zje, "
    "djmx_cb as cb, djmx_jbdw as jbdw, djmx_jbdwsl as jbsl, djmx_ddw as ddw, djmx_ddwsl as dsl, djmx_xdw as xdw, "
    "djmx_xdwsl as xsl";

// s_djxx: a stock document.
struct StockDocument {
    QString number;
    int type = 0; // a StockDocumentType
    QString date;
    QString partner, partnerName; // or the department that made the dishes
    Money payable, paid, discount;
    Quantity count;           // number of lines where a form entered it, else the whole quantity
    QString warehouse;        // also of a stock-out; a transfer has the NAME of the receiving one
    QString issuingWarehouse; // a settlement's warehouse; a transfer has the NAME of the issuing one
    QString handler;
    QString operatorName;
    QString note;
    QString settlement;
    qint64 source = 0; // as of a StockEntry; a direct issue is stored with the id of its purchase
    Money setOff;      // of what was owed for returned goods

    std::vector<StockDocumentLine> lines;
};

// All headers and all lines with one statement each. The stock itself is changed through StockBalances.
void SaveStockDocuments(Transaction &change, const std::vector<StockDocument> &documents);
