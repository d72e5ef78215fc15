/*
 * Offers packages and dishes for sale, stores what a member buys and reads back what a top-up
 * movement paid for. A chosen plan is only a template: its items come out as PackageItems, and
 * Store writes them as rows of the member's own, without the plan's code. The movement number in
 * these rows is what PaidWith later finds them by, so Store needs it beforehand.
 */
#include "rules/members/package_sales.h"

#include "core/contains_text.h"
#include "core/insert_rows.h"
#include "core/moment_text.h"
#include "rules/members/package_plans.h"
#include "rules/setup_row.h"

Rows PackageSales::Plans() const
{
    return sql_.Query("select hyjc_bh, hyjc_mc, hyjc_zdczje from c_hyjc where hyjc_zt <> 0 order by id");
}

PackageItems PackageSales::ItemsOfPlan(const QString &plan) const
{
    // Reads the lines as the setup screens do, so dishes that no longer exist are left out of the
    // sale too.
    return PackageItemsOf(PackagePlans::Items(sql_, plan));
}

Rows PackageSales::Dishes(const QString &typed) const
{
    return sql_.Query("select cpxx_bh, cpxx_mc, cpxx_bzdj from c_cpxx where cpxx_sfjy = 0 "
                      "and concat_ws(chr(10), cpxx_bh, cpxx_mc, cpxx_jm) ilike $1 order by id",
                      ContainsText(typed));
}

PackageItems PackageSales::PaidWith(const QString &movement) const
{
    // Matches the member as well as the movement number. The left join keeps an item whose dish is
    // gone, though without name and price. The price is today's, from c_cpxx, since Store does not
    // keep one.
    return PackageItemsOf(sql_.Query(
        "select c_hyjcjl.id, c_cpxx.id as dish, hyjcjl_cpbh as bh, cpxx_mc as mc, cpxx_bzdj as dj, "
        "hyjcjl_lx as lx, hyjcjl_xcxs as xcxs, hyjcjl_xcxssl::integer as xcxssl, hyjcjl_dckc as dckc, hyjcjl_bz as bz "
        "from c_hyczjl join c_hyjcjl on hyjcjl_hybh = hycz_hybh and hyjcjl_hyczbh = hycz_bh "
        "left join c_cpxx on cpxx_bh = hyjcjl_cpbh where hycz_bh = $1 order by c_hyjcjl.id",
        movement));
}

void PackageSales::Store(Transaction &change, const QString &member, const PackageItems &items, const QString &movement,
                         const LoginState &login)
{
    std::vector<SeenRow> dishes;
    for (const PackageItem &item : items) dishes.push_back({item.dish, item.dishId});
    // Must come before the insert, within the same transaction. Code and id together tell the dish
    // that was chosen from another that has the same code.
    HoldSeen(change, "c_cpxx", dishes, "菜品[%1]"); // nobody pays for what has left the menu meanwhile
    // Taken once, so that all items of a sale bear the same minute.
    const QString now = MinuteText();
    QJsonArray rows;
    for (const PackageItem &item : items)
        rows << QJsonObject{{"hyjcjl_hybh", member},
                            {"hyjcjl_cpbh", item.dish},
                            {"hyjcjl_lx", Json(item.inMinutes)},
                            {"hyjcjl_xcxs", Json(item.isUnlimited)},
                            {"hyjcjl_xcxssl", item.amount},
                            {"hyjcjl_dckc", item.eachTime},
                            {"hyjcjl_czy", login.OperatorName},
                            {"hyjcjl_rq", now},
                            {"hyjcjl_hyczbh", movement},
                            {"hyjcjl_bz", item.description}};
    InsertRows(change, "c_hyjcjl", rows);
}
