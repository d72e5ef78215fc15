/*
 * Reads and writes discount plans and their rules in the database. Usable and Rules supply the
 * rows that DiscountPlan is built from, while List, Save and Remove serve the upkeep of the plans.
 * Save and Remove each run in one transaction, so a plan and its rules change together or not at
 * all.
 */
#include "rules/settlement/discount_plans.h"

#include "rules/setup_row.h"

namespace {

// Throws at the first use found, among member levels, table types and then unsettled bills.
// Settled bills don't hold a plan back. It takes an Sql so that it can run inside a transaction or
// without one.
void RefuseUsed(Sql &sql, const QString &code)
{
    if (!sql.Query("select 1 from c_hyjb where hyjb_yhfabh = $1 limit 1", code).empty())
        throw Error("已经存在使用该优惠方案的会员级别，该方案不允许删除！");
    if (!sql.Query("select 1 from c_ctlx where ctlx_yhfabh = $1 limit 1", code).empty())
        throw Error("已经存在使用该优惠方案的餐台类型，该方案不允许删除！");
    if (!sql.Query("select 1 from c_bkkd where bkkd_sfzd = 1 and bkkd_yhfabh = $1 limit 1", code).empty())
        throw Error("已经存在使用该优惠方案的未结账单，该方案不允许删除！");
}

SetupLines Lines(const QString &plan, const std::vector<DiscountRule> &rules)
{
    // The order must follow DiscountRule::Kind, as the kind is the index: 0 big category, 1 small
    // category, 2 dish.
    const QStringList tables{"c_cpdl", "c_cpxl", "c_cpxx"}; // by the kind of the rule
    const QString what = "打折项目";
    SetupLines lines;
    for (const DiscountRule &rule : rules)
        lines.push_back({rule.id,
                         {
                             {"yhfamx_fabh", plan},
                             {"yhfamx_yhlx", rule.kind},
                             {"yhfamx_xmbh", rule.item, tables.value(rule.kind), what},
                             {"yhfamx_dzbl", rule.rate},
                             {"yhfamx_sftjje", rule.needsConsumption},
                             {"yhfamx_tjje", rule.consumption, ColumnValue::WithPrevious},
                             {"yhfamx_sftjxm", rule.needsDish},
                             {"yhfamx_tjxmbh", rule.dish, "c_cpxx", what, ColumnValue::WithPrevious},
                         }});
    return lines;
}

// Save calls this for the new and the former terms, so both lists have the same columns in the
// same order.
ColumnValues Values(const DiscountPlanTerms &terms)
{
    return {
        {"yhfa_mc", terms.plan.name},
        {"yhfa_zddzbl", terms.plan.billRate},
        {"yhfa_jcsdbh", terms.mealPeriod, "c_jcsd", "就餐时段"},
        {"yhfa_sfyxq", terms.isLimitedInTime},
        {"yhfa_yxqks", terms.firstDay, ColumnValue::WithPrevious},
        {"yhfa_yxqjs", terms.lastDay, ColumnValue::WithPrevious},
        {"yhfa_sfjy", terms.isStopped},
    };
}

} // namespace

DiscountPlanTerms DiscountPlanTerms::From(const Row &row)
{
    return {
        .plan = {row.Text("yhfa_bh"), row.Text("yhfa_mc"), row.Rate("yhfa_zddzbl"), {}},
        .mealPeriod = {row.Text("yhfa_jcsdbh")},
        .isLimitedInTime = row.Flag("yhfa_sfyxq"),
        .firstDay = row.Text("yhfa_yxqks"),
        .lastDay = row.Text("yhfa_yxqjs"),
        .isStopped = row.Flag("yhfa_sfjy"),
        .id = row.Id(),
    };
}

Rows DiscountPlans::Usable(const QString &period, const QDate &day) const
{
    // "*" fits every meal period. The first and the last day both count, and they are ignored
    // unless yhfa_sfyxq is set.
    return db_.Query("select * from c_yhfa where yhfa_sfjy = 0 and yhfa_jcsdbh in ('*', $1) and (yhfa_sfyxq = 0 "
                     "or $2 between yhfa_yxqks and yhfa_yxqjs) order by yhfa_bh",
                     period, day.toString("yyyy-MM-dd"));
}

Rows DiscountPlans::Rules(const QStringList &plans) const
{
    // Each join also asks for the kind, so at most one of the three finds something: a dish and a
    // category with the same code aren't mixed up. Sorting by kind, then id, puts dish rules last,
    // where RateFor looks first.
    return db_.Query(
        "select c_yhfamx.*, coalesce(cpdl_mc, cpxl_mc, dish.cpxx_mc, '') as xmmc, "
        "coalesce(needed.cpxx_mc, '') as tjxmmc, coalesce(c_cpdl.id, c_cpxl.id, dish.id) as item, needed.id as needed "
        "from c_yhfamx left join c_cpdl on yhfamx_yhlx = 0 and cpdl_bh = yhfamx_xmbh "
        "left join c_cpxl on yhfamx_yhlx = 1 and cpxl_bh = yhfamx_xmbh "
        "left join c_cpxx dish on yhfamx_yhlx = 2 and dish.cpxx_bh = yhfamx_xmbh "
        "left join c_cpxx needed on yhfamx_sftjxm = 1 and needed.cpxx_bh = yhfamx_tjxmbh "
        "where yhfamx_fabh = any($1::citext[]) order by yhfamx_yhlx, c_yhfamx.id",
        plans);
}

Rows DiscountPlans::List() const
{
    // The days become null for a plan without a time limit, even if old ones are still stored.
    return db_.Query(
        "select c_yhfa.*, case yhfa_jcsdbh when '*' then '所有时段' else jcsd_mc end as period, "
        "case when yhfa_sfyxq <> 0 then yhfa_yxqks end as first_day, case when yhfa_sfyxq <> 0 then yhfa_yxqjs end "
        "as last_day from c_yhfa left join c_jcsd on jcsd_bh = yhfa_jcsdbh order by yhfa_bh");
}

bool DiscountPlans::IsNameTaken(const QString &name, const QString &exceptCode) const
{
    return IsSetupNameTaken(db_, "c_yhfa", name, exceptCode);
}

QString DiscountPlans::Save(const DiscountPlanTerms &terms, const DiscountPlanTerms &before)
{
    const SeenRow row{terms.plan.code, terms.id};
    Transaction change(db_);
    const QString code = SaveSetupRow(change, "c_yhfa", row, Values(terms), Values(before));
    // A reused code would otherwise give those bills the new plan. The settled ones are cleared
    // from the start of yesterday on.
    if (row.IsNew()) // open bills may still name a deleted plan that had this code, and those that can be reversed
        change.Execute("update c_bkkd set bkkd_yhfabh = '' where (bkkd_sfzd = 1 or bkkd_jzsj >= $2) "
                       "and bkkd_yhfabh = $1",
                       code, Today().addDays(-1).toString(Qt::ISODate));
    // The rules come after the plan because a new plan's code is known only from SaveSetupRow.
    // Both lists get that code, so plan codes don't show up as a difference.
    SaveSetupLines(change, "c_yhfamx", Lines(code, terms.plan.rules), Lines(code, before.plan.rules));
    change.Commit();
    return code;
}

// Lets a caller ask before it starts to delete; Remove checks again by itself.
void DiscountPlans::MustBeUnused(const QString &code) const { RefuseUsed(db_, code); }

void DiscountPlans::Remove(const SeenRow &plan)
{
    Transaction change(db_);
    RemoveSetupRow(change, "c_yhfa", plan);
    // Checked after the row is removed but before the commit, so an Error here leaves before
    // anything is final.
    RefuseUsed(change, plan.code);
    change.Execute("delete from c_yhfamx where yhfamx_fabh = $1", plan.code);
    change.Commit();
}
