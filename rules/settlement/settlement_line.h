#pragma once

#include "rules/ordering/order_line.h"

// How a member's card pays for a line. The unlimited kinds cover one portion of it.
enum class CoveredBy { UnlimitedTime = -2, UnlimitedCount = -1, None = 0, Count = 1, Time = 2 };

// What the guests pay for: a line of a bill, or what the house adds to it.
struct SettlementLine {
    enum Origin { Ordered, MakeUp, ServiceFee };

    Origin origin = Ordered;
    int autoid = 0;     // its number on the screen
    qint64 id = -1;     // c_bkkdmx.id; -1 on what the house adds
    QString bh;         // bill
    QString ctbh, ctmc; // table
    QString cpbh;       // dish
    QString cpxlbh, cpxlmc;
    QString cpdlbh;
    QString cpmc, cpdw;
    Money cpsl;    // quantity; below 0 on a return
    Money cphcsl;  // what of it still counts after returns
    int cpzt = -1; // serving state; -1 on what the house adds
    LineKind cpywzt = LineKind::Normal;
    Money billPrice;               // unit price as the bill has it
    bool isOutsideMinimum = false; // it doesn't count towards the minimum charge
    Money cpdj;                    // unit price
    Money cpdzl = Money::Whole(1); // discount rate; 1 = none
    Money cpdzdj;                  // discounted unit price
    Money cpcb;                    // cost price
    Money cpzje;                   // amount; 0 on a gift
    QString jdr, czy;              // employee who took the order, operator
    QString bz;                    // cooking requests
    Money qtfy;                    // other fee
    qint64 tcmid = 0;              // on a return: id of the returned line

    bool isselect = false; // ticked in the dialog for any discount

    CoveredBy hykkclx = CoveredBy::None; // what a member's card pays of it:
    Money hykkcsl;                       // portions or minutes,
    Money hykkcje;                       // worth this much

    std::optional<Money> memberPrice; // what it costs members; nothing: the same as everybody
    std::optional<Money> ownPrice;    // its price without the member's card; nothing: the card has changed nothing
    Money ownRate = Money::Whole(1);  // its rate without the member's plan
    bool ownRateIsTyped = false;      // an operator gave it, not a plan
    bool isHeld = false;              // its plan or card would take it below the limit in dzxx
    std::optional<Money> scdj;        // its price when it was first saved; nothing: still the same
    Money dzxx;                       // lowest rate that the operator who lowered it may give; 0 = any

    static SettlementLine From(const Row &row); // of c_bkkdmx, with bill, table, categories and member price
    static SettlementLine Added(Origin origin, Money amount);

    bool IsReturn() const { return cpywzt == LineKind::Return; }
    bool IsGift() const { return cpywzt == LineKind::Gift; }
    Money Gross() const { return cpdj.Times(cpsl); }
    Money FinalPrice() const { return IsGift() ? Money{} : cpdzdj; } // of one, as the guests read it
    Money PriceWithoutCard() const { return ownPrice.value_or(cpdj); }
    Money FirstPrice() const { return scdj.value_or(PriceWithoutCard()); }
    QString StateName() const; // "叫起" …; empty on what the house adds
    void Reprice(Money rate);
    // By a plan or a card, which may go as low as the house likes. But together with what an operator has lowered they
    // go no lower than his limit.
    void Grant(Money rate) { GrantBesides(rate, rate); }
    void GrantOwnRate() { GrantBesides(ownRate, ownRateIsTyped ? Money::Whole(1) : ownRate); }

private:
    void GrantBesides(Money rate, Money ofPlan);
};

// A return has the price and rate of the line that it returns: else money would be paid out for it.
void LetReturnsFollow(std::vector<SettlementLine> &lines);
