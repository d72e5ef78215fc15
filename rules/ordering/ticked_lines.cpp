/*
 * Offers lines of an order to the operator and passes what he ticked to the order commands. Both
 * commands filter first, then ask; without an answer they return false and nothing is sent.
 */
#include "rules/ordering/ticked_lines.h"

#include "rules/front_rights.h"

#include <algorithm>

std::vector<OrderLine> TickedLines::WithoutDishesOf(const std::function<bool(const OrderLine &)> &isOut) const
{
    std::vector<OrderLine> offered;
    // Each line is compared with the whole order, itself included: a return of -1 also takes out
    // the line of 3 it belongs to.
    for (const OrderLine &line : order_.lines)
        if (std::ranges::none_of(order_.lines,
                                 [&](const OrderLine &other) { return SameDish(line, other) && isOut(other); }))
            offered.push_back(line);
    return offered;
}

bool TickedLines::ChangeItemsState(const Ask<StateChange> &ask)
{
    const auto change = ask(WithoutDishesOf([](const OrderLine &line) { return line.quantity <= Quantity{}; }));
    return change && commands_.SetItemState(change->lines, change->state);
}

bool TickedLines::HurryItems(const Ask<Hurry> &ask)
{
    RequireRight(FrontRight::hurryDishes); // before he ticks them
    const auto hurry = ask(WithoutDishesOf([](const OrderLine &line) {
        using enum ServingState;
        return line.quantity <= Quantity{} || line.serving == Missing || line.serving == Served ||
               line.serving == Returned;
    }));
    return hurry && commands_.HurryItem(hurry->lines, hurry->printsTicket);
}
