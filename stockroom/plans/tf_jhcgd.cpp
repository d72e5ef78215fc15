/*
 * Offers the stored purchase plans, filtered by days and text, with the lines of a plan as its
 * detail. Choosing copies the number, name and lines of a plan into chosen_, and Run hands them
 * back after the dialog has closed. Deleting is the only action here that checks a right.
 */
#include "stockroom/plans/tf_jhcgd.h"

#include "core/tdm.h"
#include "rules/stock/purchase_plans.h"
#include "rules/stock/stock_rights.h"
#include "stockroom/common/columns.h"
#include "ui/forms/boxes.h"

namespace stockroom {

namespace {

// Used for the detail list and again on choosing, so the lines taken are those stored at that
// moment, not those on the screen.
Rows LinesOf(const Row &plan) { return PurchasePlans(DM().db).LinesOf(plan.Text("jhcgd_bh")); }

ReportPage::Description Plans()
{
    return {
        .filters = {.range = Days("查询日期："), .search = "输入查询条件："},
        .lists = {{
            .columns = {{"采购单名称", "jhcgd_mc"},
                        {"生成时间", "jhcgd_rq"},
                        {"经办人", "ygxx_mc"},
                        {"操作员", "jhcgd_czy"},
                        {"采购单说明", "jhcgd_bz"}},
            .rows =
                [](const Asked &asked) {
                    return PurchasePlans(DM().db).List({.days = asked.days, .text = asked.text});
                },
            .details = {{
                .caption = [](const Row *) { return "该采购单中的物料"; },
                .columns = LineColumns(),
                .rows = [](const Row &plan, const Asked &) { return LinesOf(plan); },
            }},
        }},
    };
}

} // namespace

TF_jhcgd::TF_jhcgd() : StockReport("历史计划采购单", Plans())
{
    const Command choose = AddChoosing([this](const Row &plan) {
        chosen_ = {plan.Text("jhcgd_bh"), plan.Text("jhcgd_mc"), LinesFrom(LinesOf(plan))};
    });
    const Command remove = RemovingRow([](const Row &plan) {
        // The right comes first in the condition, so without it the question is never asked.
        if (CheckRight(StockRight::PurchasePlans) &&
            ShowCautionBox("是否确定要删除该计划采购单吗？") == BoxAnswer::Confirmed)
            PurchasePlans(DM().db).Remove(SeenRow::From(plan, "jhcgd_bh"));
    });
    AddCommand(remove);
    OfferCommands(GetGrid(), {choose, remove});
    // A double click on one of the lines takes the whole plan, not that line.
    Page().DetailGrid().OnDoubleClick(choose.run);
    HideOutput();
    Query();
}

// The result of exec() is not needed: chosen_ is empty unless a plan was taken.
std::optional<TF_jhcgd::Chosen> TF_jhcgd::Run()
{
    exec();
    return chosen_;
}

} // namespace stockroom
