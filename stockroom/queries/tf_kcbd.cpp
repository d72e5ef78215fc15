/*
 * Shows the stock movements of a period per goods item, in columns grouped under bands for opening
 * data, goods in, goods out and closing stock. The columns are put together once in Changes, and
 * the base class StockReport shows them. Figures, including the totals of goods in and out, come
 * as fields from StockQueries; nothing is added up across a row here.
 */
#include "stockroom/queries/tf_kcbd.h"

#include "core/tdm.h"
#include "rules/stock/stock_queries.h"
#include "stockroom/common/columns.h"

namespace stockroom {

namespace {

// Lets the callers write plain caption and field pairs: each is rebuilt as a summed column, and
// the whole group is put under one band. The list is taken by value, so it is a copy that changes.
Columns Sums(const QString &band, Columns columns)
{
    for (Column &column : columns) column = Summed(column.caption, column.field, Shortest{});
    return InBand(band, columns);
}

ReportPage::Description Changes()
{
    // The columns appear in the order of this list. A new kind of movement needs its field in the
    // query's rows as well as a pair here.
    const Columns columns = Joined({
        InBand("基本信息",
               {{"物料编号", "bh"}, {"名称", "mc"}, {"单位", "dw"}, Summed("期初数量", "qcsl", Shortest{})}),
        Sums("本期入库", {{"采购进货", "cgjh"},
                          {"销售退货", "xsth"},
                          {"调拨入库", "dbrk"},
                          {"消耗退回", "xhth"},
                          {"领料退回", "llth"},
                          {"盘盈", "py"},
                          {"入库合计", "rkhj"}}),
        Sums("本期出库", {{"采购退货", "cgth"},
                          {"领料出库", "llck"},
                          {"销售出库", "xsck"},
                          {"消耗领料", "xhll"},
                          {"调拨出库", "dbck"},
                          {"盘亏", "pk"},
                          {"出库合计", "ckhj"}}),
        Sums("期末库存", {{"期末库存", "qmkc"}}),
    });
    return {
        .filters = {.range = Days("查询时间："),
                    .lists = {WarehouseList("仓库名称：")},
                    .search = "物品编号或名称：",
                    .searchHint = "可以输入物品编号、名称、简码、条码查询"},
        .lists = {{
            .columns = columns,
            .rows =
                [](const Asked &asked) {
                    // chosen follows the order of the filter lists above; the warehouse is the
                    // sole list and thus number 0.
                    return StockQueries(DM().db).Changes(
                        {.days = asked.days, .warehouse = asked.chosen[0], .text = asked.text});
                },
            .key = "bh",
        }},
        .note = "未结账餐台用掉的物料，结账后才计入“消耗领料”，所以期末库存比“库存查询”多出其中的“未结账已用”。",
    };
}

} // namespace

TF_kcbd::TF_kcbd() : StockReport("库存变动查询", Changes()) { Query(); }

} // namespace stockroom
