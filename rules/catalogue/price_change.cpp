#include "rules/catalogue/price_change.h"

#include "core/system_log.h"

namespace {

const QString hadOldPrice = "(cdmx_cpbzdj = $2 and $2 <> $3::numeric)",
              hadOldMemberPrice = "(cdmx_cphydj = $4 and $4 <> $5::numeric)",
              where = " where cdmx_cpbh = $1 and (" + hadOldPrice + " or " + hadOldMemberPrice + ")";

} // namespace

QStringList PriceChange::MenusWithOldPrices(Sql &sql) const
{
    return TrimmedTextsOf(
        sql.Query("select cd_mc from c_cdmx join c_cd on cd_bh = cdmx_cdbh" + where + " order by cd_bh", dish, price,
                  newPrice, memberPrice, newMemberPrice),
        "cd_mc");
}

void PriceChange::ChangeMenus(Transaction &change) const
{
    const Rows menus = change.Query(
        "update c_cdmx set cdmx_cpbzdj = case when " + hadOldPrice +
            " then $3 else cdmx_cpbzdj end, cdmx_cphydj = case when " + hadOldMemberPrice +
            " then $5 else cdmx_cphydj end from (select id as menu_dish, cdmx_cpbzdj as price, "
            "cdmx_cphydj as member_price "
            "from c_cdmx" +
            where +
            " for update) was where id = menu_dish returning price, member_price, cdmx_cpbzdj, "
            "cdmx_cphydj, (select cd_mc from c_cd where cd_bh = cdmx_cdbh), "
            "(select cpxx_mc from c_cpxx where cpxx_bh = cdmx_cpbh)",
        dish, price, newPrice, memberPrice, newMemberPrice);
    for (const Row &menu : menus)
        LogChange(change, "修改菜单价格", "菜单：" + menu.Trimmed("cd_mc") + "，菜品：" + menu.Trimmed("cpxx_mc"),
                  {{"标准价格", menu.Amount("price"), menu.Amount("cdmx_cpbzdj")},
                   {"会员价格", menu.Amount("member_price"), menu.Amount("cdmx_cphydj")}},
                  setupLogModule);
}
