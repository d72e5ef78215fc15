#pragma once

#include "rules/members/packages.h"
#include "rules/settlement/settlement_line.h"

// A count or time card of the member, beside what the guests have had of its dish.
struct CardItem {
    UsablePackage card;
    Quantity consumed;
    Quantity taken;        // from the card: the cashier may change it
    bool isTicked = false; // the cashier ticks what is used

    CoveredBy Kind() const;
    QString WhyNot() const; // it can't be taken like this; empty when it can
};

// The cards that this bill can use.
std::vector<CardItem> CardItems(const std::vector<UsablePackage> &cards, const std::vector<SettlementLine> &lines);
