/*
 * Holds dishes in c_tempa and the goods for them in c_tempb, by bill and operator. Reserving again
 * adds to what is held, so the amounts passed are increases, not totals. The releasing methods
 * clear both tables in one statement, for a bill, for the operator, or for operators who are gone.
 * The static methods just build the queries on what is held; the caller runs them.
 */
#include "rules/ordering/stock_reservations.h"

#include "core/insert_rows.h"
#include "core/presence.h"

void StockReservations::Reserve(const QString &bill, const Quantities &dishes, const Specials &specials)
{
    // For callers without recipes at hand; the other overload spares those who have them these
    // queries.
    QStringList codes;
    for (const auto &[dish, quantity] : dishes) codes << dish;
    Reserve(bill, dishes, Recipes(change_, login_, codes), specials);
}

void StockReservations::Reserve(const QString &bill, const Quantities &dishes, const Recipes &recipes,
                                const Specials &specials)
{
    QJsonArray heldDishes, heldGoods;
    std::vector<Portion> made;
    for (const auto &[dish, quantity] : dishes) {
        heldDishes << QJsonObject{{"cpbh", dish}, {"cpsl", Json(quantity)}, {"tjsl", 0}, {"tjid", 0}};
        made.push_back({dish, quantity});
    }
    // Specials get rows of their own with cpsl 0, so their portions don't count twice in sums of
    // cpsl. The dish code is left out, and the statement looks it up by tjid.
    for (const auto &[special, quantity] : specials)
        heldDishes << QJsonObject{{"cpsl", 0}, {"tjsl", Json(quantity)}, {"tjid", special}};
    // Goods follow from `dishes` alone: portions sold at a special price have to be in there as
    // well.
    for (const GoodsUse &use : recipes.GoodsIn(made))
        heldGoods << QJsonObject{
            {"ckckbh", use.place.warehouse}, {"wlbh", use.place.goods}, {"wlsl", Json(use.quantity)}};
    // GoodsIn separates by department, which c_tempb doesn't have, so the goods are summed first.
    // Two rows with the same key in one insert would make `on conflict do update` fail. With 0.5
    // held already, another 0.3 makes 0.8.
    change_.ExecuteLater(
        "with dishes as (insert into c_tempa (djbh, cpbh, cpsl, tjsl, tjid, czy) "
        "select $1::citext, coalesce(cpbh, (select tjcp_cpbh from c_tjcp where c_tjcp.id = tjid), ''), cpsl, tjsl, "
        "tjid, $2::citext from json_populate_recordset(null::c_tempa, $3) "
        "on conflict (djbh, cpbh, czy, tjid) do update "
        "set cpsl = c_tempa.cpsl + excluded.cpsl, tjsl = c_tempa.tjsl + excluded.tjsl) "
        "insert into c_tempb (djbh, wlbh, wlsl, ckckbh, czy) "
        "select $1::citext, wlbh, sum(wlsl), ckckbh, $2::citext "
        "from json_populate_recordset(null::c_tempb, $4) group by ckckbh, wlbh on conflict (djbh, czy, ckckbh, wlbh) "
        "do update set wlsl = c_tempb.wlsl + excluded.wlsl",
        bill, login_.OperatorName, heldDishes, heldGoods);
}

void StockReservations::Release(const QString &bill)
{
    // PostgreSQL carries out a delete inside `with` even though the main statement doesn't refer
    // to it.
    change_.ExecuteLater("with dishes as (delete from c_tempa where djbh = $1 and czy = $2) delete from c_tempb "
                         "where djbh = $1 and czy = $2",
                         bill, login_.OperatorName);
}

void StockReservations::ReleaseAll()
{
    change_.Execute("with dishes as (delete from c_tempa where czy = $1) delete from c_tempb where czy = $1",
                    login_.OperatorName);
}

void StockReservations::ReleaseOfAbsent()
{
    // Holders are taken from both tables, as someone may have rows in just one. Being online in
    // another module doesn't count: without a live front desk entry the holds are dropped. The
    // operator's own stay.
    change_.ExecuteLater(
        "with absent as (select czy from (select czy from c_tempa union select czy from c_tempb) holder "
        "where czy <> $1 and not exists (select from c_online "
        "where u_name = czy and soft_name = $2 and IsOnline(id))), "
        "dishes as (delete from c_tempa where czy in (select czy from absent)) "
        "delete from c_tempb where czy in (select czy from absent)",
        login_.OperatorName, frontDeskModule);
}

Sql::Statement StockReservations::Of(const QString &bill, const LoginState &login)
{
    // tjid 0 leaves out the rows of specials.
    return {"select cpbh, cpsl from c_tempa where djbh = $1 and czy = $2 and tjid = 0", {bill, login.OperatorName}};
}

Sql::Statement StockReservations::OfDishes(const QStringList &dishes, const QString &bill)
{
    // Sums over all operators. With 2 held on this bill and 3 on another, cpsl is 5 and elsewhere
    // 3; elsewhere is null, not 0, when no other bill holds the dish.
    return {"select cpbh, sum(cpsl) as cpsl, sum(cpsl) filter (where djbh <> $2) as elsewhere from c_tempa "
            "where cpbh = any($1::citext[]) and cpsl > 0 group by cpbh",
            {dishes, bill}};
}

Sql::Statement StockReservations::OfGoods(const QStringList &goods)
{
    // Counts all bills and operators, this one's included, separately for each warehouse.
    return {"select ckckbh, wlbh, sum(wlsl) as wlsl from c_tempb where wlbh = any($1::citext[]) and wlsl > 0 "
            "group by ckckbh, wlbh",
            {goods}};
}
