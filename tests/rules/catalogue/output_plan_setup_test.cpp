/*
 * Checks how an output plan assigns dish categories to a department and a warehouse, and what
 * OutputPlanSetup does when plans, categories or warehouses change while a dialog is open. Saves
 * go in with the outputs as edited and, in the first test, also as first shown. The results are
 * read from c_cpfamx, which has a row for each category of a plan, and from the refusal texts.
 */
#include "rules/catalogue/output_plan_setup.h"

#include "tests/support/refusal.h"
#include "tests/support/seen.h"
#include "tests/support/test_database.h"

class OutputPlanSetupTest : public DataModuleTest {
protected:
    static constexpr const char *builtIn = "00000000000001";
    OutputPlanSetup plans{dm.db};
};

TEST_F(OutputPlanSetupTest, TwoStationsChangeDepartmentAndWarehouse)
{
    dm.db.Execute("insert into c_cpbm (cpbm_bh, cpbm_mc) values ('B', '烧烤间')");
    dm.db.Execute("insert into s_ckxx (ckxx_bh, ckxx_mc) values ('W', '冷库')");
    const SeenRow row = Seen(dm.db, "c_cpfa", builtIn);
    const PlannedOutput shown{Seen(dm.db, "c_cpxl", "08"), {builtIn}, {builtIn}};
    // Each call compares with the same first view, like a station whose dialog has been open since
    // the start. It gives the refusal, or an empty string if the plan was saved.
    const auto save = [&](const char *department, const char *warehouse) {
        const PlannedOutput now{shown.category, {department}, {warehouse}};
        return RefusalOf([&] { plans.Save({.row = row, .outputs = {now}}, {.row = row, .outputs = {shown}}); });
    };
    const auto stored = [this] {
        return Value("select cpfamx_cpbmbh || cpfamx_cpckbh from c_cpfamx where cpfamx_cpxlbh = '08' "
                     "and cpfamx_cpfabh = $1",
                     builtIn);
    };
    EXPECT_EQ(save("B", builtIn), "");
    // Here the department equals the one shown, so it counts as untouched and the B of the first
    // save stays.
    EXPECT_EQ(save(builtIn, "W"), "");
    EXPECT_EQ(stored(), "BW");
    EXPECT_EQ(save("", ""), "");
    // The row is empty by now. The department equals the one shown and is not written, so only the
    // warehouse would be filled in.
    EXPECT_TRUE(save(builtIn, "W").contains("部门尚未选择")) << "a warehouse alone makes nothing";
    EXPECT_EQ(stored(), "");
}

TEST_F(OutputPlanSetupTest, ACategoryIsMadeSomewhereOrNowhere)
{
    const QString bar = plans.Save(
        {.name = "吧台方案", .isDefault = true, .outputs = {{{"08"}, {builtIn}, {builtIn}}, {{"02"}, {}, {}}}});
    EXPECT_EQ(Value("select count(*) from c_cpfamx where cpfamx_cpfabh = $1", bar), "2");
    EXPECT_EQ(plans.Outputs(bar).size(), 1); // nobody makes the other one
    EXPECT_EQ(plans.Outputs(bar).front().Text("cpxl_mc"), "酒水");
    EXPECT_EQ(Value("select string_agg(cpfa_bh, ' ') from c_cpfa where cpfa_mr = 1"), bar);

    // A category that another station adds keeps its place in the plan; a deleted one leaves it.
    dm.db.Execute("insert into c_cpxl (cpxl_bh, cpxl_mc) values ('70', '烧烤')");
    dm.db.Execute(
        "insert into c_cpfamx (cpfamx_cpfabh, cpfamx_cpxlbh, cpfamx_cpbmbh, cpfamx_cpckbh) values ($1, '70', $2, $2)",
        bar, builtIn);
    dm.db.Execute("delete from c_cpxl where cpxl_bh = '02'");
    // 08 is emptied but keeps its row, 02 has no category any more, and 70 is not mentioned at
    // all. Hence "08" with nothing behind it, then "70" with its warehouse.
    plans.Save({.row = Seen(dm.db, "c_cpfa", bar), .outputs = {{{"08"}, {}, {}}, {{"02"}, {builtIn}, {builtIn}}}});
    EXPECT_EQ(Value("select string_agg(cpfamx_cpxlbh || cpfamx_cpckbh, ' ' order by cpfamx_cpxlbh) from c_cpfamx "
                    "where cpfamx_cpfabh = $1",
                    bar),
              "08 70" + QString(builtIn));

    dm.db.Execute("update s_ckxx set ckxx_jy = 1"); // while the plan is on the screen
    EXPECT_EQ(RefusalOf([&] {
                  plans.Save({.name = "二楼", .outputs = {{{"08"}, {builtIn}, {builtIn}}}});
              }),
              "仓库[默认仓库]已停止使用，请重新选择！");

    // A plan in use can't be deleted. Once the operating point has the built-in plan again, the
    // removal takes the plan's rows in c_cpfamx along.
    dm.db.Execute("update c_yyzd set yyzd_cpfabh = $1", bar);
    EXPECT_EQ(RefusalOf([&] { plans.Remove({bar}); }), "营业站点[默认营业站点]正在使用该出品方案，不允许删除！");
    dm.db.Execute("update c_yyzd set yyzd_cpfabh = $1", builtIn);
    plans.Remove({bar});
    EXPECT_EQ(Value("select count(*) from c_cpfamx where cpfamx_cpfabh = $1", bar), "0");
}
