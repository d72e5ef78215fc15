/*
 * Finds the new lines of an order that can't be supplied any more. One loop walks them in order
 * with two callables: the first may refuse a portion, the second notes it as sent. The two public
 * checks differ in these alone: one counts against catalogue rows already read, the other against
 * the present supply. Each withheld position has its reason at the same index.
 */
#include "rules/ordering/withheld_lines.h"

#include "core/clock.h"

namespace {

bool IsNewDish(const OrderLine &line) { return !line.IsSaved() && !line.IsReturn() && !line.dish.isEmpty(); }

// Asks about each new dish, and about the parts of a set menu. `take` is told what is sent; below 0 it isn't after all.
template <class WhyNot, class Take> WithheldLines Check(const PendingOrder &order, WhyNot whyNot, Take take)
{
    WithheldLines withheld;
    for (const OrderLine &line : order.lines) {
        if (!IsNewDish(line)) continue;
        std::vector<Portion> sent;
        QString refusal;
        for (const auto &[dish, quantity] : order.PortionsOf(line)) {
            refusal = whyNot(line, Portion{dish, quantity});
            if (!refusal.isEmpty()) break;
            sent.push_back({dish, quantity});
            // Noted at once, so that the next part of the same set menu already finds less.
            take(line, sent.back());
        }
        if (refusal.isEmpty()) continue;
        // A set menu is sent whole or not at all. If its third part is refused, the first two are
        // given back, and later lines can have them.
        for (const Portion &portion : sent) take(line, Portion{portion.dish, -portion.quantity});
        withheld.lines.push_back(line.position);
        withheld.reasons << refusal;
    }
    return withheld;
}

} // namespace

WithheldLines WithheldLines::SoldOut(const PendingOrder &order, const Rows &dishes)
{
    std::map<QString, const Row *, CodeOrder> rows;
    for (const Row &dish : dishes) rows[dish.Text("cpxx_bh")] = &dish;
    Quantities sent;
    return Check(
        order,
        [&](const OrderLine &, const Portion &portion) {
            const auto found = rows.find(portion.dish);
            // A dish without a row isn't withheld.
            if (found == rows.end()) return QString();
            const Row &dish = *found->second;
            const QString refusal = Availability::NotOnSale(dish);
            // With 5 left and 3 sent by an earlier line, this one finds 2.
            const Quantity left = dish.Quantity("cpxx_gqsl") - sent[portion.dish];
            return refusal.isEmpty() ? Availability::SoldOutCount(dish, portion.quantity, left, {}) : refusal;
        },
        [&](const OrderLine &, const Portion &portion) { sent[portion.dish] += portion.quantity; });
}

WithheldLines WithheldLines::SoldByOthers(Transaction &change, const LoginState &login, const PendingOrder &order,
                                          const Recipes &recipes)
{
    // Must be filled before the supply is built on it.
    PendingOrder sent{.bill = order.bill}; // what the guests have already, and what they give back, counts too
    for (const OrderLine &line : order.lines)
        if (!IsNewDish(line)) sent.AppendFrom(order, line);
    DishSupply supply(change, login, order.menu, recipes, &sent, Today());
    const Availability available(supply);
    std::vector<Portion> made;
    // The parts of a set menu have no price.
    const auto priceOf = [](const OrderLine &line, const Portion &portion) {
        return SameCode(line.dish, portion.dish) ? line.OrderedAt() : DishPrice();
    };
    return Check(
        order,
        [&](const OrderLine &line, const Portion &portion) {
            // Different dishes can use the same goods, so the recipes are checked for all portions
            // sent so far together with this one.
            std::vector<Portion> all = made;
            all.push_back(portion);
            QString refusal = available.SoldOut(portion);
            if (refusal.isEmpty()) refusal = available.DailyLimit(portion, priceOf(line, portion));
            return refusal.isEmpty() ? available.RecipeStock(all) : refusal;
        },
        [&](const OrderLine &line, const Portion &portion) {
            // A portion given back is appended too, as a negative entry beside the first: 2 and
            // -2.
            made.push_back(portion);
            supply.Take(portion);
            supply.SellAt(priceOf(line, portion), portion.quantity);
        });
}
