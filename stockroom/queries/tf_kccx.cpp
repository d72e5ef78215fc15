/*
 * Lists the stock per goods item, narrowed by warehouse and search text, and opens the movements
 * of a chosen row. The filter values go to StockQueries on each query, and the row's code and name
 * are passed on to TF_kcmx.
 */
#include "stockroom/queries/tf_kccx.h"

#include "core/tdm.h"
#include "rules/stock/stock_queries.h"
#include "stockroom/common/columns.h"
#include "stockroom/queries/tf_kcmx.h"

namespace stockroom {

namespace {

ReportPage::Description Stock()
{
    return {
        .filters = {.lists = {WarehouseList("仓库名称：")},
                    .search = "查询条件：",
                    .searchHint = "可以输入商品编号、名称、简码、条码查询",
                    .tick = "显示0库存商品",
                    .ticked = true},
        .lists = {{
            .columns = {{"商品编码", "kc_spbh"},
                        {"商品名称", "spxx_mc"},
                        {"商品类型", "splx_mc"},
                        {"基本单位", "spxx_dw"},
                        {"条码", "spxx_txm"},
                        {"成本价", "cbj", Amount{}},
                        Summed("库存数量", "sl", threeDecimals),
                        Summed("未结账已用", "used", threeDecimals),
                        Summed("库存总值", "zje")},
            .rows =
                [](const Asked &asked) {
                    // The tick starts set, so goods without stock are listed until the user clears
                    // it.
                    return StockQueries(DM().db).Stock({.warehouse = asked.chosen[0], .text = asked.text},
                                                       asked.ticked);
                },
            .key = "kc_spbh",
        }},
    };
}

} // namespace

TF_kccx::TF_kccx() : StockReport("库存查询", Stock())
{
    // One command serves the button, the double click and the commands offered on the grid. exec()
    // blocks, so the temporary form lives until it is closed.
    const Command movements = OnRow(
        "库存明细", "list", [](const Row &goods) { TF_kcmx(goods.Text("kc_spbh"), goods.Text("spxx_mc")).exec(); });
    AddCommand(movements);
    GetGrid().OnDoubleClick(movements.run);
    OfferCommands(GetGrid(), {movements, ExportCommand(), PrintCommand()});
    // Fills the list at once, with the filters as they are first set.
    Query();
}

} // namespace stockroom
