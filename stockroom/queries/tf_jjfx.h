#pragma once

#include "stockroom/common/goods_browser.h"
#include "stockroom/common/stock_form.h"
#include "stockroom/queries/bar_chart.h"
#include "ui/lists/report_page.h"

class QRadioButton;

namespace stockroom {

// At what prices a goods item was bought, as a list and as a chart.
class TF_jjfx : public StockForm {
public:
    TF_jjfx();

private:
    ReportPage::Description Purchases();
    QWidget *MakeChartPage();
    void DrawChart();

    GoodsBrowser *goods_;
    ReportPage *purchases_;
    QRadioButton *byAmount_;
    BarChart *chart_;
};

} // namespace stockroom
