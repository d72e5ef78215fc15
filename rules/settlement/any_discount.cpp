/*
 * Works on a copy of the settlement's lines and keeps the settled state beside it for comparison.
 * SetRate and SetPrice check the ticked lines before they change one, then put the returns right;
 * Accept checks again, since the grid also writes to the lines directly. lines[i] and settled_[i]
 * are the same line, so nothing may be added, removed or reordered.
 */
#include "rules/settlement/any_discount.h"

#include "rules/ordering/price_limit.h"
#include "rules/stock/checked_product.h"

#include <algorithm>

namespace {

const QString wrongRate = "折扣比例设置不正确：只能是0~1之间的数字。<br>九折请输入0.9。",
              wrongPrice = "单价设置不正确：只能是大于0的数字。请检查！";

bool IsRate(Rate rate) { return rate >= Rate{} && rate <= Rate::Whole(1); }

} // namespace

void AnyDiscount::TickAll(bool on)
{
    for (SettlementLine &line : lines) line.isTicked = on;
}

bool AnyDiscount::HasTicks() const
{
    return std::any_of(lines.begin(), lines.end(), [](const SettlementLine &line) { return line.isTicked; });
}

QString AnyDiscount::SetRate(Rate rate)
{
    if (!HasTicks()) return "请选择要进行打折的菜品！";
    if (!IsRate(rate)) return wrongRate;
    // The rate is tried on the current price: 50 at 0.8 is tested as 40. A refusal for one line
    // leaves them all unchanged.
    if (const QString refusal = WhyTicksAreTooCheap([=](const SettlementLine &line) { return line.price.Times(rate); });
        !refusal.isEmpty())
        return refusal;
    for (SettlementLine &line : lines)
        if (line.isTicked) line.Reprice(rate);
    SettleReturns();
    return {};
}

QString AnyDiscount::SetPrice(Money price)
{
    if (!HasTicks()) return "请选择要修改单价的菜品！";
    if (price < Money{}) return wrongPrice;
    // The product is dropped: the call is here for its check, ahead of the first change.
    for (const SettlementLine &line : lines)
        if (line.isTicked) CheckedProduct(price, line.quantity);
    if (const QString refusal = WhyTicksAreTooCheap([=](const SettlementLine &line) { return price.Times(line.rate); });
        !refusal.isEmpty())
        return refusal;
    for (SettlementLine &line : lines)
        if (line.isTicked) {
            line.price = price;
            line.Reprice(line.rate);
        }
    SettleReturns();
    return {};
}

// Compares with the first price of the settled line, not with one typed since, so repeated changes
// can't lower the floor. Returns are passed over because SettleReturns sets theirs.
QString AnyDiscount::WhyTicksAreTooCheap(const std::function<Money(const SettlementLine &)> &newPrice) const
{
    for (size_t i = 0; i < lines.size(); ++i) {
        if (!lines[i].isTicked || lines[i].IsReturn()) continue;
        const QString refusal = WhyTooCheap(newPrice(lines[i]), settled_[i].FirstPrice(), lowestRate_);
        if (!refusal.isEmpty()) return refusal;
    }
    return {};
}

// Whatever was typed for a return doesn't count.
void AnyDiscount::SettleReturns()
{
    for (size_t i = 0; i < lines.size(); ++i) {
        if (!lines[i].IsReturn()) continue;
        // The settled values go back first, so that LetReturnsFollow doesn't start from typed
        // ones.
        lines[i].price = settled_[i].price;
        lines[i].Reprice(settled_[i].rate);
    }
    LetReturnsFollow(lines);
}

std::optional<AnyDiscount::Fault> AnyDiscount::Accept()
{
    for (size_t i = 0; i < lines.size(); ++i) {
        const SettlementLine &line = lines[i];
        if (line.IsReturn()) continue;
        CheckedProduct(line.price, line.quantity);
        if (!IsRate(line.rate)) return Fault{i, "项目[" + line.name + "]的" + wrongRate};
        if (line.price == settled_[i].price && line.rate == settled_[i].rate)
            continue; // a plan may have made it cheaper
        // A negative price may stay as it was settled, with a new rate, but can't be typed.
        if (line.price < Money{} && line.price != settled_[i].price) return Fault{i, wrongPrice};
        const QString refusal = WhyTooCheap(line.price.Times(line.rate), settled_[i].FirstPrice(), lowestRate_);
        if (!refusal.isEmpty()) return Fault{i, refusal};
    }
    SettleReturns();
    // Price and rate may come straight from the grid, so every line is calculated anew once all
    // have passed.
    for (SettlementLine &line : lines) line.Reprice(line.rate);
    return {};
}
