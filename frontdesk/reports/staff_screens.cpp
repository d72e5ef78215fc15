/*
 * Describes two report screens on staff: the tables that waiters served, and commission under a
 * plan. The report rows are not fetched while describing; each description carries lambdas that
 * later turn the Asked filters, and for a detail also the chosen row, into a call to the report
 * rules. A detail finds its employee by the ygxx_bh of the row chosen in the main list, so the
 * query of that list must deliver the field. The lambdas outlive the functions that make them and
 * hold the caller's Sql by reference, so that Sql must live as long as the description is used.
 */
#include "frontdesk/reports/staff_screens.h"

#include "frontdesk/reports/describing.h"
#include "rules/reports/staff_reports.h"

namespace {

// Positions in asked.chosen, which follow the order of the lists handed to OneList. The waiter
// screen has the employee list alone, so planList may be read only by the commission screen and
// its details.
constexpr int employeeList = 0, planList = 1;

Column Way() { return {"提成方式", "ygtc_tcfs", Choice{"按金额", "按次数"}}; }
// By its heading the figure is either a rate or an amount, so it takes Shortest instead of the
// money format, and it is not summed.
Column Rate() { return {"提成比例/金额", "ygtc_tcjebl", Shortest{}}; }

ReportPage::Detail BillsOfEmployee(Sql &sql)
{
    return {
        .caption = [](const Row *) { return "整单提成明细"; },
        .columns = {{"员工姓名", "ygxx_mc"},
                    {"餐台", "bkkd_zctmc"},
                    Summed("消费金额", "xfje"),
                    Way(),
                    Rate(),
                    Summed("员工提成", "tcje"),
                    {"操作员", "bkkd_czy"},
                    {"营业站点", "yyzd_mc"},
                    {"开始时间", "bkkd_jdsj"},
                    {"结束时间", "bkkd_ldsj"}},
        .rows =
            [&](const Row &who, const Asked &asked) {
                // The plan comes from the filters but the employee from the chosen row, so the
                // detail keeps to one person even when the filter asks for all employees.
                return BillCommissions(sql, SpanOf(asked), asked.chosen[planList], who.Text("ygxx_bh"));
            },
    };
}

ReportPage::Detail DishesOfEmployee(Sql &sql)
{
    return {
        .caption = [](const Row *) { return "菜品提成明细"; },
        .columns = {{"员工姓名", "ygxx_mc"},
                    {"菜品编号", "bkkdmx_cpbh"},
                    {"菜品名称", "bkkdmx_cpmc"},
                    {"菜品分类", "cpxl_mc"},
                    {"单价", "bkkdmx_cpdzdj", Amount{}},
                    Summed("数量", "bkkdmx_cpsl", quantity),
                    Summed("消费金额", "xfje"),
                    Way(),
                    Rate(),
                    Summed("提成金额", "tcje"),
                    {"收款人", "bkkdmx_czy"},
                    {"营业站点", "yyzd_mc"}},
        .rows =
            [&](const Row &who, const Asked &asked) {
                return DishCommissions(sql, SpanOf(asked), asked.chosen[planList], who.Text("ygxx_bh"));
            },
    };
}

} // namespace

ReportScreen::Description tfconsume_waiterinfo(Sql &sql)
{
    const ReportPage::Detail settlements{
        .caption =
            [](const Row *who) {
                // Without a chosen row there is no name to show, so who has to be checked before
                // it is read.
                return who ? "值台服务生[" + who->Text("ygxx_mc") + "]值台详细信息：" : "值台服务生值台详细信息：";
            },
        .columns = {{"结账单号", "bkjz_bh"},
                    {"餐台名称", "bkkd_zctmc"},
                    Summed("消费金额", "bkjz_ysje"),
                    {"值台服务生", "ygxx_mc"},
                    Summed("宾客人数", "bkkd_bkrs", Number{}),
                    {"进店时间", "bkkd_jdsj"},
                    {"离店时间", "bkkd_ldsj"}},
        .rows = [&](const Row &who,
                    const Asked &asked) { return SettlementsOfWaiter(sql, SpanOf(asked), who.Text("ygxx_bh")); },
    };
    const ReportPage::List list{
        .title = "值台服务生业绩",
        .columns = {{"值台服务生工号", "ygxx_bh"},
                    {"值台服务生姓名", "ygxx_mc"},
                    Summed("值台次数", "cs", Number{}),
                    Summed("值台餐台消费总金额", "je")},
        .rows = [&](const Asked &asked) { return WaiterPerformance(sql, SpanOf(asked), asked.chosen[employeeList]); },
        .details = {settlements},
    };
    return OneList("值台服务生业绩查询",
                   {settlingTime, {NameList(sql, ReportChoice::Employee, "值台服务生：", "所有值台服务生")}}, list);
}

ReportScreen::Description tfconsume_commisioninfo(Sql &sql)
{
    std::vector<Column> columns;
    AddBand(columns, "员工信息", {{"员工工号", "ygxx_bh"}, {"员工姓名", "ygxx_mc"}, {"员工类型", "yglx_mc"}});
    // One band splits a commission into by amount, by count and the subtotal, and the three field
    // names must come in that order. Bands are appended to columns, so the order of the calls is
    // the order on the screen.
    const auto addSums = [&](const QString &heading, const char *byAmount, const char *byCount, const char *both) {
        AddBand(columns, heading,
                {Summed("按金额提成", byAmount), Summed("按次数提成", byCount), Summed("小计", both)});
    };
    addSums("提成总金额", "ajetc", "acstc", "tczje");
    addSums("整单提成总金额", "zdje", "zdcs", "zdxj");
    addSums("菜品提成总金额", "cpje", "cpcs", "cpxj");

    ReportFilters::List plans = NameList(sql, ReportChoice::CommissionPlan, "提成方案：", "");
    // Commission is worked out under one plan, so this list, unlike that of the employees, gets no
    // caption for all of them, and a message for when nothing is chosen.
    plans.whenEmpty = "请先选择一个提成方案，以便进行计算！";
    const ReportPage::List list{
        .title = "员工提成统计",
        .columns = columns,
        .rows =
            [&](const Asked &asked) {
                return Commissions(sql, SpanOf(asked), asked.chosen[planList], asked.chosen[employeeList]);
            },
        .details = {BillsOfEmployee(sql), DishesOfEmployee(sql)},
    };
    return OneList("员工提成统计",
                   {settlingTime, {NameList(sql, ReportChoice::Employee, "提成员工：", "所有员工"), plans}}, list);
}
