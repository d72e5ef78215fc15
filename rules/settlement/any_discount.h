#pragma once

#include "rules/settlement/settlement_line.h"

#include <functional>

// Free rates and prices for chosen lines: what the dialog works on until the settlement takes it.
// Whatever refuses something answers why; an empty text means that it was done.
class AnyDiscount {
public:
    // `lowestRate` is the operator's limit; 0 = none.
    AnyDiscount(const std::vector<SettlementLine> &settled, Rate lowestRate)
        : lines(settled), settled_(settled), lowestRate_(lowestRate)
    {
    }

    Rate LowestRate() const { return lowestRate_; }
    void SetLowestRate(Rate lowestRate) { lowestRate_ = lowestRate; }

    std::vector<SettlementLine> lines; // the grid changes isTicked, price and rate

    void TickAll(bool on);
    bool HasTicks() const;
    QString SetRate(Rate rate);    // for the ticked lines
    QString SetPrice(Money price); // likewise

    // On OK. The line at fault becomes the current one.
    struct Fault {
        size_t line;
        QString text;
    };
    std::optional<Fault> Accept();

private:
    void SettleReturns();
    QString WhyTicksAreTooCheap(const std::function<Money(const SettlementLine &line)> &newPrice) const;

    const std::vector<SettlementLine> settled_;
    Rate lowestRate_;
};
