#include "rules/settlement/settlement_line.h"

#include "rules/ordering/order_line.h"

#include <algorithm>

SettlementLine SettlementLine::From(const Row &row)
{
    const auto text = [&](const char *column) { return row.Trimmed(column); };
    return {
        .id = row.Id(),
        .bh = text("bkkd_bh"),
        .ctbh = text("ctxx_bh"),
        .ctmc = text("bkkd_zctmc"),
        .cpbh = text("bkkdmx_cpbh"),
        .cpxlbh = text("bkkdmx_cpxlbh"),
        .cpxlmc = text("cpxl_mc"),
        .cpdlbh = text("cpxl_ssdlbh"),
        .cpmc = text("bkkdmx_cpmc"),
        .cpdw = text("bkkdmx_cpdw"),
        .cpsl = row.Amount("bkkdmx_cpsl"),
        .cphcsl = row.Amount("bkkdmx_cphcsl"),
        .cpzt = row.Int("bkkdmx_cpzt"),
        .cpywzt = LineKind(row.Int("bkkdmx_cpywzt")),
        .billPrice = row.Amount("bkkdmx_cpdj"),
        .isOutsideMinimum = row.Flag("cpxx_sfcyzdxf"),
        .cpdj = row.Amount("bkkdmx_cpdj"),
        .cpdzl = row.Amount("bkkdmx_cpdzl"),
        .cpdzdj = row.Amount("bkkdmx_cpdzdj"),
        .cpcb = row.Amount("bkkdmx_cpcb"),
        .cpzje = row.Amount("bkkdmx_cpzje"),
        .jdr = text("bkkdmx_jdr"),
        .czy = text("bkkdmx_czy"),
        .bz = text("bkkdmx_bz"),
        .qtfy = row.Amount("bkkdmx_qtfy"),
        .tcmid = row.Id("bkkdmx_tcmid"),
        .memberPrice = AmountIfAny(row, "member_price"),
        .ownRate = row.Amount("bkkdmx_cpdzl"),
        .scdj = AmountIfAny(row, "bkkdmx_scdj"),
        .dzxx = row.Amount("bkkdmx_dzxx"),
    };
}

SettlementLine SettlementLine::Added(Origin origin, Money amount)
{
    return {.origin = origin,
            .cpmc = origin == MakeUp ? "最低消费差额" : "服务费用",
            .cpdw = "项",
            .cpsl = Money::Whole(1),
            .cphcsl = Money::Whole(1),
            .cpdj = amount,
            .cpdzdj = amount,
            .cpzje = amount};
}

QString SettlementLine::StateName() const { return cpzt < 0 ? QString() : ServingStateName(ServingState(cpzt)); }

void SettlementLine::Reprice(Money rate)
{
    cpdzl = rate;
    cpdzdj = cpdj.Times(rate);
    cpzje = IsGift() ? Money{} : cpdj.Times(cpsl, rate);
}

void SettlementLine::GrantBesides(Money rate, Money ofPlan)
{
    Reprice(rate);
    isHeld = false;
    const Money first = FirstPrice(), typed = PriceWithoutCard().Times(ownRateIsTyped ? ownRate : Money::Whole(1));
    if (typed >= first) return;
    const Money granted = (ownPrice ? cpdj : first).Times(ofPlan);
    const Money lowest = std::min(first.Times(dzxx), granted);
    isHeld = cpdzdj < lowest;
    if (!isHeld) return;
    Reprice(lowest.DividedBy(cpdj));
    if (cpdzdj < lowest) Reprice(cpdzl + Money::FromUnits(1)); // the rate was rounded down
}

void LetReturnsFollow(std::vector<SettlementLine> &lines)
{
    for (SettlementLine &back : lines) {
        if (!back.IsReturn()) continue;
        const auto returned = std::ranges::find(lines, back.tcmid, &SettlementLine::id);
        if (returned == lines.end()) continue;
        back.cpdj = returned->cpdj;
        back.Reprice(returned->cpdzl);
    }
}
