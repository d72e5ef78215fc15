/*
 * Lists the goods that PurchasePlans reports as below their stock limit and turns the listed rows
 * into a purchase plan. The search text goes into the query itself, so the grid holds the rows
 * that match it. MakePlan then works from those rows: Refill makes document lines of them, and
 * TF_jhcgd_add asks for the plan's details and saves it.
 */
#include "stockroom/plans/tf_kcbj.h"

#include "core/tdm.h"
#include "rules/stock/purchase_plans.h"
#include "rules/stock/stock_rights.h"
#include "stockroom/common/columns.h"
#include "stockroom/plans/tf_jhcgd_add.h"
#include "ui/forms/boxes.h"

namespace stockroom {

namespace {

ReportPage::Description BelowLimit()
{
    return {
        .filters = {.search = "商品编号、名称、简码："},
        .lists = {{
            .columns = {{"商品编码", "spxx_bh"},
                        {"名称", "spxx_mc"},
                        {"基本单位", "spxx_dw"},
                        {"库存数量", "sl", threeDecimals},
                        {"库存下限", "spxx_kcxx", threeDecimals},
                        {"保质期", "spxx_bzq", Shortest{}},
                        {"备注", "spxx_bz"}},
            .rows = [](const Asked &asked) { return PurchasePlans(DM().db).BelowLimit(asked.text); },
        }},
    };
}

} // namespace

TF_kcbj::TF_kcbj() : StockReport("库存报警", BelowLimit())
{
    AddCommand({"根据报警数量生成采购计划单", "new-page", [this] { MakePlan(); }});
    Query();
}

void TF_kcbj::MakePlan()
{
    // With an empty grid there is nothing to refill, and the right is not even checked.
    if (GetGrid().GetRows().empty() || !CheckRight(StockRight::PurchasePlans)) return;
    if (TF_jhcgd_add(PurchasePlans::Refill(GetGrid().GetRows())).Run()) ShowSuccessBox("保存完成！");
}

} // namespace stockroom
