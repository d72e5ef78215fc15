#include "rules/bookings/booking_lists.h"

#include "core/moment_text.h"
#include "rules/bookings/booking_periods.h"

namespace {
const QString withTable = "select c_ydxx.*, ctxx_mc from c_ydxx join c_ctxx on ctxx_bh = ydxx_ctbh ";
} // namespace

Rows BookingLists::Saved(const QString &from, const QString &to, std::optional<BookingState> state, const QString &text,
                         By by) const
{
    // Whole days end when the boards' do; a time that somebody has set is meant as it stands.
    QString first = from, last = to;
    if (by == By::Arrival && from.endsWith(" 00:00") && to.endsWith(" 23:59")) {
        const ArrivalsOf days(
            {QDate::fromString(from.left(10), Qt::ISODate), QDate::fromString(to.left(10), Qt::ISODate)});
        first = days.first;
        last = days.last;
    }
    // What the reception still holds. A party's deposit stands at each of its tables, and is listed once: where guests
    // may still come.
    const QString found = R"sql(
        select booking.*, case when ydxx_zt in (0, 1) and place = 1 then ydxx_ydyj else 0 end as yj
          from (select c_ydxx.*, ctxx_mc,
                       row_number() over (partition by coalesce(nullif(ydxx_zh, ''), ydxx_id), ydxx_ydsd,
                                          BookedDay(ydxx_ydsj) order by ydxx_zt, c_ydxx.id) as place
                  from c_ydxx join c_ctxx on ctxx_bh = ydxx_ctbh where %1 between $1 and $2) booking
         where ydxx_zt = coalesce($3, ydxx_zt)
           and ($4 = '' or concat_ws(chr(10), ydxx_ctbh, ydxx_khmc, ctxx_mc, ydxx_lxdh) ilike '%' || $4 || '%')
         order by ydxx_ydsj, id)sql";
    return sql_.QueryPeriod(found.arg(by == By::Arrival ? "ydxx_ydsj" : "ydxx_tjsj"), first, last,
                            state ? SqlValue(int(*state)) : SqlValue(std::nullopt), LikeText(text));
}

// The window is moved, not the stored time: one that is badly typed must not stop the list.
Rows BookingLists::Reminders(Reminder of, int minutes, const QDateTime &now) const
{
    const QString limit =
        "to_char(%1::timestamp - make_interval(mins => ydxx_blsc * $3), 'YYYY-MM-DD HH24:MI')::citext";
    const bool isEnd = of == Reminder::EndOfHold;
    const QString moment = isEnd ? "greatest(ydxx_ydsj, ydxx_blqs)" : "ydxx_ydsj";
    return sql_.Query(withTable + "where ydxx_zt = 0 and " + moment + " > " + limit.arg("$1") + " and " + moment +
                          " <= " + limit.arg("$2") + " order by ydxx_ydsj, c_ydxx.id",
                      MinuteText(now), MinuteText(now.addSecs(qint64(minutes) * 60)), isEnd);
}
