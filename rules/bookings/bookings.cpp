#include "rules/bookings/bookings.h"

#include "core/moment_text.h"
#include "rules/bookings/booking.h"

namespace {

// A table that was moved to another meal isn't opened with the others.
const QString sameBooking = "(ydxx_id = $1 or ydxx_zh <> '' and (ydxx_zh, ydxx_ydsd, left(ydxx_ydsj, 10)) = "
                            "(select ydxx_zh, ydxx_ydsd, left(ydxx_ydsj, 10) from c_ydxx where ydxx_id = $1))";

} // namespace

std::optional<Row> Bookings::Find(const QString &id) const
{
    return db_.First("select * from c_ydxx where ydxx_id = $1", id);
}

Rows Bookings::Together(const QString &id) const
{
    return db_.Query(
        "select * from c_ydxx join c_ctxx on ctxx_bh = ydxx_ctbh left join c_ctlx on ctlx_bh = ctxx_ctlxbh "
        "left join c_ctqy on ctqy_bh = ctxx_ctqybh"
        " where ydxx_zt = 0 and " +
            sameBooking + " order by ctxx_ctqybh, ydxx_ctbh collate map_order",
        id);
}

Money Bookings::TakeUp(Transaction &change, const QString &id, Opening opening) const
{
    const int expected = int(opening == FirstTable ? BookingState::Expected : BookingState::Over);
    Lock(change, id);
    const auto booking = change.First("select ydxx_ydyj from c_ydxx where ydxx_id = $1 and ydxx_zt in (0, $2)", id,
                                      expected);
    if (!booking) throw Error(IsOver);
    // From here on the deposit is on the bill, and reception no longer holds it.
    change.Execute("update c_ydxx set ydxx_zt = case ydxx_zt when 0 then 1 else ydxx_zt end, ydxx_ydyj = 0 where " +
                       sameBooking,
                   id);
    return opening == FirstTable ? booking->Amount("ydxx_ydyj") : Money{};
}

void Bookings::Lock(Transaction &change, const QString &id) const
{
    change.Execute("select 1 from c_ydxx where " + sameBooking + " order by id for update", id);
}

void Bookings::SetDeposit(Transaction &change, const QString &id, Money deposit) const
{
    change.Execute("update c_ydxx set ydxx_ydyj = $2 where " + sameBooking, id, deposit);
}

Money Bookings::DepositWhenMoved(Transaction &change, const Row &table, const QString &period, const QString &day) const
{
    const auto othersAt = [&](const QString &otherPeriod, const QString &otherDay) {
        return change.First(
            "select ydxx_ydyj from c_ydxx where ydxx_zh = $1 and ydxx_zh <> '' and ydxx_id <> $2 and ydxx_zt = 0 "
            "and ydxx_ydsd = $3 and left(ydxx_ydsj, 10) = $4 limit 1",
            table.Text("ydxx_zh"), table.Text("ydxx_id"), otherPeriod, otherDay);
    };
    const auto left = othersAt(table.Text("ydxx_ydsd"), table.Text("ydxx_ydsj").left(10)), met = othersAt(period, day);
    return (left ? Money{} : table.Amount("ydxx_ydyj")) + (met ? met->Amount("ydxx_ydyj") : Money{});
}

void Bookings::LeaveDepositWithOthers(Transaction &change, const QString &id) const
{
    change.Execute(
        "update c_ydxx restored set ydxx_ydyj = 0 from c_ydxx other "
        "where restored.ydxx_id = $1 and other.ydxx_id <> $1 "
        "and other.ydxx_zh = restored.ydxx_zh and other.ydxx_zh <> '' and other.ydxx_ydyj <> 0 and (other.ydxx_zt = 1 "
        "or other.ydxx_zt = 0 and (other.ydxx_ydsd, left(other.ydxx_ydsj, 10)) <> "
        "(restored.ydxx_ydsd, left(restored.ydxx_ydsj, 10)))",
        id);
}

void Bookings::Expire(const QDateTime &now) const
{
    db_.Execute("update c_ydxx set ydxx_zt = 1 where ydxx_zt = 0 and "
                "ydxx_ydsj < to_char($1::timestamp - make_interval(mins => ydxx_blsc), 'YYYY-MM-DD HH24:MI')::citext",
                MinuteText(now));
}
