/*
 * Keeps points plans in c_hyjffa and the categories and dishes they exclude in c_hyjffamx. Save
 * turns the new and the previous terms into column values with the same functions and stores plan
 * and exclusions in one transaction. Remove deletes the plan before it asks whether a member type
 * still names it, and commits only when none does.
 */
#include "rules/members/points_plan_setup.h"

#include "rules/setup_row.h"

namespace {

// Takes any Sql, so that MustBeUnused can ask ahead on the database and Remove can ask again
// inside its transaction.
void RefuseUsed(Sql &sql, const QString &code)
{
    if (sql.First("select 1 from c_hyjb where hyjb_jffabh = $1 limit 1", code))
        throw Error("该积分方案已经有会员类型在使用，不能被删除！");
}

QString InWords(const PointsPlan &plan)
{
    const QString points = plan.points.Shortest() + "分";
    // Spending 100 for 1 point reads "每消100.00元积1分" or the like, depending on how Money writes
    // itself; it is stored as the plan's remark in hyjffa_bz.
    return plan.way == PointsPlan::ByVisit ? "每次消费积" + points : "每消" + plan.spending.Text() + "元积" + points;
}

SetupLines Lines(const QString &plan, const std::vector<PointsExclusion> &exclusions)
{
    SetupLines lines;
    // The enum's number goes into hyjffamx_lx, and the query in Exclusions relies on 0 for a
    // category and 1 for a dish. Reordering the enum would change the meaning of stored rows.
    for (const PointsExclusion &one : exclusions) {
        const bool isDish = one.kind == PointsExclusion::Dish;
        lines.push_back({one.id,
                         {{"hyjffamx_jffabh", plan},
                          {"hyjffamx_lx", int(one.kind)},
                          {"hyjffamx_bh", one.code, isDish ? "c_cpxx" : "c_cpxl", isDish ? "菜品" : "菜类"}}});
    }
    return lines;
}

ColumnValues Values(const PointsPlanTerms &terms)
{
    const PointsPlan &plan = terms.plan;
    // A plan by visit stores 0 as its spending, whatever amount the caller left in there.
    return {
        {"hyjffa_mc", terms.name},
        {"hyjffa_jffs", plan.way},
        {"hyjffa_xfje", plan.way == PointsPlan::ByVisit ? Money{} : plan.spending, ColumnValue::WithPrevious},
        {"hyjffa_jf", plan.points, ColumnValue::WithPrevious},
        {"hyjffa_bz", InWords(plan), ColumnValue::WithPrevious},
        {"hyjffa_zt", terms.isInUse},
    };
}

} // namespace

PointsPlanTerms PointsPlanTerms::From(const Row &row)
{
    // The inner braces follow the order of PointsPlan's fields: way, spending, points, then two
    // empty lists.
    return {SeenRow::From(row, "hyjffa_bh"),
            row.Text("hyjffa_mc"),
            row.Int("hyjffa_zt") == 1,
            {row.Int("hyjffa_jffs"), row.Amount("hyjffa_xfje"), row.Quantity("hyjffa_jf"), {}, {}}};
}

Rows PointsPlanSetup::List() const { return db_.Query("select * from c_hyjffa order by id"); }

Rows PointsPlanSetup::Exclusions(const QString &code) const
{
    // Each join asks for its own hyjffamx_lx, so a category and a dish with the same code aren't
    // mixed up, and at most one side of each coalesce is filled.
    return db_.Query(
        "select c_hyjffamx.id, coalesce(c_cpxl.id, c_cpxx.id) as item, hyjffamx_lx, hyjffamx_bh as bh, "
        "coalesce(cpxl_mc, cpxx_mc) as mc, cpxx_bzdj as dj "
        "from c_hyjffamx left join c_cpxl on hyjffamx_lx = 0 and cpxl_bh = hyjffamx_bh "
        "left join c_cpxx on hyjffamx_lx = 1 and cpxx_bh = hyjffamx_bh "
        "where hyjffamx_jffabh = $1 and coalesce(cpxl_bh, cpxx_bh) is not null order by hyjffamx_lx, c_hyjffamx.id",
        code);
}

bool PointsPlanSetup::IsNameTaken(const QString &name, const QString &exceptCode) const
{
    return IsSetupNameTaken(db_, "c_hyjffa", name, exceptCode);
}

QString PointsPlanSetup::Save(const PointsPlanTerms &terms, const PointsPlanTerms &before)
{
    Transaction change(db_);
    const QString code = SaveSetupRow(change, "c_hyjffa", terms.row, Values(terms), Values(before));
    // Otherwise such a type would start to earn by the new plan just because the codes are equal.
    if (terms.row.IsNew()) // a type from the head office may name a plan that this branch never had
        change.Execute("update c_hyjb set hyjb_jffabh = '' where hyjb_jffabh = $1", code);
    // The lines need the plan's code, which a new plan has only after its row is saved. Both lists
    // get the same code, so that column never differs.
    SaveSetupLines(change, "c_hyjffamx", Lines(code, terms.exclusions), Lines(code, before.exclusions));
    // hyjffa_bhmx is a flag, not a count: three exclusions give 1, none gives 0. It has to come
    // after the lines are saved.
    change.Execute(
        "update c_hyjffa set hyjffa_bhmx = (select least(count(*), 1) from c_hyjffamx where hyjffamx_jffabh = $1) "
        "where hyjffa_bh = $1",
        code);
    change.Commit();
    return code;
}

void PointsPlanSetup::MustBeUnused(const QString &code) const { RefuseUsed(db_, code); }

void PointsPlanSetup::Remove(const SeenRow &plan)
{
    Transaction change(db_);
    RemoveSetupRow(change, "c_hyjffa", plan); // first: it waits for whoever is saving a type with this plan
    // Throwing here leaves before the commit, so the deletion above doesn't last.
    RefuseUsed(change, plan.code);
    change.Execute("delete from c_hyjffamx where hyjffamx_jffabh = $1", plan.code);
    change.Commit();
}

void PointsPlanSetup::RemoveExclusion(const SeenRow &exclusion) { RemoveSetupRow(db_, "c_hyjffamx", exclusion); }
