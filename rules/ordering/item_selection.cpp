/*
 * Decides which dishes may go on a bill and takes what they need from the supply. Add tests each
 * item with Check and hands the accepted ones to Take, which lowers the supply that the next Check
 * reads, so the order of the items decides which one gets the last portion. Accepted items and
 * their goods are kept side by side; refused ones leave only a text.
 */
#include "rules/ordering/item_selection.h"

#include <algorithm>

QStringList ItemSelection::Add(const std::vector<WantedItem> &wanted)
{
    // Without a warehouse for one of them the output plan is wrong, and none is added.
    for (const WantedItem &item : wanted)
        for (const Portion &made : DishesIn({item.dish, item.quantity}, supply_))
            if (const QString &refusal = supply_.RecipeOf(made.dish).refusal; item.isOnMenu && !refusal.isEmpty())
                return {refusal};

    std::vector<Refusal> refusals;
    for (const WantedItem &item : wanted) {
        const std::vector<Refusal> reasons = Check(item);
        refusals.insert(refusals.end(), reasons.begin(), reasons.end());
        if (reasons.empty()) Take(item);
    }
    // Stable, so refusals of one stage keep the order of the items.
    std::stable_sort(refusals.begin(), refusals.end(),
                     [](const Refusal &a, const Refusal &b) { return a.stage < b.stage; });
    QStringList texts;
    for (const Refusal &refusal : refusals) texts << refusal.text;
    return texts;
}

std::vector<ItemSelection::Refusal> ItemSelection::Check(const WantedItem &item) const
{
    const Portion portion{item.dish, item.quantity};
    const QString name = "[" + supply_.Dish(item.dish).Trimmed("cpxx_mc") + "]";
    const bool isBooked = item.origin == WantedItem::Booked;
    if (!item.isOnMenu)
        return {{OfItem, (isBooked ? "预订菜品" + name + "已不在" : "自动添加的菜品" + name + "不在") +
                             QString("该餐台的菜单中，没有加入账单！")}};
    // It would take money off the bill and put goods into the stock.
    if (isBooked && item.quantity <= Quantity{}) return {{OfItem, "预订菜品" + name + "的数量不大于0，没有加入账单！"}};
    // Other origins report all that CheckDishAvailable finds; an automatic item stops at its first
    // refusal, which carries the stage for the sort in Add.
    if (item.origin != WantedItem::Automatic) {
        std::vector<Refusal> refusals;
        for (const QString &text : available_.CheckDishAvailable(portion)) refusals.push_back({OfItem, text});
        return refusals;
    }

    if (const QString text = available_.SoldOut(portion); !text.isEmpty()) return {{OfItem, text}};
    const std::vector<Portion> made = DishesIn(portion, supply_);
    const Row &dish = supply_.Dish(item.dish);
    if (dish.Flag("cpxx_sftcxm"))
        for (const Portion &part : made)
            if (const QString text = available_.SoldOut(part, {.setMenu = dish.Trimmed("cpxx_mc")}); !text.isEmpty())
                return {{OfPart, text}};
    if (const QString text = available_.RecipeStock(made); !text.isEmpty()) return {{OfStock, text}};
    return {};
}

void ItemSelection::Take(const WantedItem &item)
{
    items_.push_back(item);
    const std::vector<Portion> made = DishesIn({item.dish, item.quantity}, supply_);
    for (const Portion &portion : made) supply_.Take(portion);
    // The parts were taken above; a set menu is taken under its own code as well, because Check
    // asks SoldOut for both.
    if (supply_.Dish(item.dish).Flag("cpxx_sftcxm")) supply_.Take({item.dish, item.quantity});
    std::vector<GoodsUse> goods = supply_.AllRecipes().GoodsIn(made);
    for (GoodsUse &use : goods) use.unitCost = supply_.Stock().Issue(use.place, use.quantity).cost;
    // One entry per item, also when it uses no goods, so goods_[i] belongs to items_[i].
    goods_.push_back(std::move(goods));
}
