/*
 * Holds the list from which the settings hub makes its buttons and pages. A row joins a tag, a
 * caption, an icon and a right with a function that creates the page. Building the list creates no
 * page; that happens when a row's `make` is called.
 */
#include "screens/front/setup_pages.h"

#include "core/tdm.h"
#include "screens/basics/tfsys_other.h"
#include "screens/basics/tfsys_wireless.h"
#include "screens/catalogue/tfsys_cookbook.h"
#include "screens/catalogue/tfsys_food.h"
#include "screens/catalogue/tfsys_goodsout.h"
#include "screens/discounts/tfsys_agio.h"
#include "screens/members/tfsys_member.h"
#include "screens/setup_rights.h"
#include "screens/staff/tfsys_employee.h"
#include "screens/staff/tfsys_user.h"
#include "screens/stock/tfsys_goods.h"
#include "screens/stock/tfsys_stock.h"
#include "screens/tables/tfsys_desk.h"
#include "screens/tables/tfsys_operatingpoint.h"

// Built at the first call and kept until the program ends, so references to its rows stay good.
// Look a page up by its tag and not by using the tag as an index: Goods is at index 1 here but has
// the value 6 in SetupTag.
const std::vector<SetupPageEntry> &SetupPages()
{
    // DM() is called inside the functions, so the database is fetched when a page is made and not
    // when the list is built. Each call of `make` returns a new page. Basics has an empty right,
    // the other rows name one.
    static const std::vector<SetupPageEntry> pages = {
        {SetupTag::Basics, "基本数据设置", "list", {}, [] { return new tfsys_other(DM().db); }},
        {SetupTag::Goods, "物料信息设置", "goods", SetupRight::goods, [] { return new tfsys_goods(DM().db); }},
        {SetupTag::Dishes, "菜品信息设置", "dish", SetupRight::dishes, [] { return new tfsys_food(DM().db); }},
        {SetupTag::Operators, "操作员及权限设置", "operators", SetupRight::operators,
         [] { return new tfsys_user(DM().db); }},
        {SetupTag::Employees, "员工管理", "employees", SetupRight::employees,
         [] { return new tfsys_employee(DM().db); }},
        {SetupTag::Warehouses, "仓库设置", "warehouse", SetupRight::warehouses,
         [] { return new tfsys_stock(DM().db); }},
        {SetupTag::Output, "出品设置", "output", SetupRight::outputPlans, [] { return new tfsys_goodsout(DM().db); }},
        {SetupTag::Discounts, "优惠、促销设置", "promotion", SetupRight::promotions,
         [] { return new tfsys_agio(DM().db); }},
        {SetupTag::Members, "会员设置", "member", SetupRight::members, [] { return new tfsys_member(DM().db); }},
        {SetupTag::Menus, "菜单设置", "menu", SetupRight::menus, [] { return new tfsys_cookbook(DM().db); }},
        {SetupTag::Tables, "餐台信息设置", "table", SetupRight::tables, [] { return new tfsys_desk(DM().db); }},
        {SetupTag::OperatingPoints, "营业站点设置", "point", SetupRight::operatingPoints,
         [] { return new tfsys_operatingpoint(DM().db); }},
        {SetupTag::Wireless, "无线点菜设置", "wireless", SetupRight::handsets,
         [] { return new tfsys_wireless(DM().db); }},
    };
    return pages;
}
