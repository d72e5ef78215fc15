/*
 * Adds, changes and deletes an operating point through its dialog and follows the areas stored for
 * it. The checks of the dialog are met in their order first, each row of the table filling in what
 * the one before was refused for. Then areas are ticked by keyboard and by menu.
 */
#include "screens/tables/tfsys_operatingpoint.h"

#include "screens/tables/tfoperatingpointedit.h"
#include "tests/support/hands.h"
#include "tests/support/test_database.h"
#include "ui/forms/boxes.h"

class PointsPageTest : public DataModuleTest {
protected:
    PointsPageTest() : DataModuleTest(TestDatabase::Demonstration, &boxes) {}
    BoxPrompts boxes;
};

TEST_F(PointsPageTest, APointTicksItsAreas)
{
    tfsys_operatingpoint page(dm.db);
    page.FormShow();
    page.show();
    WhenShown<tfoperatingpointedit>([](tfoperatingpointedit &dialog) {
        struct Case {
            QString field, typed, refusal;
        };
        for (const Case &c : {
                 Case{"名    称：", "", "请填写营业站点的名称！"},
                 Case{"名    称：", "二楼", "请设置营业站点所属部门！"},
                 Case{"所属部门：", "餐厅部", "请设置营业站点使用的出品方案！"},
                 Case{"出品方案：", "默认出品方案", "请设置本营业站点可操作的餐台区域！"},
             }) {
            Type(dialog, c.field, c.typed);
            ExpectBox(c.refusal);
            Press(dialog, Qt::Key_F5);
        }
        // The last refusal concerned the areas and has put the focus there, so the keys reach
        // their list without a click.
        Press(dialog, Qt::Key_Down); // the focus is on the areas
        Press(dialog, Qt::Key_Space);
        SavePicture(dialog, "operating_point");
        Press(dialog, Qt::Key_F5);
    });
    Click(page, "添加");
    const QString areas = "select string_agg(yyzdqy_qybh, ' ' order by yyzdqy_qybh) from c_yyzdqy "
                          "join c_yyzd on yyzd_bh = yyzdqy_zdbh where yyzd_mc = '二楼'";
    EXPECT_EQ(Value(areas), "003");

    WhenShown<tfoperatingpointedit>([](tfoperatingpointedit &dialog) {
        ClickInMenu(dialog, "选择全部");
        Press(dialog, Qt::Key_F5);
    });
    Press(page, Qt::Key_Return);
    EXPECT_EQ(Value(areas), "002 003 004");
    ExpectBox("确定要删除该营业站点吗？");
    Press(page, Qt::Key_Delete);
    // string_agg over no rows gives null, which Value returns as an empty string.
    EXPECT_EQ(Value(areas), "");
}
