/*
 * Names each right of the inventory once, as a constant made of module, number and caption, for
 * the code that asks for it. The number tells the rights apart, not the caption: 库存查询 stands under
 * 2, 8 and 14, and 库存变动查询 under 1 and 13. A new right therefore needs a number that isn't taken
 * yet.
 */
#pragma once

#include "core/rights.h"

// The rights of the inventory. The stock query and the change query have one for each button that leads to them.
namespace StockRight {
// As inline constants, these can be included in many source files and still are one object each.
inline const Right ChangeQuery{Module::Stock, 1, "库存变动查询"};
inline const Right StockQuery{Module::Stock, 2, "库存查询"};
inline const Right PurchasePlans{Module::Stock, 3, "计划采购单"};
inline const Right StockIn{Module::Stock, 4, "入库管理"};
inline const Right Transfer{Module::Stock, 5, "库存调拨"};
inline const Right StockOut{Module::Stock, 6, "出库管理"};
inline const Right Alarm{Module::Stock, 7, "库存报警"};
inline const Right StockQueryInManagement{Module::Stock, 8, "库存查询"};
inline const Right Stocktaking{Module::Stock, 9, "库存盘点"};
inline const Right CountQuery{Module::Stock, 10, "盘点查询"};
inline const Right SupplierAccounts{Module::Stock, 11, "供货商账务"};
inline const Right PriceAnalysis{Module::Stock, 12, "进价分析"};
inline const Right ChangeQueryInStatistics{Module::Stock, 13, "库存变动查询"};
inline const Right StockQueryInStatistics{Module::Stock, 14, "库存查询"};
inline const Right Warehouses{Module::Stock, 15, "仓库设置"};
inline const Right Partners{Module::Stock, 16, "往来单位"};
inline const Right Goods{Module::Stock, 17, "货品或计价单位"};
inline const Right Employees{Module::Stock, 18, "员工设置"};
inline const Right OpeningBalances{Module::Stock, 19, "期初建账"};
inline const Right Templates{Module::Stock, 20, "报表设置"};
} // namespace StockRight
