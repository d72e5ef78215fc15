#include "rules/settlement/discount_plans.h"

#include "core/insert_rows.h"
#include "rules/setup_row.h"

namespace {

void RefuseUsed(Sql &sql, const QString &code)
{
    if (!sql.Query("select 1 from c_hyjb where hyjb_yhfabh = $1 limit 1", code).empty())
        throw Error("已经存在使用该优惠方案的会员级别，该方案不允许删除！");
    if (!sql.Query("select 1 from c_ctlx where ctlx_yhfabh = $1 limit 1", code).empty())
        throw Error("已经存在使用该优惠方案的餐台类型，该方案不允许删除！");
    if (!sql.Query("select 1 from c_bkkd where bkkd_sfzd = 1 and bkkd_yhfabh = $1 limit 1", code).empty())
        throw Error("已经存在使用该优惠方案的未结账单，该方案不允许删除！");
}

void WriteRules(Transaction &change, const QString &plan, const std::vector<DiscountRule> &rules)
{
    change.Execute("delete from c_yhfamx where yhfamx_fabh = $1", plan);
    QJsonArray rows;
    for (const DiscountRule &rule : rules)
        rows << QJsonObject{
            {"yhfamx_fabh", plan},
            {"yhfamx_yhlx", rule.yhlx},
            {"yhfamx_xmbh", rule.xmbm},
            {"yhfamx_dzbl", Json(rule.dzbl)},
            {"yhfamx_sftjje", Json(rule.sftjje)},
            {"yhfamx_tjje", Json(rule.tjje)},
            {"yhfamx_sftjxm", Json(rule.sftjxm)},
            {"yhfamx_tjxmbh", rule.tjxmbh},
        };
    InsertRows(change, "c_yhfamx", rows);
}

void MustNameTheSameItems(Transaction &change, const std::vector<DiscountRule> &rules)
{
    const QStringList tables{"c_cpdl", "c_cpxl", "c_cpxx"}; // by the kind of the rule
    std::map<QString, QStringList> named;
    for (const DiscountRule &rule : rules) {
        named[tables.value(rule.yhlx)] << rule.xmbm;
        if (rule.sftjxm) named["c_cpxx"] << rule.tjxmbh;
    }
    for (const auto &[table, codes] : named) MustNotBeDeletedMeanwhile(change, table, codes, "打折项目");
}

} // namespace

DiscountPlanTerms DiscountPlanTerms::From(const Row &row)
{
    return {
        .plan = {row.Text("yhfa_bh"), row.Text("yhfa_mc"), row.Amount("yhfa_zddzbl"), {}},
        .yhfa_jcsdbh = row.Text("yhfa_jcsdbh"),
        .yhfa_sfyxq = row.Flag("yhfa_sfyxq"),
        .yhfa_yxqks = row.Text("yhfa_yxqks"),
        .yhfa_yxqjs = row.Text("yhfa_yxqjs"),
        .yhfa_sfjy = row.Flag("yhfa_sfjy"),
    };
}

Rows DiscountPlans::Usable(const QString &period, const QDate &day) const
{
    return db_.Query(
        "select * from c_yhfa where yhfa_sfjy = 0 and yhfa_jcsdbh in ('*', $1) and (yhfa_sfyxq = 0 or $2 between yhfa_yxqks and yhfa_yxqjs) order by yhfa_bh",
        period, day.toString("yyyy-MM-dd"));
}

Rows DiscountPlans::Rules(const QStringList &plans) const
{
    return db_.Query(
        "select c_yhfamx.*, coalesce(cpdl_mc, cpxl_mc, dish.cpxx_mc, '') as xmmc, coalesce(needed.cpxx_mc, '') as tjxmmc "
        "from c_yhfamx left join c_cpdl on yhfamx_yhlx = 0 and cpdl_bh = yhfamx_xmbh "
        "left join c_cpxl on yhfamx_yhlx = 1 and cpxl_bh = yhfamx_xmbh "
        "left join c_cpxx dish on yhfamx_yhlx = 2 and dish.cpxx_bh = yhfamx_xmbh "
        "left join c_cpxx needed on yhfamx_sftjxm = 1 and needed.cpxx_bh = yhfamx_tjxmbh "
        "where yhfamx_fabh = any($1::citext[]) order by yhfamx_yhlx, c_yhfamx.id",
        plans);
}

Rows DiscountPlans::List() const
{
    return db_.Query(
        "select c_yhfa.*, case yhfa_jcsdbh when '*' then '所有时段' else jcsd_mc end as period, "
        "case when yhfa_sfyxq <> 0 then yhfa_yxqks end as first_day, case when yhfa_sfyxq <> 0 then yhfa_yxqjs end as last_day "
        "from c_yhfa left join c_jcsd on jcsd_bh = yhfa_jcsdbh order by yhfa_bh");
}

bool DiscountPlans::IsNameTaken(const QString &name, const QString &exceptCode) const
{
    return IsSetupNameTaken(db_, "c_yhfa", name, exceptCode);
}

QString DiscountPlans::Save(const DiscountPlanTerms &terms)
{
    Transaction change(db_);
    MustStillExist(change, "c_jcsd", terms.yhfa_jcsdbh, "就餐时段");
    MustNameTheSameItems(change, terms.plan.rules);
    const QString code = SaveSetupRow(change, "c_yhfa", "yhfa_bh", terms.plan.yhfa_bh,
                                      {
                                          {"yhfa_mc", terms.plan.yhfa_mc},
                                          {"yhfa_zddzbl", terms.plan.yhfa_zddzbl},
                                          {"yhfa_jcsdbh", terms.yhfa_jcsdbh},
                                          {"yhfa_sfyxq", terms.yhfa_sfyxq},
                                          {"yhfa_yxqks", terms.yhfa_yxqks},
                                          {"yhfa_yxqjs", terms.yhfa_yxqjs},
                                          {"yhfa_sfjy", terms.yhfa_sfjy},
                                      });
    if (terms.plan.yhfa_bh.isEmpty()) // open bills may still name a deleted plan that had this code
        change.Execute("update c_bkkd set bkkd_yhfabh = '' where bkkd_sfzd = 1 and bkkd_yhfabh = $1", code);
    WriteRules(change, code, terms.plan.rules);
    change.Commit();
    return code;
}

void DiscountPlans::MustBeUnused(const QString &code) const { RefuseUsed(db_, code); }

void DiscountPlans::Remove(const QString &code)
{
    Transaction change(db_);
    change.Execute("select 1 from c_yhfa where yhfa_bh = $1 for update", code);
    RefuseUsed(change, code); // it may have come into use while the operator was asked
    change.Execute("delete from c_yhfamx where yhfamx_fabh = $1", code);
    change.Execute("delete from c_yhfa where yhfa_bh = $1", code);
    change.Commit();
}
