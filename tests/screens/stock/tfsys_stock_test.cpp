/*
 * Drives the warehouse page and its dialog on the demonstration data and reads the result from the
 * database. The tests cover the built-in warehouse, which can be renamed but not stopped or
 * deleted, and the question that comes with a new default warehouse.
 */
#include "screens/stock/tfsys_stock.h"

#include "screens/stock/tfstockedit.h"
#include "tests/support/hands.h"
#include "tests/support/test_database.h"
#include "ui/forms/boxes.h"

class WarehousesPageTest : public DataModuleTest {
protected:
    // The base is built before boxes, so its constructor may keep this address but not use the
    // object yet.
    WarehousesPageTest() : DataModuleTest(TestDatabase::Demonstration, &boxes) {}
    BoxPrompts boxes;
};

TEST_F(WarehousesPageTest, TheBuiltInOneIsAlwaysThere)
{
    tfsys_stock page(dm.db);
    page.FormShow();
    page.show();
    page.setFocus();
    WhenShown<tfstockedit>([](tfstockedit &dialog) {
        Type(dialog, "仓库名称：", "总仓");
        EXPECT_FALSE(dialog.findChild<QCheckBox *>("stopped")->isEnabled());
        SavePicture(dialog, "warehouse");
        Press(dialog, Qt::Key_F5);
    });
    Press(page, Qt::Key_Return);
    EXPECT_EQ(Value("select ckxx_mc || ckxx_jy from s_ckxx where ckxx_xtnz = 1"), "总仓0");
    ExpectBox("该仓库是系统内置仓库，不允许删除！");
    Press(page, Qt::Key_Delete);
}

TEST_F(WarehousesPageTest, ANewDefaultAsksForTheDishesOfTheOldOne)
{
    tfsys_stock page(dm.db);
    page.FormShow();
    page.show();
    // Returns the warehouses the dishes draw from, then the default one.
    const auto add = [&](const char *name, const QString &question, Answer answer) {
        WhenShown<tfstockedit>([&](tfstockedit &dialog) {
            Type(dialog, "仓库名称：", name);
            Click(dialog, "默认仓库");
            ExpectBox(question, answer);
            Press(dialog, Qt::Key_F5);
            if (answer == Answer::Cancel) Press(dialog, Qt::Key_Escape);
        });
        Click(page, "添加");
        return Value("select string_agg(distinct ckxx_mc, ' ') from c_cpfamx join s_ckxx on ckxx_bh = cpfamx_cpckbh") +
               ", " + Value("select ckxx_mc from s_ckxx where ckxx_mr = 1");
    };
    const QString many = Value("select count(distinct cpfamx_cpxlbh) from c_cpfamx");
    const QString from = "有" + many + "个菜品小类从[默认仓库]扣减物料。<br>以后都从";
    // Cancel stores nothing, and Yes moves the dishes along with the default. No makes 新库 the
    // default but leaves the dishes with 中央仓库.
    EXPECT_EQ(add("冷库", from + "[冷库]扣减吗？", Answer::Cancel), "默认仓库, 默认仓库");
    EXPECT_EQ(add("中央仓库", from + "[中央仓库]扣减吗？", Answer::Yes), "中央仓库, 中央仓库");
    EXPECT_EQ(add("新库", "有" + many + "个菜品小类从[中央仓库]扣减物料。<br>以后都从[新库]扣减吗？", Answer::No),
              "中央仓库, 新库");
}
