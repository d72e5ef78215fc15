#include "rules/settlement/any_discount.h"

#include "rules/ordering/price_limit.h"
#include "rules/stock/checked_product.h"

#include <algorithm>

namespace {

const QString wrongRate = "折扣比例设置不正确：只能是0~1之间的数字。请检查！",
              wrongPrice = "单价设置不正确：只能是大于0的数字。请检查！";

bool IsRate(Money rate) { return rate >= Money{} && rate <= Money::Whole(1); }

} // namespace

void AnyDiscount::TickAll(bool on)
{
    for (SettlementLine &line : lines) line.isselect = on;
}

bool AnyDiscount::HasTicks() const
{
    return std::any_of(lines.begin(), lines.end(), [](const SettlementLine &line) { return line.isselect; });
}

QString AnyDiscount::SetRate(Money rate)
{
    if (!HasTicks()) return "请选择要进行打折的菜品！";
    if (!IsRate(rate)) return wrongRate;
    if (const QString refusal = WhyTicksAreTooCheap([=](const SettlementLine &line) { return line.cpdj.Times(rate); });
        !refusal.isEmpty())
        return refusal;
    for (SettlementLine &line : lines)
        if (line.isselect) line.Reprice(rate);
    SettleReturns();
    return {};
}

QString AnyDiscount::SetPrice(Money price)
{
    if (!HasTicks()) return "请选择要修改单价的菜品！";
    if (price < Money{}) return wrongPrice;
    for (const SettlementLine &line : lines)
        if (line.isselect) CheckedProduct(price, line.cpsl);
    if (const QString refusal = WhyTicksAreTooCheap(
            [=](const SettlementLine &line) { return price.Times(line.cpdzl); });
        !refusal.isEmpty())
        return refusal;
    for (SettlementLine &line : lines)
        if (line.isselect) {
            line.cpdj = price;
            line.Reprice(line.cpdzl);
        }
    SettleReturns();
    return {};
}

QString AnyDiscount::WhyTicksAreTooCheap(const std::function<Money(const SettlementLine &)> &newPrice) const
{
    for (size_t i = 0; i < lines.size(); ++i) {
        if (!lines[i].isselect || lines[i].IsReturn()) continue;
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
        lines[i].cpdj = settled_[i].cpdj;
        lines[i].Reprice(settled_[i].cpdzl);
    }
    LetReturnsFollow(lines);
}

std::optional<AnyDiscount::Fault> AnyDiscount::Accept()
{
    for (size_t i = 0; i < lines.size(); ++i) {
        const SettlementLine &line = lines[i];
        if (line.IsReturn()) continue;
        CheckedProduct(line.cpdj, line.cpsl);
        if (!IsRate(line.cpdzl)) return Fault{i, "项目[" + line.cpmc + "]的" + wrongRate};
        if (line.cpdj == settled_[i].cpdj && line.cpdzl == settled_[i].cpdzl)
            continue; // a plan may have made it cheaper
        if (line.cpdj < Money{} && line.cpdj != settled_[i].cpdj) return Fault{i, wrongPrice};
        const QString refusal = WhyTooCheap(line.cpdj.Times(line.cpdzl), settled_[i].FirstPrice(), lowestRate_);
        if (!refusal.isEmpty()) return Fault{i, refusal};
    }
    SettleReturns();
    for (SettlementLine &line : lines) line.Reprice(line.cpdzl);
    return {};
}
