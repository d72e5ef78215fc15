#pragma once

#include "rules/stock/document_line.h"
#include "stockroom/common/stock_report.h"

namespace stockroom {

// The stored purchase plans: one is chosen for its lines, or deleted.
class TF_jhcgd : public StockReport {
public:
    TF_jhcgd();

    struct Chosen {
        QString number, name;
        DocumentLines lines;
    };
    std::optional<Chosen> Run();

private:
    std::optional<Chosen> chosen_;
};

} // namespace stockroom
