#pragma once

#include "stockroom/common/stock_report.h"

namespace stockroom {

// The stock of each goods item, with its average cost and value.
class TF_kccx : public StockReport {
public:
    TF_kccx();
};

} // namespace stockroom
