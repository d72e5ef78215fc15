/*
 * Holds the table of document types and finds them by code or by series. The table is built once,
 * at the first call of All, and the other two functions read it. Its order must stay that of the
 * enum, since Of takes the code as an index.
 */
#include "rules/stock/stock_document_type.h"

#include "core/error.h"

const std::vector<StockDocumentType> &StockDocumentType::All()
{
    using enum StockSeries;
    using enum Counterparty;
    static const std::vector<StockDocumentType> types{
        {Opening, "期初建账", In, true},
        {Purchase, "采购入库", In, true, Supplier},
        {SalesReturn, "销售退货", In, true, Customer},
        {IssueReturn, "领料退回", In, true, Department},
        {ConsumptionReturn, "消耗退回", In, true, Department},
        {Surplus, "盘盈", In, true, Nobody, "报溢"},
        {Sale, "销售出库", Out, false, Customer},
        {PurchaseReturn, "采购退货", Out, false, Supplier},
        {Issue, "领料出库", Out, false, Department},
        {Consumption, "消耗出库", Out, false, Department},
        {Loss, "盘亏", Out, false, Nobody, "报损"},
        {TransferOut, "调拨出库", Transfer, false},
        {TransferIn, "调拨入库", Transfer, true},
    };
    return types;
}

std::vector<StockDocumentType> StockDocumentType::AllOf(StockSeries series)
{
    std::vector<StockDocumentType> types;
    for (const StockDocumentType &type : All())
        if (type.series == series) types.push_back(type);
    return types;
}

const StockDocumentType &StockDocumentType::Of(int code)
{
    // The index needs this check: 6 gives the seventh entry, Sale, but 13 would read past the end.
    if (code < Opening || code > TransferIn) throw Error("无法识别该单据的类型！");
    return All()[size_t(code)];
}
