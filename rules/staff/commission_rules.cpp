/*
 * Keeps the rules of a plan in one of two ways, depending on plan_. At 0 they stay in held_ until
 * StoreHeld writes them; otherwise each change goes to c_ygtc in a transaction of its own, along
 * with its log entry. List gives rows with the same main columns either way, so callers and
 * HasTwin needn't know the difference.
 */
#include "rules/staff/commission_rules.h"

#include "core/made_row.h"
#include "core/system_log.h"
#include "rules/setup_row.h"

namespace {

// The left join keeps rules for whole bills, which have no dish. A rule whose employee type no
// longer exists drops out.
const QString rulesWithNames = "select c_ygtc.*, yglx_mc, c_yglx.id as type, cpxx_mc, c_cpxx.id as dish from c_ygtc "
                               "join c_yglx on yglx_bh = ygtc_yglxbh left join c_cpxx on cpxx_bh = ygtc_cpbh ";

// One without an employee type wasn't there before, or is gone.
void Log(Transaction &change, const QString &plan, const CommissionRule &was, const CommissionRule &now)
{
    const auto earned = [](const CommissionRule &rule) {
        if (rule.employeeType.code.isEmpty()) return QString();
        return rule.way == CommissionRule::ByAmount ? "按消费金额" + rule.shareOrAmount.Shortest()
                                                    : "按消费次数" + rule.shareOrAmount.Text() + "元";
    };
    // An existing rule is named as it was; a new type or dish then shows among the changed values.
    const CommissionRule &rule = was.employeeType.code.isEmpty() ? now : was;
    std::vector<ChangedValue> values{{"提成", earned(was), earned(now)}};
    // For an added or removed rule the heading already tells the type and dish, so they are listed
    // only when both sides exist.
    if (!was.employeeType.code.isEmpty() && !now.employeeType.code.isEmpty()) {
        values.push_back({"员工类型", was.employeeTypeName, now.employeeTypeName});
        values.push_back({"菜品", was.dishName, now.dishName});
    }
    LogChange(change, "修改提成方案",
              "提成方案：" + plan + "，员工类型：" + rule.employeeTypeName +
                  (rule.isForBills ? "" : "，菜品：" + rule.dishName),
              values, setupLogModule);
}

SetupLines Lines(const QString &plan, const std::vector<CommissionRule> &rules)
{
    // The amount must stay right behind the way, because WithPrevious ties it to the column before
    // it: going from a share of 0.1 to an amount for each time writes both. Type and dish carry
    // their tables, so SaveSetupLines checks that they still exist; the empty dish of a bill rule
    // is skipped there.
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

// Uses the column names of rulesWithNames, so that From can read a held rule back like a stored
// one.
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

// Way and amount don't count: 0.05 and 0.1 for the same type, dish and clock mode are twins. The
// ids keep a rule from being its own twin.
bool CommissionRule::IsTwinOf(const CommissionRule &other) const
{
    return id != other.id && isForBills == other.isForBills && employeeType.code == other.employeeType.code &&
           dish.code == other.dish.code && clockMode == other.clockMode;
}

Rows CommissionRules::List(bool forBills) const
{
    // Goes from the plan's id to its current name, so a rename on another station loses no rules.
    // Dish rules whose dish is gone are left out; bill rules have none and pass.
    if (plan_ != 0)
        return db_.Query(rulesWithNames + "join c_tcfa on tcfa_mc = ygtc_famc where c_tcfa.id = $1 "
                                          "and (ygtc_zd_cp <> 0) = $2 and ($2 or cpxx_bh is not null) "
                                          "order by c_ygtc.id",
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
        // An edited rule must still be among the held ones, since its place is written to
        // directly.
        const auto place = isNew ? held_.insert(held_.end(), rule)
                                 : std::ranges::find(held_, rule.id, &CommissionRule::id);
        *place = rule;
        // The first gets -1, the next -2. The counter never goes back, so the id of a removed rule
        // isn't used again.
        if (isNew) place->id = --lastHeld_;
        return QString::number(place->id);
    }
    Transaction change(db_);
    const QString plan = HoldCommissionPlan(change, plan_);
    const auto added = SaveSetupLines(change, "c_ygtc", Lines(plan, {rule}),
                                      isNew ? SetupLines() : Lines(plan, {before}));
    // Looks after the write, so the new row is counted along with those that others have
    // committed. The plan's row is locked by then, which makes other stations saving rules for it
    // wait. The columns are the ones IsTwinOf compares.
    if (change.First("select 1 from c_ygtc where ygtc_famc = $1 "
                     "group by ygtc_zd_cp, ygtc_yglxbh, ygtc_cpbh, ygtc_szfs having count(*) > 1",
                     plan)) // another station was faster
        throw Error("本提成方案中已经添加有该类型员工的提成设置！");
    Log(change, plan, isNew ? CommissionRule() : before, rule);
    change.Commit();
    // Only one line was given, so a new rule's id is the first and only one.
    return QString::number(isNew ? added.front() : rule.id);
}

void CommissionRules::Remove(const SeenRow &rule)
{
    if (plan_ == 0) {
        std::erase_if(held_, [&](const CommissionRule &held) { return held.id == rule.id; });
        return;
    }
    Transaction change(db_);
    // Read before the deletion, because the log needs the names. If the joins find nothing, the
    // rule is still removed, but without a log entry.
    const auto row = change.First(rulesWithNames + "where c_ygtc.id = $1", rule.id);
    RemoveSetupRow(change, "c_ygtc", rule);
    if (row) Log(change, row->Text("ygtc_famc"), CommissionRule::From(*row), {});
    change.Commit();
}

// Nothing is given as the old state, so SaveSetupLines adds each rule and the negative ids aren't
// stored.
void CommissionRules::StoreHeld(Transaction &change, const QString &plan) const
{
    SaveSetupLines(change, "c_ygtc", Lines(plan, held_), {});
    for (const CommissionRule &rule : held_) Log(change, plan, {}, rule);
}

void CommissionRules::RemoveAll(Transaction &change, const QString &plan)
{
    // The log entries are made from the rows, so they have to come before the delete.
    for (const Row &row : change.Query(rulesWithNames + "where ygtc_famc = $1 order by c_ygtc.id", plan))
        Log(change, plan, CommissionRule::From(row), {});
    change.Execute("delete from c_ygtc where ygtc_famc = $1", plan);
}

QString HoldCommissionPlan(Transaction &change, qint64 plan)
{
    const auto row = change.First("select tcfa_mc from c_tcfa where id = $1 for update", plan);
    if (!row) throw Error("该记录已被其他操作员删除，无法保存！");
    return row->Text("tcfa_mc");
}
