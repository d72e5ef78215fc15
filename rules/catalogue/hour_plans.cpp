#include "rules/catalogue/hour_plans.h"

#include "rules/setup_row.h"

namespace {

ColumnValues Values(const HourPlan &plan)
{
    return {
        {"jszd_mc", plan.jszd_mc},
        {"jszd_fdje", plan.jszd_fdje},
        {"jszd_sj1", plan.jszd_sj1},
        {"jszd_je1", plan.jszd_je1, ColumnValue::WithPrevious},
        {"jszd_sj2", plan.jszd_sj2},
        {"jszd_je2", plan.jszd_je2, ColumnValue::WithPrevious},
        {"jszd_sj3", plan.jszd_sj3},
        {"jszd_je3", plan.jszd_je3, ColumnValue::WithPrevious},
        {"jszd_dwsj", plan.jszd_dwsj},
        {"jszd_bzyxs", plan.jszd_bzyxs},
        {"jszd_sfzdxh", plan.jszd_sfzdxh},
        {"jszd_xhsj", plan.jszd_xhsj, ColumnValue::WithPrevious},
        {"jszd_xhfdje", plan.jszd_xhfdje, ColumnValue::WithPrevious},
        {"jszd_sfzdzh", plan.jszd_sfzdzh},
        {"jszd_sj4", plan.jszd_sj4, ColumnValue::WithPrevious},
        {"jszd_sj5", plan.jszd_sj5, ColumnValue::WithPrevious},
    };
}

} // namespace

HourPlan HourPlan::From(const Row &row)
{
    return {
        .row = SeenRow::From(row, "jszd_bh"),
        .jszd_mc = row.Text("jszd_mc"),
        .jszd_fdje = row.Amount("jszd_fdje"),
        .jszd_sj1 = row.Amount("jszd_sj1"),
        .jszd_je1 = row.Amount("jszd_je1"),
        .jszd_sj2 = row.Amount("jszd_sj2"),
        .jszd_je2 = row.Amount("jszd_je2"),
        .jszd_sj3 = row.Amount("jszd_sj3"),
        .jszd_je3 = row.Amount("jszd_je3"),
        .jszd_dwsj = row.Amount("jszd_dwsj"),
        .jszd_bzyxs = row.Int("jszd_bzyxs"),
        .jszd_sfzdxh = row.Flag("jszd_sfzdxh"),
        .jszd_xhsj = row.Amount("jszd_xhsj"),
        .jszd_xhfdje = row.Amount("jszd_xhfdje"),
        .jszd_sfzdzh = row.Flag("jszd_sfzdzh"),
        .jszd_sj4 = row.Amount("jszd_sj4"),
        .jszd_sj5 = row.Text("jszd_sj5"),
    };
}

Rows HourPlans::List() const { return db_.Query("select * from c_jszd order by jszd_bh"); }

bool HourPlans::IsNameTaken(const QString &name, const QString &exceptCode) const
{
    return IsSetupNameTaken(db_, "c_jszd", name, exceptCode);
}

QString HourPlans::Save(const HourPlan &plan, const HourPlan &before)
{
    Transaction change(db_);
    const QString code = SaveSetupRow(change, "c_jszd", plan.row, Values(plan), Values(before));
    if (plan.row.IsNew()) // dishes may still name a deleted plan that had this code
        change.Execute("update c_cpxx set cpxx_jsfabh = '' where cpxx_jsfabh = $1", code);
    change.Commit();
    return code;
}

void HourPlans::Remove(const SeenRow &plan) { RemoveSetupRow(db_, "c_jszd", plan); }
