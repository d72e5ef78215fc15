/*
 * Locks some dishes and the stock behind them, then reads their prices, specials and reservations,
 * and answers from memory how much can still be sold and at which price. The lookups count a
 * missing entry as zero, except Dish, which throws. Sell records the specials it grants through
 * SellAt, and Take records portions, so an answer depends on the calls before it. The transaction
 * has to outlive the object.
 */
#include "rules/ordering/dish_supply.h"

#include "rules/catalogue/dish.h"
#include "rules/ordering/stock_reservations.h"

namespace {

// A missing key gives a zero or empty value. Unlike operator[], this works on a const map and adds
// nothing to it.
template <class Map> typename Map::mapped_type ValueOr(const Map &map, const typename Map::key_type &key)
{
    const auto found = map.find(key);
    return found == map.end() ? typename Map::mapped_type() : found->second;
}

} // namespace

DishSupply::DishSupply(Transaction &change, const LoginState &login, const QString &menu, const QStringList &dishes,
                       const PendingOrder *order, const QDate &today)
    : DishSupply(change, login, menu, Recipes(change, login, dishes), order, today)
{
}

DishSupply::DishSupply(Transaction &change, const LoginState &login, const QString &menu, const Recipes &recipes,
                       const PendingOrder *order, const QDate &today)
    : change_(change), order_(order), recipes_(recipes)
{
    // The row lock below keeps other stations from changing these dishes, yet new rows may still
    // refer to them by foreign key.
    const QStringList &codes = recipes.Dishes();
    const StockBalances::Places places = recipes.Places();
    // All stations lock in this order: first the dishes, then the stock. What others hold is asked for in statements of
    // its own, after the locks: one that waits for a lock still sees what was there before.
    const LaterRows dishes = change.QueryLater("select *, (select cpxl_mc from c_cpxl where cpxl_bh = cpxx_xlbh) "
                                               "from c_cpxx where cpxx_bh = any($1::citext[]) order by cpxx_bh "
                                               "for no key update",
                                               codes);
    const StockBalances::Asked stock = StockBalances::Ask(change, places);
    const LaterRows prices = change.QueryLater(DishPrices::Of(codes, menu, login, today)),
                    reservedDishes = change.QueryLater(
                        StockReservations::OfDishes(codes, order ? order->bill : QString())),
                    reservedGoods = change.QueryLater(StockReservations::OfGoods(recipes.ControlledGoods())),
                    specials = change.QueryLater(
                        DishPrices::SpecialsSoldOn(today, codes, order ? order->bill : QString()));
    for (const Row &row : *dishes) dishes_.emplace(row.Text("cpxx_bh"), row);
    // Built only now, from the answer to a query that follows the dish locks; hence the optional
    // member.
    stock_.emplace(change, places, stock);
    for (const Row &row : *prices) prices_.emplace(row.Text("cpxx_bh"), DishPrices::From(row));
    for (const Row &row : *reservedDishes) {
        reservedDishes_[row.Text("cpbh")] = row.Quantity("cpsl");
        reservedByOthers_[row.Text("cpbh")] = row.Quantity("elsewhere");
    }
    for (const Row &row : *reservedGoods) reservedGoods_[{row.Text("ckckbh"), row.Text("wlbh")}] = row.Quantity("wlsl");
    for (const Row &row : *specials) {
        dailyLimits_[row.Id()] = row.Quantity("per_day");
        specialsElsewhere_[row.Id()] = row.Quantity("quantity");
    }
}

const Row &DishSupply::Dish(const QString &code) const
{
    const auto found = dishes_.find(code);
    if (found == dishes_.end()) throw Error("菜品[" + code + "]已经不存在！");
    return found->second;
}

DishPrices DishSupply::PricesOf(const QString &dish) const { return ValueOr(prices_, dish); }

SaleLimits DishSupply::LimitsOf(const QString &dish, const DishPrice &price) const
{
    // A special of this menu brings its full limits along; one from another menu only has what the
    // specials query gave as per_day, or zero.
    const DishPrices now = PricesOf(dish);
    return now.special && now.special->special == price.special ? now.limits
                                                                : SaleLimits{ValueOr(dailyLimits_, price.special)};
}

std::vector<Sale> DishSupply::Sell(const Portion &portion, std::optional<Money> shown)
{
    const auto &[code, quantity] = portion;
    const DishPrices prices = PricesOf(code);
    // The price was asked for at the sale, so neither specials nor a member price apply.
    if (shown && ::Dish::AsksPrice(Dish(code))) return {{quantity, {*shown}}};
    if (!prices.special) return {{quantity, {shown.value_or(prices.usual.price), prices.usual.memberPrice}}};

    // With 5 wanted and 2 specials left this gives 2, so Sell returns 2 special and 3 usual
    // portions. No limit gives 5, and a count below 0 gives 0.
    Quantity specials = std::max(std::min(SpecialsLeft(code).value_or(quantity), quantity), Quantity{});
    if (specials < quantity && Dish(code).Flag("cpxx_sftcxm")) specials = {};
    // Recorded at once, so the next Sell of the same special finds fewer left.
    SellAt(*prices.special, specials);
    std::vector<Sale> sales;
    if (specials > Quantity{}) sales.push_back({specials, *prices.special});
    if (specials < quantity) sales.push_back({quantity - specials, prices.usual});
    return sales;
}

QString DishSupply::BeyondLimits(const QString &dish, const std::vector<Sale> &sales) const
{
    // Needs at least one sale, which Sell returns for a quantity above 0. Sell puts the special
    // price first, so a usual price at the end means that the limits were reached.
    const DishPrice &last = sales.back().price;
    if (last.special || !PricesOf(dish).special || ::Dish::AsksPrice(Dish(dish))) return {};
    const QString price = "按标准价" + last.price.Text() + "元计价。",
                  name = "菜品[" + Dish(dish).Trimmed("cpxx_mc") + "]超出特价限量";
    if (sales.size() == 1) return name + "，" + price;
    return name + "：" + sales.front().quantity.Shortest() + "份是特价，其余" + price;
}

void DishSupply::SellAt(const DishPrice &price, Quantity quantity)
{
    if (price.special) specialsHere_[price.special] += quantity;
}

Quantity DishSupply::SoldAt(const QString &dish, const DishPrice &special, Where where) const
{
    // Specials granted here but not on the order yet, plus those already on it. specialsElsewhere_
    // must not contain the order's own bill, or its portions would count twice.
    const Quantity here = ValueOr(specialsHere_, special.special) +
                          (order_ ? order_->SoldAt(dish, special) : Quantity{});
    return where == OnThisOrder ? here : here + ValueOr(specialsElsewhere_, special.special);
}

std::optional<Quantity> DishSupply::SpecialsLeft(const QString &dish) const
{
    const DishPrices now = PricesOf(dish);
    if (!now.special) return {};
    return now.limits.Left(SoldAt(dish, *now.special, Today), SoldAt(dish, *now.special, OnThisOrder));
}

Quantity DishSupply::HeldByOpenOrders(const QString &dish) const { return ValueOr(reservedDishes_, dish); }

Quantity DishSupply::HeldByOtherOrders(const QString &dish) const { return ValueOr(reservedByOthers_, dish); }

Quantity DishSupply::PortionsLeft(const QString &dish) const
{
    // Subtracts only what Take has recorded; portions held by orders are told apart by
    // HeldByOpenOrders and HeldByOtherOrders.
    return Dish(dish).Quantity("cpxx_gqsl") - ValueOr(taken_, dish);
}

Quantity DishSupply::ReservedMaterialQty(const StockPlace &place) const { return ValueOr(reservedGoods_, place); }

QString DishSupply::WarehouseName(const QString &code) const
{
    // Asks the database on each call, so the transaction must still be open.
    return change_.Value("select ckxx_mc from s_ckxx where ckxx_bh = $1", code);
}
