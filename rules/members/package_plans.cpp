/*
 * Keeps the packages on offer and the items in them, as a head row with lines that carry its code.
 * Save and Remove treat head and lines in one transaction, so that neither is stored without the
 * other. ChangeItem and RemoveItem work on a single line and leave the head alone. Callers pass
 * the state they saw before, which goes along with the new one into the setup functions.
 */
#include "rules/members/package_plans.h"

#include "rules/setup_row.h"

namespace {

// Makes the lines for both the new and the former state, so that the two have the same columns in
// the same order.
SetupLines Lines(const QString &plan, const PackageItems &items)
{
    SetupLines lines;
    for (const PackageItem &item : items)
        lines.push_back({item.id,
                         {
                             {"hyjcmx_hyjcbh", plan},
                             {"hyjcmx_cpbh", SeenRow{item.dish, item.dishId}, "c_cpxx", "菜品"},
                             {"hyjcmx_lx", item.inMinutes},
                             {"hyjcmx_xcxs", item.isUnlimited, ColumnValue::WithPrevious},
                             {"hyjcmx_xcxssl", item.amount, ColumnValue::WithPrevious},
                             {"hyjcmx_dckc", item.eachTime, ColumnValue::WithPrevious},
                             {"hyjcmx_bz", item.description, ColumnValue::WithPrevious},
                         }});
    return lines;
}

ColumnValues Values(const PackagePlan &plan)
{
    return {{"hyjc_mc", plan.name}, {"hyjc_zdczje", plan.leastPrice}, {"hyjc_zt", plan.isOnOffer}};
}

} // namespace

PackagePlan PackagePlan::From(const Row &row)
{
    return {SeenRow::From(row, "hyjc_bh"), row.Text("hyjc_mc"), row.Amount("hyjc_zdczje"), row.Flag("hyjc_zt")};
}

Rows PackagePlans::List() const { return db_.Query("select * from c_hyjc order by id"); }

Rows PackagePlans::Items(Sql &sql, const QString &code)
{
    // The short names are those that PackageItem::From reads. The inner join drops lines whose
    // dish is gone.
    return sql.Query(
        "select c_hyjcmx.id, c_cpxx.id as dish, cpxx_bh as bh, cpxx_mc as mc, cpxx_bzdj as dj, cpxx_dw as dw, "
        "hyjcmx_lx as lx, hyjcmx_xcxs as xcxs, hyjcmx_xcxssl as xcxssl, hyjcmx_dckc as dckc, hyjcmx_bz as bz "
        "from c_hyjcmx join c_cpxx on cpxx_bh = hyjcmx_cpbh where hyjcmx_hyjcbh = $1 order by c_hyjcmx.id",
        code);
}

bool PackagePlans::IsNameTaken(const QString &name, const QString &exceptCode) const
{
    return IsSetupNameTaken(db_, "c_hyjc", name, exceptCode);
}

QString PackagePlans::Save(const PackagePlan &plan, const PackagePlan &before)
{
    Transaction change(db_);
    // The head comes first, because its code goes into every line and a new plan gets it only
    // here.
    const QString code = SaveSetupRow(change, "c_hyjc", plan.row, Values(plan), Values(before));
    // The former lines get the same code as the new ones, so the two sides do not differ in
    // hyjcmx_hyjcbh.
    SaveSetupLines(change, "c_hyjcmx", Lines(code, plan.items), Lines(code, before.items));
    change.Commit();
    return code;
}

void PackagePlans::Remove(const SeenRow &plan)
{
    Transaction change(db_);
    RemoveSetupRow(change, "c_hyjc", plan);
    // In the same transaction as the head, or lines could remain that belong to no plan.
    change.Execute("delete from c_hyjcmx where hyjcmx_hyjcbh = $1", plan.code);
    change.Commit();
}

void PackagePlans::ChangeItem(const PackageItem &item, const PackageItem &before)
{
    Transaction change(db_);
    // Both sides get the same empty plan code, so that column shows no difference.
    SaveSetupLines(change, "c_hyjcmx", Lines({}, {item}), Lines({}, {before})); // it stays in its package
    change.Commit();
}

void PackagePlans::RemoveItem(const SeenRow &item) { RemoveSetupRow(db_, "c_hyjcmx", item); }
