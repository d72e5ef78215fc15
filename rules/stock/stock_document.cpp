#include "rules/stock/stock_document.h"

#include "core/insert_rows.h"
#include "core/moment_text.h"

namespace {

QJsonObject RowOf(const StockDocument &document)
{
    return {
        {"djxx_bh", document.djxx_bh},           {"djxx_lx", document.djxx_lx},
        {"djxx_kdrq", document.djxx_kdrq},       {"djxx_ywdwbh", document.djxx_ywdwbh},
        {"djxx_ywdwmc", document.djxx_ywdwmc},   {"djxx_yfje", Json(document.djxx_yfje)},
        {"djxx_sfje", Json(document.djxx_sfje)}, {"djxx_sl", Json(document.djxx_sl)},
        {"djxx_ckckbh", document.djxx_ckckbh},   {"djxx_czrq", MinuteText()},
        {"djxx_czy", document.djxx_czy},         {"djxx_bz", document.djxx_bz},
        {"djxx_jzdbh", document.djxx_jzdbh},     {"djxx_rkckbh", document.djxx_rkckbh},
        {"djxx_jbr", document.djxx_jbr},
    };
}

QJsonObject RowOf(const StockDocumentLine &line, const StockDocument &document)
{
    return {
        {"djmx_bh", document.djxx_bh},
        {"djmx_lx", line.djmx_lx.value_or(document.djxx_lx)},
        {"djmx_rq", document.djxx_kdrq},
        {"djmx_czy", document.djxx_czy},
        {"djmx_spbh", line.djmx_spbh},
        {"djmx_spmc", line.djmx_spmc},
        {"djmx_ckbh", line.djmx_ckbh},
        {"djmx_dw", line.djmx_dw},
        {"djmx_jbdw", line.djmx_dw},
        {"djmx_dj", Json(line.djmx_dj)},
        {"djmx_zsl", Json(line.djmx_zsl)},
        {"djmx_jbdwsl", Json(line.djmx_jbdwsl.value_or(line.djmx_zsl))},
        {"djmx_ddw", line.djmx_ddw},
        {"djmx_ddwsl", Json(line.djmx_ddwsl)},
        {"djmx_xdw", line.djmx_xdw},
        {"djmx_xdwsl", Json(line.djmx_xdwsl)},
        {"djmx_zje", Json(line.djmx_zje)},
        {"djmx_cb", Json(line.djmx_cb)},
        {"djmx_dqsl", line.djmx_dqsl ? Json(*line.djmx_dqsl) : QJsonValue()},
    };
}

} // namespace

StockDocumentLine StockDocumentLine::Of(const DocumentLine &line, const QString &warehouse,
                                        const StockBalance &afterwards)
{
    return {
        .djmx_spbh = line.goods.code,
        .djmx_spmc = line.mc,
        .djmx_dw = line.dw,
        .djmx_ckbh = warehouse,
        .djmx_dj = line.dj,
        .djmx_zsl = line.sl,
        .djmx_zje = line.zje,
        .djmx_cb = afterwards.kc_cbj,
        .djmx_dqsl = afterwards.kc_sl,
        .djmx_jbdwsl = line.jbsl,
        .djmx_ddw = line.ddw,
        .djmx_xdw = line.xdw,
        .djmx_ddwsl = line.dsl,
        .djmx_xdwsl = line.xsl,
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
