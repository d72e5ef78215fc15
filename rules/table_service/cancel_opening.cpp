#include "rules/table_service/cancel_opening.h"

#include "core/moment_text.h"
#include "core/system_log.h"
#include "rules/bookings/bookings.h"
#include "rules/catalogue/sold_out_list.h"
#include "rules/front_rights.h"
#include "rules/kitchen/kitchen_tickets.h"
#include "rules/ordering/material_use.h"
#include "rules/ordering/order_on_screen.h"
#include "rules/ordering/ticket_lines.h"
#include "rules/settlement/settlement_loader.h"
#include "rules/staff/money_taken.h"
#include "rules/tables/bill_groups.h"
#include "rules/tables/prepayment.h"

#include <algorithm>

namespace {

constexpr int minutesOfAMistake = 10; // an opened table that is given up later has had guests

// The open bill, and what its booking has brought.
struct Opening {
    OpenBill bill;
    QString booking, customer; // ydxx_id, and who booked; empty without a booking
    Money deposit;             // that the booking has brought
    bool hasDishes;            // that the opening has added
    Money dishes;              // what they cost: nothing yet where the hours of a room are priced at the end

    static std::optional<Opening> Find(Sql &sql, const QString &number)
    {
        const auto row = sql.First("select c_bkkd.*, ydxx_id, ydxx_khmc, (select sum(bkkdmx_cpzje) from c_bkkdmx "
                                   "where bkkdmx_bh = bkkd_bh) as dishes from c_bkkd "
                                   "left join c_ydxx on ydxx_id = bkkd_ydbh and ydxx_zt = $2 "
                                   "where bkkd_bh = $1 and bkkd_sfzd = 1",
                                   number, int(BookingState::Seated));
        if (!row) return {};
        return Opening{OpenBill::From(*row),     row->Text("ydxx_id"),   row->Trimmed("ydxx_khmc"),
                       row->Amount("bkkd_ydyj"), !row->IsNull("dishes"), row->Amount("dishes")};
    }
    bool HadGuests() const { return hasDishes && bill.openedAt < MinuteText(Now().addSecs(-60 * minutesOfAMistake)); }
};

// Others of the party, who keep what it has paid ahead: those of the same booking first. None if it has paid nothing.
// While it is still to come, those who only settle together with its table aren't of the party.
std::optional<OpenBill> WhoKeepsThePrepayment(Sql &sql, const OpenBill &bill, bool areToCome)
{
    if (bill.prepaid == Money{}) return {};
    const auto other = sql.First(R"sql(
        select other.* from c_bkkd bill
          join c_bkkd other on other.bkkd_sfzd = 1 and other.bkkd_bh <> bill.bkkd_bh
          left join c_ydxx booked on booked.ydxx_id = bill.bkkd_ydbh and booked.ydxx_zh <> ''
          left join c_ydxx theirs on theirs.ydxx_id = other.bkkd_ydbh
         where bill.bkkd_bh = $1
           and (theirs.ydxx_zh = booked.ydxx_zh
                or not $2 and other.bkkd_zdbh = bill.bkkd_zdbh and bill.bkkd_zdbh <> '')
         order by theirs.ydxx_zh = booked.ydxx_zh desc nulls last, other.bkkd_bh limit 1)sql",
                                 bill.number, areToCome);
    return other ? std::optional(OpenBill::From(*other)) : std::nullopt;
}

// What the opening itself has added doesn't count until it is returned or served.
bool HasOrdered(Sql &sql, const QString &bill)
{
    return !sql.Query("select 1 from c_bkkdmx where bkkdmx_bh = $1 and not (bkkdmx_sfzdjd = 1 and bkkdmx_cpywzt = 0 "
                      "and bkkdmx_cphcsl = bkkdmx_cpsl and bkkdmx_ycphcsl = 0 and bkkdmx_cpzt <> $2) limit 1",
                      bill, int(ServingState::Served))
                .empty();
}

// As if nobody had ordered them; the kitchen hears of it. Answers what they cost.
Money TakeBackDishes(Transaction &change, tdm &dm, const OpenBill &bill)
{
    PendingOrder order = ReadOrder(change, bill.number);
    if (order.lines.empty()) return {};
    const Money amount = order.Amount();
    Quantities back;
    for (OrderLine &line : order.lines) {
        back[line.dish] -= line.quantity;
        line.remaining = {};
    }
    for (const SetMenuPart &part : order.parts) back[part.dish] -= part.quantity;
    SoldOutList::Lower(change, back);
    MaterialUse material(change);
    material.Book(bill.number, material.OfChanged(order));

    for (OrderLine &line : order.lines) line.quantity = -line.quantity;
    for (SetMenuPart &part : order.parts) part.quantity = -part.quantity;
    KitchenTickets(dm.login, dm.printer)
        .Queue(change, bill, {.title = "退菜", .lines = TicketLines(change, order.lines, order.parts)});
    change.Execute("delete from c_bkkdtc where bkkdtc_bh = $1", bill.number);
    change.Execute("delete from c_bkkdmx where bkkdmx_bh = $1", bill.number);
    return amount;
}

// The make-up and the fee that the table would have asked for the dishes that were moved away from it.
Money LostCharges(Transaction &change, tdm &dm, const QString &number)
{
    const Money moved = change.First("select sum(bkkdmx_cpzje) as amount from c_bkkdmx where bkkdmx_ybh = $1", number)
                            ->Amount("amount");
    const auto settlement = moved == Money{} ? std::nullopt : SettlementLoader(dm).Load(number);
    if (settlement)
        for (const SettlementBill &bill : settlement->Bills())
            if (bill.number == number) return bill.MakeUp(moved) + bill.Fee(moved);
    return {};
}

// With what it left behind; its group closes the gap.
void RemoveBill(Transaction &change, Database &db, const OpenBill &bill)
{
    if (bill.IsLinked()) BillGroups(db).TakeOut(change, bill);
    change.Execute("delete from c_bkkdwl where bkkdwl_bh = $1", bill.number);
    change.Execute("delete from c_bkkd where bkkd_bh = $1", bill.number);
    change.Execute("update c_ctxx set ctxx_ctzt = 0 where ctxx_bh = $1 and not exists (select 1 from c_bkkd "
                   "where bkkd_ctbh = $1 and bkkd_sfzd = 1)",
                   bill.table);
}

// Nobody opens or frees the table until the transaction ends, nor works on the bills of its group and its party. Orders
// lock their bill before the dishes, too.
void Lock(Transaction &change, const OpenBill &bill)
{
    change.Execute("select 1 from c_ctxx where ctxx_bh = $1 for update", bill.table);
    BillGroups::Lock(change);
    change.Execute("select 1 from c_bkkd where bkkd_sfzd = 1 and (bkkd_bh = $1 "
                   "or bkkd_zdbh = (select nullif(bkkd_zdbh, '') from c_bkkd where bkkd_bh = $1) "
                   "or bkkd_ydbh in (select party.ydxx_id from c_bkkd join c_ydxx booked on booked.ydxx_id = bkkd_ydbh "
                   "join c_ydxx party on party.ydxx_zh = booked.ydxx_zh and party.ydxx_zh <> '' where bkkd_bh = $1)) "
                   "order by bkkd_bh for update",
                   bill.number);
}

// Refuses a bill that is gone, or on which something was ordered.
Opening RequireUnused(Sql &sql, const QString &number, const QString &table)
{
    const auto opening = Opening::Find(sql, number);
    if (!opening) throw Error("餐台[" + table + "]的账单已经结账或取消！");
    if (HasOrdered(sql, number)) throw Error("餐台[" + table + "]已经存在消费项目，不允许取消开台！");
    return *opening;
}

// What becomes of the booking and of the money that the guests have paid ahead.
struct Agreement {
    bool areToCome = false;       // their booking is restored
    Money deposit;                // that goes back to the booking
    bool staysWithOthers = false; // another table of the party keeps the money
    QString repaid;               // what the guests get back, and in which ways; empty: nothing
};

// Nothing when the operator doesn't cancel after all.
std::optional<Agreement> Agree(tdm &dm, const Opening &shown, const QString &table)
{
    Agreement agreed;
    if (!shown.booking.isEmpty()) {
        const Answer answer = dm.prompts.AskYesNoCancel("餐台[" + table + "]是客户[" + shown.customer +
                                                        "]预订的。客人还会来吗？<br>选择“是”，恢复该预订。");
        if (answer == Answer::Cancel) return {};
        agreed.areToCome = answer == Answer::Yes;
    }
    agreed.staysWithOthers = WhoKeepsThePrepayment(dm.db, shown.bill, agreed.areToCome).has_value();
    Prepayment repaid = agreed.staysWithOthers ? Prepayment() : Prepayment::Of(dm.db, {shown.bill.number});
    Money &cash = repaid.By(Tender::Cash); // what comes with a booking is cash, and may have been paid back since
    if (agreed.areToCome) agreed.deposit = std::min(shown.deposit, cash);
    cash -= agreed.deposit;
    if (repaid.Total() == Money{}) {
        if (shown.booking.isEmpty() && shown.HadGuests() && // the key beside the one that settles
            dm.prompts.AskUnlikely("餐台[" + table + "]" + shown.bill.openedAt.mid(11, 5) + "开台，账单" +
                                   (shown.dishes == Money{} ? "" : shown.dishes.Text() + "元") +
                                   "还没有结账。<br>确定要撤台吗？") != Answer::Yes)
            return {};
        return agreed;
    }
    agreed.repaid = repaid.Text(dm.db);
    if (!dm.prompts.ConfirmIrreversible("餐台[" + table + "]已预付" + agreed.repaid + "，确定已退还并取消开台吗？"))
        return {};
    return agreed;
}

} // namespace

void CancelOpening(tdm &dm, const TableLock &held, const QString &number)
{
    RequireRight(FrontRight::cancelOpening);
    const QString name = held.Name().trimmed();
    const Opening shown = RequireUnused(dm.db, number, name);
    const auto agreed = Agree(dm, shown, name);
    if (!agreed) return;

    Transaction change(dm.db);
    Lock(change, shown.bill);
    const OpenBill bill = RequireUnused(change, number, name).bill;
    MustBeAsShown("预付金额", shown.bill.prepaid, bill.prepaid);
    const auto keeper = WhoKeepsThePrepayment(change, bill, agreed->areToCome);
    if (keeper.has_value() != agreed->staysWithOthers)
        throw Error("餐台[" + name + "]的账单已经发生变化，请重新操作！");
    QString log = "餐台：" + name + "，开台单号：" + number;
    if (agreed->areToCome) Bookings(dm.db).ExpectAgain(change, shown.booking, agreed->deposit);
    if (const Money dishes = TakeBackDishes(change, dm, bill); dishes != Money{})
        log += "，菜品金额：" + dishes.Text() + "元";
    if (agreed->areToCome) log += "，恢复预订：" + shown.customer + "，押金：" + agreed->deposit.Text() + "元";
    if (const Money charges = LostCharges(change, dm, number); charges != Money{})
        log += "，不再收取最低消费、服务费：" + charges.Text() + "元";
    QString moved;
    if (keeper) {
        Prepayment::Move(change, number, keeper->number);
        moved = "预付款" + bill.prepaid.Text() + "元已转到餐台[" + keeper->tableName + "]";
        log += "，" + moved;
    }
    RemoveBill(change, dm.db, bill);
    PayMoneyBack(change, {number}, "取消开台", dm.login);
    if (!agreed->repaid.isEmpty()) log += "，已退还预付：" + agreed->repaid;
    WriteSystemLog(change, "取消开台", log, frontDeskLogModule);
    change.Commit();
    if (!moved.isEmpty()) dm.prompts.SaySuccess("餐台[" + name + "]的" + moved + "。");
}
