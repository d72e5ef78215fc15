#include "rules/catalogue/special_price_setup.h"

#include "rules/setup_row.h"

SpecialPrice SpecialPrice::From(const Row &row)
{
    return {row.Text("id"),           row.Text("tjcp_cdbh"),    row.Text("tjcp_cpbh"),
            row.Amount("tjcp_bzdj"),  row.Amount("tjcp_hydj"),  row.Text("tjcp_sdbh"),
            row.Amount("tjcp_txgsl"), row.Amount("tjcp_zxgsl"), row.Text("tjcp_xq")};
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

QString SpecialPriceSetup::Save(const SpecialPrice &price)
{
    Transaction change(db_);
    MustStillExist(change, "c_jcsd", price.tjcp_sdbh, "就餐时段");
    QString id = price.id;
    if (id.isEmpty()) {
        MustStillExist(change, "c_cd", price.tjcp_cdbh, "菜单");
        MustStillExist(change, "c_cpxx", price.tjcp_cpbh, "菜品");
        id = change.Value("insert into c_tjcp (tjcp_cdbh, tjcp_cpbh) values ($1, $2) returning id", price.tjcp_cdbh,
                          price.tjcp_cpbh);
    }
    SaveSetupRow(change, "c_tjcp", "id", id,
                 {
                     {"tjcp_bzdj", price.tjcp_bzdj},
                     {"tjcp_hydj", price.tjcp_hydj},
                     {"tjcp_sdbh", price.tjcp_sdbh},
                     {"tjcp_txgsl", price.tjcp_txgsl},
                     {"tjcp_zxgsl", price.tjcp_zxgsl},
                     {"tjcp_xq", price.tjcp_xq},
                 });
    change.Commit();
    return id;
}

void SpecialPriceSetup::Remove(qint64 id)
{
    Transaction change(db_);
    change.Execute("delete from c_tjcp where id = $1", id);
    change.Commit();
}

void SpecialPriceSetup::RemoveAll(const QString &menu)
{
    Transaction change(db_);
    change.Execute("delete from c_tjcp where tjcp_cdbh = $1", menu);
    change.Commit();
}
