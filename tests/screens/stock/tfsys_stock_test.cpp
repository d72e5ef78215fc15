#include "screens/stock/tfsys_stock.h"

#include "screens/stock/tfstockedit.h"
#include "tests/support/hands.h"
#include "tests/support/test_database.h"
#include "ui/forms/boxes.h"

class WarehousesPageTest : public DataModuleTest {
protected:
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
