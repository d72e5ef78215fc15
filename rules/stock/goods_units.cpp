#include "rules/stock/goods_units.h"

Rows GoodsUnits::List() const { return db_.Query("select * from c_dw order by dw_xh, id"); }

QStringList GoodsUnits::All() const { return NamesWithout(-1); }
QStringList GoodsUnits::ForGoods() const { return NamesWithout(2); }
QStringList GoodsUnits::ForDishes() const { return NamesWithout(1); }

QStringList GoodsUnits::NamesWithout(int use) const
{
    QStringList names;
    for (const Row &unit : List())
        if (unit.Int("dw_syfw") != use) names << unit.Text("dw_mc").trimmed();
    return names;
}

bool GoodsUnits::IsTaken(const QString &name) const { return !db_.Query("select 1 from c_dw where dw_mc = $1", name).empty(); }

void GoodsUnits::Add(const GoodsUnit &unit)
{
    db_.Execute("insert into c_dw (dw_mc, dw_xh, dw_syfw) values ($1, $2, $3)", unit.dw_mc, unit.dw_xh, unit.dw_syfw);
}

void GoodsUnits::Change(const GoodsUnit &unit)
{
    db_.Execute("update c_dw set dw_xh = $2, dw_syfw = $3 where dw_mc = $1", unit.dw_mc, unit.dw_xh, unit.dw_syfw);
}

void GoodsUnits::Remove(const QString &name) { db_.Execute("delete from c_dw where dw_mc = $1", name); }
