/*
 * Keeps commission plans together with their rules, which refer to a plan by name and not by id.
 * Renaming or removing a plan therefore has to change c_tcfa and c_ygtc in one transaction.
 */
#include "rules/staff/commission_plans.h"

#include "rules/setup_row.h"

namespace {

bool IsTaken(Sql &sql, const QString &name, qint64 exceptPlan)
{
    return sql.First("select 1 from c_tcfa where tcfa_mc = $1 and id <> $2", name, exceptPlan).has_value();
}

SetupLine Line(const CommissionPlan &plan)
{
    return {plan.id, {{"tcfa_mc", plan.name}, {"tcfa_bz", plan.note}, {"tcfa_mr", plan.isDefault}}};
}

} // namespace

CommissionPlan CommissionPlan::From(const Row &row)
{
    return {row.Id(), row.Text("tcfa_mc"), row.Text("tcfa_bz"), row.Flag("tcfa_mr")};
}

Rows CommissionPlans::List() const { return db_.Query("select * from c_tcfa order by tcfa_mc"); }

bool CommissionPlans::IsNameTaken(const QString &name, qint64 exceptPlan) const
{
    return IsTaken(db_, name, exceptPlan);
}

QString CommissionPlans::Save(const CommissionPlan &plan, const CommissionPlan &before, const CommissionRules &rules)
{
    const bool isNew = plan.id == 0;
    Transaction change(db_);
    // Others can still read, but can't write until the commit. So nobody can take the name after
    // the check below, or make another plan the default.
    change.Execute("lock table c_tcfa in share row exclusive mode"); // its rules are found by its name
    if (plan.name != before.name && IsTaken(change, plan.name, plan.id))
        throw Error("当前提成方案的名称已经存在。请检查确认！");
    // The name as it is stored now, not as the window showed it: the rules are found under this
    // one.
    const QString oldName = isNew ? QString() : HoldCommissionPlan(change, plan.id);
    // Clears the old default before the new one is written, so there are never two.
    if (plan.isDefault && !before.isDefault) change.Execute("update c_tcfa set tcfa_mr = 0 where tcfa_mr <> 0");
    SaveSetupLines(change, "c_tcfa", {Line(plan)}, isNew ? SetupLines() : SetupLines{Line(before)});
    if (isNew) rules.StoreHeld(change, plan.name);
    else if (plan.name != before.name)
        change.Execute("update c_ygtc set ygtc_famc = $2 where ygtc_famc = $1", oldName, plan.name);
    change.Commit();
    return plan.name;
}

void CommissionPlans::Remove(const SeenRow &plan)
{
    Transaction change(db_);
    // Must be read before the row is deleted, since it is the only way to the plan's rules.
    const QString name = change.Value("select tcfa_mc from c_tcfa where id = $1 for update", plan.id);
    RemoveSetupRow(change, "c_tcfa", plan);
    CommissionRules::RemoveAll(change, name);
    change.Commit();
}
