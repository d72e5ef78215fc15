/*
 * Describes the reports that follow the business over time: one day beside earlier periods, a
 * month split into categories, and the trend by settlement and by month. Each function puts its
 * columns together first and pairs them with a rows function that queries when the page is shown.
 * Column fields must match what those queries return.
 */
#include "frontdesk/reports/period_screens.h"

#include "frontdesk/reports/describing.h"
#include "rules/reports/period_reports.h"
#include "ui/lists/fixed_columns.h"

ReportScreen::Description tfconsume_dayinfo(Sql &sql)
{
    std::vector<Column> columns;
    AddBand(columns, "项目信息", {{"分类名称", "mc"}, Summed("今日营业额", "jr")});
    AddBand(columns, "本月初至今累计", {Summed("营业额", "yc"), {"比重", "ycbz", Percent{}}});
    AddBand(columns, "上月同期累计", {Summed("营业额", "sy"), {"比重", "sybz", Percent{}}});
    AddBand(columns, "上年同月同期累计", {Summed("营业额", "sn"), {"比重", "snbz", Percent{}}});
    AddBand(columns, "年初至今累计", {Summed("本年累计", "bn"), Summed("上年同期累计", "sntq")});
    // The captions run parallel to the two ways of counting, and the first one is shown at the
    // start.
    const QStringList searchCaptions = {"输入类别名称查找：", "输入项目信息查找："};
    const ReportFilters::Description filters{
        .range = {.caption = "分析日期：", .precision = Precision::Day, .quick = {}},
        .lists = {WayList("统计方式：", {"按分类统计", "按项目统计"}, searchCaptions)},
        .search = searchCaptions.front(),
    };
    // The rows function runs after this one has returned. It may use the database and its
    // argument, but none of the locals here. Only the first of the asked days counts.
    const ReportPage::List list{
        .title = "日营业分析",
        .columns = columns,
        .rows =
            [&](const Asked &asked) {
                return DayAnalysis(sql, asked.days.first, WayOf<DayAnalysisBy>(asked), asked.text);
            },
        .firstCaption =
            [](const Asked &asked) {
                return WayOf<DayAnalysisBy>(asked) == DayAnalysisBy::Dish ? "项目名称" : "分类名称";
            },
    };
    return OneList("日营业分析", filters, list);
}

ReportScreen::Description tfconsume_monthinfo(Sql &sql)
{
    // The categories are read once and serve both the columns and the query, so the two agree on
    // the fields.
    const std::vector<CategoryColumns> categories = CategoriesOfMonthAnalysis(sql);
    std::vector<Column> columns;
    AddBand(columns, "日期及总计", {{"日期", "rq"}, {"营业额合计", "yyehj", Amount{}}});
    // The count must be taken here, while only the date and total columns exist: it is 2, and
    // those two stay fixed. Further down it would take in the categories as well.
    const auto fixLeftBand = [count = int(columns.size())](Grid &grid) { FixFirstColumns(grid, count); };
    // Each category adds two columns; with three categories the report has 2 + 6 + 3 = 11.
    for (const CategoryColumns &category : categories)
        AddBand(columns, category.name,
                {{"营业额", category.Sales(), Amount{}}, {"比重", category.Share(), Percent{}}});
    AddBand(columns, "服务费/最低消费补差",
            {{"服务费", "fwfje", Amount{}}, {"最低消费补差", "zdxfbcje", Amount{}}, {"比重", "dxcbz", Percent{}}});
    // Holds its own copy of the categories, since it outlives this function. The span runs from
    // the first minute of the first day to the last minute of the last.
    const auto rows = [&sql, categories](const Asked &asked) {
        return MonthAnalysis(sql, {asked.days.FirstMinute(), asked.days.LastMinute()}, categories);
    };
    return OneList("月营业分析", {.range = {"分析时间：", Precision::Day}},
                   {.title = "月营业分析", .columns = columns, .rows = rows, .dress = fixLeftBand});
}

ReportScreen::Description tfconsume_directioninfo(Sql &sql)
{
    const std::vector<Column> figures = {
        Summed("宾客人数", "bkrs", Number{}), Summed("消费金额", "xfje"), Summed("应收金额", "ysje"),
        Summed("实收金额", "ssje"),           Summed("优惠金额", "yhje"), Summed("欠款金额", "qkje"),
    };
    std::vector<Column> daily = {{"结账单号", "bkjz_bh"}, {"餐台", "bkjz_ctmclb"}, {"收款人", "bkjz_czy"}},
                        monthly = {{"日期", "rq"}};
    // Inserting before the last element keeps the cashier at the end: bill, table, six figures,
    // cashier, nine columns in all. The monthly list simply has the figures after the date.
    daily.insert(daily.end() - 1, figures.begin(), figures.end());
    monthly.insert(monthly.end(), figures.begin(), figures.end());

    const ReportPage::Description byDay{
        .tab = "日营业走势",
        .filters = {.range = {"结账时间：", Precision::Day}},
        .lists = {{"日营业走势", daily, [&](const Asked &asked) { return DailyTrend(sql, SpanOf(asked)); }}},
    };
    const ReportPage::Description byMonth{
        .tab = "月营业走势",
        .filters = {.range = {"结账时间：", Precision::Month}},
        .lists = {{"月营业走势", monthly, [&](const Asked &asked) { return MonthlyTrend(sql, SpanOf(asked)); }}},
    };
    return {"营业走势分析", {byDay, byMonth}};
}
