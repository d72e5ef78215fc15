/*
 * Drives the commission plan editor of the staff page and compares what the tables then hold with
 * one line of text. Handlers for dialogs and message boxes are set up before the click or key that
 * brings them up, so a step reads inside out: the click at its end runs the lambdas above it. Each
 * test starts from the plan 旧, which the fixture inserts before the page loads its data. Rules are
 * confirmed in dialogs of their own, on top of the editor, and that decides what survives when the
 * editor is cancelled.
 */
#include "screens/staff/tfemployeeagio.h"

#include "screens/catalogue/tfsearchfood.h"
#include "screens/staff/commission_rule_dialog.h"
#include "screens/staff/tfsys_employee.h"
#include "tests/support/hands.h"
#include "tests/support/mouse.h"
#include "tests/support/test_database.h"
#include "ui/forms/boxes.h"

namespace {

// The box is announced first because the key press itself brings it up. A refused dialog stays
// open, so the caller can correct the input and try again.
void Refused(QWidget &dialog, const QString &text)
{
    ExpectBox(text);
    Press(dialog, Qt::Key_F5);
}

// Presses "添加" above one of the editor's two lists.
void AddTo(QWidget &editor, const char *list) { Click(*editor.findChild<QWidget *>(list), "添加"); }

// The caller's finish decides how the rule dialog ends: Confirm saves it, another function may
// expect a refusal and leave with Escape.
void AddDishRule(QWidget &editor, const std::function<void(QWidget &)> &finish)
{
    WhenShown<tfemployeeagio_cp>([=](tfemployeeagio_cp &dialog) {
        Refused(dialog, "参与提成计算的菜品，尚未选择！");
        // Typing HSR and Enter picks 红烧肉, the dish that the later refusal names and that is stored
        // as 0305.
        WhenShown<tfsearchfood>([](tfsearchfood &picker) {
            Type(picker, "输入菜品信息查询：", "HSR");
            Press(picker, Qt::Key_Return);
        });
        ClickAt(*dialog.findChild<QLineEdit *>(), {10, 10});
        Type(dialog, "员工类型：", "服务员");
        Type(dialog, "提成方式：", "按消费次数");
        Type(dialog, "提成金额：", "5");
        SavePicture(dialog, "commission_dish_rule");
        finish(dialog);
    });
    AddTo(editor, "dishRules");
}

void Confirm(QWidget &dialog) { Press(dialog, Qt::Key_F5); }

} // namespace

class CommissionPlansTest : public DataModuleTest {
protected:
    // The base class is constructed first, so dm.db exists when page takes it. Only the address of
    // boxes is passed on, as boxes itself is constructed afterwards.
    CommissionPlansTest() : DataModuleTest(TestDatabase::Demonstration, &boxes), page(dm.db)
    {
        dm.db.ExecuteScript("insert into c_tcfa (tcfa_mc, tcfa_mr, tcfa_bz) values ('旧', 1, '去年');"
                            "insert into c_ygtc (ygtc_famc, ygtc_yglxbh, ygtc_tcjebl, ygtc_zd_cp)"
                            " select '旧', yglx_bh, 0.01, 1 from c_yglx");
        page.resize(940, 640);
        page.FormShow();
        page.show();
        Click(page, "员工提成设置");
    }
    // Gives one entry for each rule, in the order of their ids. The left join keeps a rule whose
    // plan is gone, and concat_ws skips nulls, so such a rule would show up without the plan's
    // columns.
    std::string Stored()
    {
        return Value("select string_agg(concat_ws('|', ygtc_famc, tcfa_mr, tcfa_bz, ygtc_tcfs, "
                     "trim_scale(ygtc_tcjebl), ygtc_cpbh, ygtc_szfs), ' ' order by c_ygtc.id) "
                     "from c_ygtc left join c_tcfa on tcfa_mc = ygtc_famc")
            .toStdString();
    }

    BoxPrompts boxes;
    tfsys_employee page;
};

TEST_F(CommissionPlansTest, ANewPlanIsCheckedAndBecomesTheOnlyDefault)
{
    WhenShown<tfemployeeAgio>([](tfemployeeAgio &editor) {
        Refused(editor, "提成方案的名称尚未设置！");
        // Each entry clears one refusal and so reaches the next check: missing name, name in use,
        // no rules.
        Type(editor, "方案名称：", "旧");
        Refused(editor, "当前提成方案的名称已经存在。请检查确认！");
        Type(editor, "方案名称：", "新");
        Refused(editor, "请设置当前方案中的员工提成方式后，再保存本方案！");

        WhenShown<tfemployeeagio_zd>([](tfemployeeagio_zd &dialog) {
            Refused(dialog, "员工类型尚未选择！请检查！");
            Type(dialog, "员工类型：", "服务员");
            // Both values lie just outside the range, while the 1 typed afterwards is accepted, so
            // the upper bound belongs to it.
            for (const char *share : {"1.01", "-0.01"}) {
                Type(dialog, "提成比例：", share);
                Refused(dialog, "提成比例的值应该在０~１之间！");
            }
            Type(dialog, "提成比例：", "1");
            Confirm(dialog);
        });
        AddTo(editor, "billRules");
        AddDishRule(editor, Confirm);
        // The same dish and employee type are refused a second time although the plan itself isn't
        // saved yet.
        AddDishRule(editor, [](QWidget &dialog) {
            Refused(dialog, "在本提成方案中，菜品[红烧肉]已经有相应的员工类型提成设置！");
            Press(dialog, Qt::Key_Escape);
        });
        Click(editor, "作为默认方案");
        SavePicture(editor, "commission_plan");
        Confirm(editor);
    });
    Click(page, "添加");
    // 旧 has lost its default flag, going from 1 to 0, because the new plan took it.
    EXPECT_EQ(Stored(), "旧|0|去年|0|0.01|| 新|1||0|1|| 新|1||1|5|0305|轮钟");
    SavePicture(page, "commission_plans");

    ExpectBox("确定要删除该员工提成方案[新]吗？");
    Click(page, "删除");
    // Deleting the plan removed both its rules, and 旧 doesn't get the default flag back.
    EXPECT_EQ(Stored(), "旧|0|去年|0|0.01||");
}

TEST_F(CommissionPlansTest, CancellingDropsANewPlanAndKeepsTheRulesOfAnOldOne)
{
    const auto changeAndCancel = [](tfemployeeAgio &editor) {
        Type(editor, "备注：", "不保存");
        Click(editor, "作为默认方案");
        AddDishRule(editor, Confirm);
        Press(editor, Qt::Key_Escape);
    };
    WhenShown<tfemployeeAgio>(changeAndCancel);
    Click(page, "添加");
    EXPECT_EQ(Stored(), "旧|1|去年|0|0.01||");

    WhenShown<tfemployeeAgio>(changeAndCancel);
    Click(page, "修改");
    // The remark and the default flag are as before, but the added rule stays: confirming its own
    // dialog had stored it before Escape.
    EXPECT_EQ(Stored(), "旧|1|去年|0|0.01|| 旧|1|去年|1|5|0305|轮钟");
}

TEST_F(CommissionPlansTest, RulesFollowTheirPlanWhateverItIsCalled)
{
    // A plan named like the operator isn't his unfinished one.
    dm.db.ExecuteScript("update c_tcfa set tcfa_mc = '0001'; update c_ygtc set ygtc_famc = '0001'");
    // The names were changed directly in the database, so the page has to load them again.
    page.FormShow();
    Click(page, "员工提成设置");
    WhenShown<tfemployeeAgio>([](tfemployeeAgio &editor) {
        AddDishRule(editor, Confirm);
        Press(editor, Qt::Key_Escape);
    });
    Click(page, "添加");
    EXPECT_EQ(Stored(), "0001|1|去年|0|0.01||");

    WhenShown<tfemployeeAgio>([this](tfemployeeAgio &editor) {
        // The plan is renamed while its editor is open. Both rules must still end up under 前厅,
        // which fails if the editor looks for them by the name it read when it opened.
        dm.db.ExecuteScript("update c_tcfa set tcfa_mc = '别处'; update c_ygtc set ygtc_famc = '别处'");
        AddDishRule(editor, Confirm);
        Type(editor, "方案名称：", "前厅");
        Confirm(editor);
    });
    Click(page, "修改");
    EXPECT_EQ(Stored(), "前厅|1|去年|0|0.01|| 前厅|1|去年|1|5|0305|轮钟");
}
