#pragma once

#include "core/database.h"

// s_djmx: a goods item on a stock document.
struct StockDocumentLine {
    QString djmx_spbh, djmx_spmc, djmx_dw; // goods, their name and unit
    QString djmx_ckbh;                     // warehouse
    Money djmx_dj, djmx_zsl, djmx_zje;     // unit price, quantity, amount
    Money djmx_cb;                         // unit cost afterwards
    std::optional<Money> djmx_dqsl;        // stock afterwards; nothing when the warehouse never had the goods
};

// s_djxx: a stock document. The type also tells the direction: 9 is what the guests' dishes have used.
struct StockDocument {
    QString djxx_bh;                  // number
    int djxx_lx = 0;                  // type
    QString djxx_kdrq;                // date
    QString djxx_ywdwbh, djxx_ywdwmc; // partner, or the department that made the dishes
    Money djxx_yfje, djxx_sfje;       // payable, paid
    Money djxx_sl;                    // quantity
    QString djxx_ckckbh;              // warehouse that it leaves
    QString djxx_czy;                 // operator's name
    QString djxx_bz;                  // note
    QString djxx_jzdbh;               // settlement that made it

    std::vector<StockDocumentLine> lines;
};

// All headers and all lines with one statement each. The stock itself is changed through StockBalances.
void SaveStockDocuments(Transaction &change, const std::vector<StockDocument> &documents);
