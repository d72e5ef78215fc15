/*
 * Keeps the units of measure in c_dw, where the name is the key of each write and the name lists
 * are filtered from one ordered query.
 */
#include "rules/catalogue/units.h"

#include "rules/setup_row.h"

Rows Units::List() const { return db_.Query("select * from c_dw order by dw_xh, id"); }

// -1 is no Scope value, so units of all three scopes pass.
QStringList Units::Names() const { return NamesWithout(-1); }

QStringList Units::ForGoods() const { return NamesWithout(Unit::DishesOnly); }

QStringList Units::ForDishes() const { return NamesWithout(Unit::GoodsOnly); }

// The scope given is the one left out: ForGoods passes DishesOnly (2), so units with 0 or 1
// remain.
QStringList Units::NamesWithout(int scope) const
{
    QStringList names;
    for (const Row &row : List())
        if (row.Int("dw_syfw") != scope) names << row.Text("dw_mc");
    return names;
}

bool Units::IsNameTaken(const QString &name) const { return !db_.Query("select 1 from c_dw where dw_mc = $1", name).empty(); }

QString Units::Add(const Unit &unit)
{
    Transaction change(db_);
    AddSetupRow(change, "c_dw", "dw_mc", unit.dw_mc, {{"dw_xh", unit.dw_xh}, {"dw_syfw", unit.dw_syfw}});
    change.Commit();
    return unit.dw_mc;
}

QString Units::Change(const Unit &unit)
{
    Transaction change(db_);
    SaveSetupRow(change, "c_dw", "dw_mc", unit.dw_mc, {{"dw_xh", unit.dw_xh}, {"dw_syfw", unit.dw_syfw}});
    change.Commit();
    return unit.dw_mc;
}

void Units::Remove(const QString &name) { db_.Execute("delete from c_dw where dw_mc = $1", name); }
