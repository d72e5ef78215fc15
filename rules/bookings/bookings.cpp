/*
 * Keeps the rules that reach over several rows of c_ydxx: who belongs together, how long a table
 * is held, which bookings clash and where the deposit stands. Tables of a party share a non-empty
 * ydxx_zh, and sameBooking narrows them to one period and booked day. Expire turns expected
 * bookings late, TakeUp seats them, and HoldAgain and ExpectAgain lead back to expected. Since
 * each table of a party carries the whole deposit, it is written to all of them and read from one.
 * Methods that are given a transaction leave the commit to their caller.
 */
#include "rules/bookings/bookings.h"

#include "core/moment_text.h"
#include "rules/bookings/booking_periods.h"

namespace {

// A table that was moved to another meal isn't opened with the others.
const QString sameBooking = "(ydxx_id = $1 or ydxx_zh <> '' and (ydxx_zh, ydxx_ydsd, BookedDay(ydxx_ydsj)) = "
                            "(select ydxx_zh, ydxx_ydsd, BookedDay(ydxx_ydsj) from c_ydxx where ydxx_id = $1))";

const QString mayCome = "ydxx_zt in (0, 1)"; // they are expected, or late

// The guests who don't sit yet spread evenly over the tables that are still to come.
const QString bookingRows =
    "select *, (select ygxx_bh from c_ygxx where ygxx_mc = ydxx_ygmc and ygxx_sycy <> 0 order by c_ygxx.id limit 1) "
    "as manager, greatest((ydxx_xfrs - (select coalesce(sum(bkkd_bkrs), 0) from c_bkkd join c_ydxx party "
    "on party.ydxx_id = bkkd_ydbh where party.ydxx_zh = c_ydxx.ydxx_zh and party.ydxx_zh <> '' and bkkd_sfzd = 1) "
    "+ count(*) over () - row_number() over (order by ctxx_ctqybh, ydxx_ctbh collate map_order)) / count(*) over (), "
    "1) as guests from c_ydxx ";

// Its table was held until then.
QString EndedBefore(const QString &now)
{
    // `now` is a piece of SQL, a placeholder or a quoted literal. Moments are stored as text that
    // sorts by time, so they compare directly. A table booked for 18:00 and held 30 minutes is
    // still held at 18:30 and no longer at 18:31; a later ydxx_blqs starts the 30 minutes anew.
    return "(greatest(ydxx_ydsj, ydxx_blqs) < to_char(" + now +
           "::timestamp - make_interval(mins => ydxx_blsc), 'YYYY-MM-DD HH24:MI')::citext)";
}

QString HeldFrom(const QString &now)
{
    // The same span before the arrival: for 18:00 and 30 minutes it begins at 17:30.
    return "ydxx_ydsj <= to_char(" + now +
           "::timestamp + make_interval(mins => ydxx_blsc), 'YYYY-MM-DD HH24:MI')::citext";
}

} // namespace

// Gives the tables of the party that are still to come, with the guests to expect at each. Ten
// guests at three tables, none seated yet, make 4, 3 and 3, and no table gets fewer than 1. Where
// a table allows it by ctxx_sfpt and has open bills, `place` adds a plus and the number after the
// highest bkkd_zctxlh.
Rows Bookings::Together(const QString &id) const
{
    return db_.Query(bookingRows +
                         "join c_ctxx on ctxx_bh = ydxx_ctbh left join c_ctlx on ctlx_bh = ctxx_ctlxbh "
                         "left join c_ctqy on ctqy_bh = ctxx_ctqybh cross join lateral (select ctxx_mc || "
                         "coalesce('+' || max(bkkd_zctxlh) + 1, '') as place from c_bkkd where bkkd_ctbh = ctxx_bh "
                         "and bkkd_sfzd = 1 and ctxx_sfpt <> 0) seats where " +
                         mayCome + " and " + sameBooking + " order by ctxx_ctqybh, ydxx_ctbh collate map_order",
                     id);
}

Rows Bookings::Near(const QString &table, const QDateTime &now) const
{
    constexpr int ahead = 2 * 3600, longestHeldDays = 10; // four digits of minutes are seven days
    const RunningMeal meal = MealAt(BookingPeriods(db_).All(), now);
    // A booking is near if it arrives during the running meal or within two hours, or if now lies
    // in its holding time on either side of the arrival. The outer range of ten days only limits
    // the rows and is wider than any hold.
    return db_.Query("select ydxx_id, ydxx_khmc, ydxx_ydsj from c_ydxx where ydxx_ctbh = $1 and " + mayCome +
                         " and ydxx_ydsj between $6 and $7 and (ydxx_ydsj >= $2 and (ydxx_ydsj < $3 or "
                         "ydxx_ydsj <= $4) or not " +
                         EndedBefore("$5") + " and " + HeldFrom("$5") + ") order by ydxx_ydsj, id",
                     table, MinuteText(meal.begin), MinuteText(meal.end), MinuteText(now.addSecs(ahead)),
                     MinuteText(now), MinuteText(now.addDays(-longestHeldDays)),
                     MinuteText(now.addDays(longestHeldDays)));
}

// Seats one table and hands its deposit over for the bill. The amount is cleared at all tables of
// that meal, so of a party with 300 the first table brings 300 and the next ones nothing.
Money Bookings::TakeUp(Transaction &change, const QString &id) const
{
    // Without the lock two desks could read the same deposit before either has cleared it.
    Lock(change, id);
    const auto booking = change.First("select ydxx_ydyj from c_ydxx where ydxx_id = $1 and " + mayCome, id);
    if (!booking) throw Error(IsOver);
    // From here on the deposit is on the bill, and reception no longer holds it.
    change.Execute("update c_ydxx set ydxx_zt = case ydxx_id when $1 then $2 else ydxx_zt end, ydxx_ydyj = 0 where " +
                       sameBooking,
                   id, int(BookingState::Seated));
    return booking->Amount("ydxx_ydyj");
}

// Answers the booking only if it belongs to the guests of this bill or of open bills joined to it
// by bkkd_zdbh. They are recognised by the party number, or by phone and name together; an empty
// phone, an empty name or the name that a new Booking starts with proves nothing.
std::optional<Row> Bookings::OfGuests(const QString &id, const QString &bill) const
{
    const bool isTheirs = !db_.Query("select 1 from c_bkkd host join c_bkkd guests on guests.bkkd_sfzd = 1 and "
                                     "(guests.id = host.id or guests.bkkd_zdbh = host.bkkd_zdbh and "
                                     "host.bkkd_zdbh <> '') join c_ydxx theirs on theirs.ydxx_id = guests.bkkd_ydbh "
                                     "join c_ydxx booked on booked.ydxx_zh = theirs.ydxx_zh and theirs.ydxx_zh <> '' "
                                     "or (booked.ydxx_lxdh, booked.ydxx_khmc) = (theirs.ydxx_lxdh, theirs.ydxx_khmc) "
                                     "and theirs.ydxx_lxdh <> '' and theirs.ydxx_khmc not in ('', $3) "
                                     "where host.bkkd_bh = $2 and booked.ydxx_id = $1 limit 1",
                                     id, bill, Booking().customer)
                               .empty();
    // Goes through Together so that the row has its share of the guests, and so that a booking no
    // longer to come isn't answered.
    if (isTheirs)
        for (const Row &table : Together(id))
            if (table.Text("ydxx_id") == id) return table;
    return {};
}

// Prefers a bill not marked with '*' in bkkd_sfbd, then the lowest number, and locks the bill but
// not the booking.
QString Bookings::BillOfParty(Transaction &change, const QString &id) const
{
    return change.Value("select bkkd_bh from c_ydxx join c_bkkd on bkkd_ydbh = ydxx_id and bkkd_sfzd = 1 where " +
                            sameBooking + " order by bkkd_sfbd <> '*' desc, bkkd_bh limit 1 for update of c_bkkd",
                        id);
}

// The chosen booking's state decides who is listed: for a cancelled one the cancelled tables, for
// a seated one none, otherwise those expected or late. The chosen one comes first, and callers
// rely on that.
Sql::Statement Bookings::Party(const QString &id)
{
    return {"select c_ydxx.*, ctxx_mc from c_ydxx join c_ctxx on ctxx_bh = ydxx_ctbh where " + sameBooking +
                " and ydxx_zt = any((select case ydxx_zt when 2 then '{2}' when 3 then '{}' else '{0,1}' end "
                "from c_ydxx where ydxx_id = $1)::integer[]) order by ydxx_id <> $1, ctxx_ctqybh, "
                "ydxx_ctbh collate map_order",
            {id}};
}

// Locks the party at all its meals, since deposits are compared across them. The fixed order by id
// lets two operators wait for each other instead of deadlocking.
void Bookings::Lock(Transaction &change, const QString &id) const
{
    change.Execute("select 1 from c_ydxx where ydxx_id = $1 or ydxx_zh <> '' and ydxx_zh = "
                   "(select ydxx_zh from c_ydxx where ydxx_id = $1) order by id for update",
                   id);
}

void Bookings::SetDeposit(Transaction &change, const QString &id, Money deposit) const
{
    change.Execute("update c_ydxx set ydxx_ydyj = $2 where ydxx_zt <> 3 and " + sameBooking, id, deposit);
}

// The deposit stays behind if one table leaves others at the old meal, and is added to what the
// party already has at the new one. With 200 for two tables, the first to move brings 0 and the
// second then brings the 200.
Money Bookings::DepositWhenMoved(Transaction &change, const Row &table, const Booking &moved, Reach reach) const
{
    const auto othersAt = [&](const QString &otherPeriod, const QString &otherArrival) {
        return change.First("select ydxx_ydyj from c_ydxx where ydxx_zh = $1 and ydxx_zh <> '' and ydxx_id <> $2 and " +
                                mayCome + " and ydxx_ydsd = $3 and BookedDay(ydxx_ydsj) = BookedDay($4) limit 1",
                            table.Text("ydxx_zh"), table.Text("ydxx_id"), otherPeriod, otherArrival);
    };
    const bool isLeft = reach == Reach::OneTable && othersAt(table.Text("ydxx_ydsd"), table.Text("ydxx_ydsj"));
    const auto met = othersAt(moved.mealPeriod, moved.arrival);
    return (isLeft ? Money{} : moved.deposit) + (met ? met->Amount("ydxx_ydyj") : Money{});
}

void Bookings::RefuseClash(Transaction &change, const Booking &booking, const QStringList &ids)
{
    QStringList codes;
    for (const BookedTable &table : booking.tables) codes << table.code;
    const QDate day = BookedDay(booking.arrival);
    const ArrivalsOf thatDay({day, day});
    // Row locks can't cover a booking that isn't inserted yet, so two operators could both find
    // the table free. This lock makes them take turns until the transaction ends.
    change.Query("select pg_advisory_xact_lock(hashtext('c_ydxx'))");
    // Only expected bookings are in the way, not late ones. `place` counts from 1 in the order of
    // the booking's tables, and with empty `ids` nobody is exempt.
    const auto clash = change.First(
        "select place from unnest($1::citext[]) with ordinality wanted (code, place) "
        "join c_ydxx on ydxx_ctbh = code where ydxx_zt = 0 and ydxx_ydsd = $2 and ydxx_ydsj between $3 and $4 "
        "and ydxx_id <> all($5::citext[]) order by place limit 1",
        codes, booking.mealPeriod, thatDay.first, thatDay.last, ids);
    if (clash)
        throw Error("[" + booking.tables[clash->Int("place") - 1].name + "]餐台已在该时段预订过，请选择其它餐台！");
}

void Bookings::ExpectAgain(Transaction &change, const QString &id, Money deposit) const
{
    Lock(change, id);
    const auto row = change.First("select c_ydxx.*, ctxx_mc from c_ydxx join c_ctxx on ctxx_bh = ydxx_ctbh "
                                  "where ydxx_id = $1 and ydxx_zt = $2",
                                  id, int(BookingState::Seated));
    if (!row) throw Error("该预订或其餐台已被其他操作员更改，不能恢复！");
    RefuseClash(change, {.mealPeriod = row->Text("ydxx_ydsd"),
                         .arrival = row->Text("ydxx_ydsj"),
                         .tables = {{row->Text("ydxx_ctbh"), row->Trimmed("ctxx_mc")}}});
    // Must come before the deposit: the booking then counts among those to come, so max() has a
    // row to work on. Setting ydxx_blqs to now keeps Expire from calling it late at once.
    change.Execute("update c_ydxx set ydxx_zt = 0, ydxx_blqs = $2 where ydxx_id = $1", id, MinuteText());
    // Others of the party may have come back before, with a deposit that the reception has taken since.
    change.Execute("update c_ydxx set ydxx_ydyj = $2 + (select max(ydxx_ydyj) from c_ydxx where " + mayCome + " and " +
                       sameBooking + ") where " + mayCome + " and " + sameBooking,
                   id, deposit);
}

// While the booking was late its table could be given to others, so the clash check follows as
// soon as one row is expected again. `ids` exempts the booking's own rows.
void Bookings::HoldAgain(Transaction &change, const Booking &booking, const QStringList &ids) const
{
    const int held = change.Execute(
        "update c_ydxx set ydxx_zt = 0 where ydxx_id = any($1::citext[]) and ydxx_zt = 1 and not " + EndedBefore("$2"),
        ids, MinuteText());
    if (held > 0) RefuseClash(change, booking, ids);
}

// The money that changes hands if this table alone is cancelled or restored. It is nothing while
// another table still carries the deposit: at the same meal for a live booking, at any meal for a
// cancelled one.
Money Bookings::DepositAtStake(const QString &id) const
{
    const auto booking = db_.First(
        "select ydxx_ydyj from c_ydxx booking where ydxx_id = $1 and not exists (select 1 from c_ydxx other where "
        "other.ydxx_zh = booking.ydxx_zh and other.ydxx_zh <> '' and other.ydxx_id <> $1 and other.ydxx_zt <> $2 "
        "and other.ydxx_ydyj <> 0 and (booking.ydxx_zt = $2 or (other.ydxx_ydsd, BookedDay(other.ydxx_ydsj)) = "
        "(booking.ydxx_ydsd, BookedDay(booking.ydxx_ydsj))))",
        id, int(BookingState::Cancelled));
    return booking ? booking->Amount("ydxx_ydyj") : Money{};
}

// If others of the party still carry a deposit, the restored tables take over the amount at their
// own meal, or 0 if it stands at another. If nobody does, no row is updated and they keep theirs.
// Call it while they are still cancelled, or they would count as others.
void Bookings::LeaveDepositWithOthers(Transaction &change, const QStringList &ids) const
{
    change.Execute(
        "update c_ydxx set ydxx_ydyj = coalesce(here, 0) from (select max(other.ydxx_ydyj) filter (where other.ydxx_zt "
        "<> 3 and (other.ydxx_ydsd, BookedDay(other.ydxx_ydsj)) = (restored.ydxx_ydsd, BookedDay(restored.ydxx_ydsj))) "
        "as here from c_ydxx restored join c_ydxx other on other.ydxx_zh = restored.ydxx_zh and other.ydxx_zh <> '' "
        "where restored.ydxx_id = $1 and other.ydxx_id <> $1 and other.ydxx_zt <> 2 and other.ydxx_ydyj <> 0 "
        "having count(*) > 0) others where ydxx_id = any($2::citext[])",
        ids.first(), ids);
}

// A deposit keeps even an old booking in the list; without one it must arrive today or later, or
// still be held.
QString Bookings::AreStillToCome(const QDateTime &now)
{
    const QDate today = BookedDay(now);
    return "(" + mayCome + " and (ydxx_ydyj <> 0 or ydxx_ydsj >= '" + ArrivalsOf({today, today}).first + "' or not " +
           EndedBefore("'" + MinuteText(now) + "'") + "))";
}

QString Bookings::WhoIsExpected(const QString &table, const Row &booking)
{
    return "餐台[" + table + "]是客户[" + booking.Trimmed("ydxx_khmc") + "]预订的，预抵时间" +
           booking.Text("ydxx_ydsj").mid(11) + "。<br>";
}

// Rows that another transaction has locked are skipped rather than waited for, and are found again
// by a later call if they are still due.
void Bookings::Expire(const QDateTime &now) const
{
    db_.Execute("update c_ydxx set ydxx_zt = 1 where id in (select id from c_ydxx where ydxx_zt = 0 and " +
                    EndedBefore("$1") + " for update skip locked)",
                MinuteText(now));
}
