#include "rules/ordering/material_use.h"

void MaterialUse::Add(const QString &bill, const GoodsUses &uses)
{
    QStringList warehouses, goods, departments, quantities, costs;
    for (const auto &[place, use] : uses)
        warehouses << place.warehouse, goods << place.goods, departments << use.department, quantities << use.quantity.Exact(),
            costs << use.unitCost.Exact();
    if (goods.isEmpty()) return;
    change_.Execute(
        "insert into c_bkkdwl (bkkdwl_bh, bkkdwl_dbh, bkkdwl_ckbh, bkkdwl_wlbh, bkkdwl_wlmc, bkkdwl_wldw, bkkdwl_wlsl, bkkdwl_wlcbj) "
        "select $1::citext, department, warehouse, spxx_bh, spxx_mc, spxx_dw, quantity, cost "
        "from unnest($2::citext[], $3::citext[], $4::citext[], $5::numeric[], $6::numeric[]) used (warehouse, goods, department, quantity, cost) "
        "join s_spxx on spxx_bh = goods "
        "on conflict (bkkdwl_bh, bkkdwl_ckbh, bkkdwl_wlbh) do update set bkkdwl_wlsl = c_bkkdwl.bkkdwl_wlsl + excluded.bkkdwl_wlsl",
        bill, warehouses, goods, departments, quantities, costs);
}
