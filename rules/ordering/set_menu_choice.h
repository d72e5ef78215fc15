#pragma once

#include "core/tdm.h"
#include "rules/ordering/availability.h"

// The parts of a set menu while it is added to an order. The operator may leave some out or swap them.
class SetMenuChoice {
public:
    SetMenuChoice(tdm &dm, PendingOrder &order, const QString &setMenu, const Sale &sale);

    const QString &Code() const { return setMenu_; }
    const Sale &Sold() const { return sale_; }
    const QString &Name() const { return name_; }
    // In their order, with `nr` as key: cpxx_bh, cpxx_mc, cpxx_dw, cpsl (in one set menu), cpdj (always 0), gqsl (what
    // is left, as text).
    const Rows &Parts() const { return parts_; }

    void Remove(const Row &part);                    // asks first
    void Swap(const Row &part, const QString &dish); // refuses one that the set menu has already

    // "确定": checks the parts, reserves them and puts the set menu on the order. False: he thinks about it again.
    bool Accept();
    bool IsAccepted() const { return accepted_; }

private:
    enum Step { OnlyLook, Reserve };
    void Sell(Step step);
    void ReadParts();
    Money CostOfParts() const;

    tdm &dm_;
    PendingOrder &order_;
    const QString setMenu_;
    const Sale sale_;
    QString name_;
    std::vector<Portion> chosen_;
    Rows parts_;
    Money standardCost_; // of the parts as the catalogue has them
    bool changed_ = false, accepted_ = false;
};
