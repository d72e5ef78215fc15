#include "rules/catalogue/market_prices.h"

#include "core/pinyin.h"
#include "core/system_log.h"
#include "rules/setup_row.h"

#include <algorithm>

namespace {

using Values = PricedDish::Values;

template <class Field> void TakeOver(Values &now, const PricedDish &edited, Field Values::*field)
{
    if (edited.wanted.*field != edited.stored.*field) now.*field = edited.wanted.*field;
}

void LogPrices(Transaction &change, const PricedDish &dish)
{
    const auto mark = [](const Values &values) { return values.hasMarketPrice ? "是" : "否"; };
    const Values &was = dish.stored, &now = dish.wanted;
    LogChange(change, "修改菜品价格", "菜品：" + was.name,
              {{"标准单价", was.price, now.price},
               {"会员单价", was.memberPrice, now.memberPrice},
               {"时价菜", mark(was), mark(now)}},
              setupLogModule);
}

} // namespace

bool PricedDish::IsRepriced() const
{
    Values likeStored = wanted;
    likeStored.hasMarketPrice = stored.hasMarketPrice;
    return likeStored != stored;
}

bool PricedDish::IsFoundBy(const QString &text) const
{
    const auto has = [&](const QString &field) { return field.contains(text, Qt::CaseInsensitive); };
    return has(row.code) || has(category) || has(barcode) || has(mnemonic) || has(stored.name) || has(wanted.name);
}

std::vector<PricedDish> MarketPrices::Dishes(const std::vector<PricedDish> &edited) const
{
    std::vector<PricedDish> dishes;
    for (const Row &row : dm_.db.Query("select c_cpxx.*, cpxl_mc from c_cpxx join c_cpxl on cpxl_bh = cpxx_xlbh "
                                       "where cpxx_sfjy = 0 and cpxl_xtnz = 0 order by cpxx_bh")) {
        const PricedDish::Values values{.name = row.Trimmed("cpxx_mc"),
                                        .unit = row.Trimmed("cpxx_dw"),
                                        .price = row.Amount("cpxx_bzdj"),
                                        .memberPrice = row.Amount("cpxx_hydj"),
                                        .hasMarketPrice = row.Flag("cpxx_sfsjc")};
        dishes.push_back({.row = SeenRow::From(row, "cpxx_bh"),
                          .category = row.Trimmed("cpxl_mc"),
                          .barcode = row.Trimmed("cpxx_txm"),
                          .mnemonic = row.Trimmed("cpxx_jm"),
                          .stored = values,
                          .wanted = values});
        const auto same = std::ranges::find(edited, row.Id(), [](const PricedDish &dish) { return dish.row.id; });
        if (same == edited.end()) continue;
        Values &wanted = dishes.back().wanted;
        TakeOver(wanted, *same, &Values::name);
        TakeOver(wanted, *same, &Values::unit);
        TakeOver(wanted, *same, &Values::price);
        TakeOver(wanted, *same, &Values::memberPrice);
        TakeOver(wanted, *same, &Values::hasMarketPrice);
    }
    return dishes;
}

// A menu has prices of its own. What was changed here follows there when there is only one menu, and always for dishes
// without a fixed price.
void MarketPrices::Save(const std::vector<PricedDish> &dishes)
{
    std::vector<SeenRow> changed;
    QStringList ids, names, mnemonics, units, prices, memberPrices, marks; // an empty text changes nothing
    for (const PricedDish &dish : dishes) {
        if (!dish.IsChanged()) continue;
        const Values &now = dish.wanted, &was = dish.stored;
        changed.push_back(dish.row);
        ids << QString::number(dish.row.id);
        names << (now.name == was.name ? "" : now.name);
        mnemonics << (now.name == was.name ? "" : MakeMnemonicCode(now.name));
        units << (now.unit == was.unit ? "" : now.unit);
        prices << (now.price == was.price ? "" : now.price.Exact());
        memberPrices << (now.memberPrice == was.memberPrice ? "" : now.memberPrice.Exact());
        marks << (now.hasMarketPrice == was.hasMarketPrice ? "" : QString::number(now.hasMarketPrice));
    }
    Transaction change(dm_.db);
    HoldSeen(change, "c_cpxx", changed, "菜品[%1]");
    change.Execute(
        "with locked as (select id from c_cpxx where id = any($1::bigint[]) order by id for no key update) "
        "update c_cpxx set cpxx_mc = coalesce(nullif(name, ''), cpxx_mc), "
        "cpxx_jm = coalesce(nullif(mnemonic, ''), cpxx_jm), "
        "cpxx_dw = coalesce(nullif(unit, ''), cpxx_dw), cpxx_bzdj = coalesce(nullif(price, '')::numeric, cpxx_bzdj), "
        "cpxx_hydj = coalesce(nullif(member_price, '')::numeric, cpxx_hydj), "
        "cpxx_sfsjc = coalesce(nullif(mark, '')::integer, cpxx_sfsjc) "
        "from locked join unnest($1::bigint[], $2::text[], $3::text[], $4::text[], $5::text[], $6::text[], $7::text[]) "
        "edited (dish, name, mnemonic, unit, price, member_price, mark) on dish = locked.id where c_cpxx.id = dish",
        ids, names, mnemonics, units, prices, memberPrices, marks);
    change.Execute("update c_cdmx set "
                   "cdmx_cpbzdj = case when mark = '1' or price <> '' then cpxx_bzdj else cdmx_cpbzdj end, "
                   "cdmx_cphydj = case when mark = '1' or member_price <> '' then cpxx_hydj else cdmx_cphydj end "
                   "from c_cpxx join unnest($1::bigint[], $2::text[], $3::text[], $4::text[]) "
                   "edited (dish, price, member_price, mark) on dish = c_cpxx.id "
                   "where cpxx_bh = cdmx_cpbh and (1 in (cpxx_sfsjc, cpxx_jjfs) or (select count(*) from c_cd) = 1)",
                   ids, prices, memberPrices, marks);
    for (const PricedDish &dish : dishes) LogPrices(change, dish);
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
