/*
 * Gives each right of the front desks a constant of its own: the module, a position and the
 * Chinese caption. The positions run from 1 to 74 without a gap, in the order of the lines, and
 * blank lines part them into tables, orders, settling, management, reports and the remaining
 * tools. The position is written out, so moving a line changes nothing, while changing a number
 * makes the constant stand for another right. The constants are data only; nothing here checks a
 * right.
 */
#pragma once

#include "core/rights.h"

// The rights of the front desks, by their positions in the rights tree.
namespace FrontRight {

// Opening a table has three rights, 1 to 3, one for each way of doing it.
inline const Right openForGuests{Module::FrontDesk, 1, "宾客开台"};
inline const Right openDirectly{Module::FrontDesk, 2, "直接开台"};
inline const Right openForParty{Module::FrontDesk, 3, "团体开台"};
inline const Right changeRegistration{Module::FrontDesk, 4, "修改开台登记"};
inline const Right setTableState{Module::FrontDesk, 5, "更改餐台状态"};
inline const Right mergeBills{Module::FrontDesk, 6, "合并账单"};
inline const Right splitBills{Module::FrontDesk, 7, "拆分账单"};
inline const Right addLinkedTable{Module::FrontDesk, 8, "增加(关联)餐台"};
inline const Right changeTable{Module::FrontDesk, 9, "调换餐台"};
inline const Right cancelOpening{Module::FrontDesk, 10, "取消开台"};

inline const Right order{Module::FrontDesk, 11, "添加消费"};
inline const Right copyBill{Module::FrontDesk, 12, "复制账单"};
inline const Right temporaryDishes{Module::FrontDesk, 13, "添加临时菜"};
inline const Right hurryDishes{Module::FrontDesk, 14, "顾客催菜"};
inline const Right moveDishes{Module::FrontDesk, 15, "菜品转台"};
inline const Right reprintTickets{Module::FrontDesk, 16, "漏单补打"};
inline const Right printOrderList{Module::FrontDesk, 17, "打印点菜清单"};
inline const Right returnDishes{Module::FrontDesk, 18, "宾客退菜"};
// One right for both directions: the caption covers giving a dish and taking the gift back.
inline const Right giveDishes{Module::FrontDesk, 19, "赠菜/退赠"};
inline const Right cookingRequests{Module::FrontDesk, 20, "修改菜品制作要求"};

inline const Right settle{Module::FrontDesk, 21, "宾客结账"};
inline const Right prepay{Module::FrontDesk, 22, "宾客预付"};
// Lowering a bill is split over several rights: the preset here, 26 for a plan, 27 for a free rate
// and 28 for waiving it.
inline const Right presetDiscount{Module::FrontDesk, 23, "优惠预设"};
inline const Right payByCard{Module::FrontDesk, 24, "会员刷卡"};
inline const Right chargeToMember{Module::FrontDesk, 25, "会员挂账"};
inline const Right planDiscount{Module::FrontDesk, 26, "方案折扣"};
inline const Right anyDiscount{Module::FrontDesk, 27, "任意折"};
inline const Right waive{Module::FrontDesk, 28, "免单"};
inline const Right openDrawer{Module::FrontDesk, 29, "打开钱箱"};
inline const Right printSettlementList{Module::FrontDesk, 30, "打印消费清单"};

inline const Right settledBills{Module::FrontDesk, 31, "账单管理"};
// Managing debts (32) and taking a repayment (34) are separate, and the report on them is 51.
inline const Right debts{Module::FrontDesk, 32, "挂账回款管理"};
inline const Right undoSettlement{Module::FrontDesk, 33, "反结账"};
inline const Right repay{Module::FrontDesk, 34, "挂账回款"};
inline const Right members{Module::FrontDesk, 35, "会员管理"};
inline const Right bookings{Module::FrontDesk, 36, "宴席预订"};
inline const Right stationSetup{Module::FrontDesk, 37, "前台设置"};
inline const Right setupPages{Module::FrontDesk, 38, "管理设置"};
inline const Right marketPrices{Module::FrontDesk, 39, "时价菜管理"};
inline const Right ownPassword{Module::FrontDesk, 40, "修改操作员密码"};
inline const Right clearData{Module::FrontDesk, 41, "软件数据清理"};
inline const Right systemLog{Module::FrontDesk, 42, "查看系统日志"};
inline const Right servingCheck{Module::FrontDesk, 43, "出品划菜"};
inline const Right soldOut{Module::FrontDesk, 44, "菜品沽清管理"};

// The caption is the same as that of calculator, position 70, so a caption alone doesn't identify
// a right.
inline const Right reportsCalculator{Module::FrontDesk, 45, "打开计算器"};
inline const Right reportsNotes{Module::FrontDesk, 46, "打开便笺记录"};
inline const Right reportsEditor{Module::FrontDesk, 47, "打开记事本"};
inline const Right tablesInUse{Module::FrontDesk, 48, "消费餐台信息查询"};
inline const Right consumption{Module::FrontDesk, 49, "消费明细查询"};
inline const Right billsReport{Module::FrontDesk, 50, "账单信息查询"};
inline const Right debtsReport{Module::FrontDesk, 51, "挂账回款查询"};
inline const Right takings{Module::FrontDesk, 52, "收款信息查询"};
inline const Right waiters{Module::FrontDesk, 53, "值台服务生统计"};
inline const Right handovers{Module::FrontDesk, 54, "班交交接信息查询"};
inline const Right specialPrices{Module::FrontDesk, 55, "特价菜消费统计"};
// The reports on returned and given dishes are 56 and 57; returning or giving them is 18 or 19.
inline const Right returnedDishes{Module::FrontDesk, 56, "退菜情况统计"};
inline const Right givenDishes{Module::FrontDesk, 57, "赠菜情况统计"};
inline const Right usedGoods{Module::FrontDesk, 58, "物料消耗统计"};
inline const Right dishCosts{Module::FrontDesk, 59, "菜品销售成本统计"};
inline const Right dishCategories{Module::FrontDesk, 60, "菜品消费分类统计"};
inline const Right sentSms{Module::FrontDesk, 61, "短信群发记录查询"};
inline const Right businessTotals{Module::FrontDesk, 62, "营业综合分析"};
inline const Right businessByDay{Module::FrontDesk, 63, "日营业情况统计"};
inline const Right businessByMonth{Module::FrontDesk, 64, "月营业情况统计"};
inline const Right businessTrend{Module::FrontDesk, 65, "营业趋势分析"};
inline const Right dishRanking{Module::FrontDesk, 66, "菜品消费排行情况"};
inline const Right commissions{Module::FrontDesk, 67, "员工提成统计"};
inline const Right tableTurnover{Module::FrontDesk, 68, "餐台翻台率统计"};

inline const Right belongings{Module::FrontDesk, 69, "物品寄存"};
// 70 here, 45 for reportsCalculator: exchanging the two compiles and has the same caption, but
// names another right.
inline const Right calculator{Module::FrontDesk, 70, "打开计算器"};
inline const Right notes{Module::FrontDesk, 71, "便签管理"};
// Sending is 72 for members and 73 for groups of one's own; looking up what was sent is sentSms,
// 61.
inline const Right memberSms{Module::FrontDesk, 72, "会员短信群发"};
inline const Right groupSms{Module::FrontDesk, 73, "自定义短信群发"};
// The highest position so far. A new right continues with 75 and needs the same position in the
// rights tree.
inline const Right handOver{Module::FrontDesk, 74, "交班管理"};

} // namespace FrontRight
