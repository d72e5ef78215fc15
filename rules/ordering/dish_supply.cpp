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
    const StockBalances::Questions stock = StockBalances::QuestionsFor(places);
    // All stations lock in this order: first the dishes, then the stock. What others hold is asked for in statements of
    // its own, after the locks: one that waits for a lock still sees what was there before.
    std::vector<Sql::Statement> questions = {
        {"select *, (select cpxl_mc from c_cpxl where cpxl_bh = cpxx_xlbh) from c_cpxx "
         "where cpxx_bh = any($1::citext[]) order by cpxx_bh for no key update",
         {codes}},
        stock.make,
        stock.lock,
        SpecialPrices::LimitsNow(login, menu, codes),
        StockReservations::OfDishes(codes),
        StockReservations::OfGoods(recipes.ControlledGoods()),
    };
    if (order) questions.push_back(ElsewhereToday(menu));
    const std::vector<Rows> answers = change.QueryTogether(questions);
    for (const Row &row : answers[0]) dishes_.emplace(row.Text("cpxx_bh"), row);
    stock_.emplace(change, places, answers[1], answers[2]);
    limits_ = SpecialPrices::LimitsOn(today, answers[3]);
    for (const Row &row : answers[4]) reservedDishes_[row.Text("cpbh")] = row.Amount("cpsl");
    for (const Row &row : answers[5]) reservedGoods_[{row.Text("ckckbh"), row.Text("wlbh")}] = row.Amount("wlsl");
    if (order)
        for (const Row &row : answers[6]) elsewhereToday_[row.Text("dish")] = row.Amount("quantity");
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

// The day's lines are many: without a daily limit the server doesn't look at them.
Sql::Statement DishSupply::ElsewhereToday(const QString &menu) const
{
    const auto stem = [](const QDate &day) { return "KD" + day.toString("yyMMdd"); };
    return {"select dish, sum(quantity) as quantity from ("
            "select bkkdmx_bh as bill, bkkdmx_cpbh as dish, bkkdmx_cpsl as quantity from c_bkkdmx "
            "union all select bkkdtc_bh, bkkdtc_tccpbh, bkkdtc_tccpsl from c_bkkdtc "
            "union all select djbh, cpbh, cpsl from c_tempa where cpsl > 0) taken "
            "where bill >= $1 and bill < $2 and bill <> $3 and dish = any($4::citext[]) and exists (select 1 "
            "from c_tjcp where tjcp_cdbh = $5 and tjcp_cpbh = any($4::citext[]) and tjcp_txgsl > 0) group by dish",
            {stem(today_), stem(today_.addDays(1)), order_->bill, recipes_.Dishes(), menu}};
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
