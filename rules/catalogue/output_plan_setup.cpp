/*
 * Stores output plans in two tables: the plan itself in c_cpfa and a line for each category in
 * c_cpfamx. Save and Remove each work in one transaction that ends with Commit. Saving compares
 * the edited plan with the one that was opened and writes only the differences, so that two
 * stations can edit different parts of one plan. Because such edits can meet in one line, the
 * merged lines are checked again before the commit.
 */
#include "rules/catalogue/output_plan_setup.h"

#include "core/insert_rows.h"
#include "rules/setup_row.h"

namespace {

QStringList CodesOf(const std::vector<SeenRow> &rows)
{
    QStringList codes;
    for (const SeenRow &row : rows) codes << row.code;
    return codes;
}

// Another station may have changed the department of a category and this one the warehouse.
void MustBeWhole(Transaction &change, const QString &plan, const QStringList &categories)
{
    // The <> between two comparisons is an exclusive or: it finds lines with just one of the two
    // codes. If the other station cleared both and this one changed only the department from D1 to
    // D2, the line now holds D2 without a warehouse, and the message asks for the warehouse.
    const auto half = change.First("select cpxl_mc, cpfamx_cpbmbh from c_cpfamx join c_cpxl on cpxl_bh = cpfamx_cpxlbh "
                                   "where cpfamx_cpfabh = $1 and cpfamx_cpxlbh = any($2::citext[]) "
                                   "and (cpfamx_cpbmbh = '') <> (cpfamx_cpckbh = '')",
                                   plan, categories);
    if (half)
        throw Error("其他操作员刚刚修改了该类菜品[" + half->Text("cpxl_mc") + "]，其出品" +
                    (half->Text("cpfamx_cpbmbh").isEmpty() ? "部门" : "仓库") + "尚未选择，请重新打开后修改！");
}

// Categories that are gone leave the plan; what another station has planned meanwhile stays in it.
void WriteOutputs(Transaction &change, const QString &plan, std::vector<PlannedOutput> outputs,
                  const std::vector<PlannedOutput> &before)
{
    change.Execute("delete from c_cpfamx where cpfamx_cpfabh = $1 and not exists (select 1 from c_cpxl "
                   "where cpxl_bh = cpfamx_cpxlbh)",
                   plan);
    // What equals its earlier state is dropped here, so the statements below neither check nor
    // overwrite it.
    std::erase_if(outputs,
                  [&](const PlannedOutput &output) { return std::ranges::find(before, output) != before.end(); });
    QJsonArray planned;
    QStringList categories, withDepartment, withWarehouse;
    std::vector<SeenRow> seenDepartments, seenWarehouses;
    for (const PlannedOutput &output : outputs) {
        const QString category = output.category.code;
        // Found by category alone, as the outputs left here differ from before or are new. The two
        // comparisons below then tell which half was changed.
        const auto was = std::ranges::find(before, output.category, &PlannedOutput::category);
        categories << category;
        // The size before appending serves as the place, 0 for the first, and gives the insert its
        // order.
        planned << QJsonObject{{"place", planned.size()},
                               {"category", category},
                               {"seen", output.category.id},
                               {"department", output.department.code},
                               {"warehouse", output.warehouse.code}};
        // Department and warehouse are tracked apart, since the update below may overwrite only
        // the half that was changed here.
        if (was == before.end() || was->department != output.department) {
            withDepartment << category;
            seenDepartments.push_back(output.department);
        }
        if (was == before.end() || was->warehouse != output.warehouse) {
            withWarehouse << category;
            seenWarehouses.push_back(output.warehouse);
        }
    }
    HoldSeen(change, "c_cpbm", seenDepartments, "出品部");
    HoldSeen(change, "s_ckxx", seenWarehouses, "仓库");
    // Only warehouses chosen in this edit are checked. A plan that already names a stopped one can
    // still be saved as long as that choice is left alone.
    if (const auto stopped = change.First(
            "select ckxx_mc from s_ckxx where ckxx_bh = any($1::citext[]) and ckxx_jy <> 0", CodesOf(seenWarehouses)))
        throw Error("仓库[" + stopped->Text("ckxx_mc") + "]已停止使用，请重新选择！");
    // The join skips a category whose row is gone or now has another id than the one seen, as when
    // its code was given to a new category; a seen id of 0 accepts whichever row has the code.
    // Where the plan already has a line, each case keeps the stored half unless this edit changed
    // it: with only the department changed, a warehouse set meanwhile by another station stays. A
    // line that doesn't exist yet gets both halves.
    change.Execute("insert into c_cpfamx (cpfamx_cpfabh, cpfamx_cpxlbh, cpfamx_cpbmbh, cpfamx_cpckbh) "
                   "select $1, category, department, warehouse "
                   "from json_to_recordset($2) output (place integer, category citext, seen bigint, "
                   "department citext, warehouse citext) "
                   "join c_cpxl on cpxl_bh = category and seen in (0, id) order by place "
                   "on conflict (cpfamx_cpfabh, cpfamx_cpxlbh) "
                   "do update set cpfamx_cpbmbh = case when c_cpfamx.cpfamx_cpxlbh = any($3::citext[]) "
                   "then excluded.cpfamx_cpbmbh else c_cpfamx.cpfamx_cpbmbh end, "
                   "cpfamx_cpckbh = case when c_cpfamx.cpfamx_cpxlbh = any($4::citext[]) "
                   "then excluded.cpfamx_cpckbh else c_cpfamx.cpfamx_cpckbh end",
                   plan, planned, withDepartment, withWarehouse);
    // This must follow the write, because only the stored lines show both stations' changes
    // together.
    MustBeWhole(change, plan, categories);
}

ColumnValues Values(const OutputPlan &plan)
{
    return {{"cpfa_mc", plan.name}, {"cpfa_mr", plan.isDefault}, {"cpfa_bz", plan.remark}};
}

} // namespace

OutputPlan OutputPlan::From(const Row &row)
{
    return {SeenRow::From(row, "cpfa_bh"), row.Text("cpfa_mc"), row.Flag("cpfa_mr"), row.Text("cpfa_bz")};
}

Rows OutputPlanSetup::List() const { return db_.Query("select * from c_cpfa order by cpfa_bh"); }

Rows OutputPlanSetup::Outputs(const QString &code) const
{
    return db_.Query(
        "select c_cpfamx.id, cpxl_mc, cpbm_mc, ckxx_mc from c_cpfamx join c_cpxl on cpxl_bh = cpfamx_cpxlbh "
        "join c_cpbm on cpbm_bh = cpfamx_cpbmbh join s_ckxx on ckxx_bh = cpfamx_cpckbh "
        "where cpfamx_cpfabh = $1 order by cpxl_bh",
        code);
}

Rows OutputPlanSetup::Categories(const QString &code) const
{
    // Department and warehouse are joined to the plan's line before the outer join, so a category
    // gets both codes or two empty ones, never just one. An empty code is replaced by that of the
    // ticked plan, or of the next in the sort order when none is ticked.
    return db_.Query(
        "select c_cpxl.id, cpxl_bh, cpxl_mc, coalesce(cpbm_bh, '') as cpbm_bh, coalesce(ckxx_bh, '') as ckxx_bh "
        "from c_cpxl left join (c_cpfamx join c_cpbm on cpbm_bh = cpfamx_cpbmbh "
        "join s_ckxx on ckxx_bh = cpfamx_cpckbh) on cpfamx_cpxlbh = cpxl_bh and cpfamx_cpfabh = $1 order by cpxl_bh",
        code.isEmpty() ? db_.Value("select cpfa_bh from c_cpfa order by cpfa_mr desc, cpfa_xtnz desc, id limit 1")
                       : code);
}

Rows OutputPlanSetup::Warehouses() const
{
    return db_.Query("select id, ckxx_bh, ckxx_mc from s_ckxx where ckxx_jy = 0 order by ckxx_bh");
}

bool OutputPlanSetup::IsNameTaken(const QString &name, const QString &exceptCode) const
{
    return IsSetupNameTaken(db_, "c_cpfa", name, exceptCode);
}

QString OutputPlanSetup::Save(const OutputPlan &plan, const OutputPlan &before)
{
    Transaction change(db_);
    // The tick is taken from the other plans before this one is written with it; done afterwards,
    // it would clear the new default as well.
    if (plan.isDefault && !before.isDefault) change.Execute("update c_cpfa set cpfa_mr = 0 where cpfa_mr <> 0");
    const QString code = SaveSetupRow(change, "c_cpfa", plan.row, Values(plan), Values(before));
    if (plan.row.IsNew()) // operating points may still name a deleted plan that had this code
        change.Execute("update c_yyzd set yyzd_cpfabh = '' where yyzd_cpfabh = $1", code);
    // A new plan has no lines of its own to compare with, so whatever `before` holds is ignored
    // and all its outputs are written.
    WriteOutputs(change, code, plan.outputs, plan.row.IsNew() ? std::vector<PlannedOutput>() : before.outputs);
    change.Commit();
    return code;
}

void OutputPlanSetup::Remove(const SeenRow &plan)
{
    Transaction change(db_);
    RemoveSetupRow(change, "c_cpfa", plan);
    // The points are looked up by code, and the refusal names each of them. It comes before the
    // lines are deleted and before the commit.
    const Rows points = change.Query("select yyzd_mc from c_yyzd where yyzd_cpfabh = $1 order by yyzd_bh", plan.code);
    if (!points.empty())
        throw Error("营业站点[" + TextsOf(points, "yyzd_mc").join("、") + "]正在使用该出品方案，不允许删除！");
    change.Execute("delete from c_cpfamx where cpfamx_cpfabh = $1", plan.code);
    change.Commit();
}
