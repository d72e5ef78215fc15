/*
 * Plays through the buying side of the stockroom program: alarm quantities turned into purchase
 * plans, plans into deliveries, supplier debts paid off, partners maintained, and purchases looked
 * up again. The tests open a form by its menu and entry, arrange what the next dialog or message
 * box is to get, then press the key or button and compare list text or database values. The
 * arrangement has to come first, because the dialog is already up while the click is still
 * running.
 */
#include "stockroom/common/tf_kcgl_sl.h"
#include "stockroom/partners/tf_ghshk.h"
#include "stockroom/partners/tf_inputcustomer.h"
#include "stockroom/partners/tf_wldw_add.h"
#include "stockroom/plans/tf_jhcgd.h"
#include "stockroom/plans/tf_jhcgd_add.h"
#include "stockroom/queries/bar_chart.h"
#include "stockroom/queries/tf_kcmx.h"
#include "tests/stockroom/stockroom_test.h"
#include "tests/support/sheet_file.h"

using namespace stockroom;

class BuyingTest : public StockroomTest {
protected:
    static void NamePlan(const QString &name)
    {
        // The name is captured by copy because the callback runs after this method has returned.
        // The first F5 comes while the name is still empty and has to be refused with the dialog
        // left open, so plans made here check that rule too.
        WhenShown<TF_jhcgd_add>([=](TF_jhcgd_add &dialog) {
            ExpectBox("请输入计划采购单名称！");
            Press(dialog, Qt::Key_F5);
            Type(dialog, "计划采购单名称：", name);
            ExpectBox("保存完成！");
            Press(dialog, Qt::Key_F5);
        });
    }
    static void ChoosePlan(const QString &name)
    {
        WhenShown<TF_jhcgd>([=](TF_jhcgd &plans) {
            SavePicture(plans, "stockroom_plans");
            DoubleClickCell(ListWith(plans, "jhcgd_mc"), name);
        });
    }
};

TEST_F(BuyingTest, AnAlarmBecomesAPlanAndThePlanADelivery)
{
    NamePlan("报警");
    Click(Open("库存管理", "库存报警"), "根据报警数量生成采购计划单");

    QWidget &editor = Open("库存管理", "计划采购单");
    ChoosePlan("报警");
    Click(editor, "历史采购单");
    Type(editor, "物料类型：", "酒水");
    Click(editor, "添加当前所有物品");
    Type(editor, "物料编号：", "啤");
    WhenShown<TF_kcgl_sl>([](TF_kcgl_sl &dialog) {
        Type(dialog, "大单位数量：", "2");
        Press(dialog, Qt::Key_F5);
    });
    Press(window, Qt::Key_F5);
    SavePicture(window, "stockroom_plan");
    // The line just added isn't saved yet, so leaving has to ask. No keeps the form open, and F7
    // then stores the plan under a second name.
    ExpectBox("有物料尚未保存，确定要退出吗？", Answer::No);
    Press(window, Qt::Key_Escape);
    NamePlan("周末");
    Press(window, Qt::Key_F7);

    QWidget &delivery = Open("库存管理", "入库管理");
    ChoosePlan("周末");
    Click(delivery, "计划采购单");
    // 16 at 2.5 make 40, and 24 bottles in 2 boxes at 4 make 96. Together they are the 136.00 in
    // the message below.
    EXPECT_EQ(Shown(delivery, {"bh", "sl", "dsl", "zje"}), "108 16 0 40, 107 24 2 96") << "the hidden line too";

    Type(delivery, "经办人：", "王小梅");
    ExpectBox("保存完成！");
    Press(window, Qt::Key_F5);
    // The save above has delivered this plan, so choosing it again asks first, and No leaves the
    // form without lines.
    ExpectBox("[周末]今天已经入库：城南粮油批发，136.00元。<br>确定要载入吗？", Answer::No);
    ChoosePlan("周末");
    Click(delivery, "计划采购单");
    EXPECT_EQ(Shown(delivery, {"bh"}), "");
}

TEST_F(BuyingTest, LinesThatSomebodyTypedAreNotReplacedUnasked)
{
    NamePlan("报警");
    Click(Open("库存管理", "库存报警"), "根据报警数量生成采购计划单");
    const QString question = "已经录入的1种商品将被替换。<br>确定要载入吗？";
    for (const auto &[entry, source] : {std::pair{"计划采购单", "历史采购单"}, {"入库管理", "计划采购单"}}) {
        QWidget &form = Open("库存管理", entry);
        ChoosePlan("报警");
        Click(form, source);
        ChoosePlan("报警"); // nobody has typed these
        Click(form, source);
        WhenShown<TF_kcgl_sl>([](TF_kcgl_sl &dialog) {
            Type(dialog, "基本单位数量：", "17");
            Press(dialog, Qt::Key_F5);
        });
        // Changing one line from 16 to 17 makes it count as typed, hence one kind in the question.
        // No has to keep the 17, Yes brings back the plan's 16.
        DoubleClickCell(ListWith(form, "jbsl"), "可乐");
        ExpectBox(question, Answer::No);
        ChoosePlan("报警");
        Click(form, source);
        EXPECT_EQ(Shown(form, {"jbsl"}), "17");
        ExpectBox(question);
        ChoosePlan("报警");
        Click(form, source);
        EXPECT_EQ(Shown(form, {"jbsl"}), "16");
    }
}

TEST_F(BuyingTest, ADebtIsPaidInParts)
{
    Post(Doc::Purchase, {Line("101", "10", "10")});
    QWidget &form = Open("统计信息", "供货商账务");
    Type(form, "供货商名称：", "cn");
    SavePicture(window, "stockroom_suppliers");
    Enter(window);
    EXPECT_EQ(TextOf(form, "供货商名称："), "城南粮油批发");
    Type(form, "供货商名称：", "城南粮油批发");
    Click(form, "查询");
    EXPECT_ANY_THROW(ListWith(form, "wldw_mc")) << "the suppliers cover the answer";
    WhenShown<TF_ghshk>([](TF_ghshk &dialog) {
        // 60 and 50 exceed the debt of 10 x 10 = 100. After the refusal 20 replaces the 60 while
        // the discount of 50 stays, and 100 - 20 - 50 leaves 30.
        Enter(dialog, "60");
        Enter(dialog, "50");
        SavePicture(dialog, "stockroom_payment");
        ExpectBox("还款金额加优惠金额大于欠款金额，请重新输入！");
        Press(dialog, Qt::Key_F5);
        Enter(dialog, "20");
        ExpectBox("确定向[城南粮油批发]还款20.00元，优惠50.00元吗？");
        for (int field = 0; field < 3; ++field) Enter(dialog);
    });
    Click(form, "还款");
    EXPECT_EQ(Shown(form, {"qkje"}), "30");
    const QString question = "确定向[城南粮油批发]还款30.00元吗？";
    // The dialog proposes the whole remaining 30 without a discount, so the question doesn't
    // mention one. After No it stays open, and the second F5 pays.
    WhenShown<TF_ghshk>([=](TF_ghshk &dialog) {
        ExpectBox(question, Answer::No);
        Press(dialog, Qt::Key_F5);
        ExpectBox(question);
        Press(dialog, Qt::Key_F5);
    });
    ClickInMenu(ListWith(form, "qkje"), "还款");
    ExpectBox("该单据没有欠款！");
    Click(form, "还款");
    Click(form, "供货商还款记录");
    EXPECT_EQ(Shown(form, {"ghsfk_fkje", "ghsfk_yhje"}), "20 50, 30 0");
}

TEST_F(BuyingTest, PayingWhatIsShownLeavesNoFractionOfAFen)
{
    QWidget &form = Open("统计信息", "供货商账务");
    Click(form, "只显示欠款记录");
    // The dialog rounds the debt to two places, up or down: 76.665 becomes 76.67 and 76.6633
    // becomes 76.66. Paying the amount as shown must settle the exact debt, even 0.0033 that is
    // shown as 0.00.
    for (const auto &[debt, shown] : {std::pair{"76.665", "76.67"}, {"76.6633", "76.66"}, {"0.0033", "0.00"}}) {
        Post(Doc::Purchase, {Line("101", "1", debt)});
        Click(form, "查询");
        WhenShown<TF_ghshk>([amount = shown](TF_ghshk &dialog) {
            EXPECT_EQ(TextOf(dialog, "还款金额："), amount);
            ExpectBox(QString("确定向[城南粮油批发]还款%1元吗？").arg(amount));
            Press(dialog, Qt::Key_F5);
        });
        Click(form, "还款");
    }
    // Compares the stored amounts exactly, so a remainder too small to be displayed still fails
    // the test.
    EXPECT_EQ(Value("select count(*) from s_djxx where djxx_lx = 1 and djxx_yfje <> djxx_sfje + djxx_yhje"), "0");
}

TEST_F(BuyingTest, PartnersAreAddedImportedAndDeleted)
{
    QWidget &form = Open("系统设置", "往来单位");
    Type(form, "单位名称、简码、联系电话：", "甲");
    Click(form, "查询");
    SavePicture(form, "stockroom_no_partner");
    Type(form, "单位名称、简码、联系电话：", "");
    WhenShown<TF_wldw_add>([](TF_wldw_add &dialog) {
        EXPECT_EQ(dialog.focusWidget(), &Field(dialog, "单位名称："));
        Click(dialog, "保存后继续添加");
        Type(dialog, "单位类型：", "客户");
        for (const char *name : {"甲", "乙"}) {
            Type(dialog, "单位名称：", name);
            Press(dialog, Qt::Key_F5);
        }
        SavePicture(dialog, "stockroom_partner");
        Press(dialog, Qt::Key_Escape);
    });
    Click(form, "增加");
    EXPECT_EQ(Value("select xtrz_nr from c_xtrz order by id desc"),
              "添加往来单位：[乙]，单位类型：客户，单位名称：乙，期初欠款：0.00，单位状态：可用");
    // No row is clicked first. The partner added last is the one that goes, so 甲 is still in the
    // list at the end and 乙 is not.
    ExpectBox("是否要删除该单位信息？");
    Click(form, "删除");
    WhenShown<TF_InputCustomer>([&](TF_InputCustomer &dialog) {
        // The heading 联系人 equals a field's name and is matched by itself, while 名称 differs from
        // 单位名称 and has to be chosen by hand. That is why the first attempt is refused.
        dialog.Open(SheetFile(folder, {{"联系人", "名称"}, {"老丙", "丙"}}));
        ExpectBox("请选择文件，并选择“单位名称”对应的字段！");
        Click(dialog, "导入");
        Type(dialog, "单位名称", "名称");
        SavePicture(dialog, "stockroom_partner_import");
        Click(dialog, "导入");
        Click(dialog, "完成");
    });
    Click(form, "导入");
    EXPECT_EQ(Shown(form, {"wldw_mc", "wldw_lx", "wldw_lxr"}), "城南粮油批发 0 老王, 幼儿园 1 老周, 甲 1 , 丙 0 老丙");
}

TEST_F(BuyingTest, AnOldListChangesAndDeletesOnlyWhatItShows)
{
    QWidget &form = Open("系统设置", "往来单位");
    ClickCell(form, "幼儿园");
    // The dialog has read the old row before the other change arrives. Saving must write just the
    // contact, so that the phone 555 and the disabled state survive and the log names a single
    // change.
    WhenShown<TF_wldw_add>([this](TF_wldw_add &dialog) {
        dm.db.Execute("update s_wldw set wldw_jy = 0, wldw_lxdh = '555' where wldw_bh = 'K'"); // at another station
        Type(dialog, "联 系 人：", "老吴");
        Press(dialog, Qt::Key_F5);
    });
    Click(form, "修改");
    EXPECT_EQ(Value("select xtrz_nr from c_xtrz order by id desc"), "修改往来单位：[幼儿园]，联系人：原老周，现老吴");
    Click(form, "显示禁用单位");
    Click(form, "查询");
    EXPECT_EQ(Shown(form, {"wldw_mc", "wldw_lxr", "wldw_lxdh", "wldw_jy"}), "城南粮油批发 老王  1, 幼儿园 老吴 555 0");

    for (const char *command : {"修改", "删除"}) {
        ClickCell(form, "幼儿园");
        // The new row reuses code K for a different partner, so going by the code alone would
        // change or delete the wrong one.
        dm.db.ExecuteScript(
            "delete from s_wldw where wldw_bh = 'K'; insert into s_wldw (wldw_bh, wldw_mc) values ('K', '学校')");
        ExpectBox("所选的往来单位已被其他操作员删除！");
        Click(form, command);
        EXPECT_EQ(Shown(form, {"wldw_mc"}), "城南粮油批发, 学校") << "the refusal brings the list up to date";
        // Restores the name that the second pass looks for in the list.
        dm.db.Execute("update s_wldw set wldw_mc = '幼儿园' where wldw_bh = 'K'");
        Click(form, "查询");
    }
}

TEST_F(BuyingTest, PurchasesShowInTheChartAndAmongTheMovements)
{
    Post(Doc::Purchase, {Line("102", "10", "17")});
    Post(Doc::Sale, {Line("102", "1", "50")});
    Post(Doc::Purchase, {Line("102", "2", "20")});
    QWidget &form = Open("统计信息", "进价分析");
    Press(window, Qt::Key_Down);
    // The plain mean of the two purchase prices, (17 + 20) / 2. Weighted by quantity it would be
    // 17.5, and the sale at 50 doesn't enter.
    EXPECT_EQ(ListWith(form, "djmx_dj").Columns()[4].FooterText(ListWith(form, "djmx_dj").GetRows()), "均价18.5");
    Click(form, "图表显示");
    Click(form, "按数量查看");
    SavePicture(window, "stockroom_chart");
    // The cast checks nothing at run time, so the child named chart has to be a BarChart.
    const auto &chart = *static_cast<BarChart *>(form.findChild<QWidget *>("chart"));
    EXPECT_EQ(chart.Title() + chart.Bars().at(0).value.Shortest() + " " + chart.Bars().at(1).value.Shortest(),
              "五花肉进货图表2 10");

    WhenShown<TF_kcmx>([&](TF_kcmx &movements) {
        SavePicture(movements, "stockroom_movements");
        // The stock after each movement, oldest first: 30 + 10, then - 1, then + 2.
        EXPECT_EQ(Shown(movements, {"djmx_dqsl"}), "40, 39, 41");
        DoubleClickCell(movements, "商品销售");
        Press(movements, Qt::Key_Escape);
    });
    DoubleClickCell(Open("统计信息", "库存查询"), "五花肉");
    EXPECT_EQ(reports.at(0).templateName, "ckd.rgf");
}
