/*
 * Takes saved lines of the order on the screen to other open bills, either by rebooking their rows
 * or by inserting new ones. Both ways pick the lines with Chosen, lock the two bills with
 * LockBills and compare the lines with what was read before they write; tickets and log go through
 * the same transaction. Copy uses one transaction for each target and leaves the order as it is.
 * MustBeAvailable is a question of its own that throws the first refusal.
 */
#include "rules/ordering/dish_transfer.h"

#include "core/clock.h"
#include "core/system_log.h"
#include "rules/catalogue/sold_out_list.h"
#include "rules/front_profile.h"
#include "rules/front_rights.h"
#include "rules/kitchen/kitchen_tickets.h"
#include "rules/ordering/bill_lines.h"
#include "rules/ordering/checked_reservation.h"
#include "rules/ordering/material_use.h"
#include "rules/ordering/saved_changes.h"
#include "rules/ordering/stock_reservations.h"
#include "rules/ordering/ticket_lines.h"

#include <algorithm>

namespace {

// Lines that were weighed since they were read. What was reserved for the difference is used now.
void BookWeights(Transaction &change, const LoginState &login, const PendingOrder &order)
{
    // lines[i] and loaded[i] must be the same line, as Chosen lines them up. One read as 1.0 and
    // weighed at 1.3 adds 0.3 to what is sold and takes 0.3 off the reservation; a lighter one
    // does the opposite.
    Quantities more;
    HeldPortions reserved;
    for (size_t i = 0; i < order.lines.size(); ++i) {
        const Quantity weighed = order.lines[i].quantity - order.loaded[i].quantity;
        if (weighed == Quantity{}) continue;
        more[order.lines[i].dish] += weighed;
        reserved.Add(order.lines[i], -weighed);
    }
    if (more.empty()) return;
    SoldOutList::Lower(change, more);
    MaterialUse material(change);
    material.Book(order.bill, material.OfChanged(order));
    StockReservations(change, login).Reserve(order.bill, reserved.all, reserved.specials);
}

// Only who may give dishes gives them once more.
void ChargeGifts(std::vector<OrderLine> &lines)
{
    for (OrderLine &line : lines) {
        if (!line.IsGift()) continue;
        line.kind = LineKind::Normal;
        // A gift still carries its price and rate, so its amount can be worked out from them
        // again.
        line.amount = line.price.Times(line.quantity, line.rate);
        line.reason.clear();
        line.givenBy.clear();
    }
}

void Log(Transaction &change, const QString &kind, const PendingOrder &order, const OpenBill &from, const OpenBill &to)
{
    WriteSystemLog(change, kind,
                   "餐台：原" + from.tableName + "，现" + to.tableName + "，" + ContentsText(order.lines) +
                       "，开台单号：原" + from.number + "，现" + to.number,
                   ThisFront().orderLogModule);
}

} // namespace

std::vector<OrderLine> DishTransfer::Offered() const
{
    std::vector<OrderLine> offered;
    for (const OrderLine &line : order_.lines)
        if (line.IsSaved() && !order_.HasReturnOf(line)) offered.push_back(line);
    return offered;
}

std::vector<OrderLine> DishTransfer::Copies() const
{
    std::vector<OrderLine> copies = Offered();
    if (!ishaveright(FrontRight::giveDishes.module, FrontRight::giveDishes.position)) ChargeGifts(copies);
    return copies;
}

PendingOrder DishTransfer::Chosen(const std::vector<int> &lines, const std::vector<OrderLine> &offered) const
{
    PendingOrder chosen{.bill = order_.bill, .tableName = order_.tableName};
    for (const OrderLine &line : offered) {
        if (std::find(lines.begin(), lines.end(), line.position) == lines.end()) continue;
        chosen.lines.push_back(line);
        std::copy_if(order_.loaded.begin(), order_.loaded.end(), std::back_inserter(chosen.loaded),
                     [&](const OrderLine &before) { return before.id == line.id; });
        std::copy_if(order_.parts.begin(), order_.parts.end(), std::back_inserter(chosen.parts),
                     [&](const SetMenuPart &part) { return part.BelongsTo(line); });
    }
    return chosen;
}

DishTransfer::Bills DishTransfer::LockBills(Transaction &change, const TransferTarget &target) const
{
    Bills bills;
    // Both bills are locked in order of their number: two stations that transfer between the same
    // tables in opposite directions wait for one another instead of deadlocking. A row that isn't
    // the order's bill is the target's.
    for (const Row &row : change.Query(
             "select * from c_bkkd where bkkd_sfzd = 1 and (bkkd_bh = $1 or (bkkd_ctbh = $2 and bkkd_zctmc = $3)) "
             "order by bkkd_bh for update",
             order_.bill, target.table, target.name))
        (row.Text("bkkd_bh") == order_.bill ? bills.from : bills.to) = OpenBill::From(row);
    // A bill that the query didn't find has no number. That also refuses a target that is the
    // order's own bill, since its one row goes to `from`.
    for (const auto &[bill, name] : {std::pair(bills.from, order_.tableName), std::pair(bills.to, target.name)})
        if (bill.number.isEmpty()) throw Error("餐台[" + name + "]没有开台，不能进行操作！");
    if (!target.bill.isEmpty() && target.bill != bills.to.number)
        throw Error("餐台[" + target.name + "]的账单已经发生变化，请重新操作！");
    return bills;
}

void DishTransfer::Move(const std::vector<int> &lines, const TransferTarget &target, bool tellKitchen)
{
    const PendingOrder moved = Chosen(lines, Offered());
    QStringList ids;
    for (const OrderLine &line : moved.lines) ids << QString::number(*line.id);
    Transaction change(dm_.db);
    const auto [from, to] = LockBills(change, target);
    RequireLinesAsRead(change, moved, moved.loaded);
    // Changes and weights are booked while the lines still belong to the old bill, whose number
    // `moved` carries; the updates below take them away from it.
    SaveChanges(change, moved);
    BookWeights(change, dm_.login, moved);
    change.Execute("update c_bkkdwl set bkkdwl_bh = $1 where bkkdwl_bh = $2 and bkkdwl_mxid = any($3::bigint[])",
                   to.number, from.number, ids);
    change.Execute("update c_bkkdtc set bkkdtc_bh = $1 where bkkdtc_mxid = any($2::bigint[])", to.number, ids);
    // SQL reads the right-hand sides from the old row, so bkkdmx_ybh gets the bill that the line
    // leaves although bkkdmx_bh is set in the same statement: from A1 to B2 gives B2 and A1.
    change.Execute("update c_bkkdmx set bkkdmx_bh = $1, bkkdmx_ybh = bkkdmx_bh, bkkdmx_sfzdjd = 0 "
                   "where id = any($2::bigint[])",
                   to.number, ids);

    const KitchenTickets tickets(dm_.login, dm_.printer);
    const auto tell = [&](KitchenNews news, const std::vector<OrderLine> &told, Portions portions) {
        news.lines = TicketLines(change, told, moved.parts, portions);
        tickets.Queue(change, to, news);
    };
    if (tellKitchen)
        tell({.title = "转台", .table = WayBetween(from.tableName, to.tableName)}, moved.lines, Portions::OnTheBill);
    std::vector<OrderLine> hurried = moved.lines;
    std::erase_if(hurried, [](const OrderLine &line) { return !line.printsHurry; });
    // New requests and hurries go out even without tellKitchen, as the lines leave this order and
    // it can't send them later.
    tell({.title = "改做法", .hasNewRequests = true}, WithNewRequests(moved), Portions::Missing);
    tell({.title = "催菜", .isHurry = true}, hurried, Portions::Missing);
    Log(change, "菜品转台", moved, from, to);
    change.Commit();
    // Only after the commit: if a step above throws, the screen still shows the lines.
    for (const OrderLine &line : moved.lines) order_.Remove(line.position);
}

void DishTransfer::MustBeAvailable(const std::vector<int> &lines, bool onScreen)
{
    const PendingOrder chosen = Chosen(lines, Offered());
    struct Copied {
        Portion portion;
        DishWording wording;
        DishPrice price;
    };
    std::vector<Copied> dishes;
    std::vector<Portion> made;
    QStringList codes;
    // Fills three lists together: dishes for the checks one by one, made for the stock check of
    // them together, codes for what has to be locked.
    const auto add = [&](const Portion &portion, const DishWording &wording, const DishPrice &price = {}) {
        dishes.push_back({portion, wording, price});
        made.push_back(portion);
        codes << portion.dish;
    };
    for (const OrderLine &line : chosen.lines) {
        if (line.dish.isEmpty()) continue;                     // nobody counts temporary dishes
        add({line.dish, line.quantity}, {}, line.OrderedAt()); // copies keep their prices
        for (const SetMenuPart &part : chosen.parts)
            if (part.BelongsTo(line)) add({part.dish, part.quantity}, {.setMenu = line.name});
    }
    if (codes.isEmpty()) return;

    QString refusal;
    {
        Transaction change(dm_.db);
        DishSupply supply(change, dm_.login, order_.menu, codes, onScreen ? &order_ : nullptr, Today());
        const Availability available(supply);
        for (const auto &[portion, wording, price] : dishes) {
            if (refusal.isEmpty()) refusal = available.SoldOut(portion, wording);
            if (refusal.isEmpty()) refusal = available.DailyLimit(portion, price, wording);
            // Counts this portion for the next one: with 3 specials left and two lines of 2,
            // SpecialsLeft gives 1 for the second.
            supply.SellAt(price, portion.quantity);
        }
        if (refusal.isEmpty()) refusal = available.RecipeStock(made, {.isCopied = true});
        change.Commit();
    }
    if (!refusal.isEmpty()) throw Error(refusal);
}

void DishTransfer::Copy(const std::vector<int> &lines, const std::vector<TransferTarget> &targets)
{
    const PendingOrder chosen = Chosen(lines, Copies());
    for (const TransferTarget &target : targets) {
        // Each target has a transaction of its own, so those already copied stay when a later one
        // fails.
        try {
            CopyTo(chosen, target);
        } catch (const Error &error) {
            dm_.prompts.Say(error.Text());
        }
    }
}

void DishTransfer::CopyTo(const PendingOrder &chosen, const TransferTarget &target) const
{
    Transaction change(dm_.db);
    const auto [from, to] = LockBills(change, target);
    RequireLinesAsRead(change, chosen, chosen.loaded);
    // `chosen` stays as it was read, because the parts below are matched to its lines.
    PendingOrder copy = chosen;
    Quantities sold;
    for (OrderLine &line : copy.lines) {
        line.bill = to.number;
        line.serving = ServingState::Held;
        line.takenBy.clear();
        line.takenById = 0;
        line.operatorName = dm_.login.OperatorName;
        // Gifts that are left here passed the rights check in Copies, so the current operator is
        // the one who gives them.
        if (line.IsGift()) line.givenBy = line.operatorName;
        line.isAutomatic = false;
        line.isWeighed = false;
        line.remaining = line.quantity;
        sold[line.dish] += line.quantity;
    }
    for (SetMenuPart &part : copy.parts) {
        const auto line = std::find_if(chosen.lines.begin(), chosen.lines.end(),
                                       [&](const OrderLine &one) { return part.BelongsTo(one); });
        // The new line has no saved row yet, so its parts point to it by position, which the copy
        // shares with the original. A match exists because Chosen took only parts of its own
        // lines.
        part.unsavedLine = line->position;
        part.bill = to.number;
        part.remaining = part.quantity;
        sold[part.dish] += part.quantity;
    }
    InsertBillLines(change, dm_.login, copy.lines, copy.parts);
    SoldOutList::Lower(change, sold);
    const Recipes recipes(change, dm_.login, MaterialUse::DishesOn(copy.lines, copy.parts));
    MaterialUse(change).Book(to.number, MaterialUse::OfNew(recipes, copy.lines, copy.parts));
    KitchenTickets(dm_.login, dm_.printer)
        .Queue(change, to, {.title = "增菜", .lines = TicketLines(change, copy.lines, copy.parts)});
    Log(change, "复制账单", copy, from, to);
    // Rows, sold-out counts, goods and log entry take effect together or not at all.
    change.Commit();
}
