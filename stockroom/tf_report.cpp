/*
 * Offers a button for each of three document series; a click opens the report designer on a sample
 * document of that series.
 */
#include "stockroom/tf_report.h"

#include "rules/receipts/stock_document_print.h"
#include "stockroom/documents/document_profile.h"
#include "ui/templates/report_designer.h"
#include "ui/theme/theme.h"

namespace stockroom {

TF_report::TF_report() : TFbaseform("报表设计")
{
    auto *row = new QHBoxLayout(this);
    row->setContentsMargins(24, 24, 24, 24);
    row->setSpacing(14);
    for (const StockSeries series : {StockSeries::In, StockSeries::Out, StockSeries::Transfer}) {
        // series is captured by copy, so each button keeps its own after the loop has moved on.
        QPushButton *button = AddButton(row, DocumentProfile::Of(series).word + "单",
                                        [=] { ReportDesigner(SampleStockDocument(series)).exec(); });
        button->setIcon(ThemeIcon("receipt"));
        button->setProperty("role", "tile");
    }
}

} // namespace stockroom
