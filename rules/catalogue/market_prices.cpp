#include "rules/catalogue/market_prices.h"

#include <algorithm>

bool PricedDish::IsRepriced() const
{
    Values likeStored = wanted;
    likeStored.hasMarketPrice = stored.hasMarketPrice;
    return likeStored != stored;
}

bool PricedDish::IsFoundBy(const QString &text) const
{
    const auto has = [&](const QString &field) { return field.contains(text, Qt::CaseInsensitive); };
    return has(code) || has(category) || has(barcode) || has(mnemonic) || has(stored.name) || has(wanted.name);
}

std::vector<PricedDish> MarketPrices::Dishes() const
{
    std::vector<PricedDish> dishes;
    for (const Row &row : dm_.db.Query("select c_cpxx.*, cpxl_mc from c_cpxx join c_cpxl on cpxl_bh = cpxx_xlbh "
                                       "where cpxx_sfjy = 0 and cpxl_xtnz = 0 order by cpxx_bh")) {
        const PricedDish::Values values{.name = row.Trimmed("cpxx_mc"),
                                        .unit = row.Trimmed("cpxx_dw"),
                                        .price = row.Amount("cpxx_bzdj"),
                                        .memberPrice = row.Amount("cpxx_hydj"),
                                        .hasMarketPrice = row.Flag("cpxx_sfsjc")};
        dishes.push_back({.code = row.Trimmed("cpxx_bh"),
                          .category = row.Trimmed("cpxl_mc"),
                          .barcode = row.Trimmed("cpxx_txm"),
                          .mnemonic = row.Trimmed("cpxx_jm"),
                          .stored = values,
                          .wanted = values});
    }
    return dishes;
}

// The page may have stood open for long: nobody's newer price is lost, and no other dish may have drawn the code of a
// deleted one.
void MarketPrices::RequireAsRead(Transaction &change, const std::vector<PricedDish> &dishes,
                                 const QStringList &codes) const
{
    change.Execute("select 1 from c_cpxx where cpxx_bh = any($1::citext[]) order by cpxx_bh for no key update", codes);
    const std::vector<PricedDish> now = Dishes();
    for (const PricedDish &dish : dishes) {
        const auto same = std::ranges::find(now, dish.code, &PricedDish::code);
        if (dish.IsChanged() && (same == now.end() || same->stored != dish.stored))
            throw Error("菜品[" + dish.stored.name + "]已经被其他操作员更改，本次修改没有保存。请退出后重新操作！");
    }
}

// A menu has prices of its own. They follow when there is only one menu, and always for dishes without a fixed price.
void MarketPrices::Save(const std::vector<PricedDish> &dishes)
{
    QStringList codes, names, units, prices, memberPrices, marks;
    for (const PricedDish &dish : dishes) {
        if (!dish.IsChanged()) continue;
        codes << dish.code;
        names << dish.wanted.name;
        units << dish.wanted.unit;
        prices << dish.wanted.price.Exact();
        memberPrices << dish.wanted.memberPrice.Exact();
        marks << QString::number(dish.wanted.hasMarketPrice);
    }
    Transaction change(dm_.db);
    RequireAsRead(change, dishes, codes);
    change.Execute(
        "update c_cpxx set cpxx_mc = name, cpxx_dw = unit, cpxx_bzdj = price, cpxx_hydj = member_price, cpxx_sfsjc = mark "
        "from unnest($1::citext[], $2::citext[], $3::citext[], $4::numeric[], $5::numeric[], $6::integer[]) "
        "edited (code, name, unit, price, member_price, mark) where cpxx_bh = code",
        codes, names, units, prices, memberPrices, marks);
    change.Execute(
        "update c_cdmx set cdmx_cpbzdj = cpxx_bzdj, cdmx_cphydj = cpxx_hydj from c_cpxx "
        "where cpxx_bh = cdmx_cpbh and cpxx_bh = any($1::citext[]) and (cpxx_sfsjc <> 0 or (select count(*) from c_cd) = 1)",
        codes);
    change.Commit();
}

std::optional<Money> MarketPrices::Remembered(const QString &dish, const QDate &day) const
{
    const QString price = dm_.tempsetup.Text(dish, day.toString("yyyy-MM-dd"));
    return price.isEmpty() ? std::nullopt : Money::Parse(price);
}

void MarketPrices::Remember(const QString &dish, Money price, const QDate &day)
{
    dm_.tempsetup.WriteText(dish, day.toString("yyyy-MM-dd"), price.Shortest());
}
