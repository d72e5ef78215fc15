#include "setup/front/setup_pages.h"

#include "core/tdm.h"
#include "setup/catalogue/tfsys_agio.h"
#include "setup/catalogue/tfsys_cookbook.h"
#include "setup/catalogue/tfsys_food.h"
#include "setup/catalogue/tfsys_goodsout.h"
#include "setup/catalogue/tfsys_other.h"
#include "setup/stock/tfsys_goods.h"

const std::vector<SetupPageEntry> &SetupPages()
{
    static const std::vector<SetupPageEntry> pages = {
        {0, "基本数据设置", "view-list-details", {}, [] { return new tfsys_other(DM().db); }},
        {6, "物料信息设置", "goods", {Module::Management, 14, "物料设置"}, [] { return new tfsys_goods(DM().db); }},
        {7, "菜品信息设置", "dish", {Module::Management, 15, "菜品设置"}, [] { return new tfsys_food(DM().db); }},
        {5, "出品设置", "output", {Module::Management, 13, "出品方案设置"}, [] { return new tfsys_goodsout(DM().db); }},
        {9, "优惠、促销设置", "promotion", {Module::Management, 17, "促销设置"}, [] { return new tfsys_agio(DM().db); }},
        {8, "菜单设置", "menu", {Module::Management, 16, "菜单设置"}, [] { return new tfsys_cookbook(DM().db); }},
    };
    return pages;
}
