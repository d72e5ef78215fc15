#pragma once

#include "rules/ordering/order_commands.h"

// What the operator has ticked, by position, and what is to happen with it.
struct StateChange {
    OrderCommands::Lines lines;
    ServingState state;
};
struct Hurry {
    OrderCommands::Lines lines;
    bool printsTicket;
};

// Commands on several lines of an order. A dish of which something was returned is offered with none of its lines.
class TickedLines {
public:
    template <class Answer> using Ask = std::function<std::optional<Answer>(const std::vector<OrderLine> &offered)>;

    TickedLines(const PendingOrder &order, OrderCommands &commands) : order_(order), commands_(commands) {}

    bool ChangeItemsState(const Ask<StateChange> &ask);
    bool HurryItems(const Ask<Hurry> &ask); // nor is one offered that is served or can't be made

private:
    std::vector<OrderLine> WithoutDishesOf(const std::function<bool(const OrderLine &line)> &isOut) const;

    const PendingOrder &order_;
    OrderCommands &commands_;
};
