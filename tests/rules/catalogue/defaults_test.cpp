/*
 * Checks how entries ticked as default spread to dishes and categories. Several menus and output
 * plans can be default side by side, and a new dish or category joins them all, whereas a newly
 * ticked warehouse takes the place of the former one. Existing categories move to it only on
 * request.
 */
#include "rules/catalogue/menus.h"
#include "rules/catalogue/output_plan_setup.h"
#include "rules/stock/warehouses.h"
#include "tests/support/own_house.h"
#include "tests/support/test_database.h"

// What a house ticks as its default menu, output plan and warehouse.
class DefaultsTest : public DataModuleTest {
protected:
    DefaultsTest() : DataModuleTest(TestDatabase::Empty) {}

    // Lists the pairs in the order in which the plans were created. The joins are inner ones, so a
    // row whose plan, warehouse or department doesn't exist is left out.
    QString PlansOf(const QString &category) // "plan warehouse, …"
    {
        return Value("select string_agg(cpfa_mc || ' ' || ckxx_mc, ', ' order by c_cpfa.id) from c_cpfamx "
                     "join c_cpfa on cpfa_bh = cpfamx_cpfabh join s_ckxx on ckxx_bh = cpfamx_cpckbh "
                     "join c_cpbm on cpbm_bh = cpfamx_cpbmbh where cpfamx_cpxlbh = $1",
                     category);
    }

    OwnHouse house{dm.db};
};

TEST_F(DefaultsTest, NewDishesAndCategoriesJoinThem)
{
    // Created before the defaults are ticked, so it must keep the built-in plan and warehouse.
    const QString old = house.AddCategory("凉菜");
    Menus(dm.db).Save({.name = "包厢菜单", .isDefault = true});
    Menus(dm.db).Save({.name = "早茶菜单"});
    OutputPlanSetup(dm.db).Save({.name = "二楼方案", .isDefault = true});
    Warehouses(dm.db).Save({.name = "中央仓库", .isDefault = true});

    const QString category = house.AddCategory("热菜"), dish = house.AddDish(category, "宫保鸡丁", "38");
    EXPECT_EQ(PlansOf(category), "默认出品方案 中央仓库, 二楼方案 中央仓库");
    EXPECT_EQ(PlansOf(old), "默认出品方案 默认仓库");
    EXPECT_EQ(Value("select string_agg(cd_mc || cdmx_cpbzdj::integer, ' ' order by c_cd.id) from c_cdmx "
                    "join c_cd on cd_bh = cdmx_cdbh where cdmx_cpbh = $1",
                    dish),
              "默认菜单38 包厢菜单38");
}

TEST_F(DefaultsTest, CategoriesMayFollowToANewDefaultWarehouse)
{
    const QString category = house.AddCategory("热菜");
    Warehouses warehouses(dm.db);
    const Warehouse cold{.name = "冷库"}, central{.name = "中央仓库", .isDefault = true, .takesOver = true};
    warehouses.Save(cold);
    dm.db.Execute("update s_ckxx set ckxx_mr = 0"); // nobody has ticked any: it is the built-in one
    EXPECT_EQ(warehouses.ReplacedBy({})->Text("name"), "默认仓库");
    warehouses.Save(central);
    EXPECT_EQ(PlansOf(category), "默认出品方案 中央仓库");
    EXPECT_EQ(warehouses.ReplacedBy({})->Text("name"), "中央仓库");
    // Without takesOver the category stays with the former default. The new default then supplies
    // nothing, so ReplacedBy has nothing to offer.
    warehouses.Save({.name = "新库", .isDefault = true});
    EXPECT_EQ(PlansOf(category), "默认出品方案 中央仓库");
    EXPECT_FALSE(warehouses.ReplacedBy({})) << "no dish takes from it";
}
