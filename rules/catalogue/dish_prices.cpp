#include "rules/catalogue/dish_prices.h"

#include <QDate>

#include <algorithm>

// The weekdays of a special are stored as digits: 7 Sunday, 1 Monday … 6 Saturday.
const QString DishPrices::sources =
    "c_cpxx left join c_cdmx on cdmx_cdbh = $1 and cdmx_cpbh = cpxx_bh left join (select distinct on (tjcp_cpbh) * "
    "from c_tjcp where tjcp_cdbh = $1 and tjcp_sdbh in ('*', $2) and strpos(tjcp_xq::text, $3) > 0 "
    "order by tjcp_cpbh, id) special on tjcp_cpbh = cpxx_bh";

const QString DishPrices::columns =
    "cdmx_cpbh, coalesce(cdmx_cpbzdj, cpxx_bzdj) as usual_price, coalesce(cdmx_cphydj, cpxx_hydj) as member_price, "
    "tjcp_cpbh, tjcp_bzdj, tjcp_hydj, tjcp_txgsl, tjcp_zxgsl";

std::optional<Quantity> SaleLimits::Left(Quantity today, Quantity atTable) const
{
    std::optional<Quantity> left;
    if (perDay != Quantity{}) left = perDay - today;
    if (perTable != Quantity{}) left = std::min(left.value_or(perTable), perTable - atTable);
    return left ? std::optional(std::max(*left, Quantity{})) : std::nullopt;
}

DishPrices DishPrices::From(const Row &row)
{
    DishPrices prices{.usual = {row.Amount("usual_price"), row.Amount("member_price")}};
    if (row.IsNull("tjcp_cpbh")) return prices;
    const Money forMembers = row.Amount("tjcp_hydj"); // 0: the same
    prices.special = {row.Amount("tjcp_bzdj"), forMembers == Money{} ? std::nullopt : std::optional(forMembers), true};
    prices.limits = {row.Quantity("tjcp_txgsl"), row.Quantity("tjcp_zxgsl")};
    return prices;
}

std::vector<SqlValue> DishPrices::Values(const QString &menu, const LoginState &login, const QDate &today)
{
    return {menu, login.DiningSlotCode, QString::number(today.dayOfWeek())};
}

Sql::Statement DishPrices::Of(const QStringList &dishes, const QString &menu, const LoginState &login,
                              const QDate &today)
{
    std::vector<SqlValue> values = Values(menu, login, today);
    values.push_back(dishes);
    return {"select cpxx_bh, " + columns + " from " + sources + " where cpxx_bh = any($4::citext[])", values};
}

// The day's lines are many: without such a limit the server doesn't look at them.
Sql::Statement DishPrices::SpecialsSoldOn(const QDate &day, const QStringList &dishes, const QString &menu,
                                          const QString &exceptBill)
{
    const auto stem = [](const QDate &date) { return "KD" + date.toString("yyMMdd"); };
    const QString limited = "select tjcp_cpbh from c_tjcp where tjcp_cdbh = $5 and tjcp_txgsl > 0 "
                            "and ($4::citext[] = '{}' or tjcp_cpbh = any($4::citext[]))";
    return {"select dish, sum(quantity) as quantity from ("
            "select bkkdmx_bh as bill, bkkdmx_cpbh as dish, bkkdmx_cpsl as quantity from c_bkkdmx "
            "where bkkdmx_tjdj is not null union all select djbh, cpbh, tjsl from c_tempa where tjsl > 0) sold "
            "where bill >= $1 and bill < $2 and bill <> $3 and exists (" +
                limited + ") and dish in (" + limited + ") group by dish",
            {stem(day), stem(day.addDays(1)), exceptBill, dishes, menu}};
}
