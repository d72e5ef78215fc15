#include "rules/catalogue/special_price_setup.h"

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

} // namespace

SpecialPrice SpecialPrice::From(const Row &row)
{
    return {row.Id(),
            {row.Text("tjcp_cdbh")},
            {row.Text("tjcp_cpbh")},
            row.Amount("tjcp_bzdj"),
            row.Amount("tjcp_hydj"),
            {row.Text("tjcp_sdbh")},
            row.Amount("tjcp_txgsl"),
            row.Amount("tjcp_zxgsl"),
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
    change.Commit();
    return QString::number(isNew ? added.front() : price.id);
}

void SpecialPriceSetup::Remove(const SeenRow &price) { RemoveSetupRow(db_, "c_tjcp", price); }

void SpecialPriceSetup::RemoveAll(const SeenRow &menu)
{
    Transaction change(db_);
    HoldSeen(change, "c_cd", {menu}, "菜单");
    change.Execute("delete from c_tjcp where tjcp_cdbh = $1", menu.code);
    change.Commit();
}
