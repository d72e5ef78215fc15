#pragma once

#include "core/tdm.h"
#include "rules/ordering/dish_pick.h"
#include "rules/ordering/pending_order.h"

// The parts of a set menu while it is added to an order. The operator may leave some out or swap them.
class SetMenuChoice {
public:
    SetMenuChoice(tdm &dm, PendingOrder &order, const DishPick &setMenu);

    const DishPick &SetMenu() const { return setMenu_; }
    const QString &Name() const { return name_; }
    // In their order: cpxx_bh, cpxx_mc, cpxx_dw, cpsl (in one set menu), cpdj (always 0), gqsl (what is left, as text). The key is `nr`.
    const Rows &Parts() const { return parts_; }

    void Remove(const Row &part);                    // asks first
    void Swap(const Row &part, const QString &dish); // says so when the set menu has that dish already

    // "确定": checks the parts, reserves them and puts the set menu on the order. False: the dialog stays open.
    bool Accept();
    bool IsAccepted() const { return accepted_; }

private:
    tdm &dm_;
    PendingOrder &order_;
    DishPick setMenu_;
    QString name_;
    Rows parts_;
    bool changed_ = false, accepted_ = false;
};
