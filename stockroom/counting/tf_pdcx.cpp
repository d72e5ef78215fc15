/*
 * Lists the posted counts and, below them, the goods of the current one, looked up by its id.
 * Print puts out those goods under a heading made from the current count's row, and does nothing
 * when no count is current.
 */
#include "stockroom/counting/tf_pdcx.h"

#include "stockroom/counting/count_list.h"

namespace stockroom {

namespace {

ReportPage::Description PostedCounts()
{
    ReportPage::Description page = CountList(Stocktaking::Posted);
    page.filters.search = "其它条件：";
    page.lists.front().details = {{
        .caption = [](const Row *) { return "该盘点单中的所有商品"; },
        .columns = CountColumns("盘点时库存量"),
        .rows = [](const Row &count, const Asked &) { return Stocktaking(DM().db).GoodsOf(count.Id()); },
    }};
    return page;
}

} // namespace

TF_pdcx::TF_pdcx() : StockReport("盘点查询", PostedCounts()) { Query(); }

void TF_pdcx::Print()
{
    if (const auto count = GetGrid().Current())
        printgrid(Page().DetailGrid(), windowTitle(), CountHeading(count->Text("ckxx_mc"), count->Text("kcpd_rq")));
}

} // namespace stockroom
