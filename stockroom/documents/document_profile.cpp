/*
 * Keeps one fixed table with the captions and document kinds of each series and hands out
 * references into it. The forms are built from this data: the kinds appear as buttons in the order
 * given here, with the first one checked, and captions left out stay empty.
 */
#include "stockroom/documents/document_profile.h"

namespace stockroom {

const DocumentProfile &DocumentProfile::Of(StockSeries series)
{
    using enum StockDocumentType::Code;
    // Static, because forms keep references to these rows. In a kind such as {SalesReturn, Sale}
    // the second value is the source of its lines.
    static const DocumentProfile profiles[] = {
        {
            .series = StockSeries::In,
            .name = "F_rk",
            .title = "入库管理",
            .word = "入库",
            .warehouse = "收货仓库",
            .payable = "应付金额：",
            .paid = "实付金额：",
            .kinds = {{.type = Purchase, .fromPlan = true},
                      {SalesReturn, Sale},
                      {IssueReturn, Issue},
                      {ConsumptionReturn, Consumption},
                      {Surplus}},
        },
        {
            .series = StockSeries::Out,
            .name = "F_ck",
            .title = "出库管理",
            .word = "出库",
            .warehouse = "出货仓库",
            .payable = "应收金额：",
            .paid = "实收金额：",
            .kinds = {{Sale, Purchase}, {PurchaseReturn, Purchase}, {Issue, Purchase}, {Consumption, Purchase}, {Loss}},
        },
        {
            .series = StockSeries::Transfer,
            .name = "F_kcdb",
            .title = "库存调拨",
            .word = "调拨",
            .warehouse = "出货仓库",
            .receiver = "调入仓库",
            .kinds = {{TransferOut}},
        },
    };
    // The series is the index, so the rows must stand in the order of the StockSeries values.
    return profiles[int(series)];
}

} // namespace stockroom
