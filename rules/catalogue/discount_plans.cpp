#include "rules/catalogue/discount_plans.h"

Rows DiscountPlans::Usable(const QString &period, const QDate &day) const
{
    return db_.Query(
        "select * from c_yhfa where yhfa_sfjy = 0 and yhfa_jcsdbh in ('*', $1) and (yhfa_sfyxq = 0 or $2 between yhfa_yxqks and yhfa_yxqjs) order by yhfa_bh",
        period, day.toString("yyyy-MM-dd"));
}
