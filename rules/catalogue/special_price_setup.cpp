/*
 * Stores special prices in c_tjcp and logs each addition, change and removal with readable names.
 * One query supplies both the list and the states for the log: the old state is read before the
 * write, the new one after it, in the same transaction. A missing state on either side tells an
 * addition from a removal.
 */
#include "rules/catalogue/special_price_setup.h"

#include "core/system_log.h"
#include "rules/setup_row.h"

#include <functional>

namespace {

// Save builds both the new and the earlier values here, so the two always have the same columns in
// the same order. Menu, dish and meal period also carry their table and caption.
SetupLine Line(const SpecialPrice &price)
{
    return {price.id,
            {
                {"tjcp_cdbh", price.menu, "c_cd", "菜单"},
                {"tjcp_cpbh", price.dish, "c_cpxx", "菜品"},
                {"tjcp_bzdj", price.price},
                {"tjcp_hydj", price.memberPrice},
                {"tjcp_sdbh", price.mealPeriod, "c_jcsd", "就餐时段"},
                {"tjcp_txgsl", price.dailyLimit},
                {"tjcp_zxgsl", price.tableLimit},
                {"tjcp_xq", price.weekdays},
            }};
}

// With the names of what it is about.
const QString withNames =
    "select c_tjcp.*, nullif(tjcp_hydj, 0) as member_special, cd_mc, cpxx_mc, cpxx_jm, cpxx_bzdj, cpxx_hydj, "
    "coalesce(cdmx_cpbzdj, cpxx_bzdj) as menu_price, 1 in (cpxx_sfsjc, cpxx_jjfs) as price_agreed, "
    "case tjcp_sdbh when '*' then '所有时段' else jcsd_mc end as period from c_tjcp "
    "left join c_cd on cd_bh = tjcp_cdbh left join c_cpxx on cpxx_bh = tjcp_cpbh "
    "left join c_cdmx on cdmx_cdbh = tjcp_cdbh and cdmx_cpbh = tjcp_cpbh "
    "left join c_jcsd on jcsd_bh = tjcp_sdbh where ";

// Nothing: there was none, or it is gone.
void Log(Transaction &change, const std::optional<Row> &was, const std::optional<Row> &now)
{
    // A missing side becomes an empty text, so an addition is logged from nothing to the value and
    // a removal from the value to nothing.
    const auto value = [&](const QString &name, const std::function<QString(const Row &)> &of) {
        return ChangedValue(name, was ? of(*was) : QString(), now ? of(*now) : QString());
    };
    // The returned function keeps only the pointer to the column's name, which therefore must
    // outlive it, as the literals below do.
    const auto amount = [](const char *column) {
        return [=](const Row &price) { return price.Amount(column).Text() + "元"; };
    };
    const auto limit = [](const char *column) {
        return [=](const Row &price) { return price.Quantity(column).Shortest(); };
    };
    // At least one of the two must be given. After a removal only the old row can name the menu
    // and the dish.
    const Row &price = now ? *now : *was;
    LogChange(change, "修改特价", "菜单：" + price.Trimmed("cd_mc") + "，菜品：" + price.Trimmed("cpxx_mc"),
              {value("特价", amount("tjcp_bzdj")), value("会员特价", amount("tjcp_hydj")),
               value("就餐时段", [](const Row &price) { return price.Text("period"); }),
               value("星期", [](const Row &price) { return WeekdayNames(price.Text("tjcp_xq")); }),
               value("每天限量", limit("tjcp_txgsl")), value("每台限量", limit("tjcp_zxgsl"))},
              setupLogModule);
}

} // namespace

SpecialPrice SpecialPrice::From(const Row &row)
{
    // Filled by position: the order must follow that of the members, and a swap of two prices or
    // two limits would still compile.
    return {row.Id(),
            {row.Text("tjcp_cdbh")},
            {row.Text("tjcp_cpbh")},
            row.Amount("tjcp_bzdj"),
            row.Amount("tjcp_hydj"),
            {row.Text("tjcp_sdbh")},
            row.Quantity("tjcp_txgsl"),
            row.Quantity("tjcp_zxgsl"),
            row.Text("tjcp_xq")};
}

QString WeekdayNames(const QString &digits)
{
    // These characters and weekdayDigits run in parallel, beginning with Sunday as 7. The result
    // follows this order and not that of the digits: "61" gives "一六".
    const QString all = "日一二三四五六";
    QString names;
    for (qsizetype day = 0; day < all.size(); ++day)
        if (digits.contains(weekdayDigits[day])) names += all[day];
    return names;
}

Rows SpecialPriceSetup::List(const QString &menu) const
{
    // An empty menu makes $2 true, which lets the rows of all menus through.
    return db_.Query(withNames + "(tjcp_cdbh = $1 or $2) order by c_tjcp.id", menu, menu.isEmpty());
}

QString SpecialPriceSetup::Save(const SpecialPrice &price, const SpecialPrice &before)
{
    const bool isNew = price.id == 0;
    Transaction change(db_);
    const auto stored = [&](qint64 id) { return change.First(withNames + "c_tjcp.id = $1", id); };
    // For a new price the id is 0 and finds nothing, which the log takes as an addition. For an
    // existing one this must run before the save, or the old values would be lost.
    const auto was = stored(price.id);
    const auto added = SaveSetupLines(change, "c_tjcp", {Line(price)}, isNew ? SetupLines() : SetupLines{Line(before)});
    // Just one line is saved, so the first id added is that of the new price.
    const qint64 id = isNew ? added.front() : price.id;
    Log(change, was, stored(id));
    change.Commit();
    return QString::number(id);
}

void SpecialPriceSetup::Remove(const SeenRow &price)
{
    Transaction change(db_);
    // The log needs the prices and names, which can't be read any more once the row is deleted.
    const auto was = change.First(withNames + "c_tjcp.id = $1", price.id);
    RemoveSetupRow(change, "c_tjcp", price);
    Log(change, was, {});
    change.Commit();
}

void SpecialPriceSetup::RemoveAll(const SeenRow &menu)
{
    Transaction change(db_);
    HoldSeen(change, "c_cd", {menu}, "菜单");
    // The rows are read and locked before the deletion, so that each can be logged as it was. The
    // lock names c_tjcp alone, since PostgreSQL refuses to lock the optional side of a left join.
    const Rows prices = change.Query(withNames + "tjcp_cdbh = $1 order by c_tjcp.id for update of c_tjcp", menu.code);
    change.Execute("delete from c_tjcp where tjcp_cdbh = $1", menu.code);
    for (const Row &price : prices) Log(change, price, {});
    change.Commit();
}
