/*
 * Holds the deeds that stations do with members, stock, bookings and shifts. Station draws one and
 * runs it; the function picks its data, tells AboutToSave what traces the deed should leave, and
 * only then calls the rule that saves. A refusal is either returned or thrown to Station::Do.
 * Because the stations share few members, goods and tables, what a deed has read may have changed
 * by the time it saves.
 */
#include "rules/accounts/repayments.h"
#include "rules/accounts/shift_handover.h"
#include "rules/bookings/booking_entry.h"
#include "rules/members/card_actions.h"
#include "rules/members/member_payments.h"
#include "rules/stock/stock_posting.h"
#include "rules/stock/stocktaking.h"
#include "tests/storm/house.h"
#include "tests/storm/station.h"
#include "tests/storm/witness.h"
#include "tests/support/refusal.h"

namespace {

const Money one = Money::Whole(1);

// Never zero: for 60 it draws 1 to 6000 and multiplies by 100, which gives 100 to 600000 units in
// steps of 100.
Money AnyAmount(Station &station, int mostYuan)
{
    return Money::FromUnits(station.dice.Between(1, mostYuan * 100) * 100);
}

Deed::End TopUpCard(Station &station)
{
    // The credit is one more than the payment, so the two amounts can't be mistaken for each
    // other.
    const Money paid = AnyAmount(station, 60), credited = paid + one;
    const QString method = station.dice.OneIn(2) ? "现金" : "银行卡";
    station.AboutToSave({{Trace::Credited, credited}});
    MemberPayments(station.dm.db, membersOfMemberhall)
        .PayIn(station.dice.AnyOf(House::members), {.paid = paid, .credited = credited, .method = method});
    return Deed::Saved;
}

Deed::End Transfer(Station &station)
{
    const QString giver = station.dice.AnyOf(House::members), receiver = station.dice.AnyOf(House::members);
    // Giver and receiver are drawn independently, so with three members this happens about once in
    // three times.
    if (giver == receiver) return Deed::NothingToDo;
    const Money amount = AnyAmount(station, 100);
    station.AboutToSave({{Trace::Transferred, amount}});
    CardActions(station.dm.db, membersOfMemberhall).Transfer(giver, receiver, amount, "");
    return Deed::Saved;
}

Deed::End Repay(Station &station)
{
    Repayments repayments(station.dm);
    Rows debts = repayments.QueryChargedBills({"2000", "3000", "", station.dice.AnyOf(House::members)});
    // Keeps only the rows that IsSettlement accepts.
    std::erase_if(debts, std::not_fn(Repayments::IsSettlement));
    if (debts.empty()) return Deed::NothingToDo;
    Repayment repayment = repayments.Begin(debts);
    const Tender tender = station.dice.OneIn(2) ? Tender::StoredValue : Tender::Cash;
    // Never more than is owed: with 30 owed and 45 drawn, 30 is paid.
    repayment.By(tender).amount = std::min(repayment.Owed(), AnyAmount(station, 100));
    station.AboutToSave({{Trace::Repaid, repayment.Paid()}});
    const auto commit = [&] { repayments.CommitRepayment(repayment); };
    // After a refusal the same repayment is committed once more. A second refusal isn't caught
    // here, so Station::Do notes the deed as refused.
    if (!RefusalOf(commit).isEmpty()) commit();
    return Deed::Saved;
}

Deed::End ReceiveGoods(Station &station)
{
    Database &db = station.dm.db;
    const Row supplier = db.First("select * from s_wldw where wldw_lx = 0 order by id").value();
    StockEntry entry{
        .date = QDate::currentDate().toString(Qt::ISODate),
        .warehouse = {House::warehouse, db.Value("select ckxx_mc from s_ckxx where ckxx_bh = $1", House::warehouse)},
        .counterpartyKind = Counterparty::Supplier,
        .counterparty = {supplier.Text("wldw_bh"), supplier.Text("wldw_mc")},
        .isMeant = true};
    // Traces hold only Money, so the quantities of the different goods are added up as if they
    // were amounts.
    Money received;
    for (const Row &goods :
         db.Query("select * from s_spxx where spxx_bh = any($1::citext[]) order by random() limit 3", House::goods)) {
        entry.lines.push_back(DocumentLine::OfGoods(goods, AnyAmount(station, 10).As<Quantity>()));
        received += entry.lines.back().quantity.As<Money>();
    }
    station.AboutToSave({{Trace::Received, received}});
    PostStockEntry(db, entry);
    return Deed::Saved;
}

// What has moved since it was loaded isn't posted.
Deed::End Count(Station &station)
{
    Stocktaking stocktaking(station.dm.db);
    const QString code = station.dice.AnyOf(House::goods);
    StockCount count{House::warehouse};
    for (const Row &row : stocktaking.Load(House::warehouse, {})) {
        const CountedGoods goods = CountedGoods::From(row);
        // One more or one less than the stock just loaded, so there is a difference to post.
        if (goods.goods.code == code)
            count.goods = {goods.CountedAs(goods.stock + Quantity::Whole(station.dice.OneIn(2) ? 1 : -1))};
    }
    // The trace is one whether the count went up or down.
    station.AboutToSave({{Trace::Counted, one}});
    // Post gives back what it left out; with one article counted, an empty result means that it
    // was posted.
    return SavedIf(stocktaking.Post(count).empty());
}

Deed::End Book(Station &station)
{
    Booking booking{
        .mealPeriod = "晚餐", .arrival = QDate::currentDate().addYears(1).toString("yyyy-MM-dd 18:00"), .guests = 4};
    // Each table is taken half of the time, so one draw in eight takes none and there is nothing
    // to book.
    for (const char *table : {"A1", "A2", "A3"})
        if (station.dice.OneIn(2)) booking.tables.push_back({table, table});
    if (booking.tables.empty()) return Deed::NothingToDo;
    station.AboutToSave({{Trace::Booked, Money::Whole(std::ssize(booking.tables))}});
    BookingEntry(station.dm.db, BookedFrom::List).SaveNewBooking(booking);
    return Deed::Saved;
}

Deed::End CancelBooking(Station &station)
{
    const Rows expected = station.dm.db.Query("select ydxx_id from c_ydxx where ydxx_zt = 0");
    if (expected.empty()) return Deed::NothingToDo;
    station.AboutToSave({{Trace::Unbooked, one}});
    // Another station may have cancelled this booking since the query.
    BookingEntry(station.dm.db, BookedFrom::List).Cancel({station.dice.AnyOf(expected).Text("ydxx_id")});
    return Deed::Saved;
}

Deed::End HandOver(Station &station)
{
    ShiftHandover handover(station.dm);
    Shift shift = handover.ComputeShiftTakings();
    station.AboutToSave({{Trace::Shifts, one}});
    return SavedIf(handover.HandOver(shift, [](const QString &) { return true; }) == ShiftHandover::Outcome::Done);
}

} // namespace

// The number is a weight. Together with the office work there are twelve lots, and two of them are
// "repay".
std::vector<Work> MemberWork() { return {{"top up", 1, TopUpCard}, {"transfer", 1, Transfer}, {"repay", 2, Repay}}; }

std::vector<Work> OfficeWork()
{
    return {{"receive goods", 2, ReceiveGoods},
            {"count", 2, Count},
            {"book", 2, Book},
            {"cancel a booking", 2, CancelBooking}};
}

// Kept out of the lists above, because a till also has to run it by itself at closing time.
Work Handover() { return {"hand over", 1, HandOver}; }
