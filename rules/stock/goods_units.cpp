#include "rules/stock/goods_units.h"

QStringList GoodsUnits::ForDishes() const
{
    QStringList names;
    for (const Row &unit : db_.Query("select dw_mc from c_dw where dw_syfw <> 1 order by dw_xh, id")) names << unit.Text("dw_mc").trimmed();
    return names;
}

bool GoodsUnits::IsTaken(const QString &name) const { return !db_.Query("select 1 from c_dw where dw_mc = $1", name).empty(); }

void GoodsUnits::Add(const GoodsUnit &unit)
{
    db_.Execute("insert into c_dw (dw_mc, dw_xh, dw_syfw) values ($1, $2, $3)", unit.dw_mc, unit.dw_xh, unit.dw_syfw);
}
