/*
 * Carries new catalogue prices over to the menus that still have the old ones. One function names
 * the menus concerned, the other updates and logs them; both build on the same SQL fragments and
 * the same JSON, so they select by the same rule. The standard and the member price are judged
 * separately throughout.
 */
#include "rules/catalogue/price_change.h"

#include "core/insert_rows.h"
#include "core/system_log.h"

namespace {

// A price qualifies only if the menu has the old one and the new one differs, so a dish whose
// price stays the same selects no menu. The names inside are columns of `changed`, so the two
// conditions work only beside the join that declares it.
const QString hadOldPrice = "(cdmx_cpbzdj = price and price <> new_price)",
              hadOldMemberPrice = "(cdmx_cphydj = member_price and member_price <> new_member_price)",
              fromMenusWithOldPrices = " from c_cdmx join json_to_recordset($1) changed (dish citext, price numeric, "
                                       "new_price numeric, member_price numeric, new_member_price numeric) "
                                       "on cdmx_cpbh = dish and (" +
                                       hadOldPrice + " or " + hadOldMemberPrice + ") ";

QJsonArray AsJson(const PriceChanges &changes)
{
    QJsonArray rows;
    for (const PriceChange &dish : changes)
        rows << QJsonObject{{"dish", dish.dish},
                            {"price", Json(dish.price)},
                            {"new_price", Json(dish.newPrice)},
                            {"member_price", Json(dish.memberPrice)},
                            {"new_member_price", Json(dish.newMemberPrice)}};
    return rows;
}

} // namespace

QStringList MenusWithOldPrices(Sql &sql, const PriceChanges &changes)
{
    return TrimmedTextsOf(sql.Query("select cd_mc from c_cd where cd_bh in (select cdmx_cdbh" + fromMenusWithOldPrices +
                                        ") order by cd_bh",
                                    AsJson(changes)),
                          "cd_mc");
}

void ChangeMenus(Transaction &change, const PriceChanges &changes)
{
    // The inner select locks the lines in the order of their ids and keeps the old prices, which
    // the returned columns of c_cdmx no longer show after the update. Say a menu has 20 and 18,
    // and the change is 20 to 22 and 19 to 17: the standard price becomes 22, the member price
    // stays 18. The two subqueries at the end have no alias; PostgreSQL names them cd_mc and
    // cpxx_mc after their inner columns, and the log reads them so.
    const Rows menus = change.Query(
        "update c_cdmx set cdmx_cpbzdj = case when had_price then new_price else cdmx_cpbzdj end, "
        "cdmx_cphydj = case when had_member_price then new_member_price else cdmx_cphydj end "
        "from (select c_cdmx.id as menu_dish, cdmx_cpbzdj as old_price, cdmx_cphydj as old_member_price, new_price, "
        "new_member_price, " +
            hadOldPrice + " as had_price, " + hadOldMemberPrice + " as had_member_price" + fromMenusWithOldPrices +
            "order by c_cdmx.id for update of c_cdmx) was where id = menu_dish "
            "returning old_price, old_member_price, cdmx_cpbzdj, cdmx_cphydj, "
            "(select cd_mc from c_cd where cd_bh = cdmx_cdbh), (select cpxx_mc from c_cpxx where cpxx_bh = cdmx_cpbh)",
        AsJson(changes));
    for (const Row &menu : menus)
        LogChange(change, "修改菜单价格", "菜单：" + menu.Trimmed("cd_mc") + "，菜品：" + menu.Trimmed("cpxx_mc"),
                  {{"标准价格", menu.Amount("old_price"), menu.Amount("cdmx_cpbzdj")},
                   {"会员价格", menu.Amount("old_member_price"), menu.Amount("cdmx_cphydj")}},
                  setupLogModule);
}
