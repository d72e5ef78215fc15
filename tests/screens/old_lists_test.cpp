/*
 * Plays a second station that changes or replaces a row while this one still shows an older copy
 * of it. One table-driven test opens the list of a case and edits its current row by keyboard. It
 * checks that a save keeps what the other station wrote to another column, that saving or deleting
 * a vanished id is refused, and that the row now bearing the old code stays untouched. Each hook
 * is set before the key press that opens the dialog and runs while the dialog is open, which fixes
 * the order of events.
 */
#include "screens/basics/tfsys_other.h"
#include "screens/catalogue/tfsys_cookbook.h"
#include "screens/catalogue/tfsys_food.h"
#include "screens/catalogue/tfsys_goodsout.h"
#include "screens/discounts/tfsys_agio.h"
#include "screens/members/tfsys_member.h"
#include "screens/staff/tfsys_employee.h"
#include "screens/staff/tfsys_user.h"
#include "tests/screens/catalogue/setup_page_test.h"
#include "tests/support/refusal.h"
#include "ui/forms/edit_dialog.h"

// Two stations keep the same setup. A list or a dialog of this one is always older than what the other has done.
class OldListsTest : public DataModuleTest {
protected:
    OldListsTest() : DataModuleTest(TestDatabase::Demonstration, &boxes)
    {
        dm.db.ExecuteScript(
            "insert into c_czyqx (czyqx_bh, czyqx_mc) values ('0', '临时工');"
            "update c_fkfs set fkfs_xtnz = 0;"
            "insert into c_hyjc (hyjc_bh, hyjc_mc) values ('P', '啤酒卡');"
            "insert into c_hyjcmx (hyjcmx_hyjcbh, hyjcmx_cpbh, hyjcmx_xcxssl) values ('P', '0801', 9);"
            "insert into c_tcfa (tcfa_mc) values ('前厅');"
            "insert into c_ygtc (ygtc_famc, ygtc_zd_cp, ygtc_yglxbh) select '前厅', 1, yglx_bh from c_yglx");
    }

    // The other station deletes the row and adds one, which draws its code.
    void Replace(const QString &table, qint64 id)
    {
        // Only the id changes, so one statement stands for a deletion and an insertion: the code
        // and the other columns stay, and whoever looks for the old id finds nothing. The table
        // name goes in twice through %1, the old id is bound as $1.
        const QString statement = "update %1 set id = nextval(pg_get_serial_sequence('%1', 'id')) where id = $1";
        ASSERT_EQ(otherStation->Execute(statement.arg(table), id), 1);
    }

    // A connection of its own, so that its statements reach the database without passing through
    // this station's pages.
    std::unique_ptr<Database> otherStation = database.Connect();
    BoxPrompts boxes;
};

// Gives the pages one signature, so that a case can hold a plain function pointer. The caller owns
// the new page.
template <class Page> SetupPage *Make(Database &db) { return new Page(db); }

TEST_F(OldListsTest, ReachTheRowThatTheyShowAndNoOther)
{
    struct Case {
        SetupPage *(*make)(Database &);
        QString list, field, table, meanwhile; // what the other station stores in the same row
    };
    for (const Case &c : {
             Case{Make<tfsys_food>, "菜品信息管理", "菜品名称：", "c_cpxx", "cpxx_hydj = 3.25"},
             Case{Make<tfsys_food>, "菜品大类设置", "大类名称：", "c_cpdl", "cpdl_bz = '新'"},
             Case{Make<tfsys_food>, "菜品小类设置", "小类名称：", "c_cpxl", "cpxl_printbackbill = 1"},
             Case{Make<tfsys_cookbook>, "菜单设置", "菜单名称：", "c_cd", "cd_bz = '新'"},
             Case{Make<tfsys_goodsout>, "出品方案设置", "出品方案名称：", "c_cpfa", "cpfa_bz = '新'"},
             Case{Make<tfsys_goodsout>, "出品部设置", "出品部门名称：", "c_cpbm", "cpbm_bz = '新'"},
             Case{Make<tfsys_agio>, "优惠方案设置", "方案名称：", "c_yhfa", "yhfa_sfjy = 1"},
             Case{Make<tfsys_agio>, "特价设置", "标准特价：", "c_tjcp", "tjcp_hydj = 3.25"},
             Case{Make<tfsys_member>, "会员类型设置", "类型名称：", "c_hyjb", "hyjb_yhfabh = ''"},
             Case{Make<tfsys_member>, "储值折兑设置", "储值名称：", "c_hycz", "hycz_czje = 900"},
             Case{Make<tfsys_member>, "会员积分设置", "方案名称：", "c_hyjffa", "hyjffa_zt = 0"},
             Case{Make<tfsys_member>, "会员计次设置", "计次或计时名称：", "c_hyjc", "hyjc_zt = 0"},
             Case{Make<tfsys_employee>, "员工信息", "姓　　名：", "c_ygxx", "ygxx_gzzt = '停用'"},
             Case{Make<tfsys_employee>, "员工类型", "员工类型：", "c_yglx", "yglx_bz = '新'"},
             Case{Make<tfsys_employee>, "员工提成设置", "方案名称：", "c_tcfa", "tcfa_bz = '新'"},
             Case{Make<tfsys_user>, "权限组、操作员设置", "权限组名称：", "c_czyqx", "czyqx_bz = '新'"},
             Case{Make<tfsys_other>, "就餐时段设置", "时段名称：", "c_jcsd", "jcsd_kssj = '05:55'"},
             Case{Make<tfsys_other>, "制作要求设置", "要求内容：", "c_zzyq", "zzyq_cpxlbh = '03'"},
             Case{Make<tfsys_other>, "付款方式设置", "付款方式：", "c_fkfs", "fkfs_jy = 1"},
             Case{Make<tfsys_other>, "服务费收取方案", "方案名称：", "c_fwffa", "fwffa_bz = '新'"},
         }) {
        SCOPED_TRACE(c.list.toStdString());
        const std::unique_ptr<SetupPage> page(c.make(dm.db));
        page->FormShow();
        page->show();
        ListPage &list = OpenList(*page, c.list);
        const auto id = [&] { return list.GetGrid().Current()->Id(); };
        // The alias lets a condition cast the whole row with one::text, so a case need not name
        // the column behind its field.
        const auto stored = [&](const QString &condition) {
            return Value("select count(*) from " + c.table + " one where " + condition).toInt();
        };

        const qint64 changed = id();
        // The dialog has already read the row when the other station writes to it, so it holds an
        // outdated value of that column.
        WhenShown<EditDialog>([&](EditDialog &dialog) {
            otherStation->Execute("update " + c.table + " set " + c.meanwhile + " where id = $1", changed);
            Type(dialog, c.field, "7.75");
            Press(dialog, Qt::Key_F5);
        });
        Press(*page, Qt::Key_Return);
        // Both changes must be in the same row. For a dish this means 7.75 somewhere in its text
        // and still cpxx_hydj = 3.25; a save that wrote back all that the dialog had read would
        // undo the latter.
        EXPECT_EQ(stored(QString("id = %1 and one::text like '%7.75%' and ").arg(changed) + c.meanwhile), 1);

        // This time the id vanishes under the open dialog. The refused save leaves the dialog
        // open, hence the Escape after it.
        WhenShown<EditDialog>([&](EditDialog &dialog) {
            Replace(c.table, changed);
            Type(dialog, c.field, "8.85");
            ExpectBox("该记录已被其他操作员删除，无法保存！");
            Press(dialog, Qt::Key_F5);
            Press(dialog, Qt::Key_Escape);
        });
        Press(*page, Qt::Key_Return);
        // Looks through the whole table, as a save by code instead of id would have put 8.85 into
        // the successor.
        EXPECT_EQ(stored("one::text like '%8.85%'"), 0);

        EXPECT_FALSE(list.GetGrid().Current()) << "its code is another row's now";
        // Nothing is chosen after the refusal, and the deletion below needs a current row.
        Press(*page, Qt::Key_Down);
        // Replace keeps the number of rows, so the same count at the end shows that neither
        // attempt deleted the successor.
        const int rows = stored("true");
        const SeenRow old = SeenRow::From(*list.GetGrid().Current(), list.GetDescription().key);
        Replace(c.table, old.id);
        // The key press meets the page's own check. Calling remove directly with the old row then
        // goes past that check and must be refused as well, with another text.
        ExpectBox("所选的" + list.GetDescription().what + "已被其他操作员删除！");
        Press(*page, Qt::Key_Delete);
        // While he was asked whether he is sure.
        EXPECT_EQ(RefusalOf([&] { list.GetDescription().remove(old); }), "该记录已被其他操作员删除！");
        EXPECT_EQ(stored("true"), rows);
    }
}
