#include "rules/staff/commission_rules.h"

#include "core/made_row.h"
#include "rules/setup_row.h"

namespace {

SetupLines Lines(const QString &plan, const std::vector<CommissionRule> &rules)
{
    SetupLines lines;
    for (const CommissionRule &rule : rules)
        lines.push_back({rule.id,
                         {
                             {"ygtc_famc", plan},
                             {"ygtc_zd_cp", rule.ygtc_zd_cp},
                             {"ygtc_yglxbh", rule.ygtc_yglxbh, "c_yglx", "员工类型"},
                             {"ygtc_tcfs", int(rule.ygtc_tcfs)},
                             {"ygtc_tcjebl", rule.ygtc_tcjebl, ColumnValue::WithPrevious},
                             {"ygtc_cpbh", rule.ygtc_cpbh, "c_cpxx", "菜品"},
                             {"ygtc_szfs", rule.ygtc_szfs},
                         }});
    return lines;
}

} // namespace

CommissionRule CommissionRule::From(const Row &row)
{
    return {
        .id = row.Id(),
        .ygtc_zd_cp = row.Flag("ygtc_zd_cp"),
        .ygtc_yglxbh = {row.Text("ygtc_yglxbh"), row.Id("type")},
        .yglx_mc = row.Text("yglx_mc"),
        .ygtc_tcfs = Way(row.Int("ygtc_tcfs")),
        .ygtc_tcjebl = row.Amount("ygtc_tcjebl"),
        .ygtc_cpbh = {row.Text("ygtc_cpbh"), row.Id("dish")},
        .cpxx_mc = row.Text("cpxx_mc"),
        .ygtc_szfs = row.Text("ygtc_szfs"),
    };
}

CommissionRule CommissionRule::New(bool forBills)
{
    return {.ygtc_zd_cp = forBills, .ygtc_szfs = forBills ? "" : "轮钟"};
}

Row CommissionRule::AsRow() const
{
    return MakeRow({{"id", id},
                    {"ygtc_zd_cp", ygtc_zd_cp},
                    {"ygtc_yglxbh", ygtc_yglxbh.code},
                    {"type", ygtc_yglxbh.id},
                    {"yglx_mc", yglx_mc},
                    {"ygtc_tcfs", int(ygtc_tcfs)},
                    {"ygtc_tcjebl", ygtc_tcjebl},
                    {"ygtc_cpbh", ygtc_cpbh.code},
                    {"dish", ygtc_cpbh.id},
                    {"cpxx_mc", cpxx_mc},
                    {"ygtc_szfs", ygtc_szfs}});
}

bool CommissionRule::IsTwinOf(const CommissionRule &other) const
{
    return id != other.id && ygtc_zd_cp == other.ygtc_zd_cp && ygtc_yglxbh.code == other.ygtc_yglxbh.code &&
           ygtc_cpbh.code == other.ygtc_cpbh.code && ygtc_szfs == other.ygtc_szfs;
}

Rows CommissionRules::List(bool forBills) const
{
    if (plan_ != 0)
        return db_.Query(
            "select c_ygtc.*, yglx_mc, c_yglx.id as type, cpxx_mc, c_cpxx.id as dish from c_tcfa "
            "join c_ygtc on ygtc_famc = tcfa_mc join c_yglx on yglx_bh = ygtc_yglxbh "
            "left join c_cpxx on cpxx_bh = ygtc_cpbh where c_tcfa.id = $1 and (ygtc_zd_cp <> 0) = $2 and ($2 "
            "or cpxx_bh is not null) order by c_ygtc.id",
            plan_, forBills);
    Rows rows;
    for (const CommissionRule &rule : held_)
        if (rule.ygtc_zd_cp == forBills) rows.push_back(rule.AsRow());
    return rows;
}

bool CommissionRules::HasTwin(const CommissionRule &rule) const
{
    return std::ranges::any_of(List(rule.ygtc_zd_cp),
                               [&](const Row &row) { return CommissionRule::From(row).IsTwinOf(rule); });
}

QString CommissionRules::Save(const CommissionRule &rule, const CommissionRule &before)
{
    const bool isNew = rule.id == 0;
    if (plan_ == 0) {
        const auto place = isNew ? held_.insert(held_.end(), rule)
                                 : std::ranges::find(held_, rule.id, &CommissionRule::id);
        *place = rule;
        if (isNew) place->id = --lastHeld_;
        return QString::number(place->id);
    }
    Transaction change(db_);
    const QString plan = HoldCommissionPlan(change, plan_);
    const auto added = SaveSetupLines(change, "c_ygtc", Lines(plan, {rule}),
                                      isNew ? SetupLines() : Lines(plan, {before}));
    if (change.First("select 1 from c_ygtc where ygtc_famc = $1 "
                     "group by ygtc_zd_cp, ygtc_yglxbh, ygtc_cpbh, ygtc_szfs having count(*) > 1",
                     plan)) // another station was faster
        throw Error("本提成方案中已经添加有该类型员工的提成设置！");
    change.Commit();
    return QString::number(isNew ? added.front() : rule.id);
}

void CommissionRules::Remove(const SeenRow &rule)
{
    if (plan_ != 0) return RemoveSetupRow(db_, "c_ygtc", rule);
    std::erase_if(held_, [&](const CommissionRule &held) { return held.id == rule.id; });
}

void CommissionRules::StoreHeld(Transaction &change, const QString &plan) const
{
    SaveSetupLines(change, "c_ygtc", Lines(plan, held_), {});
}

QString HoldCommissionPlan(Transaction &change, qint64 plan)
{
    const auto row = change.First("select tcfa_mc from c_tcfa where id = $1 for update", plan);
    if (!row) throw Error("该记录已被其他操作员删除，无法保存！");
    return row->Text("tcfa_mc");
}
