/*
 * Describes three reports on marked lines of bills, which share one layout: a summary page and a
 * detail page. A Design holds what differs between them, and Screen turns it into both pages. When
 * a page is shown, its rows function queries with the time span, the kind of line, the chosen way
 * and the search text.
 */
#include "frontdesk/reports/marked_line_screens.h"

#include "frontdesk/reports/describing.h"
#include "rules/reports/marked_lines.h"

namespace {

struct Titles {
    QString summary, detail;
};

// What the three screens do differently.
struct Design {
    MarkedLines lines;
    QString title;
    // The tabs caption the pages; the printed ones become the titles of the lists.
    Titles tabs, printed;
    QString quantity;
    QString reason = {}; // empty: no such column
    // Applies to quantity and amount on the detail page; the summary sums its quantity regardless.
    Footer detailFooter = Footer::Sum;
};

// The rows function copies the kind of line because the Design is a temporary, gone before the
// query runs. The database is held by reference and must outlive the screen. The first column's
// caption follows the chosen way, by point or by department.
ReportPage::Description SummaryPage(Sql &sql, const Design &design)
{
    const ReportPage::List list{
        .title = design.printed.summary,
        .columns = {{"营业站点", "place"},
                    {"项目分类", "cpxl_mc"},
                    {"项目编码", "bkkdmx_cpbh"},
                    {"项目名称", "bkkdmx_cpmc"},
                    Summed(design.quantity, "sl", quantity)},
        .rows =
            [&sql, lines = design.lines](const Asked &asked) {
                return MarkedLinesSummary(sql, SpanOf(asked), lines, WayOf<MarkedBy>(asked), asked.text);
            },
        .firstCaption =
            [](const Asked &asked) { return WayOf<MarkedBy>(asked) == MarkedBy::Point ? "营业站点" : "行政部门"; },
    };
    return {design.tabs.summary,
            {settlingTime, {WayList("查询方式：", {"按营业站点统计", "按行政部门统计"})}, "查找菜品："},
            {list}};
}

ReportPage::Description DetailPage(Sql &sql, const Design &design)
{
    ReportPage::List list{
        .title = design.printed.detail,
        .columns = {{"结账单号", "bkkd_jzdbh"},
                    {"餐台", "bkkd_zctmc"},
                    {"项目编码", "bkkdmx_cpbh"},
                    {"项目名称", "bkkdmx_cpmc"},
                    {"单价", "bkkdmx_cpdj", Amount{}},
                    {design.quantity, "sl", quantity, design.detailFooter},
                    {"合计金额", "je", Amount{}, design.detailFooter},
                    {"结账时间", "bkkd_ldsj"},
                    {"操作员", "bkkdmx_czy"},
                    {"营业站点", "yyzd_mc"},
                    {"部门名称", "ygbm_mc"}},
        .rows =
            [&sql, lines = design.lines](const Asked &asked) {
                return MarkedLinesDetail(sql, SpanOf(asked), lines, WayOf<SearchIn>(asked), asked.text);
            },
    };
    // The reason becomes the last column, which is why the list isn't const here.
    if (!design.reason.isEmpty()) list.columns.push_back({design.reason, "bkkdmx_yy"});
    // Both lists go by the same index: the second way, by business point, searches under the
    // second caption. The ways also have to follow the order of SearchIn.
    const QStringList ways = {"根据消费项目查询", "根据营业站点查询", "根据行政部门查询", "根据账单信息查询"};
    const QStringList searchCaptions = {"查找菜品：", "营业站点：", "行政部门：", "查找账单："};
    return {design.tabs.detail,
            {settlingTime, {WayList("查询方式：", ways, searchCaptions)}, searchCaptions.front()},
            {list}};
}

ReportScreen::Description Screen(Sql &sql, const Design &design)
{
    return {design.title, {SummaryPage(sql, design), DetailPage(sql, design)}};
}

} // namespace

// Returns show no sums below their detail columns.
ReportScreen::Description tfconsume_givebackinfo(Sql &sql)
{
    const Titles titles{"宾客退菜汇总", "宾客退菜明细"};
    return Screen(sql,
                  {MarkedLines::Returns, "宾客退菜信息查询", titles, titles, "退菜数量", "退菜原因", Footer::None});
}

ReportScreen::Description tfconsume_freefoodinfo(Sql &sql)
{
    const Titles titles{"菜品赠送汇总", "菜品赠送明细"};
    return Screen(sql, {MarkedLines::Gifts, "赠菜情况统计", titles, titles, "赠菜数量", "赠菜原因"});
}

// No reason is given, so the detail page keeps its eleven columns.
ReportScreen::Description tfconsume_specpriceinfo(Sql &sql)
{
    const Titles tabs{"菜品消费汇总", "菜品消费明细"}, printed{"项目消费汇总", "项目消费明细"};
    return Screen(sql, {MarkedLines::SpecialPrices, "特价菜消费统计", tabs, printed, "消费数量"});
}
