/*
 * Words the warnings for a dish, a menu or a special whose price leaves it free, below the cost of
 * its components or above the usual price. The checks compare the new state with the one before
 * and say nothing of what has stayed the same. An empty string means that there is nothing to ask
 * the operator.
 */
#include "rules/catalogue/unlikely_prices.h"

#include "rules/catalogue/menus.h"

#include <algorithm>
#include <map>

namespace {

QString Free(const QString &price, const QString &who, const QString &dish)
{
    return price + "是0.00元，" + who + "点[" + dish + "]不用付款。";
}

bool HasFixedPrice(const Dish &dish) { return dish.pricing == Dish::FixedPrice && !dish.hasMarketPrice; }

Money CostOf(const DishComponent &component) { return component.cost.Times(component.quantity); }

QString TooDear(const Dish &dish)
{
    Money cost;
    for (const DishComponent &component : dish.components) cost += CostOf(component);
    if (cost <= dish.standardPrice) return {};
    // Without components the cost is 0, and the caller asks only about prices above 0, so the
    // return above has been taken and max_element finds at least one component here.
    const DishComponent &dearest = *std::ranges::max_element(dish.components, {}, CostOf);
    return "[" + dish.name + "]的成份要" + cost.Text() + "元（" + dearest.name + dearest.quantity.Shortest() +
           dearest.unit + "），高于标准售价" + dish.standardPrice.Text() + "元。";
}

} // namespace

UnlikelyDish::UnlikelyDish(const Dish &dish, const Dish *before)
{
    if (dish.pricing != Dish::FixedPrice) return;
    // Old prices count only if the dish had a fixed price before. One that is switched to a fixed
    // price of 0 is reported even if 0 was stored already.
    const bool wasFixed = before && HasFixedPrice(*before);
    if (HasFixedPrice(dish)) {
        if (dish.standardPrice == Money{}) {
            if (!wasFixed || before->standardPrice != Money{}) price = Free("标准售价", "顾客", dish.name);
        } else if (dish.memberPrice == Money{} && (!wasFixed || before->memberPrice != Money{})) {
            memberPrice = Free("会员售价", "会员", dish.name);
        }
    }
    // A change of either the price or the components is enough to compare them again.
    const bool isAsBefore = before && before->standardPrice == dish.standardPrice &&
                            before->components == dish.components;
    if (dish.standardPrice > Money{} && !isAsBefore) components = TooDear(dish);
}

QString UnlikelyOnMenu(const Rows &dishes, const Rows &before)
{
    constexpr int mostNamed = 5;
    std::map<qint64, MenuDish> old;
    for (const Row &row : before) old.emplace(row.Id(), MenuDish::From(row));
    QStringList names;
    for (const Row &row : dishes) {
        const MenuDish dish = MenuDish::From(row);
        if (dish.isPriceAgreed) continue;
        const auto was = old.find(dish.id);
        // Serves both prices through the member pointer: 0 now, and before either not on the menu
        // or not 0.
        const auto isFreeNow = [&](Money MenuDish::*price) {
            return dish.*price == Money{} && (was == old.end() || was->second.*price != Money{});
        };
        if (isFreeNow(&MenuDish::standardPrice) || isFreeNow(&MenuDish::memberPrice)) names << "[" + dish.name + "]";
    }
    if (names.isEmpty()) return {};
    // Seven free dishes give five names and then 等7道菜; up to five are all named.
    return names.mid(0, mostNamed).join("、") +
           (names.size() > mostNamed ? "等" + QString::number(names.size()) + "道菜" : QString()) +
           "的标准价格或会员价格是0.00元，点了不用付款。";
}

UnlikelySpecial::UnlikelySpecial(const SpecialPrice &now, const SpecialPrice &before, const Row &dish)
{
    if (dish.Flag("price_agreed")) return;
    const QString name = dish.Trimmed("cpxx_mc");
    const Money usual = dish.Amount("menu_price");
    const auto above = [&](const QString &which, Money special) {
        return special <= usual
                   ? QString()
                   : which + special.Text() + "元，高于[" + name + "]在菜单上的价格" + usual.Text() + "元。";
    };
    const bool isNew = now.id == 0;
    if (isNew || now.price != before.price)
        price = now.price == Money{} ? Free("标准特价", "顾客", name) : above("标准特价", now.price);
    if (isNew || now.memberPrice != before.memberPrice) memberPrice = above("会员特价", now.memberPrice);
}
