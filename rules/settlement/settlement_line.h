#pragma once

#include "rules/ordering/order_line.h"

// How a member's card pays for a line. The unlimited kinds cover one portion of it.
enum class CoveredBy { UnlimitedTime = -2, UnlimitedCount = -1, None = 0, Count = 1, Time = 2 };

// What the guests pay for: a line of a bill, or what the house adds to it.
struct SettlementLine {
    enum Origin { Ordered, MakeUp, ServiceFee };

    Origin origin = Ordered;
    int position = 0; // on the screen
    qint64 id = -1;   // c_bkkdmx.id; -1 on what the house adds
    QString bill;
    QString table, tableName;
    QString dish;
    QString category, categoryName;
    QString bigCategory;
    QString name, unit;
    Quantity quantity;  // below 0 on a return
    Quantity remaining; // what of it still counts after returns
    int serving = -1;   // a ServingState; -1 on what the house adds
    LineKind kind = LineKind::Normal;
    Money billPrice;               // unit price as the bill has it
    bool isOutsideMinimum = false; // it doesn't count towards the minimum charge
    bool priceWasAgreed = false;   // when it was booked: only somebody at the till makes it cheaper
    Money price;
    Rate rate = Rate::Whole(1); // discount; 1 = none
    Money finalPrice;
    Money cost;
    Money amount; // 0 on a gift
    QString takenBy, operatorName;
    QString requests;
    Money otherFee;
    qint64 returnedLine = 0; // on a return: id of the returned line

    bool isTicked = false; // ticked in the dialog for any discount

    CoveredBy coveredBy = CoveredBy::None; // what a member's card pays of it:
    Quantity coveredQuantity;              // portions or minutes,
    Money coveredAmount;                   // worth this much

    std::optional<Money> memberPrice; // what it costs members; nothing: the same as everybody
    std::optional<Money> ownPrice;    // its price without the member's card; nothing: the card has changed nothing
    Rate ownRate = Rate::Whole(1);    // its rate without the member's plan
    bool ownRateIsTyped = false;      // an operator gave it, not a plan
    bool isHeld = false;              // its plan or card would take it below lowestRate
    std::optional<Money> firstPrice;  // when it was first saved; nothing: still the same
    std::optional<Money> priceBefore; // the one that an operator has replaced in this settlement
    Rate lowestRate;                  // that the operator who lowered the price may give; 0 = any

    static SettlementLine From(const Row &row); // of c_bkkdmx, with bill, table, categories and member price
    static SettlementLine Added(Origin origin, Money amount);

    bool IsReturn() const { return kind == LineKind::Return; }
    bool IsGift() const { return kind == LineKind::Gift; }
    Money Gross() const { return price.Times(quantity); }
    Money FinalPrice() const { return IsGift() ? Money{} : finalPrice; } // of one, as the guests read it
    Money PriceWithoutCard() const { return ownPrice.value_or(price); }
    Money FirstPrice() const { return firstPrice.value_or(PriceWithoutCard()); }
    QString StateName() const; // "叫起" …; empty on what the house adds
    void Reprice(Rate newRate);
    // By a plan or a card, which may go as low as the house likes. But together with what an operator has lowered they
    // go no lower than his limit.
    void Grant(Rate newRate) { GrantBesides(newRate, newRate); }
    void GrantOwnRate() { GrantBesides(ownRate, ownRateIsTyped ? Rate::Whole(1) : ownRate); }
    SettlementLine WithoutCard() const; // a member's

private:
    void GrantBesides(Rate newRate, Rate ofPlan);
};

// A return has the price and rate of the line that it returns: else money would be paid out for it.
void LetReturnsFollow(std::vector<SettlementLine> &lines);
