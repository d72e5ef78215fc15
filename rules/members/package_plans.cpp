#include "rules/members/package_plans.h"

#include "core/insert_rows.h"
#include "rules/setup_row.h"

namespace {

void WriteItems(Transaction &change, const QString &code, const PackageItems &items)
{
    QStringList dishes;
    QJsonArray rows;
    for (const PackageItem &item : items) {
        dishes << item.bh;
        rows << QJsonObject{{"hyjcmx_hyjcbh", code},        {"hyjcmx_cpbh", item.bh},
                            {"hyjcmx_lx", Json(item.lx)},   {"hyjcmx_xcxs", Json(item.xcxs)},
                            {"hyjcmx_xcxssl", item.xcxssl}, {"hyjcmx_dckc", item.dckc},
                            {"hyjcmx_bz", item.bz}};
    }
    MustStillExist(change, "c_cpxx", dishes, "菜品");
    change.Execute("delete from c_hyjcmx where hyjcmx_hyjcbh = $1", code);
    InsertRows(change, "c_hyjcmx", rows);
}

} // namespace

PackagePlan PackagePlan::From(const Row &row)
{
    return {row.Text("hyjc_bh"), row.Text("hyjc_mc"), row.Amount("hyjc_zdczje"), row.Flag("hyjc_zt")};
}

Rows PackagePlans::List() const { return db_.Query("select * from c_hyjc order by id"); }

Rows PackagePlans::Items(Sql &sql, const QString &code)
{
    return sql.Query(
        "select c_hyjcmx.id, cpxx_bh as bh, cpxx_mc as mc, cpxx_bzdj as dj, cpxx_dw as dw, hyjcmx_lx as lx, "
        "hyjcmx_xcxs as xcxs, hyjcmx_xcxssl as xcxssl, hyjcmx_dckc as dckc, hyjcmx_bz as bz "
        "from c_hyjcmx join c_cpxx on cpxx_bh = hyjcmx_cpbh where hyjcmx_hyjcbh = $1 order by c_hyjcmx.id",
        code);
}

bool PackagePlans::IsNameTaken(const QString &name, const QString &exceptCode) const
{
    return IsSetupNameTaken(db_, "c_hyjc", name, exceptCode);
}

QString PackagePlans::Save(const PackagePlan &plan, const PackageItems &items)
{
    Transaction change(db_);
    const QString code = SaveSetupRow(
        change, "c_hyjc", "hyjc_bh", plan.hyjc_bh,
        {{"hyjc_mc", plan.hyjc_mc}, {"hyjc_zdczje", plan.hyjc_zdczje}, {"hyjc_zt", plan.hyjc_zt}});
    WriteItems(change, code, items);
    change.Commit();
    return code;
}

void PackagePlans::Remove(const QString &code)
{
    Transaction change(db_);
    change.Execute("delete from c_hyjc where hyjc_bh = $1", code);
    change.Execute("delete from c_hyjcmx where hyjcmx_hyjcbh = $1", code);
    change.Commit();
}

void PackagePlans::ChangeItem(qint64 id, const PackageItem &item)
{
    Transaction change(db_);
    SaveSetupRow(change, "c_hyjcmx", "id", QString::number(id),
                 {
                     {"hyjcmx_lx", item.lx},
                     {"hyjcmx_xcxs", item.xcxs},
                     {"hyjcmx_xcxssl", item.xcxssl},
                     {"hyjcmx_dckc", item.dckc},
                     {"hyjcmx_bz", item.bz},
                 });
    change.Commit();
}

void PackagePlans::RemoveItem(qint64 id)
{
    Transaction change(db_);
    change.Execute("delete from c_hyjcmx where id = $1", id);
    change.Commit();
}
