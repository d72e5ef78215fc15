/*
 * Finds the special-price limits of dishes in two steps: the statement narrows by menu, dish and
 * meal period, and the pass over its rows keeps those of the weekday.
 */
#include "rules/catalogue/special_prices.h"

Sql::Statement SpecialPrices::LimitsNow(const LoginState &login, const QString &menu, const QStringList &dishes)
{
    return {"select tjcp_cpbh, tjcp_xq, tjcp_txgsl, tjcp_zxgsl, tjcp_bzdj from c_tjcp "
            "where tjcp_cdbh = $1 and tjcp_cpbh = any($2::citext[]) and tjcp_sdbh in ('*', $3) order by id",
            {menu, dishes, login.DiningSlotCode}};
}

std::map<QString, SaleLimits, CodeOrder> SpecialPrices::LimitsOn(const QDate &day, const Rows &answer)
{
    std::map<QString, SaleLimits, CodeOrder> limits;
    // Rows come ordered by id and try_emplace keeps the first, so the lowest id wins for a dish.
    for (const Row &row : answer)
        if (AppliesOn(row.Text("tjcp_xq"), day))
            limits.try_emplace(row.Text("tjcp_cpbh"),
                               SaleLimits{row.Amount("tjcp_txgsl"), row.Amount("tjcp_zxgsl"), row.Amount("tjcp_bzdj")});
    return limits;
}
