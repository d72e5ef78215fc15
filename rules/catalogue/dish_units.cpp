/*
 * Reads unit names from c_dw, leaving out those with dw_syfw 1.
 */
#include "rules/catalogue/dish_units.h"

QStringList DishUnits(Sql &sql)
{
    QStringList names;
    for (const Row &unit : sql.Query("select dw_mc from c_dw where dw_syfw <> 1 order by dw_xh, id")) names << unit.Text("dw_mc").trimmed();
    return names;
}
