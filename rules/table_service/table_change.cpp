/*
 * Moves an open bill with all its lines to another table. The operator's right, the free target,
 * its lock and the bookings near it are dealt with first, so that the transaction starts when
 * nothing is left to ask. In it the bill changes tables, the kitchen's ticket is queued and the
 * change is logged with the amounts before and after. Where both tables are of one type no
 * settlement is loaded, and the operator hears nothing about charges.
 */
#include "rules/table_service/table_change.h"

#include "core/system_log.h"
#include "rules/bookings/bookings.h"
#include "rules/front_rights.h"
#include "rules/kitchen/kitchen_tickets.h"
#include "rules/ordering/order_on_screen.h"
#include "rules/ordering/ticket_lines.h"
#include "rules/ordering/wanted_items.h"
#include "rules/settlement/settlement_loader.h"
#include "rules/tables/tables.h"

#include <algorithm>

namespace {

bool HaveSameCharges(Transaction &change, const TableChoice &one, const TableChoice &other)
{
    // Two tables of one type give a distinct count of 1; with two types it is 2, and the amounts
    // have to be worked out.
    return change.Value("select count(distinct ctxx_ctlxbh) from c_ctxx where ctxx_bh in ($1, $2)", one.code,
                        other.code) == "1";
}

// With the make-up to the minimum charge and the service fee that the table asks for.
Money ToPay(const std::optional<Settlement> &settlement)
{
    // Gross 120 with discounts of 20 gives 100. Without a settlement it is zero, on both sides of
    // the log entry.
    return settlement ? settlement->Sums().gross - settlement->Sums().discounts : Money{};
}

// What guests who come from a table of another type would only hear when they pay.
QStringList NewCharges(Transaction &change, const OpenBill &bill, const Settlement &settlement)
{
    QStringList news;
    if (const QStringList items = NotChargedYet(change, bill); !items.isEmpty())
        news << "换台后，餐台[" + bill.tableName + "]的[" + items.join("、") +
                    "]没有自动加入账单。<br>要收费的，请点菜添加！";
    for (const SettlementBill &one : settlement.Bills()) {
        // Only the bill that moved counts here, whatever other bills the settlement holds.
        if (one.number != bill.number) continue;
        if (const Money missing = one.MakeUp({}); missing > Money{})
            news << "餐台[" + bill.tableName + "]最低消费" + one.minimum.Text() + "元，现在还差" + missing.Text() +
                        "元。";
        if (const Money fee = one.Fee({}); fee > Money{})
            news << "餐台[" + bill.tableName + "]收取服务费，现在是" + fee.Text() + "元。";
    }
    return news;
}

// Others may be on their way to it.
bool MayTake(tdm &dm, const TableChoice &table)
{
    // Stops at the first booking the operator declines. With no booking near, nothing is asked and
    // the answer is yes.
    return std::ranges::all_of(Bookings(dm.db).Near(table.code), [&](const Row &booking) {
        return dm.prompts.Confirm(Bookings::WhoIsExpected(table.displayName, booking) + "确定要调换到该餐台吗？");
    });
}

} // namespace

bool MoveBillToTable(tdm &dm, const TableChoice &from, const TableChoice &to, bool tellKitchen)
{
    RequireRight(FrontRight::changeTable); // the shift may have changed while the window stood open
    OpenBills::MustBeFree(dm.db, to.displayName);
    const TableLock lock = TableLock::Take(to.displayName);
    if (!MayTake(dm, to)) return false;

    // Begins only after the prompts, so that no row stays locked while the operator makes up his
    // mind.
    Transaction change(dm.db);
    const bool costsTheSame = HaveSameCharges(change, from, to);
    const auto read = [&](const QString &bill) {
        return costsTheSame ? std::nullopt : SettlementLoader(dm).Load(bill);
    };
    // Must be read before MoveTo: afterwards the bill is at its new table and the old amount is
    // gone.
    const Money before = ToPay(read(from.bill));
    const OpenBill bill = OpenBills(dm.db).MoveTo(change, from, to);
    if (tellKitchen) {
        const PendingOrder order = ReadOrder(change, bill.number);
        const KitchenNews news{
            .title = "转台",
            .lines = TicketLines(change, order.lines, order.parts, Portions::OnTheBill),
            .table = WayBetween(from.displayName, to.displayName),
        };
        KitchenTickets(dm.login, dm.printer).Queue(change, bill, news);
    }
    const auto now = read(bill.number);
    LogChange(change, "调换餐台", "开台单号：" + bill.number,
              {{"餐台", from.displayName, to.displayName}, {"应收", before, ToPay(now)}}, frontDeskLogModule);
    const QStringList news = now ? NewCharges(change, bill, *now) : QStringList();
    change.Commit();
    // Told after the commit, so that no lock waits for the operator and he hears only of a move
    // that took place.
    if (!news.isEmpty()) dm.prompts.Say(news.join("<br>"));
    return true;
}
