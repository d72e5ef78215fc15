#include "rules/stock/stock_document.h"

#include "core/insert_rows.h"

#include <QDateTime>

namespace {

QJsonObject RowOf(const StockDocument &document)
{
    return {
        {"djxx_bh", document.djxx_bh},           {"djxx_lx", document.djxx_lx},
        {"djxx_kdrq", document.djxx_kdrq},       {"djxx_ywdwbh", document.djxx_ywdwbh},
        {"djxx_ywdwmc", document.djxx_ywdwmc},   {"djxx_yfje", Json(document.djxx_yfje)},
        {"djxx_sfje", Json(document.djxx_sfje)}, {"djxx_sl", Json(document.djxx_sl)},
        {"djxx_ckckbh", document.djxx_ckckbh},   {"djxx_czrq", QDateTime::currentDateTime().toString("yyyy-MM-dd HH:mm")},
        {"djxx_czy", document.djxx_czy},         {"djxx_bz", document.djxx_bz},
        {"djxx_jzdbh", document.djxx_jzdbh},
    };
}

QJsonObject RowOf(const StockDocumentLine &line, const StockDocument &document)
{
    return {
        {"djmx_bh", document.djxx_bh},
        {"djmx_lx", document.djxx_lx},
        {"djmx_rq", document.djxx_kdrq},
        {"djmx_czy", document.djxx_czy},
        {"djmx_spbh", line.djmx_spbh},
        {"djmx_spmc", line.djmx_spmc},
        {"djmx_ckbh", line.djmx_ckbh},
        {"djmx_dw", line.djmx_dw},
        {"djmx_jbdw", line.djmx_dw},
        {"djmx_dj", Json(line.djmx_dj)},
        {"djmx_zsl", Json(line.djmx_zsl)},
        {"djmx_jbdwsl", Json(line.djmx_zsl)},
        {"djmx_zje", Json(line.djmx_zje)},
        {"djmx_cb", Json(line.djmx_cb)},
        {"djmx_dqsl", line.djmx_dqsl ? Json(*line.djmx_dqsl) : QJsonValue()},
    };
}

} // namespace

void SaveStockDocuments(Transaction &change, const std::vector<StockDocument> &documents)
{
    QJsonArray headers, lines;
    for (const StockDocument &document : documents) {
        headers << RowOf(document);
        for (const StockDocumentLine &line : document.lines) lines << RowOf(line, document);
    }
    InsertRows(change, "s_djxx", headers);
    InsertRows(change, "s_djmx", lines);
}
