/*
 * Matches the member's count and time cards with the bill's lines by dish code. CardItems proposes
 * how much to take from each card, and WhyNot checks the amount again after the cashier has
 * changed it.
 */
#include "rules/settlement/card_items.h"

#include "core/quantities.h"

#include <algorithm>

CoveredBy CardItem::Kind() const
{
    if (card.isUnlimited) return card.isTime ? CoveredBy::UnlimitedTime : CoveredBy::UnlimitedCount;
    return card.isTime ? CoveredBy::Time : CoveredBy::Count;
}

QString CardItem::WhyNot() const
{
    if (!card.house.isEmpty())
        return (card.isTime ? "该计时项目是[" : "该计次项目是[") + card.house + "]出售的，只能在那里使用！";
    if (taken <= Quantity{})
        return card.isTime ? "本单扣除分钟数只能是大于0的数量。" : "本单扣除次数只能是大于0的数量。";
    if (taken > consumed || (!card.isUnlimited && taken > card.left))
        return card.isTime ? "本单扣除分钟数不能大于可用的总分钟数。" : "本单扣除次数不能大于可用的总次数。";
    return {};
}

std::vector<CardItem> CardItems(const std::vector<UsablePackage> &cards, const std::vector<SettlementLine> &lines)
{
    std::vector<CardItem> items;
    for (const UsablePackage &card : cards) {
        CardItem item{.card = card};
        // Gifts don't count, as a card needn't pay for them.
        for (const SettlementLine &line : lines)
            if (!line.IsGift() && SameCode(line.dish, card.dish)) item.consumed += line.remaining;
        // With 8 consumed and 5 left on the card, 5 are proposed; an unlimited card takes all 8.
        item.taken = card.isUnlimited ? item.consumed : std::min(item.consumed, card.left);
        if (item.consumed != Quantity{}) items.push_back(item);
    }
    return items;
}
