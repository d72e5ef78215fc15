#pragma once

#include "rules/ordering/order_dialogs.h"

// Takes dishes off an order again. A new line just goes; a saved one stays, and a line below 0 returns some of it.
class ItemReturns {
public:
    ItemReturns(tdm &dm, PendingOrder &order, const OrderDialogs &dialogs) : dm_(dm), order_(order), dialogs_(dialogs)
    {
    }

    bool Delete(const OrderLine &line, const QString &question);
    bool Return(const OrderLine &line, std::optional<Quantity> exactly = {}); // nothing: the operator says how much
    // Some of a special are gone: new portions that came too late for its price get it.
    void PassOnSpecials(OrderLine special, Quantity freed);

private:
    struct Returned {
        int line; // its position
        Quantity quantity;
        QString requests; // of the portions that the kitchen needn't make
    };
    void TakeAgain(OrderLine back);
    Quantity Reprice(int line, Quantity most, const DishPrice &price);
    QString WhyNot(const OrderLine &line) const;
    std::vector<Returned> SpecialsLast(const OrderLine &line, Quantity quantity) const;
    int EqualAtUsualPrice(const OrderLine &line) const; // position
    std::vector<Returned> SpecialsFirst(const OrderLine &back) const;
    std::vector<Returned> WholeOrder() const;
    void TakeBack(const std::vector<Returned> &items, const DishReturn &how);
    void AddReturnLine(const Returned &item, const DishReturn &how);

    tdm &dm_;
    PendingOrder &order_;
    const OrderDialogs &dialogs_;
};
