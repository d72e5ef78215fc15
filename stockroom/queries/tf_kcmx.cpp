/*
 * Lists the movements of one goods item, filtered by date, document type and warehouse, and opens
 * the document behind a row. The item is fixed when the form is made: its code is built into the
 * query, and a panel shows code and name. The same naming of types serves the filter and the
 * column, so both read alike.
 */
#include "stockroom/queries/tf_kcmx.h"

#include "core/tdm.h"
#include "rules/receipts/stock_document_print.h"
#include "rules/stock/stock_queries.h"
#include "stockroom/common/choices.h"
#include "stockroom/common/columns.h"
#include "ui/forms/facts_panel.h"

namespace stockroom {

namespace {

// Positions in the filter lists of Movements, used to index asked.chosen; the order here and there
// must stay the same.
enum FilterList { ByType, ByWarehouse };

// Sales get a caption of their own; the other types use the one from StockDocumentType.
QString NameOf(int type) { return type == StockDocumentType::Sale ? "商品销售" : StockDocumentType::Of(type).caption; }

ReportPage::Description Movements(const QString &goods)
{
    // Each type's code is stored as text in its option and becomes a number again through
    // NumberOrAll when the query runs.
    std::vector<Option> types;
    for (const StockDocumentType &type : StockDocumentType::All())
        types.push_back({QString::number(type.code), NameOf(type.code)});
    return {
        .filters = {.range = Days("查询日期："),
                    .lists = {{"单据类型：", "所有类型", types}, WarehouseList("仓库名称：")}},
        .lists = {{
            .columns = {{"单据号", "djmx_bh"},
                        {"日期", "djmx_rq"},
                        {"仓库名称", "ckxx_mc"},
                        {"单据类型", "djmx_lx", Computed{[](const Row &line) { return NameOf(line.Int("djmx_lx")); }}},
                        {"往来单位\\出口部门", "djxx_ywdwmc"},
                        Summed("入库量", "rk", threeDecimals),
                        Summed("出库量", "ck", threeDecimals),
                        {"当前库存", "djmx_dqsl", threeDecimals}},
            .rows =
                [=](const Asked &asked) {
                    // The lambda holds a copy of goods, since it runs long after Movements has
                    // returned and its reference parameter is gone.
                    return StockQueries(DM().db).Movements(
                        goods, {asked.days, NumberOrAll(asked.chosen[ByType]), asked.chosen[ByWarehouse]});
                },
        }},
    };
}

} // namespace

TF_kcmx::TF_kcmx(const QString &goods, const QString &name) : StockReport("库存明细", Movements(goods))
{
    // Relies on StockReport having set up a vertical box layout. Index 1 puts the panel right
    // after the layout's first item.
    static_cast<QVBoxLayout *>(layout())->insertWidget(
        1, new FactsPanel(FactsPanel::OneRow, {{"商品编号：", goods}, {"商品名称：", name}}));
    const Command view = OnRow("查看单据", "look-into",
                               [](const Row &line) { PrintStockDocument(DM(), line.Text("djmx_bh")); });
    AddCommand(view);
    GetGrid().OnDoubleClick(view.run);
    Query();
}

} // namespace stockroom
