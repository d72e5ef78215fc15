#pragma once

#include "stockroom/common/stock_report.h"

namespace stockroom {

// How one goods item came and went, with the stock after each line.
class TF_kcmx : public StockReport {
public:
    TF_kcmx(const QString &goods, const QString &name);
};

} // namespace stockroom
