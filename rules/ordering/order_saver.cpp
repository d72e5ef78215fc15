#include "rules/ordering/order_saver.h"

#include "core/clock.h"
#include "core/system_log.h"
#include "rules/catalogue/sold_out_list.h"
#include "rules/front_profile.h"
#include "rules/kitchen/kitchen_tickets.h"
#include "rules/ordering/availability.h"
#include "rules/ordering/bill_lines.h"
#include "rules/ordering/material_use.h"
#include "rules/ordering/saved_changes.h"
#include "rules/ordering/stock_reservations.h"
#include "rules/ordering/ticket_lines.h"

#include <algorithm>

namespace {

// New lines, and what weighing has changed on old ones.
Quantities SoldPortions(const PendingOrder &order)
{
    Quantities sold;
    for (const OrderLine &line : order.lines) sold[line.dish] += line.quantity;
    for (const OrderLine &line : order.loaded) sold[line.dish] -= line.quantity;
    for (const SetMenuPart &part : order.parts)
        if (!part.id) sold[part.dish] += part.quantity;
    std::erase_if(sold, [](const auto &dish) { return dish.second == Money{}; });
    return sold;
}

bool AreReserved(const Quantities &portions, const Rows &reserved)
{
    Quantities held;
    for (const Row &row : reserved) held[row.Text("cpbh")] = row.Amount("cpsl");
    return std::ranges::all_of(
        portions, [&](const auto &dish) { return dish.first.isEmpty() || dish.second <= held[dish.first]; });
}

// Throws when a new dish couldn't be ordered any more. What the order had reserved is given back already.
void CheckNewDishes(Transaction &change, const LoginState &login, const PendingOrder &order, const Recipes &recipes)
{
    PendingOrder checked{.bill = order.bill};
    const DishSupply supply(change, login, order.menu, recipes, &checked, Today());
    const Availability available(supply);
    std::vector<Portion> made;
    Quantities sum;
    const auto check = [&](const Portion &portion, const SaleLimits &limits) {
        made.push_back(portion);
        sum[portion.dish] += portion.quantity;
        QString refusal = Availability::NotOnSale(supply.Dish(portion.dish));
        if (refusal.isEmpty()) refusal = available.SoldOutCount({portion.dish, sum[portion.dish]});
        if (refusal.isEmpty()) refusal = available.DailyLimit(portion, limits.perDay);
        if (refusal.isEmpty()) refusal = available.RecipeStock(made);
        if (!refusal.isEmpty()) throw Error(refusal + "<br>点菜内容没有保存！");
    };
    const auto isNew = [](const OrderLine &line) {
        return !line.IsSaved() && !line.IsReturn() && !line.dish.isEmpty();
    };
    std::vector<OrderLine> lines = order.lines;
    std::ranges::stable_partition(lines, std::not_fn(isNew)); // what is returned makes room
    for (const OrderLine &line : lines) {
        if (isNew(line)) check({line.dish, line.quantity}, supply.LimitsOf(line));
        checked.lines.push_back(line);
        for (const SetMenuPart &part : order.parts) {
            if (!part.BelongsTo(line)) continue;
            if (isNew(line)) check({part.dish, part.quantity}, {});
            checked.parts.push_back(part);
        }
    }
}

template <class Condition> std::vector<OrderLine> Only(std::vector<OrderLine> lines, Condition wanted)
{
    std::erase_if(lines, [&](const OrderLine &line) { return !wanted(line); });
    return lines;
}

} // namespace

void OrderSaver::Write()
{
    std::vector<OrderLine> added = Only(order_.lines, [](const OrderLine &line) { return !line.IsSaved(); });
    std::vector<SetMenuPart> parts = order_.parts;
    const auto firstSaved = std::stable_partition(parts.begin(), parts.end(),
                                                  [](const SetMenuPart &part) { return !part.id; });
    std::vector<SetMenuPart> addedParts(parts.begin(), firstSaved);

    Transaction change(dm_.db);
    const QStringList dishes = MaterialUse::DishesOn(added, addedParts);
    const Recipes::Asked asked = Recipes::Ask(change, dm_.login, dishes);
    const LaterRows reserved = change.QueryLater(StockReservations::Of(order_.bill, dm_.login));
    const auto row = change.First(
        "select * from c_bkkd where bkkd_bh = $1 and bkkd_sfzd = 1 and $2::citext in (bkkd_zctmc, bkkd_htct) "
        "for update",
        order_.bill, order_.tableName);
    if (!row) throw Error("餐台[" + order_.tableName + "]的账单已经结账或取消，点菜内容没有保存！");
    const OpenBill bill = OpenBill::From(*row);

    const Recipes recipes(dm_.login, dishes, asked);
    const Quantities sold = SoldPortions(order_);
    StockReservations(change, dm_.login).Release(order_.bill);
    // While a station is cut off for long, others may sell what it had reserved.
    if (!AreReserved(sold, *reserved)) CheckNewDishes(change, dm_.login, order_, recipes);

    SoldOutList::Lower(change, sold);
    InsertBillLines(change, dm_.login, added, addedParts);
    std::copy(addedParts.begin(), addedParts.end(), parts.begin());
    SaveChanges(change, order_);

    MaterialUse material(change);
    std::vector<LineUse> uses = MaterialUse::OfNew(recipes, added, addedParts);
    std::ranges::copy(material.OfChanged(order_), std::back_inserter(uses));
    material.Book(order_.bill, uses);

    const KitchenTickets tickets(dm_.login, dm_.printer);
    const auto tell = [&](KitchenNews news, const std::vector<OrderLine> &lines,
                          Portions portions = Portions::AsOrdered) {
        if (lines.empty()) return;
        news.lines = TicketLines(change, lines, parts, portions);
        tickets.Queue(change, bill, news);
    };
    std::vector<OrderLine> all = Only(order_.lines, [](const OrderLine &line) { return line.IsSaved(); });
    all.insert(all.end(), added.begin(), added.end());
    tell({.title = "增菜"}, Only(added, [](const OrderLine &line) { return !line.IsReturn(); }));
    tell({.title = "改做法"}, WithNewRequests(order_), Portions::Missing);
    tell({.title = "催菜", .isHurry = true}, Only(all, [](const OrderLine &line) { return line.printsHurry; }),
         Portions::Missing);
    tell({.title = "退菜"}, Only(added, [](const OrderLine &line) { return line.printsReturn; }));
    WriteSystemLog(change, "增加消费", "餐台：" + order_.tableName + "，增加消费菜品。宾客开台单号：" + order_.bill,
                   ThisFront().orderLogModule);
    change.Commit();
}

bool OrderSaver::Save()
{
    if (saved_) return true;
    try {
        Write();
    } catch (const Error &error) {
        dm_.prompts.Say(error.Text());
        return false;
    }
    saved_ = true;
    order_.lines.clear();
    order_.parts.clear();
    order_.loaded.clear();
    order_.changed = false;
    return true;
}

bool OrderSaver::MayClose()
{
    if (!order_.changed) return true;
    switch (dm_.prompts.AskYesNoCancel("[本单消费信息已经被更改]。<br>在退出前，是否保存更改结果？")) {
    case Answer::Yes: return Save();
    case Answer::No: return true;
    default: return false;
    }
}
