#pragma once

#include "rules/ordering/order_dialogs.h"

enum class QuantityChange { OneMore, OneLess, Typed };

// What an operator can do with the order on the screen. Everything stays in memory until the order is saved; only what
// it needs of dishes and goods is reserved at once. Lines are named by their position.
// Each command asks whatever is needed, and answers whether it changed the order.
class OrderCommands {
public:
    using Lines = std::vector<int>;

    OrderCommands(tdm &dm, PendingOrder &order, const OrderDialogs &dialogs) : dm_(dm), order_(order), dialogs_(dialogs)
    {
    }

    bool AddDish(DishPick pick); // the new line is the last one; a few portions of a special may stand before it
    bool AddTemporaryDish();     // likewise

    bool ChangeQuantity(int line, QuantityChange change); // of new dishes only
    bool ConfirmWeight(int line);                         // of saved ones that are sold by weight
    bool DeleteOrReturnItem(int line);                    // new lines go, saved ones are returned
    bool GiftItem(int line);                              // free for the guests, or charged again
    bool HurryItem(const Lines &lines, bool printTicket);
    // The line's returns follow.
    bool ChangeMarketPrice(int line, const std::function<std::optional<Money>(const OrderLine &line)> &askPrice);
    bool EditCookingNote(int line);
    bool SetOrderingEmployee(int line);
    bool SetItemState(const Lines &lines, ServingState state); // returns keep theirs

private:
    bool AskQuantityAndPrice(const Row &dish, DishPick &pick) const;
    // Reserves them, or only looks at a set menu. Empty when the operator doesn't want them at these prices.
    std::vector<Sale> Sell(const Portion &portion, std::optional<Money> shown, const Recipes &recipes, bool isSetMenu);
    std::optional<Quantity> AskNewQuantity(const OrderLine &line, const QString &title, const QString &what,
                                           const QString &noun) const;
    bool AddPortions(const OrderLine &line, Quantity more);
    bool TakeOff(OrderLine &line, Quantity less);
    bool AddQuantity(OrderLine &line, Quantity more);
    QString WhyNotHurry(const OrderLine &line) const;
    Money SavedPrice(const OrderLine &line) const;
    Quantity SoldWeight(const OrderLine &line) const;
    void MustNotBeTooCheap(const OrderLine &line, Money price) const;
    bool Changed();

    tdm &dm_;
    PendingOrder &order_;
    const OrderDialogs &dialogs_;
};
