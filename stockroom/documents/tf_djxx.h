#pragma once

#include "rules/stock/refund.h"
#include "rules/stock/stock_entry.h"
#include "stockroom/common/stock_report.h"

namespace stockroom {

// Chooses the stored document whose lines a return repeats.
class TF_djxx : public StockReport {
public:
    explicit TF_djxx(StockDocumentType::Code type);

    struct Chosen {
        StockDocumentType::Code type;
        qint64 id;
        Named counterparty;
        QString warehouse;
        DocumentLines lines;
        Rows goneBack; // as DocumentQueries tells it
        Refund refund;
    };
    std::optional<Chosen> Run();
    static QString NameOf(StockDocumentType::Code type) { return StockDocumentType::Of(type).caption + "单"; }

private:
    std::optional<Chosen> chosen_;
};

} // namespace stockroom
