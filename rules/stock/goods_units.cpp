/*
 * Lists the units of measure in c_dw and saves or deletes them through the shared setup-row
 * functions. The number in dw_syfw decides which of the two narrower lists a unit appears in.
 */
#include "rules/stock/goods_units.h"

#include "rules/setup_row.h"

namespace {

// The name isn't among the values: it is the code of the row and travels in unit.row.
ColumnValues Values(const GoodsUnit &unit) { return {{"dw_xh", unit.order}, {"dw_syfw", unit.usedFor}}; }

} // namespace

Rows GoodsUnits::List() const { return db_.Query("select * from c_dw order by dw_xh, id"); }

// Leaving out 2 keeps the units for goods only and those for both (1 and 0).
Rows GoodsUnits::ForGoods() const { return db_.Query("select * from c_dw where dw_syfw <> 2 order by dw_xh, id"); }

// The counterpart: leaving out 1 keeps 2 and 0, so a unit with 0 is in both lists.
Rows GoodsUnits::ForDishes() const { return db_.Query("select * from c_dw where dw_syfw <> 1 order by dw_xh, id"); }

bool GoodsUnits::IsTaken(const QString &name) const
{
    return !db_.Query("select 1 from c_dw where dw_mc = $1", name).empty();
}

QString GoodsUnits::Save(const GoodsUnit &unit, const GoodsUnit &before)
{
    Transaction change(db_);
    const QString name = SaveSetupRow(change, "c_dw", unit.row, Values(unit), Values(before));
    change.Commit();
    return name;
}

void GoodsUnits::Remove(const SeenRow &unit) { RemoveSetupRow(db_, "c_dw", unit); }
