#include "rules/setup_row.h"

#include "core/dialog_age.h"
#include "rules/catalogue/big_categories.h"
#include "rules/catalogue/dish_categories.h"
#include "rules/catalogue/dishes.h"
#include "rules/catalogue/meal_periods.h"
#include "rules/catalogue/menus.h"
#include "rules/catalogue/output_departments.h"
#include "rules/catalogue/output_plan_setup.h"
#include "rules/settlement/discount_plans.h"
#include "rules/settlement/service_fee_plans.h"
#include "rules/staff/employee_groups.h"
#include "rules/staff/employees.h"
#include "rules/staff/operator_groups.h"
#include "rules/staff/operators.h"
#include "rules/stock/goods.h"
#include "rules/stock/goods_types.h"
#include "rules/stock/goods_units.h"
#include "rules/tables/areas.h"
#include "rules/tables/open_bills.h"
#include "rules/tables/operating_points.h"
#include "rules/tables/table_setup.h"
#include "rules/tables/table_types.h"
#include "tests/support/refusal.h"
#include "tests/support/seen.h"
#include "tests/support/test_database.h"

#include <thread>

class SetupRowTest : public DataModuleTest {
protected:
    QString Save(Database &station, const QString &code, const QString &reason)
    {
        Transaction change(station);
        const QString saved = SaveSetupRow(change, "c_tcyy", "tcyy_bh", code, {{"tcyy_mc", reason}});
        change.Commit();
        return saved;
    }
    void WaitForLock() // until another station stands before one
    {
        const auto watcher = database.Connect();
        while (watcher
                   ->Query(
                       "select 1 from pg_stat_activity where datname = current_database() and wait_event_type = 'Lock'")
                   .empty())
            std::this_thread::yield();
    }
};

TEST_F(SetupRowTest, TwoStationsAddAtTheSameTime)
{
    dm.db.Execute("delete from c_tcyy");
    Transaction first(dm.db);
    EXPECT_EQ(SaveSetupRow(first, "c_tcyy", "tcyy_bh", "", {{"tcyy_mc", "菜凉了"}}), "01");

    QString second;
    std::thread other(
        [&] { second = Save(*database.Connect(), "", "点错了"); }); // draws "01" too, and waits for the first
    WaitForLock();
    first.Commit();
    other.join();
    EXPECT_EQ(second, "02");
    EXPECT_EQ(Value("select string_agg(tcyy_mc, ',' order by tcyy_bh) from c_tcyy"), "菜凉了,点错了");
}

TEST_F(SetupRowTest, ARowThatAnotherStationDeletedIsNoSuccess)
{
    const QString code = Save(dm.db, "", "等太久");
    EXPECT_EQ(Save(dm.db, code, "等得太久"), code);
    database.Connect()->Execute("delete from c_tcyy where tcyy_bh = $1", code);
    EXPECT_THROW(Save(dm.db, code, "等太久了"), Error);
}

template <class Setup> void RemoveX(Database &db) { Setup(db).Remove({"x"}); }

TEST_F(SetupRowTest, ARowThatIsJustBeingNamedStays)
{
    struct Case {
        void (*remove)(Database &);
        const char *row, *use;
    };
    for (const Case &c : {
             Case{RemoveX<BigCategories>, "c_cpdl", "c_cpxl (cpxl_bh, cpxl_ssdlbh) values ('90', 'x')"},
             Case{RemoveX<DishCategories>, "c_cpxl", "c_cpxx (cpxx_bh, cpxx_xlbh) values ('D', 'x')"},
             Case{RemoveX<Dishes>, "c_cpxx", "c_cpcf (cpcf_cpbh, cpcf_cfbh, cpcf_cflx) values ('D', 'x', 1)"},
             Case{RemoveX<Menus>, "c_cd", "c_ctlx (ctlx_bh, ctlx_cdbh) values ('90', 'x')"},
             Case{RemoveX<ServiceFeePlans>, "c_fwffa", "c_ctlx (ctlx_bh, ctlx_fwfabh) values ('91', 'x')"},
             Case{RemoveX<MealPeriods>, "c_jcsd", "c_yhfa (yhfa_bh, yhfa_jcsdbh) values ('Y', 'x')"},
             Case{RemoveX<OutputDepartments>, "c_cpbm",
                  "c_cpfamx (cpfamx_cpfabh, cpfamx_cpxlbh, cpfamx_cpbmbh) values ('P', '02', 'x')"},
             Case{RemoveX<GoodsTypes>, "s_splx", "s_spxx (spxx_bh, spxx_lxbh) values ('G', 'x')"},
             Case{RemoveX<Areas>, "c_ctqy", "c_ctxx (ctxx_bh, ctxx_ctqybh) values ('Z1', 'x')"},
             Case{RemoveX<TableTypes>, "c_ctlx", "c_ctxx (ctxx_bh, ctxx_ctlxbh) values ('Z2', 'x')"},
             Case{RemoveX<OperatorGroups>, "c_czyqx", "c_czy (czy_bh, czy_mc, czy_qxzbh) values ('0009', '小周', 'x')"},
             Case{[](Database &db) { EmployeeGroups(db, GroupedBy::Type).Remove({"x"}); }, "c_yglx",
                  "c_ygxx (ygxx_bh, ygxx_yglxbh) values ('9', 'x')"},
         }) {
        const QString key = QString(c.row).mid(2) + "_bh";
        dm.db.Execute("insert into " + QString(c.row) + " (" + key + ") values ('x')");
        Transaction saving(dm.db); // by a dialog of another station
        saving.Execute("select 1 from " + QString(c.row) + " where " + key + " = 'x' for share");
        saving.Execute("insert into " + QString(c.use));

        QString refusal;
        std::thread other([&] { refusal = RefusalOf([&] { c.remove(*database.Connect()); }); });
        WaitForLock();
        saving.Commit();
        other.join();
        EXPECT_NE(refusal, "") << c.row;
    }
}

TEST_F(SetupRowTest, NothingIsSavedOntoWhatAnotherStationDeleted)
{
    Database &db = dm.db;
    const QString gone = "gone";
    const auto dishOf = [&](int kind) {
        return Dish{.cpxx_mc = "新菜", .cpxx_xlbh = "03", .components = {{kind, gone, Money("1")}}};
    };
    const std::vector<std::pair<QString, std::function<void()>>> cases = {
        {"权限组", [&] { Operators(db).Save({.row = {"0009"}, .czy_qxzbh = {gone}}); }},
        {"部门", [&] { Employees(db).Save({.row = {"1009"}, .ygxx_ygbmbh = {gone}}); }},
        {"餐台区域",
         [&] {
             TableSetup(db).Save({{"Z1"}, "Z1", {"002"}, {gone}});
         }},
        {"餐台类型",
         [&] {
             TableSetup(db).Save({Seen(db, "c_ctxx", "A1"), "A1", {gone}, {"002"}});
         }},
        {"菜品大类", [&] { DishCategories(db).Save({.cpxl_ssdlbh = gone}); }},
        {"菜单", [&] { TableTypes(db).Save({.ctlx_cdbh = {gone}}); }},
        {"物料", [&] { Dishes(db).Add(dishOf(DishComponent::Goods)); }},
        {"菜品", [&] { Dishes(db).Add(dishOf(DishComponent::Dish)); }},
        {"物料类型", [&] { Goods(db).Add({.spxx_lxbh = {gone}}); }},
        {"出品方案", [&] { OperatingPoints(db).Save({.yyzd_cpfabh = {gone}}); }},
        {"仓库",
         [&] {
             OutputPlanSetup(db).Save({.outputs = {{"03", "", gone}}});
         }},
        {"就餐时段", [&] { DiscountPlans(db).Save({.yhfa_jcsdbh = gone}); }},
        {"优惠方案", [&] { OpenBills(db).SetDiscountPlan("KD1", gone); }},
    };
    for (const auto &[what, save] : cases)
        EXPECT_EQ(RefusalOf(save), "所选的" + what + "已被其他操作员删除，请重新选择！");
    EXPECT_EQ(RefusalOf([&] {
                  GoodsUnits(db).Save({{gone, 99}, 1}, {{gone, 99}});
              }),
              "该记录已被其他操作员删除，无法保存！");
}

TEST_F(SetupRowTest, OnlyWhatWasChangedInTheWindowIsWritten)
{
    ServiceFeePlans plans(dm.db);
    const ServiceFeePlan before{Seen(dm.db, "c_fwffa", plans.Save({{}, "包间费", "", {"按房台数量", Money("20")}})),
                                "包间费",
                                "",
                                {"按房台数量", Money("20")}};
    const auto saveOver = [&](const QString &meanwhile, const ServiceFeePlan &now) {
        dm.db.Execute("update c_fwffa set " + meanwhile + " where id = $1", before.row.id);
        plans.Save(now, before);
        return Value(
            "select concat_ws(' ', fwffa_mc, fwffa_jflx, trim_scale(fwffa_jfje), fwffa_jy) from c_fwffa where id = $1",
            before.row.id);
    };
    ServiceFeePlan now = before;
    now.fwffa_mc = "大包间";
    EXPECT_EQ(saveOver("fwffa_jflx = '按消费金额', fwffa_jfje = 0.1, fwffa_jy = 1", now), "大包间 按消费金额 0.1 1");
    now.fee.fwffa_jfje = Money("30"); // 30 for the table, not 30 times the bill
    EXPECT_EQ(saveOver("fwffa_mc = '小包间'", now), "大包间 按房台数量 30 1");
}

TEST_F(SetupRowTest, NorOntoTheRowThatHasItsCodeByNow)
{
    const QString code = BigCategories(dm.db).Save({.name = "早点"});
    const SeenRow seen = Seen(dm.db, "c_cpdl", code);
    BigCategories(dm.db).Remove(seen);
    ASSERT_EQ(BigCategories(dm.db).Save({.name = "名酒"}), code);
    EXPECT_EQ(RefusalOf([&] {
                  BigCategories(dm.db).Save({seen, "早餐"}, {seen, "早点"});
              }),
              "该记录已被其他操作员删除，无法保存！");
    EXPECT_EQ(RefusalOf([&] { BigCategories(dm.db).Remove(seen); }), "该记录已被其他操作员删除！");
    dm.db.Execute("update c_scbh set scbh_sj = scbh_sj - interval '10 minutes'");

    const std::vector<std::pair<QString, std::function<void()>>> cases = {
        {"所选的菜品大类已被其他操作员删除，请重新选择！", [&] { DishCategories(dm.db).Save({.cpxl_ssdlbh = code}); }},
        {"所选的打折项目已被其他操作员删除，请重新选择！",
         [&] { DiscountPlans(dm.db).Save({.plan = {.rules = {{.yhlx = 0, .xmbm = code}}}}); }},
    };
    for (const int minutesOpen : {15, 5}) {
        const DialogAge age(DialogAge::Clock::now() - std::chrono::minutes(minutesOpen));
        for (const auto &[refusal, save] : cases) EXPECT_EQ(RefusalOf(save), minutesOpen > 10 ? refusal : QString());
    }
}
