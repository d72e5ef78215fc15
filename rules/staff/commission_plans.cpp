#include "rules/staff/commission_plans.h"

#include "rules/setup_row.h"

namespace {

// No key holds a plan together, so one station at a time changes them.
void LockPlans(Transaction &change) { change.Execute("lock table c_ygtc in share row exclusive mode"); }

bool IsTaken(Sql &sql, const QString &name, const QString &exceptPlan)
{
    return sql
        .First(
            "select 1 from c_ygtc where ygtc_famc = $1 and ygtc_famc <> $2 union all select 1 from c_czy where czy_bh = $1",
            name, exceptPlan)
        .has_value();
}

bool IsTwice(Sql &sql, const CommissionRule &rule)
{
    return sql
        .First("select 1 from c_ygtc where ygtc_famc = $1 and ygtc_zd_cp = $2 and ygtc_yglxbh = $3 and ygtc_cpbh = $4"
               " and ygtc_szfs = $5 and id <> $6",
               rule.ygtc_famc, rule.ygtc_zd_cp, rule.ygtc_yglxbh, rule.ygtc_cpbh, rule.ygtc_szfs, rule.id)
        .has_value();
}

// It takes note and default mark from the other rules: they change only when the plan is saved.
QString Insert(Transaction &change, const CommissionRule &rule)
{
    return change.Value(
        "insert into c_ygtc (ygtc_famc, ygtc_zd_cp, ygtc_yglxbh, ygtc_tcfs, ygtc_tcjebl, ygtc_cpbh, ygtc_szfs, ygtc_mr, ygtc_bz)"
        " select $1::citext, $2, $3, $4, $5, $6, $7, coalesce(max(ygtc_mr), 0), coalesce(max(ygtc_bz), '')"
        " from c_ygtc where ygtc_famc = $1 returning id",
        rule.ygtc_famc, rule.ygtc_zd_cp, rule.ygtc_yglxbh, int(rule.ygtc_tcfs), rule.ygtc_tcjebl, rule.ygtc_cpbh,
        rule.ygtc_szfs);
}

QString Update(Transaction &change, const CommissionRule &rule)
{
    if (!change.Execute(
            "update c_ygtc set ygtc_yglxbh = $2, ygtc_tcfs = $3, ygtc_tcjebl = $4, ygtc_cpbh = $5 where id = $1",
            rule.id, rule.ygtc_yglxbh, int(rule.ygtc_tcfs), rule.ygtc_tcjebl, rule.ygtc_cpbh))
        throw Error("该提成设置信息已经被删除！");
    return QString::number(rule.id);
}

} // namespace

CommissionRule CommissionRule::From(const Row &row)
{
    return {
        .id = row.Id(),
        .ygtc_famc = row.Text("ygtc_famc"),
        .ygtc_zd_cp = row.Flag("ygtc_zd_cp"),
        .ygtc_yglxbh = row.Text("ygtc_yglxbh"),
        .ygtc_tcfs = Way(row.Int("ygtc_tcfs")),
        .ygtc_tcjebl = row.Amount("ygtc_tcjebl"),
        .ygtc_cpbh = row.Text("ygtc_cpbh"),
        .ygtc_szfs = row.Text("ygtc_szfs"),
    };
}

CommissionRule CommissionRule::New(const QString &plan, bool forBills)
{
    return {.ygtc_famc = plan, .ygtc_zd_cp = forBills, .ygtc_szfs = forBills ? "" : "轮钟"};
}

Rows CommissionPlans::List() const
{
    return db_.Query(
        "select min(id) as id, ygtc_famc, max(ygtc_mr) as ygtc_mr, btrim(max(ygtc_bz)) as bz from c_ygtc group by 2 order by 2");
}

Rows CommissionPlans::Rules(const QString &plan, bool forBills) const
{
    return db_.Query(
        "select c_ygtc.*, yglx_mc, cpxx_mc from c_ygtc join c_yglx on yglx_bh = ygtc_yglxbh left join c_cpxx on cpxx_bh = ygtc_cpbh"
        " where ygtc_famc = $1 and (ygtc_zd_cp <> 0) = $2 and ($2 or cpxx_bh is not null) order by c_ygtc.id",
        plan, forBills);
}

bool CommissionPlans::IsNameTaken(const QString &name, const QString &exceptPlan) const
{
    return IsTaken(db_, name, exceptPlan);
}

QString CommissionPlans::Save(const QString &plan, const CommissionPlan &changed)
{
    Transaction change(db_);
    LockPlans(change);
    if (IsTaken(change, changed.ygtc_famc, plan)) throw Error("当前提成方案的名称已经存在。请检查确认！");
    if (changed.ygtc_mr) change.Execute("update c_ygtc set ygtc_mr = 0 where ygtc_mr <> 0");
    if (!change.Execute("update c_ygtc set ygtc_famc = $2, ygtc_bz = $3, ygtc_mr = $4 where ygtc_famc = $1", plan,
                        changed.ygtc_famc, changed.ygtc_bz, changed.ygtc_mr))
        throw Error("该员工提成方案已经被删除或改名！");
    change.Commit();
    return changed.ygtc_famc;
}

void CommissionPlans::Remove(const QString &plan) { db_.Execute("delete from c_ygtc where ygtc_famc = $1", plan); }

bool CommissionPlans::HasTwin(const CommissionRule &rule) const { return IsTwice(db_, rule); }

QString CommissionPlans::SaveRule(const CommissionRule &rule)
{
    Transaction change(db_);
    MustStillExist(change, "c_yglx", rule.ygtc_yglxbh, "员工类型");
    MustStillExist(change, "c_cpxx", rule.ygtc_cpbh, "菜品");
    LockPlans(change);
    if (IsTwice(change, rule)) throw Error("本提成方案中已经添加有该类型员工的提成设置！");
    const QString id = rule.id == 0 ? Insert(change, rule) : Update(change, rule);
    change.Commit();
    return id;
}

void CommissionPlans::RemoveRule(qint64 id) { db_.Execute("delete from c_ygtc where id = $1", id); }
