/*
 * Turns stock documents in memory into rows of s_djxx and s_djmx. SaveStockDocuments collects the
 * rows of the documents it gets, one array for headers and one for lines, and hands them to two
 * inserts in the caller's transaction. A line finds its header through the number, which it
 * repeats together with date and operator. StockDocumentLine::Of builds a line from what was
 * entered and from a balance that the caller has worked out beforehand.
 */
#include "rules/stock/stock_document.h"

#include "core/insert_rows.h"
#include "core/moment_text.h"

namespace {

QJsonObject RowOf(const StockDocument &document)
{
    // Source 0 stands for none and becomes null in djxx_ydid, so that no document seems to refer
    // to an id 0.
    return {
        {"djxx_bh", document.number},
        {"djxx_lx", document.type},
        {"djxx_kdrq", document.date},
        {"djxx_ywdwbh", document.partner},
        {"djxx_ywdwmc", document.partnerName},
        {"djxx_yfje", Json(document.payable)},
        {"djxx_sfje", Json(document.paid)},
        {"djxx_yhje", Json(document.discount)},
        {"djxx_sl", Json(document.count)},
        {"djxx_ckckbh", document.issuingWarehouse},
        {"djxx_czrq", MinuteText()},
        {"djxx_czy", document.operatorName},
        {"djxx_bz", document.note},
        {"djxx_jzdbh", document.settlement},
        {"djxx_rkckbh", document.warehouse},
        {"djxx_jbr", document.handler},
        {"djxx_ydid", document.source != 0 ? QJsonValue(document.source) : QJsonValue()},
        {"djxx_cdje", Json(document.setOff)},
    };
}

QJsonObject RowOf(const StockDocumentLine &line, const StockDocument &document)
{
    // The line's own type wins over the document's: a transfer of type 11 has lines of type 11 and
    // of type 12. Without a base quantity the whole quantity is stored as such. Unknown stock
    // becomes null, which isn't the same as a stock of 0.
    return {
        {"djmx_bh", document.number},
        {"djmx_lx", line.type.value_or(document.type)},
        {"djmx_rq", document.date},
        {"djmx_czy", document.operatorName},
        {"djmx_spbh", line.goods},
        {"djmx_spmc", line.name},
        {"djmx_ckbh", line.warehouse},
        {"djmx_dw", line.unit},
        {"djmx_jbdw", line.unit},
        {"djmx_dj", Json(line.price)},
        {"djmx_zsl", Json(line.quantity)},
        {"djmx_jbdwsl", Json(line.baseQuantity.value_or(line.quantity))},
        {"djmx_ddw", line.bigUnit},
        {"djmx_ddwsl", Json(line.bigQuantity)},
        {"djmx_xdw", line.smallUnit},
        {"djmx_xdwsl", Json(line.smallQuantity)},
        {"djmx_zje", Json(line.amount)},
        {"djmx_cb", Json(line.costAfter)},
        {"djmx_dqsl", line.stockAfter ? Json(*line.stockAfter) : QJsonValue()},
    };
}

} // namespace

StockDocumentLine StockDocumentLine::Of(const DocumentLine &line, const QString &warehouse,
                                        const StockBalance &afterwards)
{
    return {
        .goods = line.goods.code,
        .name = line.name,
        .unit = line.unit,
        .warehouse = warehouse,
        .price = line.price,
        .quantity = line.quantity,
        .amount = line.amount,
        .costAfter = afterwards.cost,
        .stockAfter = afterwards.quantity,
        .baseQuantity = line.baseQuantity,
        .bigUnit = line.bigUnit,
        .smallUnit = line.smallUnit,
        .bigQuantity = line.bigQuantity,
        .smallQuantity = line.smallQuantity,
    };
}

void SaveStockDocuments(Transaction &change, const std::vector<StockDocument> &documents)
{
    QJsonArray headers, lines;
    for (const StockDocument &document : documents) {
        headers << RowOf(document);
        for (const StockDocumentLine &line : document.lines) lines << RowOf(line, document);
    }
    InsertRowsLater(change, "s_djxx", headers);
    InsertRowsLater(change, "s_djmx", lines);
}
