#include "rules/catalogue/sold_out_list.h"

void SoldOutList::Lower(const Quantities &sold)
{
    QStringList dishes, quantities;
    for (const auto &[dish, quantity] : sold) dishes << dish, quantities << quantity.Exact();
    if (dishes.isEmpty()) return;
    // The rows are locked by code first, so that two orders never wait for each other.
    sql_.Execute("with counted as (select c_cpxx.id, sold.quantity from unnest($1::citext[], $2::numeric[]) sold (dish, quantity) "
                 "join c_cpxx on cpxx_bh = sold.dish and cpxx_sfgq = 1 order by cpxx_bh for no key update of c_cpxx) "
                 "update c_cpxx set cpxx_gqsl = cpxx_gqsl - counted.quantity from counted where c_cpxx.id = counted.id",
                 dishes, quantities);
}
