/*
 * Names the rights of the setup pages in one place, so that a page and the buttons leading to the
 * same data ask for the same one.
 */
#pragma once

#include "core/rights.h"

// The rights to the setup pages. A "+" that adds a row from elsewhere asks for the same right as its page.
namespace SetupRight {

// Holds passes only the module and the position to ishaveright, here Management and 1; the text
// plays no part in that check. Positions must therefore stay distinct within the module. None may
// be 0, since Holds grants position 0 without asking.
inline const Right mealPeriods{Module::Management, 1, "就餐时段设置"};
inline const Right cookingRequests{Module::Management, 2, "制作要求设置"};
inline const Right returnReasons{Module::Management, 3, "退菜原因设置"};
inline const Right giftReasons{Module::Management, 4, "赠菜原因设置"};
inline const Right waiverReasons{Module::Management, 5, "免单原因设置"};
inline const Right paymentMethods{Module::Management, 6, "付款方式设置"};
inline const Right serviceFees{Module::Management, 7, "服务费收取方案设置"};
inline const Right timedBilling{Module::Management, 8, "计时计费方案设置"};
inline const Right warehouses{Module::Management, 9, "仓库设置"};
inline const Right employees{Module::Management, 10, "员工设置"};
inline const Right operators{Module::Management, 11, "操作员设置"};
inline const Right members{Module::Management, 12, "会员设置"};
inline const Right outputPlans{Module::Management, 13, "出品方案设置"};
inline const Right goods{Module::Management, 14, "物料设置"};
inline const Right dishes{Module::Management, 15, "菜品设置"};
inline const Right menus{Module::Management, 16, "菜单设置"};
// Also the default for discountPlans in SchemeRights, so a change here reaches the discount plans
// of each variant that doesn't set its own right.
inline const Right promotions{Module::Management, 17, "促销设置"};
inline const Right tables{Module::Management, 18, "餐台设置"};
inline const Right operatingPoints{Module::Management, 19, "营业站点设置"};
inline const Right handsets{Module::Management, 20, "无线点菜设置"};

} // namespace SetupRight
