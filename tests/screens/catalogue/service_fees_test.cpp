/*
 * Drives the service fee, hourly, all-day and midnight settings as an operator would, and compares
 * the lists or the database with what was typed. Each dialog's script is registered before the
 * click or key that opens it, and after saving, the list is expected to stand on the saved row.
 */
#include "screens/basics/tfalldayplan.h"
#include "screens/basics/tfhourplan.h"
#include "screens/basics/tfserviceplan.h"
#include "screens/basics/tfsys_other.h"
#include "tests/screens/catalogue/setup_page_test.h"

class ServiceFeesTest : public SetupPageTest<tfsys_other> {};

TEST_F(ServiceFeesTest, AFeeIsNamedByItsKind)
{
    Grid &list = Open("服务费收取方案");
    SavePicture(page, "service_fees");
    WhenShown<tfserviceplan>([](tfserviceplan &dialog) {
        ExpectBox("方案名称尚未填写！");
        Press(dialog, Qt::Key_F5);
        Type(dialog, "方案名称：", "包厢服务费"); // a name may be there twice
        Type(dialog, "计费方式：", "按消费金额");
        Type(dialog, "计费比例：", "10"); // meant: 10 %
        ExpectBox("计费比例的取值范围只能是0~1之间的数值！0.1表示10%。");
        Press(dialog, Qt::Key_F5);
        Type(dialog, "计费比例：", "0.5");
        // The question works the rate out on a bill of 100: 100 x 0.5 = 50. Answering No keeps the
        // dialog open, so the way of charging can still be changed below.
        ExpectBox("计费比例为0.5，消费100元要加收[包厢服务费]50元。<br>确定这样保存吗？", Answer::No);
        Press(dialog, Qt::Key_F5);
        Type(dialog, "计费方式：", "按宾客人数");
        Type(dialog, "每人金额：", "5");
        SavePicture(dialog, "service_fee");
        Press(dialog, Qt::Key_F5);
    });
    Click(page, "添加");
    // The list holds the kind of charge last chosen and the amount with four decimals, so 5 reads
    // 5.0000; nothing of the rejected rate is left.
    EXPECT_EQ(list.Current()->Text("fwffa_jflx") + list.Current()->Text("fwffa_jfje"), "按宾客人数5.0000");
    WhenShown<tfserviceplan>([](tfserviceplan &dialog) {
        Type(dialog, "每人金额：", "6");
        Press(dialog, Qt::Key_F5);
    });
    Press(page, Qt::Key_Return);
    EXPECT_EQ(list.Current()->Text("fwffa_jfje"), "6.0000");

    list.GoTo("00010100010001"); // private rooms have it
    ExpectBox("该服务费方案已经在“餐台类型”设置中被引用，不允许删除！");
    Press(page, Qt::Key_Delete);
}

TEST_F(ServiceFeesTest, TimedBillingHasPlansAndAMidnightRate)
{
    Grid &hours = Open("钟点计费");
    WhenShown<tfhourplan>([](tfhourplan &dialog) {
        Type(dialog, "方案名称：", "棋牌室");
        Type(dialog, "点单后", "60");
        Type(dialog, "jszd_bzyxs", "不足60分钟的按基本计费单位计算");
        SavePicture(dialog, "hour_plan");
        Press(dialog, Qt::Key_F5);
    });
    Click(page, "添加");
    // The column shows a shorter wording than the choice made in the dialog, so the two texts
    // differ on purpose.
    EXPECT_EQ(hours.Current()->Text("jszd_sj1") + ' ' + hours.Columns()[4].Text(*hours.Current()),
              "60.0000 按一个计费单位计算");
    WhenShown<tfhourplan>([](tfhourplan &dialog) {
        Type(dialog, "方案名称：", "棋牌室");
        // Unlike a service fee, an hourly plan needs a unique name. The refusal leaves the dialog
        // open, hence the Escape.
        ExpectBox("该方案名称已经存在！");
        Press(dialog, Qt::Key_F5);
        Press(dialog, Qt::Key_Escape);
    });
    Click(page, "添加");
    SavePicture(page, "hour_plans");

    Grid &days = Open("全天计费");
    WhenShown<tfalldayplan>([](tfalldayplan &dialog) {
        Type(dialog, "方案名称：", "客房");
        Type(dialog, "开房时间在", "05:30");
        SavePicture(dialog, "all_day_plan");
        Press(dialog, Qt::Key_F5);
    });
    Click(page, "添加");
    // The remark is composed from the fields of the dialog, and just its beginning depends on the
    // time typed here.
    EXPECT_TRUE(days.Current()->Text("bz").startsWith("05:30点后进店按新一天计费，"));
    SavePicture(page, "all_day_plans");

    // With the settings row gone, saving has to create one; an update alone would leave nothing
    // for the query below to read.
    dm.db.Execute("delete from c_xtsz");
    BringToFront(page.findChild<QTimeEdit *>());
    Type(page, "午夜房时段：", "23:00");
    SavePicture(page, "midnight");
    ExpectBox("保存成功！");
    Click(page, "保存");
    // 23:00 was typed; 12:00 is the end time the page offered by itself.
    EXPECT_EQ(Value("select xtsz_wyfkssj || xtsz_wyfjssj from c_xtsz"), "23:0012:00");
    // The group changes while the page is open, so the right has to be checked at the moment of
    // saving.
    dm.login.OperatorRightsGroup = "2";
    ExpectBox("当前操作员不具备[计时计费方案设置]的操作权限！");
    Click(page, "保存");
}
