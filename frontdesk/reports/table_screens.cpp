/*
 * Describes four report screens on tables and consumption: tables in use, table turnover, single
 * consumption lines, and consumption by category. Each function puts together columns, filters and
 * a lambda that later passes the span asked for, the chosen list entries and the search text to
 * one query of the report rules. The filters and the lambda belong together, because the lambda
 * reads the choices by their position in the filter lists. All four ask by opening time, and their
 * lambdas keep a reference to the caller's Sql, which must outlive the description.
 */
#include "frontdesk/reports/table_screens.h"

#include "frontdesk/reports/describing.h"
#include "rules/reports/table_reports.h"
#include "ui/theme/palette.h"

namespace {

// Both screens that use these filters read the table type as asked.chosen[0] and the search text
// as asked.text, so a list put in front of this one would shift the type in both.
ReportFilters::Description TableFilters(Sql &sql)
{
    return {openingTime, {NameList(sql, ReportChoice::TableType, "餐台类型：", "所有类型")}, "输入餐台信息查找："};
}

// The rows lambdas read the choice back as a Guests value through WayOf, so the order of these
// captions has to agree with that type.
ReportFilters::List GuestsList() { return WayList("查询类型：", {"全部宾客消费", "在店宾客消费", "离店宾客消费"}); }

QColor ColourOfDeposit(const Row &table, const QByteArray &field)
{
    // An invalid QColor stands for no colour of its own. A deposit of 50.00 gets the alarm colour,
    // while one of 0.00 and the cells of other fields do not.
    return field == "bkkd_yjje" && table.Amount(field) != Money() ? Colour::Alarm : QColor();
}

} // namespace

ReportScreen::Description tfconsume_deskinfo(Sql &sql)
{
    // Summed has no say in the weight of the type, so the column is made first and then changed
    // before it goes into the list.
    Column deposit = Summed("押金金额", "bkkd_yjje");
    deposit.isBold = true;
    const ReportPage::List list{
        .title = "正在消费餐台信息汇总",
        .columns = {{"餐台编号", "bkkd_ctbh"},
                    {"餐台名称", "bkkd_zctmc"},
                    {"餐台类型", "ctlx_mc"},
                    {"餐台区域", "ctqy_mc"},
                    Summed("宾客人数", "bkkd_bkrs", Number{}),
                    {"进店时间", "bkkd_jdsj"},
                    {"消费时长", "xfsc", Computed{StayOf}},
                    Summed("消费金额", "xfje"),
                    deposit,
                    {"营业站点", "yyzd_mc"},
                    {"开台备注", "bkkd_bz"}},
        .rows = [&](const Asked &asked) { return TablesInUse(sql, SpanOf(asked), asked.chosen[0], asked.text); },
        .key = "bkkd_bh",
        .dress = [](Grid &grid) { grid.SetCellTextColour(ColourOfDeposit); },
    };
    return OneList("正在消费餐台信息汇总", TableFilters(sql), list);
}

ReportScreen::Description tfconsume_deskuserateinfo(Sql &sql)
{
    // Averages do not add up, so these columns name their dividend and divisor instead of being
    // Summed. With 200 spent by 2 guests at one table and 120 by 3 at another, the averages are
    // 100 and 40, but over both it is 320 / 5 = 64, not 140.
    const auto average = [](const QString &caption, const QByteArray &field, const QByteArray &per) {
        return Column{.caption = caption, .field = field, .format = Amount{}, .quotient = {"xfze", per}};
    };
    std::vector<Column> columns;
    AddBand(columns, "餐台信息", {{"餐台编号", "bkkd_ctbh"}, {"餐台名称", "ctxx_mc"}, {"餐台类型", "ctlx_mc"}});
    AddBand(columns, "营业信息",
            {Summed("开台总次数", "ktzcs", Number{}), Summed("宾客总数", "bkzs", Number{}), Summed("消费总额", "xfze"),
             average("人均消费", "rjxf", "bkzs"), average("台均消费", "tjxf", "ktzcs")});
    const auto rows = [&](const Asked &asked) {
        return TableTurnover(sql, SpanOf(asked), asked.chosen[0], asked.text);
    };
    return OneList("餐台翻台率统计", TableFilters(sql), {"餐台翻台率统计", columns, rows});
}

ReportScreen::Description tfconsume_detailinfo(Sql &sql)
{
    // Only the quantity and the line amount are summed; a total of unit prices or discounts would
    // mean nothing.
    const ReportPage::List list{
        .title = "消费明细信息",
        .columns = {{"单号", "bkkd_bh"},
                    {"餐台", "bkkd_zctmc"},
                    {"项目编码", "bkkdmx_cpbh"},
                    {"项目名称", "bkkdmx_cpmc"},
                    {"单位", "bkkdmx_cpdw"},
                    {"单价", "bkkdmx_cpdj", Amount{}},
                    {"折扣", "bkkdmx_cpdzl", Decimals{2}},
                    {"折后价", "bkkdmx_cpdzdj", Amount{}},
                    Summed("消费数量", "bkkdmx_cpsl", quantity),
                    Summed("合计金额", "je"),
                    {"操作员", "bkkdmx_czy"},
                    {"下单员工", "bkkdmx_jdr"},
                    {"开单日期", "bkkd_jdsj"}},
        .rows =
            [&](const Asked &asked) { return ConsumptionLines(sql, SpanOf(asked), WayOf<Guests>(asked), asked.text); },
    };
    return OneList("消费明细查询", {openingTime, {GuestsList()}, "输入消费信息查找："}, list);
}

ReportScreen::Description tfconsume_typeinfo(Sql &sql)
{
    const ReportPage::List list{
        .title = "项目消费分类统计",
        .columns = {{"项目大类", "cpdl_mc"},
                    {"项目小类", "cpxl_mc"},
                    {"项目编码", "bkkdmx_cpbh"},
                    {"项目名称", "bkkdmx_cpmc"},
                    {"单位", "bkkdmx_cpdw"},
                    {"平均单价", "pjdj", Amount{}},
                    Summed("数量", "xfsl", quantity),
                    Summed("消费金额", "xfje")},
        .rows =
            [&](const Asked &asked) {
                // The category list stands second in the filters, behind the guests list, hence
                // chosen[1].
                return ConsumptionByCategory(sql, SpanOf(asked), WayOf<Guests>(asked), asked.chosen[1], asked.text);
            },
    };
    const ReportFilters::List category = NameList(sql, ReportChoice::DishCategory, "项目类型：", "所有分类");
    return OneList("消费分类统计", {openingTime, {GuestsList(), category}, "查找项目："}, list);
}
