#pragma once

#include "rules/stock/stock_document_type.h"

#include <optional>

namespace stockroom {

// In what the forms for stock-in, stock-out and transfer differ.
struct DocumentProfile {
    struct Kind {
        StockDocumentType::Code type;
        std::optional<StockDocumentType::Code> source = {}; // its lines can be taken from a document of this type,
        bool fromPlan = false;                              // or from a purchase plan
    };

    StockSeries series;
    QString name; // of the form, and of its section in SysSetup.ini
    QString title;
    QString word;          // "入库": in the captions of its tabs
    QString warehouse;     // what its warehouse is called
    QString receiver = {}; // and the second one of a transfer
    QString payable = {};  // captions of the two amounts; a transfer shows none
    QString paid = {};
    std::vector<Kind> kinds; // the first is the usual one

    bool IsStockIn() const { return series == StockSeries::In; }
    bool IsTransfer() const { return series == StockSeries::Transfer; }

    static const DocumentProfile &Of(StockSeries series);
};

} // namespace stockroom
