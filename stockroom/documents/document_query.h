#pragma once

#include "stockroom/common/stock_report.h"
#include "stockroom/documents/document_profile.h"

namespace stockroom {

// The stored documents of one series: each with its lines, summed up by goods, and line by line.
class DocumentQuery : public StockReport {
public:
    explicit DocumentQuery(const DocumentProfile &profile);

private:
    void FitFiltersToType();
};

} // namespace stockroom
