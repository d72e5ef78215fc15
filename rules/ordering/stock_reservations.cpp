#include "rules/ordering/stock_reservations.h"

std::map<StockPlace, Money> StockReservations::GoodsIn(const QString &bill, const Quantities &dishes) const
{
    QStringList codes;
    for (const auto &[dish, quantity] : dishes) codes << dish;
    const Recipes recipes(change_, login_, codes);

    std::map<StockPlace, Money> goods;
    Quantities withoutWarehouse;
    for (const auto &[dish, quantity] : dishes) {
        const Recipe &recipe = recipes.Of(dish);
        for (const RecipeGoods &one : recipe.goods) {
            const Money used = quantity.Times(one.amount);
            if (recipe.warehouse.isEmpty()) withoutWarehouse[one.code] += used;
            else goods[{recipe.warehouse, one.code}] += used;
        }
    }
    if (withoutWarehouse.empty()) return goods;
    for (const Row &row :
         change_.Query("select min(bkkdwl_ckbh) as warehouse, bkkdwl_wlbh from c_bkkdwl where bkkdwl_bh = $1 group by bkkdwl_wlbh", bill))
        if (const auto found = withoutWarehouse.find(row.Text("bkkdwl_wlbh")); found != withoutWarehouse.end())
            goods[{row.Text("warehouse"), found->first}] += found->second;
    return goods;
}

void StockReservations::GiveBack(const QString &bill, const Quantities &dishes)
{
    Quantities less;
    for (const auto &[dish, quantity] : dishes) less[dish] = -quantity;
    Reserve(bill, less);
}

void StockReservations::Reserve(const QString &bill, const Quantities &dishes)
{
    QStringList codes, portions;
    for (const auto &[dish, quantity] : dishes) {
        codes << dish;
        portions << quantity.Exact();
    }
    const std::map<StockPlace, Money> goods = GoodsIn(bill, dishes);
    QStringList warehouses, goodsCodes, amounts;
    for (const auto &[place, amount] : goods) {
        warehouses << place.warehouse;
        goodsCodes << place.goods;
        amounts << amount.Exact();
    }

    change_.Execute("insert into c_tempa (djbh, cpbh, cpsl, czy) select $1::citext, dish, quantity, $2::citext "
                    "from unnest($3::citext[], $4::numeric[]) held (dish, quantity) "
                    "on conflict (djbh, cpbh, czy) do update set cpsl = c_tempa.cpsl + excluded.cpsl",
                    bill, login_.OperatorName, codes, portions);
    if (goods.empty()) return;
    change_.Execute("insert into c_tempb (djbh, wlbh, wlsl, ckckbh, czy) select $1::citext, goods, quantity, warehouse, $2::citext "
                    "from unnest($3::citext[], $4::citext[], $5::numeric[]) held (warehouse, goods, quantity) "
                    "on conflict (djbh, czy, ckckbh, wlbh) do update set wlsl = c_tempb.wlsl + excluded.wlsl",
                    bill, login_.OperatorName, warehouses, goodsCodes, amounts);
}

void StockReservations::Release(const QString &bill)
{
    change_.ExecuteLater(
        "with dishes as (delete from c_tempa where djbh = $1 and czy = $2) delete from c_tempb where djbh = $1 and czy = $2", bill,
        login_.OperatorName);
}

void StockReservations::ReleaseAll()
{
    change_.Execute("with dishes as (delete from c_tempa where czy = $1) delete from c_tempb where czy = $1", login_.OperatorName);
}

std::map<StockPlace, Money> StockReservations::ReservedFor(const QString &bill) const
{
    std::map<StockPlace, Money> goods;
    for (const Row &row :
         change_.Query("select ckckbh, wlbh, wlsl from c_tempb where djbh = $1 and czy = $2 and wlsl <> 0", bill, login_.OperatorName))
        goods[{row.Text("ckckbh"), row.Text("wlbh")}] = row.Amount("wlsl");
    return goods;
}

Quantities StockReservations::Dishes(const QStringList &dishes) const
{
    Quantities held;
    for (const Row &row : change_.Query("select cpbh, sum(cpsl) as cpsl from c_tempa where cpbh = any($1::citext[]) group by cpbh", dishes))
        held[row.Text("cpbh")] = row.Amount("cpsl");
    return held;
}

std::map<StockPlace, Money> StockReservations::Goods(const QStringList &goods) const
{
    const Rows rows = change_.Query("select ckckbh, wlbh, sum(wlsl) as wlsl from c_tempb where wlbh = any($1::citext[]) and wlsl > 0 "
                                    "group by ckckbh, wlbh",
                                    goods);
    std::map<StockPlace, Money> held;
    for (const Row &row : rows) held[{row.Text("ckckbh"), row.Text("wlbh")}] = row.Amount("wlsl");
    return held;
}
