/*
 * Saves the order on the screen to its bill in one transaction. Write locks the bill, checks the
 * new portions against the reservations and takes out the lines that can't be sold; Send then
 * stores the rest, books materials and queues kitchen tickets. Withheld lines are reserved again
 * and replace the order on the screen after the commit, and Save reports them by throwing. An
 * error before the commit leaves the order on the screen as it was.
 */
#include "rules/ordering/order_saver.h"

#include "core/system_log.h"
#include "rules/catalogue/sold_out_list.h"
#include "rules/front_profile.h"
#include "rules/kitchen/kitchen_tickets.h"
#include "rules/ordering/bill_lines.h"
#include "rules/ordering/material_use.h"
#include "rules/ordering/order_log.h"
#include "rules/ordering/order_on_screen.h"
#include "rules/ordering/saved_changes.h"
#include "rules/ordering/stock_reservations.h"
#include "rules/ordering/ticket_lines.h"

#include <algorithm>

namespace {

// New lines, and what weighing has changed on old ones.
Quantities SoldPortions(const PendingOrder &order)
{
    Quantities sold;
    // Unchanged saved lines cancel out against their loaded copies: 2 saved and 3 new portions
    // give 5 - 2 = 3. Weighing 1.5 down to 1.2 gives -0.3, and a new return counts below 0 as
    // well.
    for (const OrderLine &line : order.lines) sold[line.dish] += line.quantity;
    for (const OrderLine &line : order.loaded) sold[line.dish] -= line.quantity;
    for (const SetMenuPart &part : order.parts)
        if (!part.id) sold[part.dish] += part.quantity;
    std::erase_if(sold, [](const auto &dish) { return dish.second == Quantity{}; });
    return sold;
}

bool AreReserved(const Quantities &portions, const Rows &reserved)
{
    Quantities held;
    for (const Row &row : reserved) held[row.Text("cpbh")] = row.Quantity("cpsl");
    // Temporary dishes have no code and need no reservation. A dish without a row holds 0, so new
    // portions of it fail while returns pass.
    return std::ranges::all_of(
        portions, [&](const auto &dish) { return dish.first.isEmpty() || dish.second <= held[dish.first]; });
}

template <class Line, class Condition> std::vector<Line> Only(std::vector<Line> lines, Condition wanted)
{
    std::erase_if(lines, [&](const Line &line) { return !wanted(line); });
    return lines;
}

} // namespace

WithheldLines OrderSaver::Write()
{
    Transaction change(dm_.db);
    const QStringList dishes = MaterialUse::DishesOn(
        Only(order_.lines, [](const OrderLine &line) { return !line.IsSaved(); }),
        Only(order_.parts, [](const SetMenuPart &part) { return !part.id; }));
    const Recipes::Asked asked = Recipes::Ask(change, dm_.login, dishes);
    // Both locks last until the transaction ends, so the bill can't be changed elsewhere
    // meanwhile. Dishes are locked in the order of their codes, so that two savings with common
    // dishes don't block each other for good.
    const LaterRows reserved = change.QueryLater(StockReservations::Of(order_.bill, dm_.login)),
                    bill = change.QueryLater("select * from c_bkkd where bkkd_bh = $1 and bkkd_sfzd = 1 "
                                             "and $2::citext in (bkkd_zctmc, bkkd_htct) for update",
                                             order_.bill, order_.tableName),
                    stillThere = change.QueryLater("select * from c_cpxx where cpxx_bh = any($1::citext[]) "
                                                   "order by cpxx_bh for no key update",
                                                   dishes);
    if (bill->empty()) throw Error("餐台[" + order_.tableName + "]的账单已经结账或取消，点菜内容没有保存！");

    const Recipes recipes(dm_.login, dishes, asked);
    // Must come after the query for `reserved`, which has to see what was held until now.
    StockReservations(change, dm_.login).Release(order_.bill);
    const WithheldLines withheld = AreReserved(SoldPortions(order_), *reserved)
                                       ? WithheldLines::SoldOut(order_, *stillThere)
                                       : WithheldLines::SoldByOthers(change, dm_.login, order_, recipes);
    // Lines are removed from a copy, because Remaining still looks up the withheld ones in order_
    // by position.
    PendingOrder sent = order_;
    for (const int line : withheld.lines) sent.Remove(line);
    Send(change, OpenBill::From(bill->front()), sent, recipes);
    std::optional<PendingOrder> remaining;
    // Runs after Send and in the same transaction, so that it reads back the lines just stored.
    if (!withheld.lines.empty()) remaining = Remaining(change, withheld, recipes);
    change.Commit();
    if (remaining) order_ = std::move(*remaining);
    return withheld;
}

void OrderSaver::Send(Transaction &change, const OpenBill &bill, const PendingOrder &order,
                      const Recipes &recipes) const
{
    std::vector<OrderLine> added = Only(order.lines, [](const OrderLine &line) { return !line.IsSaved(); });
    std::vector<SetMenuPart> parts = order.parts;
    // Brings new parts to the front without changing their order: saved A, new B, new C become B,
    // C, A, and the first two are copied out for the insertion.
    const auto firstSaved = std::stable_partition(parts.begin(), parts.end(),
                                                  [](const SetMenuPart &part) { return !part.id; });
    std::vector<SetMenuPart> addedParts(parts.begin(), firstSaved);

    SoldOutList::Lower(change, SoldPortions(order));
    InsertBillLines(change, dm_.login, added, addedParts);
    // Puts the inserted parts back into the places they were copied from, since tickets are made
    // from the whole list. This relies on their number and order being unchanged.
    std::copy(addedParts.begin(), addedParts.end(), parts.begin());
    LogNewLines(change, order, recipes);
    SaveChanges(change, order);

    MaterialUse material(change);
    std::vector<LineUse> uses = MaterialUse::OfNew(recipes, added, addedParts);
    std::ranges::copy(material.OfChanged(order), std::back_inserter(uses));
    material.Book(order.bill, uses);

    const KitchenTickets tickets(dm_.login, dm_.printer);
    const auto tell = [&](KitchenNews news, const std::vector<OrderLine> &lines,
                          Portions portions = Portions::AsOrdered) {
        // Without lines no ticket is queued, so each kind of news below can be told
        // unconditionally.
        if (lines.empty()) return;
        news.lines = TicketLines(change, lines, parts, portions);
        tickets.Queue(change, bill, news);
    };
    // The new lines come from `added`, which went through the insertion, and not from the order.
    std::vector<OrderLine> all = Only(order.lines, [](const OrderLine &line) { return line.IsSaved(); });
    all.insert(all.end(), added.begin(), added.end());
    tell({.title = "增菜"}, Only(added, [](const OrderLine &line) { return !line.IsReturn(); }));
    tell({.title = "改做法", .hasNewRequests = true}, WithNewRequests(order), Portions::Missing);
    tell({.title = "催菜", .isHurry = true}, Only(all, [](const OrderLine &line) { return line.printsHurry; }),
         Portions::Missing);
    // The first ticket leaves returns out, so a return without this flag prints nothing.
    tell({.title = "退菜"}, Only(added, [](const OrderLine &line) { return line.printsReturn; }));
    WriteSystemLog(change, "增加消费", "餐台：" + order.tableName + "，增加消费菜品。宾客开台单号：" + order.bill,
                   ThisFront().orderLogModule);
}

// What the screen shows after the rest was sent.
PendingOrder OrderSaver::Remaining(Transaction &change, const WithheldLines &withheld, const Recipes &recipes) const
{
    PendingOrder remaining = ReadOrder(change, order_.bill, order_.lastPosition);
    // The withheld lines are still unsaved, so MayClose must go on asking.
    remaining.changed = true;
    remaining.atUsualPrice = order_.atUsualPrice;
    Quantities held;
    Specials specials;
    for (const int position : withheld.lines) {
        const OrderLine &line = *order_.Find(position);
        remaining.AppendFrom(order_, line);
        // Write has released everything held for this bill, so the withheld portions are summed up
        // by dish and reserved anew. Specials are counted by id: lines of 2 and 1 on the same one
        // make 3.
        for (const auto &[dish, quantity] : order_.PortionsOf(line)) held[dish] += quantity;
        if (const qint64 special = line.special.value_or(0)) specials[special] += line.quantity;
    }
    StockReservations(change, dm_.login).Reserve(order_.bill, held, recipes, specials);
    return remaining;
}

void OrderSaver::Save()
{
    if (saved_) return;
    const WithheldLines withheld = Write();
    // Write has committed by now. As saved_ stays false, Save can be called again for the lines
    // that are left.
    if (!withheld.lines.empty())
        throw Error(withheld.reasons.join("<br>") + "<br>以上菜品没有送单，仍保留在点菜单上。其它内容已经保存！");
    saved_ = true;
    // What was stored must not stay in memory as new lines, or it could be sent twice.
    order_.lines.clear();
    order_.parts.clear();
    order_.loaded.clear();
    order_.changed = false;
}

bool OrderSaver::MayClose()
{
    if (!order_.changed) return true;
    switch (dm_.prompts.AskYesNoCancel("[本单消费信息已经被更改]。<br>在退出前，是否保存更改结果？")) {
    // When Save throws, true isn't returned. Answering no releases nothing here; that is left to
    // CloseOrder.
    case Answer::Yes: Save(); return true;
    case Answer::No: return true;
    default: return false;
    }
}
