#include "rules/ordering/dish_supply.h"

#include "rules/ordering/stock_reservations.h"

namespace {

std::map<QString, std::vector<Portion>, CodeOrder> ReadParts(Transaction &change, const QStringList &dishes)
{
    std::map<QString, std::vector<Portion>, CodeOrder> parts;
    const Rows rows = change.Query(
        "select cpcf_cpbh, cpxx_bh, cpcf_cfsl from c_cpcf join c_cpxx on cpxx_bh = cpcf_cfbh "
        "where cpcf_cpbh = any($1::citext[]) and cpcf_cflx = 1 order by c_cpcf.id",
        dishes);
    for (const Row &row : rows) parts[row.Text("cpcf_cpbh")].push_back({row.Text("cpxx_bh"), row.Amount("cpcf_cfsl")});
    return parts;
}

QStringList WithParts(QStringList dishes, const std::map<QString, std::vector<Portion>, CodeOrder> &parts)
{
    for (const auto &[setMenu, portions] : parts)
        for (const Portion &part : portions) dishes << part.dish;
    return dishes;
}

std::map<QString, Row, CodeOrder> LockDishes(Transaction &change, const QStringList &codes)
{
    std::map<QString, Row, CodeOrder> dishes;
    for (const Row &row : change.Query("select *, (select cpxl_mc from c_cpxl where cpxl_bh = cpxx_xlbh) from c_cpxx "
                                       "where cpxx_bh = any($1::citext[]) order by cpxx_bh for no key update",
                                       codes))
        dishes.emplace(row.Text("cpxx_bh"), row);
    return dishes;
}

template <class Map> typename Map::mapped_type ValueOr(const Map &map, const typename Map::key_type &key)
{
    const auto found = map.find(key);
    return found == map.end() ? typename Map::mapped_type() : found->second;
}

} // namespace

DishSupply::DishSupply(Transaction &change, const LoginState &login, const QString &menu, const QStringList &dishes,
                       const PendingOrder *order, const QDate &today)
    : change_(change), order_(order), today_(today), parts_(ReadParts(change, dishes)),
      codes_(WithParts(dishes, parts_)), dishes_(LockDishes(change, codes_)), recipes_(change, login, codes_),
      stock_(change, recipes_.Places()), limits_(SpecialPrices(change, login).LimitsNow(menu, codes_, today))
{
    // Read in statements of their own: one that waits for a lock still sees what was there before.
    const StockReservations reservations(change, login);
    reservedDishes_ = reservations.Dishes(codes_);
    const QStringList controlled = recipes_.ControlledGoods();
    if (!controlled.isEmpty()) reservedGoods_ = reservations.Goods(controlled);
}

const Row &DishSupply::Dish(const QString &code) const
{
    const auto found = dishes_.find(code);
    if (found == dishes_.end()) throw Error("菜品[" + code + "]已经不存在！");
    return found->second;
}

const std::vector<Portion> &DishSupply::PartsOf(const QString &setMenu) const
{
    static const std::vector<Portion> none;
    const auto found = parts_.find(setMenu);
    return found == parts_.end() ? none : found->second;
}

SaleLimits DishSupply::LimitsOf(const QString &dish) const { return ValueOr(limits_, dish); }

Money DishSupply::TakenQuantity(const QString &dish, Taken where) const
{
    if (where == ByOpenOrders) return ValueOr(reservedDishes_, dish);
    if (!order_) return {};
    if (where == OnThisOrder) return order_->TakenQuantity(dish);
    if (!elsewhereToday_) elsewhereToday_ = ReadElsewhereToday();
    return order_->TakenQuantity(dish) + ValueOr(*elsewhereToday_, dish);
}

Quantities DishSupply::ReadElsewhereToday() const
{
    const auto stem = [](const QDate &day) { return "KD" + day.toString("yyMMdd"); };
    const Rows rows = change_.Query(
        "select dish, sum(quantity) as quantity from ("
        "select bkkdmx_bh as bill, bkkdmx_cpbh as dish, bkkdmx_cpsl as quantity from c_bkkdmx "
        "union all select bkkdtc_bh, bkkdtc_tccpbh, bkkdtc_tccpsl from c_bkkdtc "
        "union all select djbh, cpbh, cpsl from c_tempa) taken "
        "where bill >= $1 and bill < $2 and bill <> $3 and dish = any($4::citext[]) group by dish",
        stem(today_), stem(today_.addDays(1)), order_->bill, codes_);
    Quantities taken;
    for (const Row &row : rows) taken[row.Text("dish")] = row.Amount("quantity");
    return taken;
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
