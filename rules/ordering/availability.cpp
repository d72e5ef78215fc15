#include "rules/ordering/availability.h"

namespace {

QString Named(const Row &dish, const DishWording &wording)
{
    const QString name = dish.Trimmed("cpxx_mc");
    return wording.setMenu.isEmpty() ? wording.noun + "[" + name + "]"
                                     : "套餐[" + wording.setMenu + "]中的菜品[" + name + "]";
}

QString NoMore(const DishWording &wording)
{
    return wording.setMenu.isEmpty() ? "不允许再进行消费！" : "<br>不允许再进行消费！";
}

// A limit may have been lowered since.
QString StillFree(Quantity limit, Quantity taken) { return std::max(limit - taken, Quantity{}).Shortest(); }

} // namespace

std::vector<Portion> DishesIn(const Portion &portion, const DishSupply &supply)
{
    if (!supply.Dish(portion.dish).Flag("cpxx_sftcxm")) return {portion};
    std::vector<Portion> parts = supply.AllRecipes().PartsOf(portion.dish);
    for (Portion &part : parts) part.quantity = part.quantity.Times(portion.quantity);
    return parts;
}

QString Availability::SoldOutForNow(const Row &dish, const DishWording &wording)
{
    return dish.Flag("cpxx_sflsgq") ? Named(dish, wording) + "已经临时沽清。" + NoMore(wording) : QString();
}

QString Availability::NotOnSale(const Row &dish, const DishWording &wording)
{
    return dish.Flag("cpxx_sfjy") ? Named(dish, wording) + "已经停止供应。" + NoMore(wording)
                                  : SoldOutForNow(dish, wording);
}

QString Availability::SoldOutCount(const Row &dish, Quantity wanted, Quantity left, Quantity onOtherOrders,
                                   const DishWording &wording)
{
    if (!dish.Flag("cpxx_sfgq")) return {};
    if (left <= Quantity{}) return Named(dish, wording) + "已经沽清。" + NoMore(wording);
    if (wanted + onOtherOrders <= left) return {};
    const QString others = onOtherOrders > Quantity{} ? "<br>其它未送的点菜单上已有" + onOtherOrders.Shortest() + "份。"
                                                      : QString();
    if (wording.setMenu.isEmpty())
        return Named(dish, wording) + "的消费数量不能大于它的沽清数量[" + left.Shortest() + "]！" + others;
    return Named(dish, wording) + "，消费数量不能大于它的沽清数量[" + left.Shortest() + "]。" + others +
           NoMore(wording);
}

QString Availability::SoldOutCount(const Portion &portion, const DishWording &wording) const
{
    const Quantity others = supply_.HeldByOtherOrders(portion.dish),
                   here = supply_.HeldByOpenOrders(portion.dish) - others;
    return SoldOutCount(supply_.Dish(portion.dish), here + portion.quantity, supply_.PortionsLeft(portion.dish), others,
                        wording);
}

QString Availability::DailyLimit(const Portion &portion, const DishPrice &price, const DishWording &wording) const
{
    const Quantity limit = supply_.LimitsOf(portion.dish, price).perDay;
    if (limit == Quantity{}) return {};
    const Quantity taken = supply_.SoldAt(portion.dish, price, DishSupply::Today);
    if (taken + portion.quantity <= limit) return {};
    return Named(supply_.Dish(portion.dish), wording) + (wording.setMenu.isEmpty() ? "" : "<br>") + "每天最多可消费" +
           limit.Shortest() + "份。目前剩余" + StillFree(limit, taken) +
           "份可以消费。<br>新添加数量不允许大于可消费数量！";
}

QString Availability::TableLimit(const Portion &portion, const DishPrice &price, const DishWording &wording) const
{
    const Quantity limit = supply_.LimitsOf(portion.dish, price).perTable;
    if (limit == Quantity{}) return {};
    const Quantity taken = supply_.SoldAt(portion.dish, price, DishSupply::OnThisOrder);
    if (taken + portion.quantity <= limit) return {};
    return Named(supply_.Dish(portion.dish), wording) + "每个餐台最多可消费" + limit.Shortest() +
           "份，本餐台最多还可以消费" + StillFree(limit, taken) + "份。<br>新添加数量不允许大于每张餐台的可消费数量！";
}

QString Availability::RecipeStock(const std::vector<Portion> &portions, const DishWording &wording) const
{
    std::map<StockPlace, Quantity> needed;
    for (const Portion &portion : portions) {
        const Recipe &recipe = supply_.RecipeOf(portion.dish);
        if (!recipe.refusal.isEmpty()) return recipe.refusal;
        for (const RecipeGoods &goods : recipe.goods) {
            if (!goods.controlled) continue;
            const StockPlace place{recipe.warehouse, goods.code};
            needed[place] += portion.quantity.Times(goods.amount);
            const QString shortage = Shortage(place, needed[place], wording);
            if (!shortage.isEmpty())
                return Named(supply_.Dish(portion.dish), wording) + "包含的成份[" + goods.name + "]" + shortage;
        }
    }
    return {};
}

QString Availability::Shortage(const StockPlace &place, Quantity needed, const DishWording &wording) const
{
    const StockBalance *balance = supply_.Stock().Find(place);
    if (balance && needed <= balance->quantity - supply_.ReservedMaterialQty(place)) return {};
    const QString there = "在仓库[" + supply_.WarehouseName(place.warehouse) + "]中",
                  ending = "，该" + wording.noun + "将不能消费！";
    if (!balance) return there + "不存在" + ending;
    return "的消费数量大于" + there + "的库存" + (wording.isCopied ? "数量，该菜品不允许再进行消费！" : ending);
}

QString Availability::SoldOut(const Portion &portion, const DishWording &wording) const
{
    const QString refusal = NotOnSale(supply_.Dish(portion.dish), wording);
    return refusal.isEmpty() ? SoldOutCount(portion, wording) : refusal;
}

QString Availability::Refusal(const Portion &portion, const DishPrice &price, const DishWording &wording) const
{
    if (portion.quantity <= Quantity{}) return {}; // less of a dish that is on the order already
    QString refusal = SoldOut(portion, wording);
    if (refusal.isEmpty()) refusal = DailyLimit(portion, price, wording);
    if (refusal.isEmpty()) refusal = TableLimit(portion, price, wording);
    return refusal.isEmpty() ? RecipeStock({portion}, wording) : refusal;
}

QStringList Availability::CheckDishAvailable(const Portion &portion) const
{
    return Check(portion, supply_.Dish(portion.dish).Flag("cpxx_sftcxm"));
}

QStringList Availability::Check(const Portion &portion, bool setMenu) const
{
    const DishWording wording{.noun = setMenu ? "套餐" : "菜品"};
    if (const QString refusal = SoldOut(portion, wording); !refusal.isEmpty()) return {refusal};

    QStringList refusals;
    const std::vector<Portion> made = setMenu ? DishesIn(portion, supply_) : std::vector{portion};
    for (const Portion &part : made)
        if (const Row &dish = supply_.Dish(part.dish); dish.Flag("cpxx_sfjy"))
            return {NotOnSale(dish, {.setMenu = supply_.Dish(portion.dish).Trimmed("cpxx_mc")})};
    if (setMenu && supply_.Dish(portion.dish).Flag("cpxx_sfgq")) // the parts of other set menus only need their goods
        for (auto part = made.begin(); part != made.end() && refusals.isEmpty(); ++part) refusals = Check(*part, false);
    const QString shortage = RecipeStock(made);
    if (!shortage.isEmpty() && !refusals.contains(shortage)) refusals << shortage;
    return refusals;
}
