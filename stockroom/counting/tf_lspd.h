#pragma once

#include "stockroom/common/stock_report.h"

namespace stockroom {

// The counts that were put aside: one is chosen to go on with, or deleted.
class TF_lspd : public StockReport {
public:
    TF_lspd();

    std::optional<Row> chosen; // a row of Stocktaking::Counts
};

} // namespace stockroom
