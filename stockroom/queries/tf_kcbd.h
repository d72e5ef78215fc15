#pragma once

#include "stockroom/common/stock_report.h"

namespace stockroom {

// For each goods item: what there was, what came in and went out by kind of document, and what is left.
class TF_kcbd : public StockReport {
public:
    TF_kcbd();
};

} // namespace stockroom
