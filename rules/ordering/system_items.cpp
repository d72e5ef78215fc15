/*
 * Puts lines on a bill that the system wants there, at opening and when guests join, and names
 * what is left when guests leave. Opening and joining gather lists of wanted items and hand them
 * to one shared routine. It prices each list, lets the selection refuse what can't be had, and
 * then writes bill lines, stock, use of goods, sold-out counts and kitchen tickets, in that order.
 * Refusals go back as texts beside the ids of the queued tickets. Nothing is committed here.
 */
#include "rules/ordering/system_items.h"

#include "core/moment_text.h"
#include "rules/catalogue/sold_out_list.h"
#include "rules/kitchen/kitchen_tickets.h"
#include "rules/ordering/bill_lines.h"
#include "rules/ordering/item_selection.h"
#include "rules/ordering/material_use.h"
#include "rules/ordering/order_on_screen.h"
#include "rules/ordering/ticket_lines.h"

namespace {

// What was agreed when the guests booked holds; all else costs what it does now.
std::vector<WantedItem> AtPresentPrices(const std::vector<WantedItem> &wanted, DishSupply &supply, QStringList &notes)
{
    // One item can become several: if the supply answers 5 portions with 2 at one price and 3 at
    // another, two entries of 2 and 3 follow, alike in all else.
    std::vector<WantedItem> priced;
    for (const WantedItem &item : wanted) {
        if (item.isAgreed || item.quantity <= Quantity{}) {
            priced.push_back(item);
            continue;
        }
        const std::vector<Sale> sales = supply.Sell({item.dish, item.quantity});
        for (const Sale &sale : sales) {
            priced.push_back(item);
            priced.back().quantity = sale.quantity;
            priced.back().price = sale.price;
        }
        // Exceeded limits are told only for booked dishes that are on the menu.
        const QString beyond = supply.BeyondLimits(item.dish, sales);
        if (item.origin == WantedItem::Booked && item.isOnMenu && !beyond.isEmpty()) notes << beyond;
    }
    return priced;
}

} // namespace

AddedItems SystemItems::AddAtOpening(Transaction &change, const OpenBill &bill, const QString &booking,
                                     const QDateTime &now) const
{
    const std::vector<WantedItem> automatic = AutomaticItemsOf(change, bill.table, bill.guests),
                                  booked = BookedDishes(change, bill.table, booking);
    if (automatic.empty() && booked.empty()) return {};
    // In PostgreSQL a failed statement blocks the rest of its transaction. Going back to this
    // savepoint makes it usable again, with the bill still in it.
    change.ExecuteLater("savepoint system_items");
    try {
        const AddedItems added = Add(change, bill, {automatic, booked}, now);
        change.Execute("release savepoint system_items");
        return added;
    } catch (const Error &error) {
        change.Execute("rollback to savepoint system_items");
        return {.refusals = {error.Text()}};
    }
}

AddedItems SystemItems::AddForGuests(Transaction &change, const OpenBill &bill, int joined, const QDateTime &now) const
{
    if (joined > 0) {
        const PendingOrder order = ReadOrder(change, bill.number); // what its table has had of the specials
        return Add(change, bill, {ItemsOfJoinedGuests(change, bill, joined)}, now, &order);
    }
    const QStringList left = joined < 0 ? LeftByGuests(change, bill) : QStringList();
    if (left.isEmpty()) return {};
    return {.refusals = {"宾客人数减少了，账单上仍有[" + left.join("、") + "]。没有用过的，请退菜！"}};
}

AddedItems SystemItems::Add(Transaction &change, const OpenBill &bill,
                            const std::vector<std::vector<WantedItem>> &wanted, const QDateTime &now,
                            const PendingOrder *order) const
{
    QStringList dishes;
    QString menu;
    for (const auto &items : wanted)
        for (const WantedItem &item : items) {
            dishes << item.dish;
            // The last item's menu serves for all: the lists of one call are read for the same
            // table, whose type names the menu.
            menu = item.menu;
        }
    if (dishes.isEmpty()) return {};

    DishSupply supply(change, login_, menu, dishes, order, now.date());
    ItemSelection selection(supply);
    AddedItems added;
    // The lists share one supply and one selection, and each is priced only after the one before
    // it was added. So automatic items come before booked ones.
    for (const auto &items : wanted) {
        QStringList notes;
        added.refusals << selection.Add(AtPresentPrices(items, supply, notes)) << notes;
    }
    if (selection.Items().empty()) return added;

    std::vector<OrderLine> lines;
    std::vector<SetMenuPart> parts;
    for (const WantedItem &item : selection.Items()) {
        // The reference holds until the next emplace_back, which may move the lines; it isn't used
        // beyond its own round.
        OrderLine &line = lines.emplace_back(OrderLine::Of(supply.Dish(item.dish), item.quantity, item.price));
        line.position = int(lines.size());
        line.bill = bill.number;
        line.orderedAt = MinuteText(now);
        line.operatorName = login_.OperatorName;
        line.isAutomatic = true;
        line.isBooked = item.origin == WantedItem::Booked;
        line.priceWasAgreed = item.isAgreed;
        line.requests = item.note;
        if (!line.isSetMenu) continue;
        line.setMenu = line.dish;
        line.setMenuName = line.name;
        for (const Portion &part : DishesIn({item.dish, item.quantity}, supply))
            parts.push_back(SetMenuPart::Of(line, supply.Dish(part.dish), part.quantity));
    }
    // Goes first, because the use of goods below is recorded by line id, and a line has none until
    // it is inserted.
    InsertBillLines(change, login_, lines, parts);
    supply.Stock().Save();
    std::vector<LineUse> uses;
    // Lines were made one for each selected item, in the same order, so index i finds the goods of
    // line i. Skipping an item above would break this.
    for (size_t i = 0; i < lines.size(); ++i)
        for (const GoodsUse &goods : selection.Goods()[i]) uses.push_back({*lines[i].id, goods, {}});
    MaterialUse(change).Record(bill.number, uses);
    SoldOutList::Lower(change, supply.TakenHere());
    added.tickets = KitchenTickets(login_, printer_)
                        .Queue(change, bill, {.title = "增菜", .lines = TicketLines(change, lines, parts)}, now);
    return added;
}
