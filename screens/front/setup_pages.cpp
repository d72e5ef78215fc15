#include "screens/front/setup_pages.h"

#include "core/tdm.h"
#include "screens/basics/tfsys_other.h"
#include "screens/basics/tfsys_wireless.h"
#include "screens/catalogue/tfsys_cookbook.h"
#include "screens/catalogue/tfsys_food.h"
#include "screens/catalogue/tfsys_goodsout.h"
#include "screens/discounts/tfsys_agio.h"
#include "screens/members/tfsys_member.h"
#include "screens/staff/tfsys_employee.h"
#include "screens/staff/tfsys_user.h"
#include "screens/stock/tfsys_goods.h"
#include "screens/stock/tfsys_stock.h"
#include "screens/tables/tfsys_desk.h"
#include "screens/tables/tfsys_operatingpoint.h"

const std::vector<SetupPageEntry> &SetupPages()
{
    static const std::vector<SetupPageEntry> pages = {
        {0, "基本数据设置", "view-list-details", {}, [] { return new tfsys_other(DM().db); }},
        {6, "物料信息设置", "goods", {Module::Management, 14, "物料设置"}, [] { return new tfsys_goods(DM().db); }},
        {7, "菜品信息设置", "dish", {Module::Management, 15, "菜品设置"}, [] { return new tfsys_food(DM().db); }},
        {3, "操作员及权限设置", "operators", {Module::Management, 11, "操作员设置"}, [] { return new tfsys_user(DM().db); }},
        {2, "员工管理", "employees", {Module::Management, 10, "员工设置"}, [] { return new tfsys_employee(DM().db); }},
        {1, "仓库设置", "warehouse", {Module::Management, 9, "仓库设置"}, [] { return new tfsys_stock(DM().db); }},
        {5, "出品设置", "output", {Module::Management, 13, "出品方案设置"}, [] { return new tfsys_goodsout(DM().db); }},
        {9, "优惠、促销设置", "promotion", {Module::Management, 17, "促销设置"}, [] { return new tfsys_agio(DM().db); }},
        {4, "会员设置", "member", {Module::Management, 12, "会员设置"}, [] { return new tfsys_member(DM().db); }},
        {8, "菜单设置", "menu", {Module::Management, 16, "菜单设置"}, [] { return new tfsys_cookbook(DM().db); }},
        {10, "餐台信息设置", "table", {Module::Management, 18, "餐台设置"}, [] { return new tfsys_desk(DM().db); }},
        {11, "营业站点设置", "point", {Module::Management, 19, "营业站点设置"}, [] { return new tfsys_operatingpoint(DM().db); }},
        {12, "无线点菜设置", "wireless", {Module::Management, 20, "无线点菜设置"}, [] { return new tfsys_wireless(DM().db); }},
    };
    return pages;
}
