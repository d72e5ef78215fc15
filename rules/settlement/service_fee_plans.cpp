/*
 * Lists, saves and removes the service fee plans in c_fwffa, and keeps a plan from being removed
 * while a table type in c_ctlx names it. MustBeUnused runs that check on its own, while Remove
 * runs it again within its transaction. Save and Remove take effect only with their Commit.
 */
#include "rules/settlement/service_fee_plans.h"

#include "rules/setup_row.h"

namespace {

void RefuseUsed(Sql &sql, const QString &code)
{
    if (!sql.Query("select 1 from c_ctlx where ctlx_fwfabh = $1 limit 1", code).empty())
        throw Error("该服务费方案已经在“餐台类型”设置中被引用，不允许删除！");
}

ColumnValues Values(const ServiceFeePlan &plan)
{
    return {
        {"fwffa_mc", plan.name},
        {"fwffa_jflx", plan.fee.basis},
        {"fwffa_jfje", plan.fee.charge, ColumnValue::WithPrevious},
        {"fwffa_fdje", plan.fee.cap},
        {"fwffa_jy", plan.fee.isStopped},
        {"fwffa_bz", plan.remark},
    };
}

} // namespace

ServiceFeePlan ServiceFeePlan::From(const Row &row)
{
    return {SeenRow::From(row, "fwffa_bh"),
            row.Text("fwffa_mc"),
            row.Text("fwffa_bz"),
            {row.Text("fwffa_jflx"), row.Amount("fwffa_jfje"), row.Amount("fwffa_fdje"), row.Flag("fwffa_jy")}};
}

Rows ServiceFeePlans::List() const { return db_.Query("select * from c_fwffa order by fwffa_bh"); }

QString ServiceFeePlans::Save(const ServiceFeePlan &plan, const ServiceFeePlan &before)
{
    Transaction change(db_);
    const QString code = SaveSetupRow(change, "c_fwffa", plan.row, Values(plan), Values(before));
    change.Commit();
    return code;
}

void ServiceFeePlans::MustBeUnused(const QString &code) const { RefuseUsed(db_, code); }

void ServiceFeePlans::Remove(const SeenRow &plan)
{
    Transaction change(db_);
    RemoveSetupRow(change, "c_fwffa", plan);
    // Checked after the removal but before Commit: when a table type still names the plan, the
    // exception leaves this method with nothing committed.
    RefuseUsed(change, plan.code);
    change.Commit();
}
