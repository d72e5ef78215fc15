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
                             {"ygtc_zd_cp", rule.isForBills},
                             {"ygtc_yglxbh", rule.employeeType, "c_yglx", "员工类型"},
                             {"ygtc_tcfs", int(rule.way)},
                             {"ygtc_tcjebl", rule.shareOrAmount, ColumnValue::WithPrevious},
                             {"ygtc_cpbh", rule.dish, "c_cpxx", "菜品"},
                             {"ygtc_szfs", rule.clockMode},
                         }});
    return lines;
}

} // namespace

CommissionRule CommissionRule::From(const Row &row)
{
    return {
        .id = row.Id(),
        .isForBills = row.Flag("ygtc_zd_cp"),
        .employeeType = {row.Text("ygtc_yglxbh"), row.Id("type")},
        .employeeTypeName = row.Text("yglx_mc"),
        .way = Way(row.Int("ygtc_tcfs")),
        .shareOrAmount = row.Amount("ygtc_tcjebl"),
        .dish = {row.Text("ygtc_cpbh"), row.Id("dish")},
        .dishName = row.Text("cpxx_mc"),
        .clockMode = row.Text("ygtc_szfs"),
    };
}

CommissionRule CommissionRule::New(bool forBills)
{
    return {.isForBills = forBills, .clockMode = forBills ? "" : "轮钟"};
}

Row CommissionRule::AsRow() const
{
    return MakeRow({{"id", id},
                    {"ygtc_zd_cp", isForBills},
                    {"ygtc_yglxbh", employeeType.code},
                    {"type", employeeType.id},
                    {"yglx_mc", employeeTypeName},
                    {"ygtc_tcfs", int(way)},
                    {"ygtc_tcjebl", shareOrAmount},
                    {"ygtc_cpbh", dish.code},
                    {"dish", dish.id},
                    {"cpxx_mc", dishName},
                    {"ygtc_szfs", clockMode}});
}

bool CommissionRule::IsTwinOf(const CommissionRule &other) const
{
    return id != other.id && isForBills == other.isForBills && employeeType.code == other.employeeType.code &&
           dish.code == other.dish.code && clockMode == other.clockMode;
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
        if (rule.isForBills == forBills) rows.push_back(rule.AsRow());
    return rows;
}

bool CommissionRules::HasTwin(const CommissionRule &rule) const
{
    return std::ranges::any_of(List(rule.isForBills),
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
