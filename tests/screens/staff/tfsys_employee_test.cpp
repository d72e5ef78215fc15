/*
 * Checks the employees page by adding, changing and deleting through its buttons and then reading
 * the tables. The employee dialog can open a smaller one for a new department or type, so handlers
 * are nested in the order in which the windows open. The cases cover the order of the checks on
 * input, what a newly added type or department does to the choice in the dialog, and when a type
 * may be deleted.
 */
#include "screens/staff/tfsys_employee.h"

#include "screens/staff/tfemployee_lx_bm.h"
#include "screens/staff/tfemployeeedit.h"
#include "tests/support/hands.h"
#include "tests/support/test_database.h"
#include "ui/forms/boxes.h"

#include <QTabWidget>

class EmployeesPageTest : public DataModuleTest {
protected:
    EmployeesPageTest() : DataModuleTest(TestDatabase::Demonstration, &boxes), page(dm.db)
    {
        page.FormShow();
        page.show();
    }

    BoxPrompts boxes;
    tfsys_employee page;
};

TEST_F(EmployeesPageTest, AnEmployeeIsCheckedInHisOrder)
{
    WhenShown<tfemployeeedit>([](tfemployeeedit &dialog) {
        struct Case {
            QString field, typed, refusal;
        };
        // Fields keep what earlier rows typed, so the order of the rows matters. The number 1001
        // passes in the second row, and that it is taken is reported only in the fifth, once name,
        // type and department are filled in too.
        for (const Case &c : {
                 Case{"工　　号：", " ", "员工的工号信息尚未填写！"},
                 Case{"工　　号：", "1001", "员工姓名尚未填写！"},
                 Case{"姓　　名：", "王小梅", "请设置员工的类型信息！"},
                 Case{"员工类型：", "服务员", "请设置员工所属部门信息！"},
                 Case{"所属部门：", "餐厅部", "该员工工号已经存在！"},
                 Case{"工　　号：", "1004", "该员工姓名已经存在！"},
             }) {
            Type(dialog, c.field, c.typed);
            ExpectBox(c.refusal);
            Press(dialog, Qt::Key_F5);
        }
        // The empty department is refused in the same window that then saves 后厨.
        WhenShown<tfemployee_lx_bm>([](tfemployee_lx_bm &department) {
            ExpectBox("员工所属部门信息尚未填写！");
            Press(department, Qt::Key_F5);
            Type(department, "行政部门：", "后厨");
            SavePicture(department, "department");
            Press(department, Qt::Key_F5);
        });
        Click(dialog, "newDepartment");
        // A free name clears the last refusal of the table, that 王小梅 exists already.
        Type(dialog, "姓　　名：", "赵大勇");
        Type(dialog, "出生日期：", "1980-05-01");
        // This takes the tick away: of the three flags read below, the middle one is 0 and the
        // others are 1.
        Click(dialog, "客房");
        SavePicture(dialog, "employee");
        Press(dialog, Qt::Key_F5); // the new department isn't chosen by itself
    });
    Click(page, "添加");
    EXPECT_EQ(Value("select concat_ws(' ', ygbm_mc, ygxx_csrq, ygxx_sycy, ygxx_sykf, ygxx_syxy) from c_ygxx "
                    "join c_ygbm on ygbm_bh = ygxx_ygbmbh where ygxx_bh = '1004'"),
              "餐厅部 1980-05-01 1 0 1");
}

TEST_F(EmployeesPageTest, AnAddedTypeIsChosenWhereNoneWas)
{
    WhenShown<tfemployeeedit>([](tfemployeeedit &dialog) {
        // Adds a type from within the employee dialog. The first call finds no type chosen, the
        // second finds the one just added.
        const auto add = [&](const QString &name) {
            WhenShown<tfemployee_lx_bm>([=](tfemployee_lx_bm &type) {
                Type(type, "员工类型：", name);
                Press(type, Qt::Key_F5);
            });
            Click(dialog, "newType");
        };
        add("传菜员");
        add("迎宾");
        Type(dialog, "工　　号：", "1020");
        Type(dialog, "姓　　名：", "孙小雨");
        Type(dialog, "所属部门：", "餐厅部");
        // No type was picked by hand, so the stored 传菜员 shows that the first addition was chosen
        // and the second left it alone.
        Press(dialog, Qt::Key_F5);
    });
    Click(page, "添加");
    EXPECT_EQ(Value("select yglx_mc from c_ygxx join c_yglx on yglx_bh = ygxx_yglxbh where ygxx_bh = '1020'"),
              "传菜员");
}

TEST_F(EmployeesPageTest, AnUnknownBirthdayStaysUnknown)
{
    // The untouched date has to come first, since the second round stores a birthday for the same
    // employee, 1001. Saving without typing must not turn the missing date into a real one.
    for (const char *typed : {"", "1990-01-31"}) {
        WhenShown<tfemployeeedit>([=](tfemployeeedit &dialog) {
            if (*typed) Type(dialog, "出生日期：", typed);
            Press(dialog, Qt::Key_F5);
        });
        Click(page, "修改");
        EXPECT_EQ(Value("select ygxx_csrq from c_ygxx where ygxx_bh = '1001'"), typed);
    }
}

TEST_F(EmployeesPageTest, ATypeInUseStays)
{
    // The types are on the second tab, which must be in front before 删除 is clicked.
    page.findChild<QTabWidget *>()->setCurrentIndex(1);
    ExpectBox("已经存在属于该类型的员工信息，该员工类型不允许删除！"); // and isn't asked
    Click(page, "删除");
    // With no employees left the type is free, and the same button now asks before it deletes.
    dm.db.Execute("delete from c_ygxx");
    ExpectBox("确定要删除该员工类型信息吗？");
    Click(page, "删除");
    EXPECT_EQ(Value("select count(*) from c_yglx"), "0");
}
