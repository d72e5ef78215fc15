/*
 * Edits member types, top-up rules and discount plans in the member program, first with full
 * rights and then with some withdrawn. The first test follows one type from its creation inside
 * the enrolment form to its renaming and deletion, then adds a discount plan. The second checks
 * that a scheme refused on one way is refused on the other ways to it as well.
 */
#include "memberhall/tfmain.h"
#include "screens/discounts/tfagioplan.h"
#include "screens/discounts/tfagioplanedit.h"
#include "screens/members/tf_khgl_add.h"
#include "screens/members/tf_khlx_add.h"
#include "tests/support/hands.h"
#include "tests/support/test_database.h"
#include "ui/forms/boxes.h"

#include <QTabBar>

namespace {

class MemberhallSchemesTest : public DataModuleTest {
protected:
    MemberhallSchemesTest() : DataModuleTest(TestDatabase::Demonstration, &boxes)
    {
        window.resize(1366, 740);
        window.show();
    }
    // findChildren also returns widgets on pages that are not shown, hence the question to
    // isVisible().
    template <class Kind> int Seen(const std::function<bool(const Kind &)> &fits)
    {
        return int(std::ranges::count_if(window.findChildren<Kind *>(),
                                         [&](const Kind *one) { return one->isVisible() && fits(*one); }));
    }

    // Static, so it already exists when the base class's constructor is given its address; the
    // tests share it.
    static inline BoxPrompts boxes;
    memberhall::TFmain window;
};

} // namespace

TEST_F(MemberhallSchemesTest, NamesMayRepeatAndNoKeyDeletes)
{
    WhenShown<TF_khgl_add>([](TF_khgl_add &member) {
        WhenShown<TF_khlx_add>([](TF_khlx_add &type) {
            Type(type, "类型名称：", "银卡");
            Press(type, Qt::Key_F5);
        });
        Click(member, "+");
        // The click returns once the type's form is closed; by then the new type must be chosen in
        // the member's form. Escape gives up the member but not the type.
        EXPECT_EQ(member.Shown().type, "银卡");
        Press(member, Qt::Key_Escape);
    });
    Click(window, "增加会员");
    Type(window, "会员类型：", "银卡");

    Settings("SysSetup.ini").WriteFlag("Net_Server", "Qy", true);
    Click(window, "会员设置");
    EXPECT_EQ(Seen<QPushButton>([](const QPushButton &button) { return button.text() == "下载总店会员类型"; }), 1);
    WhenShown<TF_khlx_add>([](TF_khlx_add &type) {
        Type(type, "类型名称：", "金卡");
        Press(type, Qt::Key_F5);
    });
    DoubleClickCell(window, "银卡");
    // The key must not delete: no box is expected for it, and the 2 counted next are the 金卡
    // already there and the renamed 银卡.
    Press(window, Qt::Key_Delete);
    EXPECT_EQ(Value("select count(*) from c_hyjb where hyjb_mc = '金卡'"), "2");
    ExpectBox("是否要删除该会员类型信息?");
    Click(window, "删除");
    Click(window, "储值折兑设置 ");
    ExpectBox("保存完成！");
    Click(window, "保存");
    SavePicture(window, "memberhall_schemes");

    dm.db.Execute("insert into c_jcsd (jcsd_bh, jcsd_mc, jcsd_mkbh) values ('X', '下午茶', 1)");
    Click(window, "优惠方案");
    WhenShown<tfagioplan>([](tfagioplan &plan) {
        Type(plan, "适用时段：", "下午茶");
        WhenShown<tfagioplanedit>([](tfagioplanedit &rule) {
            Type(rule, "打折项目：", "菜品");
            Press(rule, Qt::Key_F5); // at full price, so nobody is asked
        });
        Click(plan, "添加");
        Press(plan, Qt::Key_F5);
    });
    Click(window, "修改");
    SavePicture(window, "memberhall_discounts");
    // X is the meal inserted above and 1 the rate at full price; the cast drops the decimals.
    EXPECT_EQ(Value("select yhfa_jcsdbh || yhfamx_dzbl::int from c_yhfa, c_yhfamx where yhfamx_xmbh = '02'"), "X1");
}

TEST_F(MemberhallSchemesTest, EachSchemeHasItsRightOnEveryWay)
{
    dm.login.OperatorRightsGroup = "2";
    // Rights 0 to 29 are granted, and so are 33 and 35, but not 30, 31, 32 and 34. Number 30 is
    // switched on and off below: it opens the member types, though not the discount plans behind
    // them.
    dm.login.RightsHygl = QString(30, '1') + "000101";
    const auto refuse = [](QWidget &form, const QString &button, const QString &right) {
        ExpectBox("当前操作员不具备[" + right + "]的操作权限！");
        Click(form, button);
    };
    WhenShown<TF_khgl_add>([&](TF_khgl_add &member) {
        refuse(member, "+", "会员类型设置");
        dm.login.RightsHygl[30] = '1';
        WhenShown<TF_khlx_add>([&](TF_khlx_add &type) {
            refuse(type, "编辑优惠方案", "优惠方案");
            Press(type, Qt::Key_Escape);
        });
        Click(member, "+");
        dm.login.RightsHygl[30] = '0';
        Press(member, Qt::Key_Escape);
    });
    Click(window, "增加会员");
    refuse(window, "优惠方案", "优惠方案");

    Click(window, "会员设置");
    EXPECT_EQ(
        Seen<QTabBar>([](const QTabBar &tabs) { return tabs.count() == 2 && tabs.tabText(1) == "会员积分设置 "; }), 1);
    Type(window, "实际存入金额等于储值金额乘以", "9");
    refuse(window, "保存", "储值折兑设置");
    // No row may have the typed 9: the refusal has to come before anything is stored.
    EXPECT_EQ(Value("select count(*) from c_hyczqtsz where qtsz_zdbl = 9"), "0");
}
