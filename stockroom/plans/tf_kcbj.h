#pragma once

#include "stockroom/common/stock_report.h"

namespace stockroom {

// The goods whose stock is below their limit, and the purchase plan that fills them up.
class TF_kcbj : public StockReport {
public:
    TF_kcbj();

private:
    void MakePlan();
};

} // namespace stockroom
