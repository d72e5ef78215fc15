/*
 * Backs a list in which names, units and prices of many dishes are edited at once. Dishes loads
 * each one with a stored and a wanted set of values; edits go into wanted, and the difference
 * between the two decides what is written. LeftToMenus finds the price changes that Save won't
 * carry to the menus by itself, and the caller can hand these back to Save as alsoOnMenus.
 * Remembered and Remember work apart from this: they keep a dish's price for one day in tempsetup.
 */
#include "rules/catalogue/market_prices.h"

#include "core/insert_rows.h"
#include "core/pinyin.h"
#include "core/system_log.h"
#include "rules/catalogue/dish.h"
#include "rules/setup_row.h"

#include <algorithm>

namespace {

// Added to the day's key: "2024-03-05" holds the price, "2024-03-05_listed" the list price it was
// based on.
const QString listedKeyEnd = "_listed";

using Values = PricedDish::Values;

// Carries over only what the user changed. If a price of 20 was edited to 25 and is now stored as
// 22, 25 stays wanted; had it not been edited, 22 would be.
template <class Field> void TakeOver(Values &now, const PricedDish &edited, Field Values::*field)
{
    if (edited.wanted.*field != edited.stored.*field) now.*field = edited.wanted.*field;
}

void LogPrices(Transaction &change, const PricedDish &dish)
{
    const auto mark = [](const Values &values) { return values.hasMarketPrice ? "是" : "否"; };
    const Values &was = dish.stored, &now = dish.wanted;
    LogChange(change, "修改菜品价格", "菜品：" + was.name,
              {{"菜品名称", was.name, now.name},
               {"标准单价", was.price, now.price},
               {"会员单价", was.memberPrice, now.memberPrice},
               {"时价菜", mark(was), mark(now)}},
              setupLogModule);
}

} // namespace

QString FarBelowList(const QString &dish, Money listed, Money price)
{
    // The limit is a fifth of the list price. Listed at 50, a price of 10 passes because 5 × 10 =
    // 50, while 9 gives 45 and so the message.
    if (price.Times(Quantity::Whole(5)) >= listed) return {};
    return "菜品[" + dish + "]的单价从" + listed.Text() + "元改为" + price.Text() + "元";
}

bool PricedDish::IsRepriced() const
{
    Values likeStored = wanted;
    // Evens out the market price flag first, so that a change of the flag alone doesn't count.
    likeStored.hasMarketPrice = stored.hasMarketPrice;
    return likeStored != stored;
}

bool PricedDish::IsFoundBy(const QString &text) const
{
    const auto has = [&](const QString &field) { return field.contains(text, Qt::CaseInsensitive); };
    // Both names are searched, so a dish just renamed is still found by its old one. An empty text
    // finds every dish.
    return has(row.code) || has(category) || has(barcode) || has(mnemonic) || has(stored.name) || has(wanted.name);
}

std::vector<PricedDish> MarketPrices::Dishes(const std::vector<PricedDish> &edited) const
{
    std::vector<PricedDish> dishes;
    // Stopped dishes and those in categories with cpxl_xtnz set are left out. An edited dish that
    // has since become one of them drops out of the result, along with its edits.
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
                          .wanted = values,
                          .isTimed = row.Int("cpxx_jjfs") == Dish::ByTime});
        // Matched by id, not by code: a dish made anew under the same code doesn't inherit the
        // edits.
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

PriceChanges MarketPrices::LeftToMenus(const std::vector<PricedDish> &dishes) const
{
    PriceChanges left;
    // With a single menu, Save passes the changes on itself, so nothing is left to ask about.
    if (dm_.db.Value("select count(*) from c_cd") == "1") return left;
    for (const PricedDish &dish : dishes) {
        const Values &was = dish.stored, &now = dish.wanted;
        const bool isRepriced = now.price != was.price || now.memberPrice != was.memberPrice;
        // Dishes with a market price or charged by time are skipped. The flag is read from the
        // wanted values, so one that is just becoming a market price dish is skipped as well.
        if (isRepriced && !now.hasMarketPrice && !dish.isTimed)
            left.push_back({dish.row.code, was.price, was.memberPrice, now.price, now.memberPrice});
    }
    return left;
}

// A menu has prices of its own. What was changed here follows there when there is only one menu, and always for dishes
// without a fixed price.
void MarketPrices::Save(const std::vector<PricedDish> &dishes, const PriceChanges &alsoOnMenus)
{
    std::vector<SeenRow> changed;
    QStringList ids;
    QJsonArray edited; // what is missing stays
    for (const PricedDish &dish : dishes) {
        if (!dish.IsChanged()) continue;
        const Values &now = dish.wanted, &was = dish.stored;
        changed.push_back(dish.row);
        ids << QString::number(dish.row.id);
        // Holds the id and only the changed columns. A price going from 20 to 25 gives just id and
        // cpxx_bzdj; json_populate_recordset makes the rest null, and coalesce then keeps what the
        // table has, including changes made elsewhere.
        QJsonObject dishNow{{"id", dish.row.id}};
        if (now.name != was.name) {
            dishNow["cpxx_mc"] = now.name;
            // The mnemonic follows the name, replacing one that was set by hand.
            dishNow["cpxx_jm"] = MakeMnemonicCode(now.name);
        }
        if (now.unit != was.unit) dishNow["cpxx_dw"] = now.unit;
        if (now.price != was.price) dishNow["cpxx_bzdj"] = Json(now.price);
        if (now.memberPrice != was.memberPrice) dishNow["cpxx_hydj"] = Json(now.memberPrice);
        if (now.hasMarketPrice != was.hasMarketPrice) dishNow["cpxx_sfsjc"] = Json(now.hasMarketPrice);
        edited << dishNow;
    }
    Transaction change(dm_.db);
    HoldSeen(change, "c_cpxx", changed, "菜品[%1]");
    const QString withEdited = "json_populate_recordset(null::c_cpxx, $1) edited on edited.id = ";
    // The rows are locked in the order of their ids, so two stations saving overlapping lists wait
    // for each other instead of deadlocking. An empty name, mnemonic or unit counts as not edited,
    // so none of them can be blanked here.
    change.Execute("with locked as (select id from c_cpxx where id = any($2::bigint[]) order by id for no key update) "
                   "update c_cpxx dish set cpxx_mc = coalesce(nullif(edited.cpxx_mc, ''), dish.cpxx_mc), "
                   "cpxx_jm = coalesce(nullif(edited.cpxx_jm, ''), dish.cpxx_jm), "
                   "cpxx_dw = coalesce(nullif(edited.cpxx_dw, ''), dish.cpxx_dw), "
                   "cpxx_bzdj = coalesce(edited.cpxx_bzdj, dish.cpxx_bzdj), "
                   "cpxx_hydj = coalesce(edited.cpxx_hydj, dish.cpxx_hydj), "
                   "cpxx_sfsjc = coalesce(edited.cpxx_sfsjc, dish.cpxx_sfsjc) from locked join " +
                       withEdited + "locked.id where dish.id = locked.id",
                   edited, ids);
    // Must come after the update above, since it copies the prices from the dish as it now stands.
    // Each menu price is replaced only if that price was edited, except that a dish just turned
    // into a market price dish hands over both. So a menu's own member price survives a change of
    // the standard price alone.
    change.Execute("update c_cdmx set cdmx_cpbzdj = case when edited.cpxx_sfsjc = 1 or edited.cpxx_bzdj is not null "
                   "then dish.cpxx_bzdj else cdmx_cpbzdj end, "
                   "cdmx_cphydj = case when edited.cpxx_sfsjc = 1 or edited.cpxx_hydj is not null "
                   "then dish.cpxx_hydj else cdmx_cphydj end from c_cpxx dish join " +
                       withEdited +
                       "dish.id where dish.cpxx_bh = cdmx_cpbh "
                       "and (1 in (dish.cpxx_sfsjc, dish.cpxx_jjfs) or (select count(*) from c_cd) = 1)",
                   edited);
    // Comes after the general update, and in the same transaction, so catalogue and menus change
    // together or not at all.
    if (!alsoOnMenus.empty()) ChangeMenus(change, alsoOnMenus);
    for (const PricedDish &dish : dishes) LogPrices(change, dish);
    change.Commit();
}

std::optional<Money> MarketPrices::Remembered(const QString &dish, Money listed, const QDate &day) const
{
    const QString key = day.toString("yyyy-MM-dd"), price = dm_.tempsetup.Text(dish, key);
    const QString listedThen = dm_.tempsetup.Text(dish, key + listedKeyEnd);
    // The price lapses once the list price has changed: 38 remembered at a list price of 40 is
    // dropped when the list says 42. Without a noted list price it still holds; a noted one that
    // can't be parsed counts as different.
    const bool isOutdated = !listedThen.isEmpty() && Money::Parse(listedThen) != listed;
    return price.isEmpty() || isOutdated ? std::nullopt : Money::Parse(price);
}

void MarketPrices::Remember(const QString &dish, Money price, Money listed, const QDate &day)
{
    // The day is part of the key, so a price isn't found on any other day. Both entries are
    // written together, because Remembered compares the second one with the current list price.
    const QString key = day.toString("yyyy-MM-dd");
    dm_.tempsetup.WriteText(dish, key, price.Shortest());
    dm_.tempsetup.WriteText(dish, key + listedKeyEnd, listed.Shortest());
}
