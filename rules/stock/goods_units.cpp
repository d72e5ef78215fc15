#include "rules/stock/goods_units.h"

#include "rules/setup_row.h"

Rows GoodsUnits::List() const { return db_.Query("select * from c_dw order by dw_xh, id"); }

Rows GoodsUnits::ForGoods() const { return db_.Query("select * from c_dw where dw_syfw <> 2 order by dw_xh, id"); }

Rows GoodsUnits::ForDishes() const { return db_.Query("select * from c_dw where dw_syfw <> 1 order by dw_xh, id"); }

bool GoodsUnits::IsTaken(const QString &name) const
{
    return !db_.Query("select 1 from c_dw where dw_mc = $1", name).empty();
}

void GoodsUnits::Add(const GoodsUnit &unit)
{
    db_.Execute("insert into c_dw (dw_mc, dw_xh, dw_syfw) values ($1, $2, $3)", unit.dw_mc, unit.dw_xh, unit.dw_syfw);
}

void GoodsUnits::Change(const GoodsUnit &unit)
{
    Transaction change(db_);
    SaveSetupRow(change, "c_dw", "dw_mc", unit.dw_mc, {{"dw_xh", unit.dw_xh}, {"dw_syfw", unit.dw_syfw}});
    change.Commit();
}

void GoodsUnits::Remove(const QString &name) { db_.Execute("delete from c_dw where dw_mc = $1", name); }
