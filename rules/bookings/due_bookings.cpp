#include "rules/bookings/due_bookings.h"

namespace {

QString Key(const QString &table) { return table.trimmed().toUpper(); }

QString Moment(const QString &time) { return "to_char(" + time + ", 'YYYY-MM-DD HH24:MI')::citext"; }

const QString now = Moment("localtimestamp");
const QString heldSince = Moment("localtimestamp - make_interval(mins => ydxx_blsc)");
const QString shownUntil = Moment("localtimestamp + make_interval(mins => ydxx_blsc)");

} // namespace

// Times are compared as the texts they are stored as: one badly typed time must not stop the map. Nor does it wait for
// whoever changes a booking just now.
const QString DueBookings::question =
    "with expired as (update c_ydxx set ydxx_zt = 1 where id in (select id from c_ydxx where ydxx_zt = 0"
    " and ydxx_ydsj < " +
    now + " and greatest(ydxx_ydsj, ydxx_blqs) < " + heldSince +
    " for update skip locked)) select ydxx_ctbh, ydxx_id from c_ydxx where ydxx_zt = 0"
    " and greatest(ydxx_ydsj, ydxx_blqs) >= " +
    heldSince + " and ydxx_ydsj <= " + shownUntil + " order by ydxx_ydsj, id";

DueBookings::DueBookings(const Rows &answer)
{
    for (const Row &row : answer)
        byTable_.emplace(Key(row.Text("ydxx_ctbh")), row.Trimmed("ydxx_id")); // of two, the guests who come first
}

QString DueBookings::FindDueReservation(const QString &table) const
{
    const auto due = byTable_.find(Key(table));
    return due == byTable_.end() ? QString() : due->second;
}
