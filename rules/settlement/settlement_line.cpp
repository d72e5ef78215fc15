/*
 * Builds the lines of a settlement and keeps their figures consistent. Price and rate are the
 * input; Reprice derives the final price and the amount from them, and the other changes of a rate
 * go through it. After lines were repriced, LetReturnsFollow has to bring the returns into step.
 */
#include "rules/settlement/settlement_line.h"

#include "rules/ordering/order_line.h"

#include <algorithm>

SettlementLine SettlementLine::From(const Row &row)
{
    const auto text = [&](const char *column) { return row.Trimmed(column); };
    return {
        .id = row.Id(),
        .bill = text("bkkd_bh"),
        .table = text("ctxx_bh"),
        .tableName = text("bkkd_zctmc"),
        .dish = text("bkkdmx_cpbh"),
        .category = text("bkkdmx_cpxlbh"),
        .categoryName = text("cpxl_mc"),
        .bigCategory = text("cpxl_ssdlbh"),
        .name = text("bkkdmx_cpmc"),
        .unit = text("bkkdmx_cpdw"),
        .quantity = row.Quantity("bkkdmx_cpsl"),
        .remaining = row.Quantity("bkkdmx_cphcsl"),
        .serving = row.Int("bkkdmx_cpzt"),
        .kind = LineKind(row.Int("bkkdmx_cpywzt")),
        .billPrice = row.Amount("bkkdmx_cpdj"),
        .isOutsideMinimum = row.Flag("cpxx_sfcyzdxf"),
        .priceWasAgreed = row.Flag("bkkdmx_sfxy"),
        .price = row.Amount("bkkdmx_cpdj"),
        .rate = row.Rate("bkkdmx_cpdzl"),
        .finalPrice = row.Amount("bkkdmx_cpdzdj"),
        .cost = row.Amount("bkkdmx_cpcb"),
        .amount = row.Amount("bkkdmx_cpzje"),
        .takenBy = text("bkkdmx_jdr"),
        .operatorName = text("bkkdmx_czy"),
        .requests = text("bkkdmx_bz"),
        .otherFee = row.Amount("bkkdmx_qtfy"),
        .returnedLine = row.Id("bkkdmx_tcmid"),
        .memberPrice = AmountIfAny(row, "member_price"),
        .ownRate = row.Rate("bkkdmx_cpdzl"),
        .firstPrice = AmountIfAny(row, "bkkdmx_scdj"),
        .lowestRate = row.Rate("bkkdmx_dzxx"),
    };
}

// A quantity of one makes price, final price and amount the same. The bill and table are left to
// the caller.
SettlementLine SettlementLine::Added(Origin origin, Money amount)
{
    return {.origin = origin,
            .name = origin == MakeUp ? "最低消费差额" : "服务费用",
            .unit = "项",
            .quantity = Quantity::Whole(1),
            .remaining = Quantity::Whole(1),
            .price = amount,
            .finalPrice = amount,
            .amount = amount};
}

QString SettlementLine::StateName() const { return serving < 0 ? QString() : ServingStateName(ServingState(serving)); }

// The amount is worked out from price, quantity and rate, not from the final price, which may
// already be rounded for one portion.
void SettlementLine::Reprice(Rate newRate)
{
    rate = newRate;
    finalPrice = price.Times(rate);
    amount = IsGift() ? Money{} : price.Times(quantity, rate);
}

void SettlementLine::GrantBesides(Rate newRate, Rate ofPlan)
{
    Reprice(newRate);
    isHeld = false;
    const Money first = FirstPrice(), typed = PriceWithoutCard().Times(ownRateIsTyped ? ownRate : Rate::Whole(1));
    // The operator has lowered nothing, so his limit doesn't apply and the new rate stands.
    if (typed >= first) return;
    const Money granted = (ownPrice ? price : first).Times(ofPlan);
    // First price 100, lowered by an operator to 80 with the limit 0.7, then a plan of 0.8: the
    // final price would be 64. The plan alone would give 80, the limit is 70, so 70 is the lowest
    // and the rate becomes 70 / 80 = 0.875. Where the plan alone goes below the limit, the plan's
    // price counts.
    const Money lowest = std::min(first.Times(lowestRate), granted);
    isHeld = finalPrice < lowest;
    if (!isHeld) return;
    Reprice(lowest.DividedBy(price));
    if (finalPrice < lowest) Reprice(rate + Rate::FromUnits(1)); // the rate was rounded down
}

SettlementLine SettlementLine::WithoutCard() const
{
    SettlementLine line = *this;
    // The price must be taken over before ownPrice is cleared, since PriceWithoutCard reads it.
    // GrantOwnRate then renews final price, amount and isHeld.
    line.price = PriceWithoutCard();
    line.ownPrice.reset();
    line.GrantOwnRate();
    return line;
}

// Two portions at 30 with the rate 0.9 cost 54; the return of one has the quantity -1 and so gives
// -27. If the returned line isn't in the list, the return keeps its own price.
void LetReturnsFollow(std::vector<SettlementLine> &lines)
{
    for (SettlementLine &back : lines) {
        if (!back.IsReturn()) continue;
        const auto returned = std::ranges::find(lines, back.returnedLine, &SettlementLine::id);
        if (returned == lines.end()) continue;
        back.price = returned->price;
        back.Reprice(returned->rate);
    }
}
