#include "rules/catalogue/special_prices.h"

std::map<QString, SaleLimits, CodeOrder> SpecialPrices::LimitsNow(const QString &menu, const QStringList &dishes,
                                                                  const QDate &today) const
{
    std::map<QString, SaleLimits, CodeOrder> limits;
    for (const Row &row :
         sql_.Query("select tjcp_cpbh, tjcp_xq, tjcp_txgsl, tjcp_zxgsl from c_tjcp "
                    "where tjcp_cdbh = $1 and tjcp_cpbh = any($2::citext[]) and tjcp_sdbh in ('*', $3) order by id",
                    menu, dishes, login_.DiningSlotCode))
        if (AppliesOn(row.Text("tjcp_xq"), today))
            limits.try_emplace(row.Text("tjcp_cpbh"), SaleLimits{row.Amount("tjcp_txgsl"), row.Amount("tjcp_zxgsl")});
    return limits;
}
