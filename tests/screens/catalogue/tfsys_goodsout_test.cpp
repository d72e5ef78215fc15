#include "screens/catalogue/tfsys_goodsout.h"

#include "screens/catalogue/output_table.h"
#include "screens/catalogue/tfgoodsout_bm.h"
#include "screens/catalogue/tfgoodsoutedit.h"
#include "tests/screens/catalogue/setup_page_test.h"

class OutputPageTest : public SetupPageTest<tfsys_goodsout> {};

TEST_F(OutputPageTest, APlanNamesDepartmentAndWarehouseTogether)
{
    Grid &plans = Open("出品方案设置");
    SavePicture(page, "output_plans");
    WhenShown<tfgoodsoutedit>([](tfgoodsoutedit &dialog) {
        ExpectBox("出品方案名称尚未填写！");
        Press(dialog, Qt::Key_F5);
        Type(dialog, "出品方案名称：", "默认出品方案");
        ExpectBox("出品方案名称已经存在。请检查确认！");
        Press(dialog, Qt::Key_F5);
        Type(dialog, "出品方案名称：", "吧台方案"); // it begins as the default plan
        TypeInCell(dialog, "凉菜", "出品部门", "");
        ExpectBox("该类菜品[凉菜]的出品部门尚未选择！");
        Press(dialog, Qt::Key_F5);
        TypeInCell(dialog, "凉菜", "出品部门", "吧台");
        TypeInCell(dialog, "水产", "出品仓库", "");
        ExpectBox("该类菜品[水产]的出品仓库尚未选择！");
        Press(dialog, Qt::Key_F5);
        TypeInCell(dialog, "水产", "出品部门", "");
        SavePicture(dialog, "output_plan");
        Press(dialog, Qt::Key_F5);
    });
    Click(page, "添加");
    const QString code = plans.Current()->Text("cpfa_bh");
    EXPECT_EQ(Value("select count(*) || ' ' || count(*) filter (where cpfamx_cpbmbh <> '') from c_cpfamx "
                    "where cpfamx_cpfabh = $1",
                    code),
              "9 8");

    WhenShown<tfgoodsoutedit>([this](tfgoodsoutedit &dialog) {
        for (const Row &category : dm.db.Query("select cpxl_mc from c_cpxl"))
            for (const char *column : {"出品部门", "出品仓库"})
                TypeInCell(dialog, category.Text("cpxl_mc"), column, "");
        ExpectBox("当前出品方案[吧台方案]的内容尚未设置！<br>确定退出吗？"); // nothing is saved then
        Press(dialog, Qt::Key_F5);
    });
    Press(page, Qt::Key_Return);
    EXPECT_EQ(Value("select count(*) filter (where cpfamx_cpbmbh <> '') from c_cpfamx where cpfamx_cpfabh = $1", code),
              "8");

    ExpectBox("确定要删除出品方案[吧台方案]及其内容吗？");
    Press(page, Qt::Key_Delete);
    ExpectBox("该方案为系统内置出品方案，不允许删除！");
    Press(page, Qt::Key_Delete);
}

TEST_F(OutputPageTest, DepartmentsAreRefusedInTheirOrder)
{
    Grid &departments = Open("出品部设置");
    SavePicture(page, "output_departments");
    ExpectBox("该出品部为系统内置出品部，不允许删除！"); // though it is also in use
    Press(page, Qt::Key_Delete);
    departments.GoTo("00010100010001");
    ExpectBox("该出品部已经在“出品方案”设置中被引用或者已经做过领料开单，不允许删除！");
    Press(page, Qt::Key_Delete);
    WhenShown<tfgoodsout_bm>([](tfgoodsout_bm &dialog) {
        Type(dialog, "出品部门名称：", "明档");
        SavePicture(dialog, "output_department");
        Press(dialog, Qt::Key_F5);
    });
    Click(page, "添加");
    ExpectBox("确定要删除该出品部信息吗？");
    Press(page, Qt::Key_Delete);
}
