#include "rules/bookings/bookings.h"

namespace {

const QString sameBooking = "(ydxx_id = $1 or ydxx_zh <> '' and ydxx_zh = (select ydxx_zh from c_ydxx where ydxx_id = $1))";

} // namespace

std::optional<Row> Bookings::Find(const QString &id) const { return db_.First("select * from c_ydxx where ydxx_id = $1", id); }

Rows Bookings::Together(const QString &id) const
{
    return db_.Query(
        "select * from c_ydxx join c_ctxx on ctxx_bh = ydxx_ctbh left join c_ctlx on ctlx_bh = ctxx_ctlxbh left join c_ctqy on ctqy_bh = ctxx_ctqybh"
        " where ydxx_zt = 0 and " +
            sameBooking + " order by ydxx_ctbh",
        id);
}

void Bookings::TakeUp(Transaction &change, const QString &id) const
{
    change.Execute("update c_ydxx set ydxx_zt = 1 where ydxx_zt = 0 and " + sameBooking, id);
}
