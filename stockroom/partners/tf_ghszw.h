#pragma once

#include "stockroom/common/pick_panel.h"
#include "stockroom/common/stock_report.h"

namespace stockroom {

// What is owed to the suppliers, purchase by purchase, and the payments on it.
class TF_ghszw : public StockReport {
public:
    TF_ghszw();

    void Print() override { ReportScreen::Print(); } // under the title of the list

private:
    explicit TF_ghszw(TextEdit *supplier); // its lists ask this field
    void AddSupplierFilter();
    void ChooseSupplier(const QString &name);

    TextEdit *supplier_;
    PickPanel *suppliers_;
};

} // namespace stockroom
