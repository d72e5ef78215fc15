/*
 * Walks through the setup wizard: clearing old data, opening the setup pages step by step, and
 * trying the demonstration data. The fixture leaves its wizard just past the welcome page, where
 * the tests choose a path by caption. Refusals are provoked by changing the login in dm while
 * windows are open.
 */
#include "frontdesk/wizard/tfsys_guid.h"

#include "screens/front/setup_help.h"
#include "screens/setup_page.h"
#include "screens/station/tfprint_setup.h"
#include "tests/frontdesk/front_desk_test.h"

#include <QScrollBar>
#include <QTabWidget>

namespace {

class WizardTest : public FrontDeskTest {
protected:
    WizardTest()
    {
        LimitWindowsTo({1366, 768});
        wizard.show();
        SavePicture(wizard, "wizard_welcome");
        Click(wizard, "进入设置向导");
    }

    TFsys_guid wizard;
};

} // namespace

TEST_F(WizardTest, OnlyAdminClearsAndOnlyOnce)
{
    Click(wizard, "清除特价菜品设置");
    SavePicture(wizard, "wizard_clearing");
    dm.login.OperatorName = "小刘";
    ExpectBox("只有系统管理员“admin”可以进行数据清理操作！");
    Click(wizard, "下一步");
    // Blanks and capitals in the name don't matter: " Admin " gets as far as the question, and
    // answering No leaves the row in c_tjcp.
    dm.login.OperatorName = " Admin ";
    ExpectBox("清除特价菜品设置<br>确定要进行数据清理吗？", Answer::No);
    Click(wizard, "下一步");
    EXPECT_EQ(Value("select count(*) from c_tjcp"), "1");

    ExpectBox("清除特价菜品设置<br>确定要进行数据清理吗？");
    ExpectBox("数据清理已经执行完毕！");
    Click(wizard, "下一步");
    EXPECT_EQ(Value("select count(*) from c_tjcp"), "0");
    Click(wizard, "上一步");
    // Once the clearing is done, going back and on again must neither ask nor clear a second time.
    for (int stage = 0; stage < 3; ++stage) Press(wizard, Qt::Key_Return); // without a question
    SavePicture(wizard, "wizard_finish");
}

TEST_F(WizardTest, EachStepOpensItsPageAfterItsRight)
{
    Click(wizard, "管理设置");
    SavePicture(wizard, "wizard_steps");
    QStringList opened;
    for (const WizardStep &step : SetupSteps()) {
        WhenShown<SetupPage>([&](SetupPage &page) {
            // The first two characters of the title identify the page, so the joined text checks
            // both the pages and their order.
            opened << page.windowTitle().left(2);
            const auto &help = *page.findChild<SetupHelp *>();
            EXPECT_TRUE(help.toPlainText().contains("操作提示")) << opened.back().toStdString();
            EXPECT_EQ(help.verticalScrollBar()->value(), 0) << "begins further down: " << opened.back().toStdString();
            Press(page, Qt::Key_Escape);
        });
        Click(wizard, step.caption.trimmed());
    }
    EXPECT_EQ(opened.join(' '), "基本 物料 菜品 操作 员工 仓库 出品 优惠 会员 菜单 餐台 营业");

    Click(wizard, "下一步");
    int tab = 0;
    for (const WizardStep &step : StationSteps()) {
        WhenShown<tfprint_setup>([&](tfprint_setup &settings) {
            // The station steps open one dialog at successive tabs: the first at 0, the next at 1.
            EXPECT_EQ(settings.findChild<QTabWidget *>()->currentIndex(), tab++);
            Press(settings, Qt::Key_Escape);
        });
        Click(wizard, step.caption);
    }

    Click(wizard, "上一步");
    WhenShown<SetupPage>([&](SetupPage &page) {
        // The rights go while the page is open, so its add button must refuse by itself. The later
        // steps are refused by the wizard before a page opens.
        dm.login.OperatorRightsGroup = "2";
        dm.login.RightsGlsz = dm.login.RightsCyqt = "";
        ExpectBox("当前操作员不具备[仓库设置]的操作权限！");
        Click(page, "添加");
        Press(page, Qt::Key_Escape);
    });
    Click(wizard, "(6)仓库设置");
    Click(wizard, "下一步");
    ExpectBox("当前操作员不具备[前台设置]的操作权限！");
    Click(wizard, "其它营业设置");
    Click(wizard, "上一步");
    ExpectBox("当前操作员不具备[会员设置]的操作权限！");
    Click(wizard, "(9)会员设置");
}

TEST_F(WizardTest, TheDemonstrationIsOfferedOnlyWhereThereIsOne)
{
    // The fixture's wizard has already left the welcome page, where the demonstration is offered.
    TFsys_guid anew;
    anew.show();
    ExpectBox("关闭“管理设置”，双击餐台图上的空闲餐台，就能开台、点菜和结账。<br>"
              "需要时，再从“管理设置”打开设置向导。<br>演示数据已经准备完毕！");
    Click(anew, "试用演示数据");
    EXPECT_FALSE(anew.isVisible());

    // With c_cpxx empty there is nothing to try, and the wizard stays open instead of closing as
    // before.
    dm.db.Execute("delete from c_cpxx");
    anew.show();
    ExpectBox("这是一家空的餐厅，没有演示数据可以试用。<br>请点击“进入设置向导”，录入自己的数据。");
    Click(anew, "试用演示数据");
    EXPECT_TRUE(anew.isVisible());
}
