#pragma once

#include "rules/stock/document_line.h"
#include "stockroom/common/stock_report.h"

namespace stockroom {

// The stored purchase plans: one is chosen for its lines, or deleted.
class TF_jhcgd : public StockReport {
public:
    TF_jhcgd();

    std::optional<DocumentLines> Run();

private:
    std::optional<DocumentLines> chosen_;
};

} // namespace stockroom
