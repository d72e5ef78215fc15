#pragma once

#include "rules/stock/document_line.h"
#include "rules/stock/stock_balances.h"
#include "rules/stock/stock_document_type.h"

// s_djmx: a goods item on a stock document.
struct StockDocumentLine {
    QString djmx_spbh, djmx_spmc, djmx_dw; // goods, their name and unit
    QString djmx_ckbh;                     // warehouse
    Money djmx_dj, djmx_zsl, djmx_zje;     // unit price, quantity, amount
    Money djmx_cb;                         // unit cost afterwards
    std::optional<Money> djmx_dqsl;        // stock afterwards; nothing when the warehouse never had the goods
    std::optional<Money> djmx_jbdwsl;      // what was entered in base units, where that isn't all
    QString djmx_ddw, djmx_xdw;            // big and small unit
    Money djmx_ddwsl, djmx_xdwsl;          // what was entered in them
    std::optional<int> djmx_lx;            // its type, where that isn't the document's

    static StockDocumentLine Of(const DocumentLine &line, const QString &warehouse, const StockBalance &afterwards);
};

// The columns of s_djmx under the names of a DocumentLine.
inline const QString storedLineColumns =
    "djmx_spbh as bh, djmx_spmc as mc, djmx_dw as dw, djmx_dj as dj, djmx_zsl as sl, djmx_zje as zje, "
    "djmx_cb as cb, djmx_jbdw as jbdw, djmx_jbdwsl as jbsl, djmx_ddw as ddw, djmx_ddwsl as dsl, djmx_xdw as xdw, "
    "djmx_xdwsl as xsl";

// s_djxx: a stock document.
struct StockDocument {
    QString djxx_bh;                  // number
    int djxx_lx = 0;                  // a StockDocumentType
    QString djxx_kdrq;                // date
    QString djxx_ywdwbh, djxx_ywdwmc; // partner, or the department that made the dishes
    Money djxx_yfje, djxx_sfje;       // payable, paid
    Money djxx_sl;                    // number of lines where a form entered it, else the whole quantity
    QString djxx_rkckbh;              // warehouse, also of a stock-out; a transfer has the NAME of the receiving one
    QString djxx_ckckbh;              // a settlement's warehouse; a transfer has the NAME of the issuing one
    QString djxx_jbr;                 // handler's name
    QString djxx_czy;                 // operator's name
    QString djxx_bz;                  // note
    QString djxx_jzdbh;               // settlement that made it

    std::vector<StockDocumentLine> lines;
};

// All headers and all lines with one statement each. The stock itself is changed through StockBalances.
void SaveStockDocuments(Transaction &change, const std::vector<StockDocument> &documents);
