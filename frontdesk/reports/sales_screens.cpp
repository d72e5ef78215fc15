/*
 * Describes the reports on what was sold and used up: the ranking of dishes, their cost and
 * profit, and the goods consumed. Each is a single page filtered by settling time, by lists of
 * names and by a search text. The rows functions read the chosen names by position, so the order
 * of the filter lists and the order of the arguments belong together.
 */
#include "frontdesk/reports/sales_screens.h"

#include "frontdesk/reports/describing.h"
#include "rules/reports/sales_reports.h"

namespace {

ReportFilters::List CategoryList(Sql &sql)
{
    return NameList(sql, ReportChoice::DishCategory, "项目分类：", "所有分类");
}
ReportFilters::List DepartmentList(Sql &sql)
{
    return NameList(sql, ReportChoice::OutputDepartment, "出品部门：", "所有出品部门");
}

} // namespace

ReportScreen::Description tfconsume_sellorderinfo(Sql &sql)
{
    std::vector<Column> columns;
    AddBand(columns, "菜品信息",
            {{"排名序列", "autoid"}, {"菜品名称", "xmmc"}, {"单价", "dj", Amount{}}, {"所属分类", "xmfl"}});
    AddBand(columns, "营业信息",
            {Summed("销售数量", "xssl", quantity), Summed("销售金额", "xsje"), Summed("优惠金额", "yhje"),
             Summed("优惠后金额", "hhje")});
    // Here the category is the only filter list, hence index 0; in the cost report it comes
    // second. The function runs later, so it must not use locals such as the columns.
    const auto rows = [&](const Asked &asked) { return SalesRanking(sql, SpanOf(asked), asked.chosen[0], asked.text); };
    return OneList("菜品销售排行统计", {settlingTime, {CategoryList(sql)}, "输入项目信息查找："},
                   {"项目销售排行", columns, rows});
}

ReportScreen::Description tfconsume_sellcostinfo(Sql &sql)
{
    // Average cost and margin have no sum below them, since adding up averages or percentages
    // gives no meaningful total.
    const ReportPage::List list{
        .title = "项目销售成本统计",
        .columns = {{"项目编码", "bkkdmx_cpbh"},
                    {"项目名称", "bkkdmx_cpmc"},
                    {"单位", "bkkdmx_cpdw"},
                    {"分类", "cpxl_mc"},
                    {"平均成本", "pjcb", Amount{}},
                    Summed("销售数量", "xssl", quantity),
                    Summed("销售金额", "xsje"),
                    Summed("销售成本", "xscb"),
                    Summed("毛利润", "xslr"),
                    {"毛利率", "lrl", Percent{}}},
        .rows =
            [&](const Asked &asked) {
                // Index 0 is the department and 1 the category, as the filter lists are ordered
                // below. Swapping them there means swapping them here.
                return CostOfSales(sql, SpanOf(asked), asked.chosen[0], asked.chosen[1], asked.text);
            },
    };
    // The report isn't returned at once, because OneList takes no note; it is added to the single
    // page afterwards.
    ReportScreen::Description report = OneList(
        "菜品销售成本统计", {settlingTime, {DepartmentList(sql), CategoryList(sql)}, "查找项目："}, list);
    // Tells the user why a margin may be 100%: a dish sold for 50 without a cost price counts as
    // cost 0, so the profit is 50 of 50.
    report.pages.front().note =
        "说明：没有填写“成本价”的菜品按0元成本计算，毛利率因此是100%。成本价在菜品信息里填写，对以后点的菜起作用。";
    return report;
}

ReportScreen::Description tfconsume_goodsinfo(Sql &sql)
{
    const ReportPage::List list{
        .title = "物料消耗统计",
        .columns = {{"出品部门", "cpbm_mc"},
                    {"物料编码", "wlbh"},
                    {"物料名称", "spxx_mc"},
                    {"物料分类", "splx_mc"},
                    {"单位", "spxx_dw"},
                    Summed("领料数量", "llsl", quantity),
                    Summed("退料数量", "tlsl", quantity),
                    Summed("消耗数量", "xhsl", quantity)},
        .rows =
            [&](const Asked &asked) {
                // Index 1 is the type of goods here, not the category of dishes.
                return GoodsUsed(sql, SpanOf(asked), asked.chosen[0], asked.chosen[1], asked.text);
            },
    };
    const ReportFilters::List type = NameList(sql, ReportChoice::GoodsType, "物料分类：", "所有分类");
    return OneList("物料消耗统计", {settlingTime, {DepartmentList(sql), type}, "查找物料："}, list);
}
