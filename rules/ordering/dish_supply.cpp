#include "rules/ordering/dish_supply.h"

#include "rules/ordering/stock_reservations.h"

namespace {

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
    : change_(change), order_(order), today_(today), recipes_(recipes)
{
    const QStringList &codes = recipes.Dishes();
    const StockBalances::Places places = recipes.Places();
    // All stations lock in this order: first the dishes, then the stock. What others hold is asked for in statements of
    // its own, after the locks: one that waits for a lock still sees what was there before.
    const LaterRows dishes = change.QueryLater("select *, (select cpxl_mc from c_cpxl where cpxl_bh = cpxx_xlbh) "
                                               "from c_cpxx where cpxx_bh = any($1::citext[]) order by cpxx_bh "
                                               "for no key update",
                                               codes);
    const StockBalances::Asked stock = StockBalances::Ask(change, places);
    const LaterRows limits = change.QueryLater(SpecialPrices::LimitsNow(login, menu, codes)),
                    reservedDishes = change.QueryLater(StockReservations::OfDishes(codes)),
                    reservedGoods = change.QueryLater(StockReservations::OfGoods(recipes.ControlledGoods()));
    for (const Row &row : *dishes) dishes_.emplace(row.Text("cpxx_bh"), row);
    stock_.emplace(change, places, stock);
    limits_ = SpecialPrices::LimitsOn(today, *limits);
    for (const Row &row : *reservedDishes) reservedDishes_[row.Text("cpbh")] = row.Amount("cpsl");
    for (const Row &row : *reservedGoods) reservedGoods_[{row.Text("ckckbh"), row.Text("wlbh")}] = row.Amount("wlsl");
    const auto hasDailyLimit = [](const auto &limits) { return limits.second.perDay > Money{}; };
    if (order && std::ranges::any_of(limits_, hasDailyLimit))
        for (const Row &row : change.Query(ElsewhereToday()))
            elsewhereToday_[row.Text("dish")] = row.Amount("quantity");
}

const Row &DishSupply::Dish(const QString &code) const
{
    const auto found = dishes_.find(code);
    if (found == dishes_.end()) throw Error("菜品[" + code + "]已经不存在！");
    return found->second;
}

SaleLimits DishSupply::LimitsOf(const QString &dish) const { return ValueOr(limits_, dish); }

SaleLimits DishSupply::LimitsOf(const OrderLine &line) const
{
    const SaleLimits limits = LimitsOf(line.dish);
    return line.price > limits.price ? SaleLimits() : limits;
}

Money DishSupply::TakenQuantity(const QString &dish, Taken where) const
{
    if (where == ByOpenOrders) return ValueOr(reservedDishes_, dish);
    if (!order_) return {};
    if (where == OnThisOrder) return order_->TakenQuantity(dish);
    return order_->TakenQuantity(dish) + ValueOr(elsewhereToday_, dish);
}

Sql::Statement DishSupply::ElsewhereToday() const
{
    const auto stem = [](const QDate &day) { return "KD" + day.toString("yyMMdd"); };
    return {"select dish, sum(quantity) as quantity from ("
            "select bkkdmx_bh as bill, bkkdmx_cpbh as dish, bkkdmx_cpsl as quantity from c_bkkdmx "
            "union all select bkkdtc_bh, bkkdtc_tccpbh, bkkdtc_tccpsl from c_bkkdtc "
            "union all select djbh, cpbh, cpsl from c_tempa where cpsl > 0) taken "
            "where bill >= $1 and bill < $2 and bill <> $3 and dish = any($4::citext[]) group by dish",
            {stem(today_), stem(today_.addDays(1)), order_->bill, recipes_.Dishes()}};
}

Money DishSupply::PortionsLeft(const QString &dish) const
{
    return Dish(dish).Amount("cpxx_gqsl") - ValueOr(taken_, dish);
}

Money DishSupply::ReservedMaterialQty(const StockPlace &place) const { return ValueOr(reservedGoods_, place); }

QString DishSupply::WarehouseName(const QString &code) const
{
    return change_.Value("select ckxx_mc from s_ckxx where ckxx_bh = $1", code);
}
