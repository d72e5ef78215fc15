/*
 * Gives the table of settings pages, each entry joining a number, caption, icon and right to a
 * function that makes the page.
 */
#include "setup/front/setup_pages.h"

#include "core/tdm.h"
#include "setup/catalogue/tfsys_other.h"
#include "setup/staff/tfsys_employee.h"
#include "setup/staff/tfsys_user.h"
#include "setup/stock/tfsys_stock.h"
#include "setup/tables/tfsys_desk.h"
#include "setup/tables/tfsys_operatingpoint.h"

const std::vector<SetupPageEntry> &SetupPages()
{
    // Built at the first call and kept, so the returned reference stays valid. No page exists yet
    // at that point: each call of an entry's function creates a new one, on the database that DM()
    // gives then.
    static const std::vector<SetupPageEntry> pages = {
        {0, "基本数据设置", "view-list-details", {}, [] { return new tfsys_other(DM().db); }},
        {3, "操作员及权限设置", "operators", {Module::Management, 11, "操作员设置"}, [] { return new tfsys_user(DM().db); }},
        {2, "员工管理", "employees", {Module::Management, 10, "员工设置"}, [] { return new tfsys_employee(DM().db); }},
        {1, "仓库设置", "warehouse", {Module::Management, 9, "仓库设置"}, [] { return new tfsys_stock(DM().db); }},
        {10, "餐台信息设置", "table", {Module::Management, 18, "餐台设置"}, [] { return new tfsys_desk(DM().db); }},
        {11, "营业站点设置", "point", {Module::Management, 19, "营业站点设置"}, [] { return new tfsys_operatingpoint(DM().db); }},
    };
    return pages;
}
