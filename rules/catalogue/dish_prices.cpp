/*
 * Builds the queries for a dish's price and turns their rows into structs. The join fragments
 * expect menu, dining slot and weekday as $1 to $3, which Values supplies in that order; Of adds
 * the dish codes as $4, and From reads the aliased columns back. SpecialsSoldOn numbers its
 * parameters separately and gives the quantities that a caller can pass to SaleLimits::Left.
 */
#include "rules/catalogue/dish_prices.h"

#include <QDate>

#include <algorithm>

// The weekdays of a special are stored as digits: 7 Sunday, 1 Monday … 6 Saturday.
const QString DishPrices::sources =
    "c_cpxx left join c_cdmx on cdmx_cdbh = $1 and cdmx_cpbh = cpxx_bh left join (select distinct on (tjcp_cpbh) * "
    "from c_tjcp where tjcp_cdbh = $1 and tjcp_sdbh in ('*', $2) and strpos(tjcp_xq::text, $3) > 0 "
    "order by tjcp_cpbh, id) special on tjcp_cpbh = cpxx_bh";

// Both prices fall back to the dish's own when it has no line on the menu, or a line with a null
// price.
const QString DishPrices::columns =
    "cdmx_cpbh, coalesce(cdmx_cpbzdj, cpxx_bzdj) as usual_price, coalesce(cdmx_cphydj, cpxx_hydj) as member_price, "
    "special.id as special, tjcp_cpbh, tjcp_bzdj, tjcp_hydj, tjcp_txgsl, tjcp_zxgsl";

// The tighter limit wins. With perDay 10, perTable 2, 7 sold today and 1 at this table, 3 are left
// for the day but only 1 for the table, so 1 is returned.
std::optional<Quantity> SaleLimits::Left(Quantity today, Quantity atTable) const
{
    std::optional<Quantity> left;
    if (perDay != Quantity{}) left = perDay - today;
    if (perTable != Quantity{}) left = std::min(left.value_or(perTable), perTable - atTable);
    return left;
}

DishPrices DishPrices::From(const Row &row)
{
    DishPrices prices{.usual = {row.Amount("usual_price"), row.Amount("member_price")}};
    // The special is left-joined, so a null tjcp_cpbh means that none applies to this slot and
    // weekday.
    if (row.IsNull("tjcp_cpbh")) return prices;
    const Money forMembers = row.Amount("tjcp_hydj"); // 0: the same
    prices.special = {row.Amount("tjcp_bzdj"), forMembers == Money{} ? std::nullopt : std::optional(forMembers),
                      row.Id("special")};
    prices.limits = {row.Quantity("tjcp_txgsl"), row.Quantity("tjcp_zxgsl")};
    return prices;
}

std::vector<SqlValue> DishPrices::Values(const QString &menu, const LoginState &login, const QDate &today)
{
    // Qt counts Monday as 1 and Sunday as 7, which are the digits that strpos looks for in
    // tjcp_xq.
    return {menu, login.DiningSlotCode, QString::number(today.dayOfWeek())};
}

Sql::Statement DishPrices::Of(const QStringList &dishes, const QString &menu, const LoginState &login,
                              const QDate &today)
{
    std::vector<SqlValue> values = Values(menu, login, today);
    values.push_back(dishes);
    return {"select cpxx_bh, " + columns + " from " + sources + " where cpxx_bh = any($4::citext[])", values};
}

// The day's lines are many: without such a limit the server doesn't look at them. Older lines name only the price of
// their special.
Sql::Statement DishPrices::SpecialsSoldOn(const QDate &day, const QStringList &dishes, const QString &exceptBill)
{
    // Bills are picked by number: for 5 March 2024 from "KD240305" up to, but without, "KD240306".
    const auto stem = [](const QDate &date) { return "KD" + date.toString("yyMMdd"); };
    return {"with limited as (select id, tjcp_cpbh, tjcp_bzdj, tjcp_txgsl from c_tjcp "
            "where tjcp_txgsl > 0 and ($4::citext[] = '{}' or tjcp_cpbh = any($4::citext[]))), "
            "sold as (select dish, quantity, special, price from ("
            "select bkkdmx_bh as bill, bkkdmx_cpbh as dish, bkkdmx_cpsl as quantity, bkkdmx_tjid as special, "
            "bkkdmx_tjdj as price from c_bkkdmx where bkkdmx_tjdj is not null "
            "union all select djbh, cpbh, tjsl, tjid, null from c_tempa where tjsl > 0) line "
            "where bill >= $1 and bill < $2 and bill <> $3 and exists (select from limited) "
            "and dish in (select tjcp_cpbh from limited)) "
            "select id, tjcp_txgsl as per_day, coalesce(sum(quantity), 0) as quantity from limited "
            "left join sold on dish = tjcp_cpbh and coalesce(special = id, price = tjcp_bzdj) group by id, tjcp_txgsl",
            {stem(day), stem(day.addDays(1)), exceptBill, dishes}};
}
