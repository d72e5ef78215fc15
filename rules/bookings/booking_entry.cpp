#include "rules/bookings/booking_entry.h"

#include "core/document_numbers.h"
#include "core/insert_rows.h"
#include "core/moment_text.h"
#include "core/presence.h"
#include "core/system_log.h"
#include "core/tdm.h"
#include "rules/bookings/bookings.h"
#include "rules/named.h"
#include "rules/setup_row.h"

namespace {

constexpr int counterDigits = 4;

QStringList MakeSerialIds(Transaction &change, const QString &table, const QString &column, int count)
{
    DocumentNumbers numbers(change);
    return numbers.TakeNumbers(table, column, numbers.DayStem(), counterDigits, count);
}

// As a text it comes after every moment of that day.
QString EndOf(const QString &day) { return day + " 24"; }

QStringList CodesOf(const std::vector<BookedTable> &tables)
{
    QStringList codes;
    for (const BookedTable &table : tables) codes << table.code;
    return codes;
}

void HoldTables(Transaction &change, const std::vector<BookedTable> &tables)
{
    std::vector<Named> named;
    for (const BookedTable &table : tables) named.push_back({table.code, table.name});
    HoldAsNamed(change, "c_ctxx", named);
}

// A board that has stood open may still show its old name.
void HoldPeriod(Transaction &change, const QString &period)
{
    if (change.Query("select 1 from c_jcsd where jcsd_mc = $1 for share", period).empty())
        throw Error("就餐时段[" + period + "]已被其他操作员修改或删除，请重新选择！");
}

// One station at a time looks and books.
void RefuseClash(Transaction &change, const Booking &booking)
{
    change.Query("select pg_advisory_xact_lock(hashtext('c_ydxx'))");
    const auto clash = change.First(
        "select place from unnest($1::citext[]) with ordinality wanted (code, place) "
        "join c_ydxx on ydxx_ctbh = code where ydxx_zt = 0 and ydxx_ydsd = $2 and ydxx_ydsj between $3 and $4 "
        "and ydxx_id <> $5 order by place limit 1",
        CodesOf(booking.tables), booking.ydxx_ydsd, booking.Day(), EndOf(booking.Day()), booking.ydxx_id);
    if (clash)
        throw Error("[" + booking.tables[clash->Int("place") - 1].name + "]餐台已在该时段预订过，请选择其它餐台！");
}

// As a new group, since the booking's other tables still name the old one. Answers its number; empty without dishes.
QString StoreDishes(Transaction &change, const std::vector<BookedDish> &dishes)
{
    if (dishes.empty()) return {};
    std::vector<Named> named;
    for (const BookedDish &dish : dishes) named.push_back({dish.ydcp_cpbh, dish.name});
    HoldAsNamed(change, "c_cpxx", named);

    // A group whose dishes were all deleted is still named by its booking.
    const QString groups = "(select ydcp_bh from c_ydcp union all select ydxx_ydcpbh from c_ydxx) used";
    const QString group = MakeSerialIds(change, groups, "ydcp_bh", 1).first();
    QJsonArray rows;
    for (const BookedDish &dish : dishes)
        rows.append(QJsonObject{{"ydcp_bh", group},
                                {"ydcp_cpbh", dish.ydcp_cpbh},
                                {"ydcp_sl", Json(dish.ydcp_sl)},
                                {"ydcp_dj", Json(dish.ydcp_dj)},
                                {"ydcp_bz", dish.ydcp_bz},
                                {"ydcp_sfxy", Json(dish.ydcp_sfxy)}});
    InsertRows(change, "c_ydcp", rows);
    return group;
}

std::vector<BookedDish> ReadDishes(Sql &sql, const QString &group)
{
    std::vector<BookedDish> dishes;
    for (const Row &row : sql.Query("select c_ydcp.*, cpxx_mc, cpxx_dw from c_ydcp join c_cpxx on cpxx_bh = ydcp_cpbh "
                                    "where ydcp_bh = $1 and ydcp_bh <> '' order by c_ydcp.id",
                                    group))
        dishes.push_back({row.Text("ydcp_cpbh"), row.Amount("ydcp_sl"), row.Amount("ydcp_dj"), row.Text("ydcp_bz"),
                          row.Text("cpxx_mc"), row.Text("cpxx_dw"), row.Flag("ydcp_sfxy")});
    return dishes;
}

} // namespace

Booking BookingEntry::Read(const QString &id) const
{
    const auto row = db_.First(
        "select c_ydxx.*, ctxx_mc, ctxx_rnrs, ctlx_mc from c_ydxx join c_ctxx on ctxx_bh = ydxx_ctbh "
        "left join c_ctlx on ctlx_bh = ctxx_ctlxbh where ydxx_id = $1",
        id);
    if (!row) throw Error("该预订或其餐台已被其他操作员删除！");
    return {.ydxx_id = row->Text("ydxx_id"),
            .ydxx_khmc = row->Text("ydxx_khmc"),
            .ydxx_lxdh = row->Text("ydxx_lxdh"),
            .ydxx_ydsd = row->Text("ydxx_ydsd"),
            .ydxx_ydsj = row->Text("ydxx_ydsj"),
            .ydxx_xfrs = row->Int("ydxx_xfrs"),
            .ydxx_blsc = row->Int("ydxx_blsc"),
            .ydxx_ydyj = row->Amount("ydxx_ydyj"),
            .ydxx_ygmc = row->Text("ydxx_ygmc"),
            .ydxx_bzxx = row->Text("ydxx_bzxx"),
            .ydxx_zt = BookingState(row->Int("ydxx_zt")),
            .tables = {{row->Text("ydxx_ctbh"), row->Text("ctxx_mc"), row->Text("ctlx_mc"), row->Int("ctxx_rnrs")}},
            .dishes = ReadDishes(db_, row->Text("ydxx_ydcpbh"))};
}

QString BookingEntry::SaveNewBooking(const Booking &booking)
{
    Transaction change(db_);
    HoldTables(change, booking.tables);
    HoldPeriod(change, booking.ydxx_ydsd);
    RefuseClash(change, booking);
    const QString dishGroup = StoreDishes(change, booking.dishes);
    const QStringList ids = MakeSerialIds(change, "c_ydxx", "ydxx_id", int(booking.tables.size()));
    const QString now = MinuteText();
    QJsonArray rows;
    for (const BookedTable &table : booking.tables)
        rows.append(QJsonObject{{"ydxx_id", ids[rows.size()]},
                                {"ydxx_ctbh", table.code},
                                {"ydxx_khmc", booking.ydxx_khmc},
                                {"ydxx_lxdh", booking.ydxx_lxdh},
                                {"ydxx_ydsd", booking.ydxx_ydsd},
                                {"ydxx_ydsj", booking.ydxx_ydsj},
                                {"ydxx_tjsj", now},
                                {"ydxx_xfrs", booking.ydxx_xfrs},
                                {"ydxx_blsc", booking.ydxx_blsc},
                                {"ydxx_ydyj", Json(booking.ydxx_ydyj)},
                                {"ydxx_ygmc", booking.ydxx_ygmc},
                                {"ydxx_bzxx", booking.ydxx_bzxx},
                                {"ydxx_czy", DM().login.OperatorName},
                                {"ydxx_ydcpbh", dishGroup},
                                {"ydxx_zh", ids.size() > 1 ? ids.first() : QString("")}});
    InsertRows(change, "c_ydxx", rows);
    for (const BookedTable &table : booking.tables)
        Log(change, "添加预订", table.name, "，客户电话：" + booking.ydxx_lxdh);
    change.Commit();
    return ids.first();
}

void BookingEntry::SaveChangedBooking(const Booking &booking)
{
    Transaction change(db_);
    const Bookings bookings(db_);
    bookings.Lock(change, booking.ydxx_id);
    const auto stored = change.First("select * from c_ydxx where ydxx_id = $1 and ydxx_zt = 0", booking.ydxx_id);
    if (!stored) throw Error("该预订状态已经改变，不能修改！");
    Money deposit = booking.ydxx_ydyj;
    if (booking.ydxx_ydsd != stored->Text("ydxx_ydsd") || booking.Day() != stored->Text("ydxx_ydsj").left(10)) {
        HoldPeriod(change, booking.ydxx_ydsd);
        RefuseClash(change, booking);
        if (deposit == stored->Amount("ydxx_ydyj"))
            deposit = bookings.DepositWhenMoved(change, *stored, booking.ydxx_ydsd, booking.Day());
    }
    const QString dishGroup = StoreDishes(change, booking.dishes);
    SaveSetupRow(change, "c_ydxx", "ydxx_id", booking.ydxx_id,
                 {{"ydxx_khmc", booking.ydxx_khmc},
                  {"ydxx_lxdh", booking.ydxx_lxdh},
                  {"ydxx_ydsd", booking.ydxx_ydsd},
                  {"ydxx_ydsj", booking.ydxx_ydsj},
                  {"ydxx_xfrs", booking.ydxx_xfrs},
                  {"ydxx_blsc", booking.ydxx_blsc},
                  {"ydxx_ydyj", deposit},
                  {"ydxx_ygmc", booking.ydxx_ygmc},
                  {"ydxx_bzxx", booking.ydxx_bzxx},
                  {"ydxx_ydcpbh", dishGroup}});
    bookings.SetDeposit(change, booking.ydxx_id, deposit);
    Log(change, "修改预订", booking.ydxx_khmc);
    change.Commit();
}

void BookingEntry::Cancel(const QString &id)
{
    SetState(id, BookingState::Expected, BookingState::Cancelled, "取消预订", NotToCancel);
}

void BookingEntry::Restore(const QString &id)
{
    SetState(id, BookingState::Cancelled, BookingState::Expected, "恢复预订", NotToRestore);
}

QString BookingEntry::FindCancelled(const QString &table, const QString &period, QDate day) const
{
    const QString date = day.toString(Qt::ISODate);
    return db_.Value(
        "select ydxx_id from c_ydxx where ydxx_zt = 2 and ydxx_ctbh = $1 and ydxx_ydsd = $2 and ydxx_ydsj between $3 and $4 "
        "order by id limit 1",
        table, period, date, EndOf(date));
}

// A front desk may have seated the guests meanwhile.
void BookingEntry::SetState(const QString &id, BookingState from, BookingState to, const QString &logKind,
                            const QString &refusal)
{
    Transaction change(db_);
    if (to == BookingState::Expected) {
        const Bookings bookings(db_);
        bookings.Lock(change, id);
        const Booking restored = Read(id);
        HoldPeriod(change, restored.ydxx_ydsd); // without it no board would show them
        RefuseClash(change, restored);          // the table may have gone to others
        bookings.LeaveDepositWithOthers(change, id);
    }
    const auto row = change.First("update c_ydxx set ydxx_zt = $3 where ydxx_id = $1 and ydxx_zt = $2 "
                                  "returning (select ctxx_mc from c_ctxx where ctxx_bh = ydxx_ctbh)",
                                  id, int(from), int(to));
    if (!row) throw Error(refusal);
    Log(change, logKind, row->Text("ctxx_mc"));
    change.Commit();
}

void BookingEntry::Log(Transaction &change, const QString &kind, const QString &name, const QString &more) const
{
    const QString start = place_ == BookedFrom::List ? "预订餐台：[" : "预订餐台或房间：[";
    WriteSystemLog(change, kind, start + name + "]" + more, bookingsModule);
}
