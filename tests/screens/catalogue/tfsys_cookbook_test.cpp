/*
 * Exercises the menu list and its edit dialog: choosing dishes, typing prices into cells, leaving
 * with unsaved changes, and the limits on deleting. The helpers tick dishes in the tree and read
 * back a menu's prices, so that the tests compare stored rows and not just the screen.
 */
#include "screens/catalogue/tfsys_cookbook.h"

#include "screens/catalogue/tfcookbookedit.h"
#include "tests/screens/catalogue/setup_page_test.h"

#include <QTableView>
#include <QTreeWidget>
#include <QtTest/QTest>

class MenuPageTest : public SetupPageTest<tfsys_cookbook> {
protected:
    static void Tick(QWidget &dialog, const QString &name)
    {
        // The search is recursive because categories and dishes sit on different levels of the
        // tree. A failed ASSERT ends just this helper; the calling test goes on.
        const auto found = dialog.findChild<QTreeWidget *>()->findItems(name, Qt::MatchExactly | Qt::MatchRecursive);
        ASSERT_FALSE(found.isEmpty());
        found.front()->setCheckState(0, Qt::Checked);
    }
    QString Prices(const QString &menu)
    {
        return Value(
            "select string_agg(cdmx_cpbh || ':' || trim_scale(cdmx_cpbzdj), ' ' order by cdmx_cpbh) from c_cdmx "
            "where cdmx_cdbh = $1",
            menu);
    }
};

TEST_F(MenuPageTest, AMenuHasPricesOfItsOwn)
{
    Grid &menus = Open("菜单设置");
    SavePicture(page, "menus");
    WhenShown<tfcookbookedit>([](tfcookbookedit &dialog) {
        Type(dialog, "菜单名称：", "默认菜单");
        ExpectBox("菜单名称已经存在。请检查确认！");
        Press(dialog, Qt::Key_F5);
        Type(dialog, "菜单名称：", "夜市菜单");
        ExpectBox("当前菜单所包含的菜品信息尚未添加！");
        Press(dialog, Qt::Key_F5);
        Tick(dialog, "汤羹"); // stands for its three dishes
        Tick(dialog, "米饭");
        Click(dialog, "选择");
        Type(dialog, "菜品资料查询：", "米饭");
        Click(dialog, "选择"); // those that are hidden don't come twice

        auto &prices = *dialog.findChild<QTableView *>();
        QTest::mouseClick(prices.viewport(), Qt::LeftButton, {},
                          prices.visualRect(prices.model()->index(0, 3)).center());
        QTest::keyClicks(prices.findChild<QLineEdit *>(), "3");
        Press(dialog, Qt::Key_F5); // while the price is still being typed
    });
    Click(page, "添加");
    const QString code = menus.Current()->Text("cd_bh");
    EXPECT_EQ(Prices(code), "0501:16 0502:18 0503:68 0601:3");
    // The 3 typed for rice belongs to the new menu; the dish itself keeps its price of 2.
    EXPECT_EQ(Value("select cpxx_bzdj from c_cpxx where cpxx_bh = '0601'"), "2.0000");

    // A table type that uses the menu is what blocks its deletion.
    dm.db.Execute("update c_ctlx set ctlx_cdbh = $1 where ctlx_bh = '003'", code);
    ExpectBox("确定要删除菜单[夜市菜单]及其内容吗？"); // the question comes first
    ExpectBox("已经存在使用该菜单的餐台类型，该菜单信息不允许删除！");
    Press(page, Qt::Key_Delete);
}

TEST_F(MenuPageTest, EscapeInTheSearchDoesNotLoseTypedPrices)
{
    Open("菜单设置");
    const auto retype = [this](const char *price, std::initializer_list<std::pair<Answer, Qt::Key>> ends) {
        // The pairs are copied into a vector that the closure owns; a captured initializer_list
        // would merely refer to the caller's array.
        WhenShown<tfcookbookedit>([=, ends = std::vector(ends)](tfcookbookedit &dialog) {
            Type(dialog, "菜品资料查询：", "米饭");
            TypeInCell(*dialog.findChild<QTableView *>(), "米饭", "标准价格", price);
            for (const auto &[answer, key] : ends) {
                // Every round starts with the dialog still open, so an answer of Cancel must not
                // have closed it.
                EXPECT_TRUE(dialog.isVisible());
                ExpectBox("修改过的菜单内容目前尚未保存。<br>在退出前，是否保存修改结果？", answer);
                Type(dialog, "菜品资料查询：", "饭");
                Press(dialog, key);
            }
        });
        Press(page, Qt::Key_Return);
        // Rice may stand on several menus; the oldest row is the one read.
        return Value("select trim_scale(cdmx_cpbzdj) from c_cdmx where cdmx_cpbh = '0601' order by id limit 1");
    };
    // Cancel returns to the dialog with the 3 still typed, then No drops it, so 2 stays stored. In
    // the next call Yes saves the 3.
    EXPECT_EQ(retype("3", {{Answer::Cancel, Qt::Key_Escape}, {Answer::No, Qt::Key_Escape}}), "2");
    EXPECT_EQ(retype("3", {{Answer::Yes, Qt::Key_Escape}}), "3");
}

TEST_F(MenuPageTest, AMenuThatChargesNothingAsks)
{
    // Both soups become free, but 番茄蛋汤 is also flagged in cpxx_sfsjc. The question below names 酸辣汤
    // and 米饭 and leaves it out, so flagged dishes are exempt.
    dm.db.ExecuteScript("update c_cpxx set cpxx_bzdj = 0, cpxx_hydj = 0 where cpxx_mc in ('酸辣汤', '番茄蛋汤');"
                        "update c_cpxx set cpxx_sfsjc = 1 where cpxx_mc = '番茄蛋汤'");
    Open("菜单设置");
    WhenShown<tfcookbookedit>([](tfcookbookedit &dialog) {
        Type(dialog, "菜单名称：", "夜市菜单");
        Tick(dialog, "汤羹");
        Tick(dialog, "米饭");
        Click(dialog, "选择");
        // Just the standard price of rice goes to zero; one of its two prices is enough to raise
        // the question.
        TypeInCell(*dialog.findChild<QTableView *>(), "米饭", "标准价格", "0");
        ExpectBox("[酸辣汤]、[米饭]的标准价格或会员价格是0.00元，点了不用付款。<br>确定这样保存吗？");
        Press(dialog, Qt::Key_F5);
    });
    Click(page, "添加");
    // The zero prices are stored by now, and a change to the remark alone must not bring the
    // question back.
    WhenShown<tfcookbookedit>([](tfcookbookedit &dialog) {
        Type(dialog, "备注：", "夏天");
        Press(dialog, Qt::Key_F5);
    });
    Press(page, Qt::Key_Return);
    EXPECT_EQ(Value("select cd_bz from c_cd where cd_mc = '夜市菜单'"), "夏天") << "without another question";
}

TEST_F(MenuPageTest, TheBuiltInMenuKeepsItsDishes)
{
    Open("菜单设置");
    WhenShown<tfcookbookedit>([](tfcookbookedit &dialog) {
        SavePicture(dialog, "menu");
        ExpectBox("该菜单为系统内置菜单，内容不允许删除！");
        Click(dialog, "删除");
        ExpectBox("该菜单为系统内置菜单，内容不允许清空！");
        Click(dialog, "清空");
        // Both attempts were refused, so nothing has changed and Escape closes without asking
        // about unsaved content.
        Press(dialog, Qt::Key_Escape);
    });
    Press(page, Qt::Key_Return);
    ExpectBox("该菜单为系统内置菜单，不允许删除！");
    Press(page, Qt::Key_Delete);
}
