/*
 * Builds the board of business queries: groups of cards, each with its texts, icon, required right
 * and a function that opens its screen. Most openers come from Report, which wraps a describing
 * function and, when the card is opened, builds the description, sets the days and runs the
 * screen. Screens of another kind have openers of their own, some of which ignore the days. The
 * rights are only listed here, not checked.
 */
#include "frontdesk/reports/hub_entries.h"

#include "frontdesk/reports/marked_line_screens.h"
#include "frontdesk/reports/period_screens.h"
#include "frontdesk/reports/sales_screens.h"
#include "frontdesk/reports/staff_screens.h"
#include "frontdesk/reports/table_screens.h"
#include "frontdesk/reports/takings_screens.h"
#include "frontdesk/reports/tfconsume_all.h"
#include "rules/front_rights.h"
#include "screens/front/accounts/tfbillmanage.h"
#include "screens/front/accounts/tfpayment_manage.h"
#include "screens/messages/tf_sms_jl.h"

namespace {

using Opener = std::function<void(const DateRange &days)>;

// The days are set before exec, which returns only when the screen is closed.
void Show(ReportScreen::Description description, const DateRange &days)
{
    ReportScreen screen(std::move(description));
    screen.SetDays(days);
    screen.exec();
}

// The description is made at each opening, not when the board is built. Lists read from the
// database while describing, such as the categories of the month analysis, are therefore read anew
// each time.
Opener Report(ReportScreen::Description (*describe)(Sql &))
{
    return [=](const DateRange &days) { Show(describe(DM().db), days); };
}

// For describing functions that need the whole tdm and not just its database. The parameter type
// of the function passed in picks the overload.
Opener Report(ReportScreen::Description (*describe)(tdm &))
{
    return [=](const DateRange &days) { Show(describe(DM()), days); };
}

// This screen is a class of its own, not a ReportScreen made from a description, so it can't go
// through Show.
void ShowTotals(const DateRange &days)
{
    tfconsume_all screen(DM().db);
    screen.SetDays(days);
    screen.exec();
}

void ShowSentSms(const DateRange &) { TF_SMS_jl(DM().db).exec(); }

// Starts with the current month, whatever days were chosen on the board.
void ShowTrend(const DateRange &) { Show(tfconsume_directioninfo(DM().db), DateRange::Of(Period::ThisMonth)); }

} // namespace

// The table is built at the first call and kept until the program ends, so references to its
// entries stay valid. Each entry is filled by position: title, description, icon, right, opener.
// Groups and cards keep the order written here.
const std::vector<HubGroup> &HubGroups()
{
    // clang-format off
    static const std::vector<HubGroup> groups = {
        {"营业分析", {
            {"营业综合分析", "指定时间段内营业汇总", "reports", FrontRight::businessTotals, ShowTotals},
            {"日营业分析", "按天对项目进行分类分析", "day", FrontRight::businessByDay, Report(tfconsume_dayinfo)},
            {"月营业分析", "按月对项目分类进行分析", "month", FrontRight::businessByMonth, Report(tfconsume_monthinfo)},
            {"营业走势分析", "指定月份、时段营业分析", "trend", FrontRight::businessTrend, ShowTrend},
        }},
        {"账单与收款", {
            {"账单管理", "对已结账单的管理维护", "bills", FrontRight::billsReport, [](const DateRange &) { ShowBillManage(); }},
            {"挂账回款", "挂账账单回款与查询", "debts", FrontRight::debtsReport, [](const DateRange &) { ShowPaymentManage(); }},
            {"收款信息查询", "各方式收款的汇总与明细", "takings", FrontRight::takings, Report(tfconsume_receivemoneyinfo)},
            {"交接班历史查询", "操作员交接班记录及金额", "handover", FrontRight::handovers, Report(tfconsume_changedutyinfo)},
        }},
        {"菜品销售", {
            {"菜品销售排行", "菜品销售排名分析", "ranking", FrontRight::dishRanking, Report(tfconsume_sellorderinfo)},
            {"消费分类统计", "按分类查看消费明细", "shares", FrontRight::dishCategories, Report(tfconsume_typeinfo)},
            {"菜品销售成本", "消费菜品成本统计", "dish", FrontRight::dishCosts, Report(tfconsume_sellcostinfo)},
            {"物料消耗统计", "物料消耗情况统计", "goods", FrontRight::usedGoods, Report(tfconsume_goodsinfo)},
        }},
        {"餐台与消费", {
            {"正在消费餐台", "正在消费的餐台情况统计", "table", FrontRight::tablesInUse, Report(tfconsume_deskinfo)},
            {"消费明细查询", "在店、离店宾客消费明细", "receipt", FrontRight::consumption, Report(tfconsume_detailinfo)},
            {"餐台翻台率", "餐台使用情况分析", "turnover", FrontRight::tableTurnover, Report(tfconsume_deskuserateinfo)},
        }},
        {"特价、退菜与赠菜", {
            {"特价菜消费统计", "特价菜品的汇总、明细", "promotion", FrontRight::specialPrices, Report(tfconsume_specpriceinfo)},
            {"退菜情况统计", "退回菜品的汇总、明细", "returned", FrontRight::returnedDishes, Report(tfconsume_givebackinfo)},
            {"赠菜情况统计", "赠送菜品的汇总、明细", "gift", FrontRight::givenDishes, Report(tfconsume_freefoodinfo)},
        }},
        {"员工与业务", {
            {"值台服务生业绩", "服务生值台收款情况", "employees", FrontRight::waiters, Report(tfconsume_waiterinfo)},
            {"员工提成统计", "计算员工提成汇总、明细", "commission", FrontRight::commissions, Report(tfconsume_commisioninfo)},
            {"短信发送记录", "业务短信发送记录", "message", FrontRight::sentSms, ShowSentSms},
        }},
    };
    // clang-format on
    return groups;
}
