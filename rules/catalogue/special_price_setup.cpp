#include "rules/catalogue/special_price_setup.h"

#include "core/system_log.h"
#include "rules/setup_row.h"

namespace {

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

void Log(Transaction &change, const SpecialPrice &was, const SpecialPrice &now)
{
    const SpecialPrice &price = now.dish.code.isEmpty() ? was : now;
    const Row names = *change.First("select (select cd_mc from c_cd where cd_bh = $1) as menu, "
                                    "(select cpxx_mc from c_cpxx where cpxx_bh = $2) as dish",
                                    price.menu.code, price.dish.code);
    const auto amount = [](const SpecialPrice &one, Money money) {
        return one.dish.code.isEmpty() ? std::nullopt : std::optional(money);
    };
    LogChange(change, "修改特价", "菜单：" + names.Trimmed("menu") + "，菜品：" + names.Trimmed("dish"),
              {{"特价", amount(was, was.price), amount(now, now.price)},
               {"会员特价", amount(was, was.memberPrice), amount(now, now.memberPrice)},
               {"星期", WeekdayNames(was.weekdays), WeekdayNames(now.weekdays)},
               {"每天限量", was.dailyLimit.Shortest(), now.dailyLimit.Shortest()},
               {"每台限量", was.tableLimit.Shortest(), now.tableLimit.Shortest()}},
              setupLogModule);
}

} // namespace

SpecialPrice SpecialPrice::From(const Row &row)
{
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
    const QString all = "日一二三四五六";
    QString names;
    for (qsizetype day = 0; day < all.size(); ++day)
        if (digits.contains(weekdayDigits[day])) names += all[day];
    return names;
}

Rows SpecialPriceSetup::List(const QString &menu) const
{
    return db_.Query("select c_tjcp.*, cd_mc, cpxx_mc, cpxx_jm, cpxx_bzdj, cpxx_hydj, "
                     "case tjcp_sdbh when '*' then '所有时段' else jcsd_mc end as period from c_tjcp "
                     "left join c_cd on cd_bh = tjcp_cdbh left join c_cpxx on cpxx_bh = tjcp_cpbh "
                     "left join c_jcsd on jcsd_bh = tjcp_sdbh where tjcp_cdbh = $1 or $2 order by c_tjcp.id",
                     menu, menu.isEmpty());
}

QString SpecialPriceSetup::Save(const SpecialPrice &price, const SpecialPrice &before)
{
    const bool isNew = price.id == 0;
    Transaction change(db_);
    const auto added = SaveSetupLines(change, "c_tjcp", {Line(price)}, isNew ? SetupLines() : SetupLines{Line(before)});
    Log(change, isNew ? SpecialPrice() : before, price);
    change.Commit();
    return QString::number(isNew ? added.front() : price.id);
}

void SpecialPriceSetup::Remove(const SeenRow &price)
{
    Transaction change(db_);
    const auto row = change.First("select * from c_tjcp where id = $1", price.id);
    RemoveSetupRow(change, "c_tjcp", price);
    Log(change, SpecialPrice::From(*row), {});
    change.Commit();
}

void SpecialPriceSetup::RemoveAll(const SeenRow &menu)
{
    Transaction change(db_);
    HoldSeen(change, "c_cd", {menu}, "菜单");
    for (const Row &row : change.Query("delete from c_tjcp where tjcp_cdbh = $1 returning *", menu.code))
        Log(change, SpecialPrice::From(row), {});
    change.Commit();
}
