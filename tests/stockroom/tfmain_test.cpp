/*
 * Checks what the main window does around its forms: opening them on tabs, closing them with
 * Escape, asking before it leaves, and holding back what the operator has no right to. The
 * navigation is tab 0 and stays, so a count of one means that no form is open.
 */
#include "stockroom/menu_entries.h"
#include "tests/stockroom/stockroom_test.h"

using namespace stockroom;

class MainWindowTest : public StockroomTest {
protected:
    // Positions count from 1: Allow({8, 2}) puts a '1' at indexes 7 and 1 of twenty zeros. A call
    // starts afresh, so rights from an earlier one are gone.
    void Allow(std::initializer_list<int> positions)
    {
        dm.login.OperatorRightsGroup = "x";
        dm.login.RightsKcgl = QString(20, '0');
        for (const int position : positions) dm.login.RightsKcgl[position - 1] = '1';
    }
};

TEST_F(MainWindowTest, EveryFormOpensOnceAndFitsTheScreen)
{
    Post(Doc::Purchase, {Line("101", "5", "20")});
    // Over ninety characters, with a tag in front, strain the width and the display of names. The
    // id at the end keeps them distinct.
    for (const char *names : {"s_spxx set spxx_mc", "s_ckxx set ckxx_mc", "s_splx set splx_mc", "s_wldw set wldw_mc",
                              "s_wldw set wldw_lxdz", "c_ygxx set ygxx_mc", "c_cpbm set cpbm_mc"})
        dm.db.Execute(QString("update %1 = '<b>' || repeat('很长', 45) || id").arg(names));
    SavePicture(window, "stockroom");
    for (const MenuPage &page : MenuPages()) {
        for (const MenuEntry &entry : page.entries) {
            if (entry.formName.isEmpty()) continue;
            QWidget &form = Open(page.caption, entry.caption);
            EXPECT_EQ(form.objectName(), entry.formName);
            // A second click must bring back the same form, not make another.
            EXPECT_EQ(&Open(page.caption, entry.caption), &form);
            EXPECT_EQ(window.size(), QSize(1280, 700)) << entry.caption.toStdString();
            SavePicture(window, "stockroom_" + entry.formName);
            Press(window, Qt::Key_Escape);
            EXPECT_EQ(window.Tabs().count(), 1);
        }
    }
}

TEST_F(MainWindowTest, EscapeClosesTabAfterTabAndThenAsks)
{
    Open("库存管理", "入库管理");
    Open("库存管理", "出库管理");
    Open("库存管理", "库存调拨");
    window.Tabs().setCurrentIndex(2);
    Press(window, Qt::Key_PageUp);
    EXPECT_EQ(window.Tabs().count(), 4);
    Press(window, Qt::Key_Escape);
    EXPECT_EQ(window.Tabs().currentWidget()->objectName(), "F_rk");
    Press(window, Qt::Key_Escape);

    // The navigation is in front now, so Escape asks about leaving although one form is still
    // open.
    ExpectBox("是否要退出该系统?", Answer::No);
    Press(window, Qt::Key_Escape);
    EXPECT_TRUE(window.isVisible());
    window.Tabs().setCurrentIndex(1);
    ExpectBox("是否要退出该系统?");
    window.close();
    EXPECT_FALSE(window.isVisible());
    EXPECT_EQ(Logged(), "操作员：[admin]退出");
}

TEST_F(MainWindowTest, LeavingAsksForWhatIsNotSaved)
{
    Post(Doc::Purchase, {Line("101", "5", "20")});
    Click(Open("库存管理", "库存盘点"), "载入商品");
    Open("库存管理", "入库管理");
    ExpectBox("有商品正在盘，确定要退出吗？", Answer::No);
    window.close();
    EXPECT_TRUE(window.isVisible());
    // Refusing to leave brings the unsaved count to the front, in place of the form that was
    // there.
    EXPECT_EQ(window.Tabs().currentWidget()->objectName(), "F_kcpd");

    ExpectBox("有商品正在盘，确定要退出吗？");
    ExpectBox("是否要退出该系统?");
    window.close();
    EXPECT_FALSE(window.isVisible());
}

TEST_F(MainWindowTest, ARightHoldsOnEveryWay)
{
    // Position 2 is left out here; the second Allow gives it, and the same entry then opens.
    Allow({8, 1, 4});
    ExpectBox("当前操作员不具备[库存查询]的操作权限！");
    Open("库存管理", "库存查询");
    ExpectBox("当前操作员不具备[库存变动查询]的操作权限！");
    Click(window, "变动查询");
    EXPECT_EQ(window.Tabs().count(), 1);

    QWidget &form = Open("库存管理", "入库管理");
    ExpectBox("当前操作员不具备[员工设置]的操作权限！");
    Click(form, "添加员工");
    Allow({8, 2});
    EXPECT_EQ(Open("库存管理", "库存查询").objectName(), "F_kccx");
}
