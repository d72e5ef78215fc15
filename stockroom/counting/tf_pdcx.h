#pragma once

#include "stockroom/common/stock_report.h"

namespace stockroom {

// The posted counts, each with the goods that differed.
class TF_pdcx : public StockReport {
public:
    TF_pdcx();

    void Print() override; // the goods; what is exported is the list of counts
};

} // namespace stockroom
