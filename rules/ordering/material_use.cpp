#include "rules/ordering/material_use.h"

#include "rules/catalogue/output_plans.h"

namespace {

void Issue(Transaction &change, const GoodsUses &uses)
{
    StockBalances::Places places;
    for (const auto &[place, use] : uses) places[place] = use.unitCost; // the stock keeper may just have deleted its row
    StockBalances stock(change, places);
    for (const auto &[place, use] : uses) stock.Issue(place, use.quantity);
    stock.Save();
}

QStringList CodesOf(const Quantities &goods)
{
    QStringList codes;
    for (const auto &[code, quantity] : goods) codes << code;
    return codes;
}

} // namespace

void MaterialUse::Add(const QString &bill, const GoodsUses &uses)
{
    QStringList warehouses, goods, departments, quantities, costs;
    for (const auto &[place, use] : uses) {
        warehouses << place.warehouse;
        goods << place.goods;
        departments << use.department;
        quantities << use.quantity.Exact();
        costs << use.unitCost.Exact();
    }
    if (goods.isEmpty()) return;
    change_.ExecuteLater(
        "insert into c_bkkdwl (bkkdwl_bh, bkkdwl_dbh, bkkdwl_ckbh, bkkdwl_wlbh, bkkdwl_wlmc, bkkdwl_wldw, bkkdwl_wlsl, bkkdwl_wlcbj) "
        "select $1::citext, department, warehouse, spxx_bh, spxx_mc, spxx_dw, quantity, cost "
        "from unnest($2::citext[], $3::citext[], $4::citext[], $5::numeric[], $6::numeric[]) used (warehouse, goods, department, quantity, cost) "
        "join s_spxx on spxx_bh = goods "
        "on conflict (bkkdwl_bh, bkkdwl_ckbh, bkkdwl_wlbh) do update set bkkdwl_wlsl = c_bkkdwl.bkkdwl_wlsl + excluded.bkkdwl_wlsl",
        bill, warehouses, goods, departments, quantities, costs);
}

void MaterialUse::TakeFromStock(const QString &bill, const std::map<StockPlace, Money> &goods, const LoginState &login)
{
    Quantities costs;
    for (const auto &[place, quantity] : goods) costs[place.goods] = {};
    if (costs.empty()) return;
    for (const Row &row : change_.Query("select spxx_bh, spxx_dj from s_spxx where spxx_bh = any($1::citext[])", CodesOf(costs)))
        costs[row.Text("spxx_bh")] = row.Amount("spxx_dj");

    GoodsUses uses;
    for (const auto &[place, quantity] : goods)
        uses[place] = {OutputPlans(login).DepartmentOf(place.warehouse), quantity, costs[place.goods]};
    Issue(change_, uses);
    Add(bill, uses);
}

void MaterialUse::PassOn(const QString &from, const QString &to, const Quantities &goods, Way way)
{
    GoodsUses uses, back;
    for (const Row &row : change_.Query("select distinct on (bkkdwl_wlbh) * from c_bkkdwl where bkkdwl_bh = $1 "
                                        "and bkkdwl_wlbh = any($2::citext[]) order by bkkdwl_wlbh, id",
                                        from, CodesOf(goods))) {
        const StockPlace place{row.Text("bkkdwl_ckbh"), row.Text("bkkdwl_wlbh")};
        uses[place] = {row.Text("bkkdwl_dbh"), goods.at(place.goods), row.Amount("bkkdwl_wlcbj")};
        back[place] = {.quantity = -goods.at(place.goods)};
    }
    if (way == MadeAgain) Issue(change_, uses);
    else Add(from, back);
    Add(to, uses);
}
