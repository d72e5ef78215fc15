/*
 * Adds an operator for each till and sets the figures of the dishes and members that the stations
 * share.
 */
#include "tests/storm/house.h"

#include "core/rights.h"

void House::Prepare(Database &db)
{
    for (int till = 0; till < tills; ++till)
        db.Execute("insert into c_czy (czy_bh, czy_mc, czy_qxzbh) values ($1, $1, $2)", OperatorOf(till), superGroup);
    db.Execute("update c_cpxx set cpxx_sfgq = 1, cpxx_gqsl = 100000 where cpxx_mc in ('红烧肉', '米饭', '啤酒')");
    // The join has no condition between them: three members and two dishes make six rows.
    db.Execute("insert into c_hyjcjl (hyjcjl_hybh, hyjcjl_cpbh, hyjcjl_xcxssl) "
               "select member, cpxx_bh, 50 from unnest($1::citext[]) member, c_cpxx where cpxx_mc in ('啤酒', '米饭')",
               members);
}
