/*
 * Adds, deletes and adds again one row of each kind of master data, and checks that the second
 * row, which gets the same code, inherits nothing that other tables still hold under it. The first
 * test runs a table of cases: each names how to add, how to remove, and which rows to leave
 * hanging on the code. Two further tests cover a code typed by hand and a goods dialog that
 * outlives the dish it refers to.
 */
#include "rules/catalogue/big_categories.h"
#include "rules/catalogue/dish_categories.h"
#include "rules/catalogue/dishes.h"
#include "rules/catalogue/hour_plans.h"
#include "rules/catalogue/menus.h"
#include "rules/catalogue/output_plan_setup.h"
#include "rules/kitchen/printer_list.h"
#include "rules/settlement/discount_plans.h"
#include "rules/stock/goods.h"
#include "rules/tables/operating_points.h"
#include "rules/tables/table_setup.h"
#include "tests/support/refusal.h"
#include "tests/support/seen.h"
#include "tests/support/test_database.h"

// The code of a deleted row is drawn again. What still hung on the old row must not fall to the new one.
class ReturnedCodesTest : public DataModuleTest {
protected:
    // Each entry is the rest of an insert statement, in which CODE is replaced by the quoted code.
    // The replacement works on a copy, because Hanging reads the same entries afterwards.
    void Hang(const QStringList &rows, const QString &code)
    {
        for (const QString &row : rows)
            dm.db.Execute("insert into " + QString(row).replace("CODE", '\'' + code + '\''));
    }
    int Hanging(const QStringList &rows, const QString &code)
    {
        int found = 0;
        for (const QString &row : rows) {
            // The table is the text before the first space, and the column is the first name in
            // the brackets: "c_yhfamx (yhfamx_xmbh, yhfamx_yhlx) values (CODE, 0)" gives c_yhfamx
            // and yhfamx_xmbh. The last section cuts at the closing bracket, which matters for a
            // single column, as in "c_tjcp (tjcp_cpbh) values (CODE)".
            const QString table = row.section(' ', 0, 0),
                          column = row.section('(', 1, 1).section(',', 0, 0).section(')', 0, 0);
            // Counts by the code alone, whatever type or plan the row has. Two entries with the
            // same table and column would therefore each count both rows.
            found += Value("select count(*) from " + table + " where " + column + " = $1", code).toInt();
        }
        return found;
    }
};

TEST_F(ReturnedCodesTest, ANewRowStartsWithNothing)
{
    struct Case {
        const char *what;
        // Called twice for each case and must work both times, so it takes fixed names: the row of
        // the first call has been removed before the second.
        std::function<QString()> add;
        std::function<void(const QString &code)> remove;
        QStringList hanging; // the code's column comes first
    };
    // To cover a new kind of reference, add its row to the case whose code it holds. The column
    // with the code has to stand first, and other columns are filled only as far as the insert or
    // the clearing depends on them.
    for (const Case &c : {
             Case{"big category",
                  [this] { return BigCategories(dm.db).Save({.name = "新大类"}); },
                  [this](const QString &code) { BigCategories(dm.db).Remove({code}); },
                  {"c_yhfamx (yhfamx_xmbh, yhfamx_yhlx) values (CODE, 0)"}},
             Case{"small category",
                  [this] { return DishCategories(dm.db).Save({.name = "新小类", .bigCategory = {"02"}}); },
                  [this](const QString &code) { DishCategories(dm.db).Remove({code}); },
                  {"c_yhfamx (yhfamx_xmbh, yhfamx_yhlx) values (CODE, 1)",
                   "c_hyjffamx (hyjffamx_bh, hyjffamx_lx) values (CODE, 0)",
                   "c_xpfldy (xpfldy_cpxlbh, xpfldy_lx) values (CODE, 0)",
                   "c_zzyq (zzyq_cpxlbh, zzyq_bh) values (CODE, '77')",
                   "c_cpfamx (cpfamx_cpxlbh, cpfamx_cpfabh) values (CODE, 'other plan')"}},
             Case{"dish",
                  [this] { return Dishes(dm.db).Add({.name = "新菜", .category = {"03"}}); },
                  [this](const QString &code) { Dishes(dm.db).Remove({code}); },
                  {"c_tjcp (tjcp_cpbh) values (CODE)", "c_zdjd (zdjd_cpbh) values (CODE)",
                   "c_ygtc (ygtc_cpbh) values (CODE)", "c_hyjcmx (hyjcmx_cpbh) values (CODE)",
                   "c_yhfamx (yhfamx_xmbh, yhfamx_yhlx) values (CODE, 2)",
                   "c_yhfamx (yhfamx_tjxmbh, yhfamx_sftjxm) values (CODE, 1)",
                   "c_hyjffamx (hyjffamx_bh, hyjffamx_lx) values (CODE, 1)",
                   "s_spxx (spxx_xsbh, spxx_bh, spxx_zjxs) values (CODE, 'sold', 1)",
                   "c_ydcp (ydcp_cpbh) values (CODE)", "c_hyjcjl (hyjcjl_cpbh) values (CODE)"}},
             Case{"discount plan",
                  [this] { return DiscountPlans(dm.db).Save({.plan = {.name = "三折"}}); },
                  [this](const QString &code) { DiscountPlans(dm.db).Remove({code}); },
                  {"c_bkkd (bkkd_yhfabh, bkkd_bh) values (CODE, 'KD1')"}},
             Case{"printer",
                  [this] { return PrinterList(dm.db).Save({.name = "吧台"}); },
                  [this](const QString &code) { PrinterList(dm.db).Remove({code}); },
                  {"c_xpfldy (xpfldy_wldyj_bh, xpfldy_lx, xpfldy_cpxlbh) values (CODE, 0, 'x')",
                   "c_xpfldy (xpfldy_wlbfdyj_bh, xpfldy_lx, xpfldy_cpxlbh) values (CODE, 1, 'x')",
                   "c_wldy (wldy_dyjbh, wldy_dylx) values (CODE, 0)",
                   "c_wldy (wldy_bfdyjbh, wldy_dylx) values (CODE, 1)"}},
             Case{"hour plan",
                  [this] { return HourPlans(dm.db).Save({.name = "包厢"}); },
                  [this](const QString &code) { HourPlans(dm.db).Remove({code}); },
                  {"c_cpxx (cpxx_jsfabh, cpxx_bh) values (CODE, 'timed')"}},
             Case{"output plan",
                  [this] { return OutputPlanSetup(dm.db).Save({.name = "二楼"}); },
                  [this](const QString &code) { OutputPlanSetup(dm.db).Remove({code}); },
                  {"c_yyzd (yyzd_cpfabh, yyzd_bh) values (CODE, '0')"}},
             Case{"operating point",
                  [this] { return OperatingPoints(dm.db).Save({.name = "二楼"}); },
                  [this](const QString &code) { OperatingPoints(dm.db).Remove({code}); },
                  {"c_dcbsz (dcbsz_yyzdbh, dcbsz_bh) values (CODE, '1')"}},
             Case{"table",
                  [this] { return TableSetup(dm.db).Save({.name = "新桌"}); },
                  [this](const QString &code) { TableSetup(dm.db).Remove({code}); },
                  {"c_ydxx (ydxx_ctbh, ydxx_id) values (CODE, 'Y1')"}},
             Case{"menu",
                  [this] { return Menus(dm.db).Save({.name = "新菜单"}); },
                  [this](const QString &code) { Menus(dm.db).Remove({code}); },
                  {"c_tjcp (tjcp_cdbh) values (CODE)"}},
             Case{"goods",
                  [this] { return Goods(dm.db).Add({.name = "新物料"}); },
                  [this](const QString &code) { Goods(dm.db).Remove({code}); },
                  {"c_dwzh (dwzh_spbh) values (CODE)"}},
         }) {
        const QString code = c.add();
        c.remove(code);
        // Hung only after the removal, so that clearing them is the work of the next add. Rows
        // hung earlier might be taken away by the removal itself and would prove nothing about the
        // add.
        Hang(c.hanging, code);
        // Makes sure that the rows really are there. Otherwise the count after the second add
        // would be right for the wrong reason.
        EXPECT_GE(Hanging(c.hanging, code), c.hanging.size()) << c.what;
        // The same code must come back, or the count below would look at a code that nobody uses.
        EXPECT_EQ(c.add(), code) << c.what;
        // The comparison gives 1 for the small category and 0 for the others. The row hung on
        // 'other plan' must go, while the one that the add itself makes in the built-in plan is
        // counted.
        const int own = QString(c.what) == "small category"; // its row in the built-in output plan
        EXPECT_EQ(Hanging(c.hanging, code), own) << c.what;
    }
    EXPECT_EQ(Value("select zzyq_cpxlbh from c_zzyq where zzyq_bh = '77'"), "-1"); // requests are kept, for all dishes
}

TEST_F(ReturnedCodesTest, WhoTypesACodeMayBringItsDishBack)
{
    dm.db.Execute("insert into c_tjcp (tjcp_cpbh, tjcp_bzdj) values ('88', 5)");
    // The code is given instead of drawn, so what is left under it may belong to the very dish
    // that returns. Its row in c_tjcp stays, unlike in the cases above.
    Dishes(dm.db).Add({.code = "88", .name = "招牌菜", .category = {"03"}});
    EXPECT_EQ(Value("select count(*) from c_tjcp where tjcp_cpbh = '88'"), "1");
}

TEST_F(ReturnedCodesTest, GoodsWhoseDialogStoodOpenLeaveANewDishAlone)
{
    GoodsItem water{.name = "矿泉水", .soldAs = SoldAs{.category = {"08"}}};
    water.code = Goods(dm.db).Add(water);
    // Add hands back the code only. The id is fetched as well, so that water describes the stored
    // row as an open dialog would.
    water.id = Seen(dm.db, "s_spxx", water.code).id;
    // The goods are also sold as a dish, whose code was drawn by Add. It is noted in water, as the
    // dialog knows it, and in dish for the checks.
    const QString dish = water.soldAs->code = Value("select spxx_xsbh from s_spxx where spxx_bh = $1", water.code);
    Dishes(dm.db).Remove({dish});
    // The rest makes sense only if the new dish gets the code that the goods still refer to, so
    // the test ends here if it doesn't.
    ASSERT_EQ(Dishes(dm.db).Add({.name = "新菜", .category = {"03"}}), dish);
    // Nothing was edited, yet saving would write the water over the new dish. The change has to be
    // refused as a clash of codes.
    EXPECT_EQ(RefusalOf([&] { Goods(dm.db).Change(water, water); }), "编号[" + dish + "]已经存在。请检查确认！");
    EXPECT_EQ(Dishes(dm.db).Find(dish)->name, "新菜");
}
