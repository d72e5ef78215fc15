/*
 * Stores, changes, cancels and restores table bookings, with one c_ydxx row for each table. The
 * rows of a party share the number in ydxx_zh, and rows with the same ordered dishes name one
 * group in c_ydcp. Each writing method opens its own transaction, holds what it depends on, throws
 * Error to refuse, and commits last, after the rows and their log lines are written. Changes to
 * stored bookings start at HoldParty, which locks the party and reads it afresh, because the
 * operator's view may be old. Who belongs together, which tables clash and where the deposit
 * stands is decided in Bookings.
 */
#include "rules/bookings/booking_entry.h"

#include "core/document_numbers.h"
#include "core/insert_rows.h"
#include "core/moment_text.h"
#include "core/own_changes.h"
#include "core/presence.h"
#include "core/system_log.h"
#include "rules/bookings/booking_periods.h"
#include "rules/bookings/bookings.h"
#include "rules/staff/money_taken.h"

namespace {

constexpr int counterDigits = 4;

// Takes all `count` numbers in one step. `table` is where used numbers are looked up; it may be a
// subselect with an alias, as StoreDishes passes.
QStringList MakeSerialIds(Transaction &change, const QString &table, const QString &column, int count)
{
    DocumentNumbers numbers(change);
    return numbers.TakeNumbers(table, column, numbers.DayStem(), counterDigits, count);
}

// Each table is handed on with code and id, so that the row the operator chose is meant and not
// just its code.
void HoldTables(Transaction &change, const std::vector<BookedTable> &tables)
{
    std::vector<SeenRow> seen;
    for (const BookedTable &table : tables) seen.push_back({table.code, table.id});
    HoldSeen(change, "c_ctxx", seen, "餐台[%1]");
}

// A board that has stood open may still show its old name.
void HoldPeriod(Transaction &change, const QString &period)
{
    // Bookings store the period's name, not its id, so a rename counts like a deletion here. The
    // share lock keeps the row as it is until the transaction ends, while other bookings for the
    // same period can still lock it too.
    if (change.Query("select 1 from c_jcsd where jcsd_mc = $1 for share", period).empty())
        throw Error("就餐时段[" + period + "]已被其他操作员修改或删除，请重新选择！");
}

// As a new group, since the booking's other tables still name the old one. Answers its number; empty without dishes.
QString StoreDishes(Transaction &change, const std::vector<BookedDish> &dishes)
{
    // An empty group number is a valid value for ydxx_ydcpbh: ReadDishes answers no dishes for it.
    if (dishes.empty()) return {};
    std::vector<SeenRow> seen;
    for (const BookedDish &dish : dishes) seen.push_back(dish.dish);
    HoldSeen(change, "c_cpxx", seen, "菜品[%1]");

    // A group whose dishes were all deleted is still named by its booking.
    const QString groups = "(select ydcp_bh from c_ydcp union all select ydxx_ydcpbh from c_ydxx) used";
    // A union takes its column names from the first select, so ydcp_bh covers the numbers from
    // both tables.
    const QString group = MakeSerialIds(change, groups, "ydcp_bh", 1).first();
    QJsonArray rows;
    for (const BookedDish &dish : dishes)
        rows.append(QJsonObject{{"ydcp_bh", group},
                                {"ydcp_cpbh", dish.dish.code},
                                {"ydcp_sl", Json(dish.quantity)},
                                {"ydcp_dj", Json(dish.price)},
                                {"ydcp_bz", dish.note},
                                {"ydcp_sfxy", Json(dish.priceWasAgreed)}});
    InsertRows(change, "c_ydcp", rows);
    return group;
}

// Quantity, price and note are those agreed in the booking, while name and unit come from the
// catalogue as it is now. The inner join drops dishes that the catalogue no longer has, and
// ordering by id keeps them as they were entered.
std::vector<BookedDish> ReadDishes(Sql &sql, const QString &group)
{
    std::vector<BookedDish> dishes;
    for (const Row &row : sql.Query(
             "select c_ydcp.*, c_cpxx.id as dish, cpxx_mc, cpxx_dw from c_ydcp join c_cpxx on cpxx_bh = ydcp_cpbh "
             "where ydcp_bh = $1 and ydcp_bh <> '' order by c_ydcp.id",
             group))
        dishes.push_back({{row.Text("ydcp_cpbh"), row.Id("dish")},
                          row.Quantity("ydcp_sl"),
                          row.Amount("ydcp_dj"),
                          row.Text("ydcp_bz"),
                          row.Text("cpxx_mc"),
                          row.Text("cpxx_dw"),
                          row.Flag("ydcp_sfxy")});
    return dishes;
}

// For the log: prices that were agreed below those of the tables' menus, as far as they are new.
QString LowerPrices(Transaction &change, const Booking &booking, const std::vector<BookedDish> &before = {})
{
    QStringList tables;
    for (const BookedTable &table : booking.tables) tables << table.code;
    QJsonArray agreed;
    // A dish counts as new when `before` has no equal one. For a new booking `before` is empty, so
    // each agreed price is looked at.
    for (const BookedDish &dish : booking.dishes)
        if (dish.priceWasAgreed && std::ranges::find(before, dish) == before.end())
            agreed << QJsonObject{{"code", dish.dish.code}, {"name", dish.name}, {"price", Json(dish.price)}};
    if (agreed.isEmpty()) return {};
    // The usual price is the highest one on the menus of the booked tables' types. With menus at
    // 38 and 42, an agreed 40 is logged as lowered from 42, but an agreed 42 isn't. The aggregate
    // always gives one row, so a dish on none of these menus is measured by its catalogue price
    // cpxx_bzdj.
    std::vector<ChangedValue> lower;
    for (const Row &dish :
         change.Query("select name, price, usual from json_to_recordset($1) agreed (code citext, name text, "
                      "price numeric) join c_cpxx on cpxx_bh = code, "
                      "lateral (select coalesce(max(cdmx_cpbzdj), cpxx_bzdj) as usual from c_ctxx "
                      "join c_ctlx on ctlx_bh = ctxx_ctlxbh join c_cdmx on cdmx_cdbh = ctlx_cdbh "
                      "where ctxx_bh = any($2::citext[]) and cdmx_cpbh = code) menu "
                      "where price < usual order by cpxx_bh",
                      agreed, tables))
        lower.push_back({dish.Text("name") + "单价", dish.Amount("usual"), dish.Amount("price")});
    return ChangesText(lower);
}

// What a changed booking writes by itself: dishes and deposit have rules of their own.
ColumnValues Values(const Booking &booking)
{
    // The table isn't among them either: a row keeps its ydxx_ctbh, and further tables become rows
    // of their own in StoreAddedTables.
    return {{"ydxx_khmc", booking.customer},      {"ydxx_lxdh", booking.phone},
            {"ydxx_ydsd", booking.mealPeriod},    {"ydxx_ydsj", booking.arrival, ColumnValue::WithPrevious},
            {"ydxx_xfrs", booking.guests},        {"ydxx_blsc", booking.minutesHeld},
            {"ydxx_ygmc", booking.salesEmployee}, {"ydxx_bzxx", booking.note}};
}

// What a deed reaches, the chosen table first; none when that is gone, or its guests are here.
Rows HoldParty(Transaction &change, const Bookings &bookings, const SeenRow &chosen, Reach reach)
{
    // The lock has to come before the query. Rows that were read first could be changed by
    // somebody else before they are locked.
    bookings.Lock(change, chosen.code);
    Rows tables = change.Query(Bookings::Party(chosen.code));
    // An id of 0 means that the caller knows only the number. Otherwise the id must match too, or
    // the number now belongs to another row. Party itself answers nothing for seated guests.
    if (tables.empty() || (chosen.id != 0 && chosen.id != tables.front().Id())) return {};
    // Party sorts the chosen booking to the front, so what stays is that one and not just some
    // table of the party.
    if (reach == Reach::OneTable) tables.erase(tables.begin() + 1, tables.end());
    return tables;
}

bool IsCancelled(const Row &booking) { return BookingState(booking.Int("ydxx_zt")) == BookingState::Cancelled; }

// Fills in code and name only, which is enough for the clash check and the log. The rows must have
// been read together with ctxx_mc.
std::vector<BookedTable> TablesOf(const Rows &bookings)
{
    std::vector<BookedTable> tables;
    for (const Row &row : bookings) tables.push_back({row.Text("ydxx_ctbh"), row.Trimmed("ctxx_mc")});
    return tables;
}

// Who is booked for another minute of the meal keeps it when only the day was changed.
QString ArrivalAt(const Row &table, const Booking &booking, const Booking &before)
{
    // With the same arrival and period as before there is nothing to move, and a new time of day
    // is meant for every table that the change reaches. Only when the time stayed and the day or
    // the period changed does each table keep its own.
    const bool isSame = booking.arrival == before.arrival && booking.mealPeriod == before.mealPeriod;
    if (isSame || booking.Time() != before.Time()) return booking.arrival;
    const QString time = table.Text("ydxx_ydsj").mid(11);
    // The day is carried over as a booked day, not as a date. If a party is moved to the 5th and
    // one of its tables is booked for 00:30, that table's date becomes the 6th, while one for
    // 18:30 gets the 5th.
    const QDate day = ArrivalDate(BookedDay(booking.arrival), QTime::fromString(time, "HH:mm"));
    return day.toString(Qt::ISODate) + ' ' + time;
}

// Only the arrival can differ between the tables of a party, so rows with the same resulting
// arrival are saved together. `before` goes along as the state to compare with.
void StoreValues(Transaction &change, const Rows &tables, const Booking &booking, const Booking &before)
{
    std::map<QString, QStringList> byArrival;
    for (const Row &table : tables) byArrival[ArrivalAt(table, booking, before)] << table.Text("id");
    Booking each = booking;
    for (const auto &[arrival, ids] : byArrival) {
        each.arrival = arrival;
        SaveSetupRows(change, "c_ydxx", ids, Values(each), Values(before));
    }
}

// The tables of a party share their dishes until one of them gets others.
void ChangeDishes(Transaction &change, const Rows &tables, const Booking &booking, const Booking &before)
{
    // Works group by group, since tables of one party may already have different dishes. What the
    // operator changed between `before` and `booking` is applied to the stored dishes of each
    // group, so dishes that only another table has aren't replaced by the list on the screen.
    std::map<QString, QStringList> byGroup;
    for (const Row &table : tables) byGroup[table.Text("ydxx_ydcpbh")] << table.Text("id");
    for (const auto &[group, ids] : byGroup) {
        const std::vector<BookedDish> dishes = WithOwnChanges(ReadDishes(change, group), before.dishes, booking.dishes,
                                                              &BookedDish::dish);
        // The old group stays in c_ydcp untouched, because tables outside this change may still
        // name it. If no dish is left, the rows get an empty group number.
        change.Execute("update c_ydxx set ydxx_ydcpbh = $2 where id = any($1::bigint[])", ids,
                       StoreDishes(change, dishes));
    }
}

// Compared by code alone, so a table whose name has changed since isn't taken for a new one.
std::vector<BookedTable> AddedTables(const Booking &booking, const Booking &before)
{
    std::vector<BookedTable> added;
    for (const BookedTable &table : booking.tables)
        if (std::ranges::count(before.tables, table.code, &BookedTable::code) == 0) added.push_back(table);
    return added;
}

// They get what was agreed for the first one.
void StoreAddedTables(Transaction &change, const QString &first, const std::vector<BookedTable> &added,
                      const LoginState &login)
{
    QStringList codes;
    for (const BookedTable &table : added) codes << table.code;
    // A booking of a single table has no party number yet and takes its own. This must precede the
    // insert, which copies ydxx_zh: with an empty one the new rows would belong to nobody.
    change.Execute("update c_ydxx set ydxx_zh = ydxx_id where ydxx_id = $1 and ydxx_zh = ''", first);
    // The two arrays are unnested side by side, so the first number goes with the first code, and
    // they must be equally long. Everything else is copied from the stored row except the time of
    // entry and the operator.
    change.Execute("insert into c_ydxx (ydxx_id, ydxx_ctbh, ydxx_tjsj, ydxx_czy, ydxx_khmc, ydxx_lxdh, ydxx_ydsd, "
                   "ydxx_ydsj, ydxx_xfrs, ydxx_blsc, ydxx_ydyj, ydxx_ygmc, ydxx_bzxx, ydxx_zt, ydxx_ydcpbh, ydxx_zh, "
                   "ydxx_blqs) select number, code, $4, $5, ydxx_khmc, ydxx_lxdh, ydxx_ydsd, ydxx_ydsj, ydxx_xfrs, "
                   "ydxx_blsc, ydxx_ydyj, ydxx_ygmc, ydxx_bzxx, ydxx_zt, ydxx_ydcpbh, ydxx_zh, ydxx_blqs "
                   "from c_ydxx, unnest($2::citext[], $3::citext[]) added (number, code) where ydxx_id = $1",
                   first, MakeSerialIds(change, "c_ydxx", "ydxx_id", int(added.size())), codes, MinuteText(),
                   login.OperatorName);
}

QString NamesOf(const std::vector<BookedTable> &tables)
{
    QStringList names;
    for (const BookedTable &table : tables) names << table.name.trimmed();
    return names.join("、");
}

// For the log.
QString DroppedDishes(const Booking &booking, const Booking &before)
{
    // A dish is dropped when its code and id are gone from the list. One that went from 3 portions
    // to 1 is not mentioned.
    QStringList names;
    for (const BookedDish &dish : before.dishes)
        if (std::ranges::count(booking.dishes, dish.dish, &BookedDish::dish) == 0)
            names << dish.name + dish.quantity.Shortest() + dish.unit;
    return names.isEmpty() ? QString() : "，取消菜品：" + names.join("、");
}

} // namespace

Booking BookingEntry::Read(const SeenRow &booking) const
{
    const LaterRows party = db_.QueryLater(Bookings::Party(booking.code));
    // An id of 0 accepts whichever row has the number. The table is joined strictly, so a booking
    // whose table was deleted counts as gone, but a missing table type does no harm.
    const auto row = db_.First("select c_ydxx.*, ctxx_mc, ctxx_rnrs, ctlx_mc, c_ctxx.id as ctxx_id from c_ydxx "
                               "join c_ctxx on ctxx_bh = ydxx_ctbh left join c_ctlx on ctlx_bh = ctxx_ctlxbh "
                               "where ydxx_id = $1 and $2::bigint in (0, c_ydxx.id)",
                               booking.code, booking.id);
    if (!row) throw Error("该预订或其餐台已被其他操作员删除！");
    // Party lists this booking first, so mid(1) leaves the names of the other tables. For seated
    // guests Party is empty, and so is that list.
    return {.row = SeenRow::From(*row, "ydxx_id"),
            .customer = row->Text("ydxx_khmc"),
            .phone = row->Text("ydxx_lxdh"),
            .mealPeriod = row->Text("ydxx_ydsd"),
            .arrival = row->Text("ydxx_ydsj"),
            .guests = row->Int("ydxx_xfrs"),
            .minutesHeld = row->Int("ydxx_blsc"),
            .deposit = row->Amount("ydxx_ydyj"),
            .salesEmployee = row->Text("ydxx_ygmc"),
            .note = row->Text("ydxx_bzxx"),
            .state = BookingState(row->Int("ydxx_zt")),
            .tables = {{row->Text("ydxx_ctbh"), row->Text("ctxx_mc"), row->Text("ctlx_mc"), row->Int("ctxx_rnrs"),
                        row->Id("ctxx_id")}},
            .others = TrimmedTextsOf(*party, "ctxx_mc").mid(1),
            .dishes = ReadDishes(db_, row->Text("ydxx_ydcpbh"))};
}

// Needs at least one table, since the first number is the answer. Everything that can refuse
// because of other operators comes before the booking rows are inserted.
QString BookingEntry::SaveNewBooking(const Booking &booking)
{
    Transaction change(db_);
    HoldTables(change, booking.tables);
    HoldPeriod(change, booking.mealPeriod);
    Bookings::RefuseClash(change, booking);
    // One group serves all tables of the booking; ChangeDishes splits it later if a table gets
    // other dishes.
    const QString dishGroup = StoreDishes(change, booking.dishes);
    const QStringList ids = MakeSerialIds(change, "c_ydxx", "ydxx_id", int(booking.tables.size()));
    const QString now = MinuteText();
    QJsonArray rows;
    // `rows` grows by one with each table, so its size picks the number that belongs to it. The
    // full deposit stands in every row: 300 for three tables is stored as three times 300 and
    // still means 300. Those three rows carry the first one's number as ydxx_zh, whereas a single
    // table gets an empty one.
    for (const BookedTable &table : booking.tables)
        rows.append(QJsonObject{{"ydxx_id", ids[rows.size()]},
                                {"ydxx_ctbh", table.code},
                                {"ydxx_khmc", booking.customer},
                                {"ydxx_lxdh", booking.phone},
                                {"ydxx_ydsd", booking.mealPeriod},
                                {"ydxx_ydsj", booking.arrival},
                                {"ydxx_tjsj", now},
                                {"ydxx_xfrs", booking.guests},
                                {"ydxx_blsc", booking.minutesHeld},
                                {"ydxx_ydyj", Json(booking.deposit)},
                                {"ydxx_ygmc", booking.salesEmployee},
                                {"ydxx_bzxx", booking.note},
                                {"ydxx_czy", login_.OperatorName},
                                {"ydxx_ydcpbh", dishGroup},
                                {"ydxx_zh", ids.size() > 1 ? ids.first() : QString("")}});
    InsertRows(change, "c_ydxx", rows);
    QString deposit = ChangesText({{"预订押金", Money{}, booking.deposit}}); // once for all tables
    const QString prices = LowerPrices(change, booking);
    // Each table gets its own log line. std::exchange empties the deposit text after the first, or
    // the log would seem to show it paid several times.
    for (const BookedTable &table : booking.tables)
        Log(change, "添加预订", table.name, "，客户电话：" + booking.phone + std::exchange(deposit, {}) + prices);
    change.Commit();
    return ids.first();
}

// Three states meet here: `booking` is what the operator wants, `before` what was on the screen,
// and `tables` what is stored now. The order of steps matters, because the deposit and clash rules
// look up rows by the meal at which they stand at that moment.
void BookingEntry::SaveChangedBooking(const Booking &booking, const Booking &before, Reach reach)
{
    const std::vector<BookedTable> added = AddedTables(booking, before);
    Transaction change(db_);
    if (!added.empty()) HoldTables(change, added);
    const Bookings bookings(db_);
    const Rows tables = HoldParty(change, bookings, booking.row, reach);
    // Judged by the stored state, not by `before`. Seated guests give an empty list, and late ones
    // may still be changed.
    if (tables.empty() || IsCancelled(tables.front())) throw Error("该预订状态已经改变，不能修改！");
    const Row &stored = tables.front();
    // From here on `party` stands for the tables that the change really reaches, which may be more
    // than the one on the screen.
    Booking party = booking;
    party.tables = TablesOf(tables);
    // The same meal means the same period and booked day, whatever the time: from 23:30 to 00:30
    // of the next date is no move if the period stays.
    const auto sameMeal = [](const Booking &one, const QString &period, const QString &arrival) {
        return one.mealPeriod == period && BookedDay(one.arrival) == BookedDay(arrival);
    };
    // It is a move only if the operator chose another meal and the booking isn't stored there
    // already, as when a colleague has moved it meanwhile.
    const bool isMoved = !sameMeal(booking, before.mealPeriod, before.arrival) &&
                         !sameMeal(booking, stored.Text("ydxx_ydsd"), stored.Text("ydxx_ydsj"));
    const Money held = stored.Amount("ydxx_ydyj");
    // An untouched deposit follows the stored one: if 200 was shown and 300 is stored by now, 300
    // stays. A changed one has to start from the amount that was shown.
    if (booking.deposit == before.deposit) party.deposit = held;
    else MustBeAsShown("预订押金", before.deposit, held);
    // It is the whole party's, also if one of its tables leaves for another meal.
    if (party.deposit != held) bookings.SetDeposit(change, booking.row.code, party.deposit);
    // A booking that stays at its meal can be edited even if its period has been renamed or
    // deleted since.
    if (isMoved || !added.empty()) HoldPeriod(change, booking.mealPeriod);
    if (!added.empty()) // the party itself may have them
        Bookings::RefuseClash(change, {.mealPeriod = booking.mealPeriod, .arrival = booking.arrival, .tables = added});
    Money atOtherMeal;
    // Has to be worked out before StoreValues. Once a party of two with a deposit of 200 stood at
    // the new meal, its second table would be found there as somebody already present, and 200
    // would become 400.
    if (isMoved) {
        Bookings::RefuseClash(change, party);
        atOtherMeal = bookings.DepositWhenMoved(change, stored, party, reach);
    }
    StoreValues(change, tables, booking, before);
    if (booking.dishes != before.dishes) ChangeDishes(change, tables, booking, before);
    // Comes after StoreValues, because SetDeposit reaches the tables of the meal at which the
    // booking stands now. Tables left at the old meal keep their amount.
    if (isMoved) bookings.SetDeposit(change, booking.row.code, atOtherMeal);
    // Needs the new arrival and holding time in the rows, since these decide whether a late
    // booking is still held.
    bookings.HoldAgain(change, party, TextsOf(tables, "ydxx_id"));
    // Comes last among the writes, so that the copied row already has the new values, dishes,
    // deposit and state.
    if (!added.empty()) StoreAddedTables(change, booking.row.code, added, login_);
    // `stored` was read before any change, so a single booking that only now gets a second table
    // doesn't count as a party here.
    const bool isOfSome = !stored.Text("ydxx_zh").isEmpty() && !booking.HasTermsOf(before);
    Log(change, "修改预订", booking.customer,
        (isOfSome ? "，餐台：" + NamesOf(party.tables) : "") + (added.empty() ? "" : "，增加餐台：" + NamesOf(added)) +
            ChangesText({{"预抵时间", before.arrival, booking.arrival}, {"预订押金", held, party.deposit}}) +
            DroppedDishes(booking, before) + LowerPrices(change, party, before.dishes));
    change.Commit();
}

// Late bookings can be cancelled like expected ones; those that are cancelled already or seated
// are refused.
void BookingEntry::Cancel(const SeenRow &booking, Reach reach)
{
    SetState(booking, reach, BookingState::Cancelled, "取消预订", NotToCancel);
}

// The tables come back as expected, even if they were late when they were cancelled.
void BookingEntry::Restore(const SeenRow &booking, Reach reach)
{
    SetState(booking, reach, BookingState::Expected, "恢复预订", NotToRestore);
}

// `day` is a booked day: an arrival at 00:30 on the next date is found as well. A table may have
// been cancelled several times for one meal, and the highest id wins.
SeenRow BookingEntry::FindCancelled(const QString &table, const QString &period, QDate day) const
{
    const ArrivalsOf thatDay({day, day});
    const auto found = db_.First(
        "select id, ydxx_id from c_ydxx where ydxx_zt = 2 and ydxx_ctbh = $1 and ydxx_ydsd = $2 "
        "and ydxx_ydsj between $3 and $4 order by id desc limit 1",
        table, period, thatDay.first, thatDay.last);
    return found ? SeenRow::From(*found, "ydxx_id") : SeenRow();
}

// A front desk may have seated the guests meanwhile.
void BookingEntry::SetState(const SeenRow &booking, Reach reach, BookingState to, const QString &logKind,
                            const QString &refusal)
{
    Transaction change(db_);
    const Bookings bookings(db_);
    const Rows tables = HoldParty(change, bookings, booking, reach);
    const bool isRestored = to == BookingState::Expected;
    // To be restored a booking must be cancelled, and to be cancelled it must not be. An empty
    // list means that it is gone or seated.
    if (tables.empty() || IsCancelled(tables.front()) != isRestored) throw Error(refusal);
    if (isRestored) {
        const Row &first = tables.front();
        HoldPeriod(change, first.Text("ydxx_ydsd")); // without it no board would show them
        // The first table's meal stands for them all, since Party lists only rows of the same
        // meal. The clash check looks at expected bookings only, so these cancelled rows can't
        // clash with themselves.
        const Booking restored{
            .mealPeriod = first.Text("ydxx_ydsd"), .arrival = first.Text("ydxx_ydsj"), .tables = TablesOf(tables)};
        Bookings::RefuseClash(change, restored); // a table may have gone to others, or to the party once more
        bookings.LeaveDepositWithOthers(change, TextsOf(tables, "ydxx_id"));
    }
    // When one of three tables is cancelled and the others still hold the deposit of 300,
    // DepositAtStake answers nothing and no refund is logged. When the whole party goes, the 300
    // is given back. It is asked before the state changes, because its answer depends on that
    // state.
    const bool isWholeGone = !isRestored && reach == Reach::WholeParty;
    const Money deposit = isWholeGone ? tables.front().Amount("ydxx_ydyj")
                                      : bookings.DepositAtStake(tables.front().Text("ydxx_id"));
    // Only the state changes. The amount stays in a cancelled row, where a later restoring finds
    // it.
    change.Execute("update c_ydxx set ydxx_zt = $2 where id = any($1::bigint[])", TextsOf(tables, "id"), int(to));
    QString money; // once for all tables
    if (deposit != Money{}) money = (isRestored ? "，收取押金：" : "，退还押金：") + deposit.Text() + "元";
    for (const Row &table : tables)
        Log(change, logKind, table.Text("ctxx_mc"),
            "，客户名称：" + table.Trimmed("ydxx_khmc") + "，预抵时间：" + table.Text("ydxx_ydsj") +
                std::exchange(money, {}));
    change.Commit();
}

// `more` follows the closing bracket directly, which is why the texts built above begin with a
// comma.
void BookingEntry::Log(Transaction &change, const QString &kind, const QString &name, const QString &more) const
{
    const QString start = place_ == BookedFrom::List ? "预订餐台：[" : "预订餐台或房间：[";
    WriteSystemLog(change, kind, start + name + "]" + more, bookingsModule);
}
