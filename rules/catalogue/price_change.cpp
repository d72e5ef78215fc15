#include "rules/catalogue/price_change.h"

namespace {

const QString hadOldPrice = "(cdmx_cpbzdj = $2 and $2 <> $3::numeric)",
              hadOldMemberPrice = "(cdmx_cphydj = $4 and $4 <> $5::numeric)",
              where = " where cdmx_cpbh = $1 and (" + hadOldPrice + " or " + hadOldMemberPrice + ")";

} // namespace

QStringList PriceChange::MenusWithOldPrices(Sql &sql) const
{
    return TrimmedTextsOf(
        sql.Query("select cd_mc from c_cdmx join c_cd on cd_bh = cdmx_cdbh" + where + " order by cd_bh", dish, price,
                  newPrice, memberPrice, newMemberPrice),
        "cd_mc");
}

void PriceChange::ChangeMenus(Transaction &change) const
{
    change.Execute("update c_cdmx set cdmx_cpbzdj = case when " + hadOldPrice +
                       " then $3 else cdmx_cpbzdj end, cdmx_cphydj = case when " + hadOldMemberPrice +
                       " then $5 else cdmx_cphydj end" + where,
                   dish, price, newPrice, memberPrice, newMemberPrice);
}
