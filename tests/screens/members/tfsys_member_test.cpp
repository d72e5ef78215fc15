/*
 * Works the setup page for member types, top-up bonuses, points plans and visit packages, whose
 * dialogs share the base SchemeDialog. The fixture adds a package and plan entries to the seeded
 * data, and the page and the rules behind it are then used to save and remove them. The
 * dependencies run from members to types to points plans, so removal has to go against that
 * direction.
 */
#include "screens/members/tfsys_member.h"

#include "rules/members/member_types.h"
#include "screens/members/tf_hyjffa_add.h"
#include "screens/members/tf_khlx_add.h"
#include "tests/screens/catalogue/setup_page_test.h"

#include <QtTest/QTest>

namespace {

class MemberSchemesTest : public SetupPageTest<tfsys_member> {
protected:
    MemberSchemesTest()
    {
        // The points plan gets three entries: the dish 0801, a dish code gone, and the category
        // 02. The values are joined to each plan in c_hyjffa, of which Stored expects a single
        // one.
        dm.db.ExecuteScript(
            "insert into c_hyjc (hyjc_bh, hyjc_mc) values ('P', '啤酒卡');"
            "insert into c_hyjcmx (hyjcmx_hyjcbh, hyjcmx_cpbh, hyjcmx_xcxssl, hyjcmx_dckc) values ('P', '0801', 9, 2);"
            "insert into c_hyjffamx (hyjffamx_jffabh, hyjffamx_lx, hyjffamx_bh) select hyjffa_bh, kind, code "
            "from c_hyjffa, (values (1, '0801'), (1, 'gone'), (0, '02')) excluded (kind, code)");
    }
    struct Naming {
        QString tab, field, taken, whenEmpty, whenTaken;
    };
    void TryNames(const Naming &list)
    {
        Open(list.tab);
        WhenShown<SchemeDialog>([&](SchemeDialog &dialog) {
            // Blanks do not count: two of them are an empty name, and a taken name with a blank
            // behind it is still taken. Both refusals leave the dialog open, so Escape is needed
            // afterwards.
            for (const auto &[name, refusal] :
                 {std::pair(QString("  "), list.whenEmpty), {list.taken + ' ', list.whenTaken}}) {
                Type(dialog, list.field, name);
                ExpectBox(refusal);
                Press(dialog, Qt::Key_F5);
            }
            Press(dialog, Qt::Key_Escape);
        });
        Click(page, "添加");
    }
    // Joins the contents of the scheme tables into one text for comparing before and after. Of
    // c_hyjffa and c_hyjcmx just the named columns are read, so a change in another one, such as
    // hyjffa_bhmx, is not noticed.
    QString Stored()
    {
        return Value("select concat((select string_agg(t::text, '' order by id) "
                     "from c_hyjb t), (select string_agg(t::text, '' order by id) from c_hycz t), (select t "
                     "from c_hyjc t), (select (hyjffa_mc, hyjffa_jffs, hyjffa_xfje, hyjffa_jf, hyjffa_zt, "
                     "hyjffa_bz) from c_hyjffa), (select (hyjcmx_cpbh, hyjcmx_xcxssl, hyjcmx_dckc) from c_hyjcmx))");
    }
};

} // namespace

TEST_F(MemberSchemesTest, NamesAreNeededAndUniqueAndAnUntouchedDialogChangesNothing)
{
    const QString before = Stored();
    for (const Naming &list : {
             Naming{"会员类型设置", "类型名称：", "金卡", "类型名称不能为空！", "该类型已经存在！"},
             Naming{"储值折兑设置", "储值名称：", "充500送50", "储值名称不能为空，请重新输入！",
                    "该储值名称已经存在！"},
             Naming{"会员积分设置", "方案名称：", "消费积分", "方案名称不能为空！", "该积分方案名称已经存在！"},
             Naming{"会员计次设置", "计次或计时名称：", "啤酒卡", "计次或计时名称不能为空！",
                    "该计次、计时方式名称已经存在！"},
         }) {
        TryNames(list);
        WhenShown<SchemeDialog>([](SchemeDialog &dialog) { Press(dialog, Qt::Key_F5); });
        Press(page, Qt::Key_Return);
    }
    EXPECT_EQ(Stored(), before);
    EXPECT_EQ(Value("select string_agg(hyjffamx_bh, ' ' order by id) from c_hyjffamx"), "0801 gone 02");
}

TEST_F(MemberSchemesTest, APlanByVisitKeepsOnlyWhatIsShown)
{
    Open("会员积分设置");
    WhenShown<TF_hyjffa_add>([](TF_hyjffa_add &plan) {
        Type(plan, "每消费", "50");
        ClickCell(plan, "凉菜");
        ExpectBox("确定要删除该菜类信息吗？?");
        Press(plan, Qt::Key_Delete);
        Click(plan, "禁用");
        Type(plan, "每消费", "0.05"); // far too many points
        // One point for each 0.05 makes 100 / 0.05 = 2000 points.
        ExpectBox("按[消费积分]，消费100元积2000分。<br>确定这样保存吗？", Answer::No);
        Press(plan, Qt::Key_F5);
        Type(plan, "每消费", "50");
        Type(plan, "积分方式：", "按消费次数");
        Type(plan, "方案名称：", "到店积分");
        // The first two Returns move on to the points field, the 5 goes in there, and the last
        // Return saves. The 50 typed for spending is no longer shown in a plan by visits, so it is
        // stored as 0.
        for (const Qt::Key key : {Qt::Key_Return, Qt::Key_Return, Qt::Key_5, Qt::Key_Return}) Press(plan, key);
    });
    Click(page, "修改");
    EXPECT_EQ(Value("select concat_ws('|', hyjffa_jffs, hyjffa_xfje::int, hyjffa_jf::int, hyjffa_zt, hyjffa_bhmx, "
                    "hyjffa_bz) from c_hyjffa"),
              "2|0|5|0|1|每次消费积5分");

    ClickCell(page, "啤酒", {}, Qt::RightButton);
    ExpectBox("确定要删除该积分方案中的菜品信息吗?");
    Click(page, "删除菜品");
    // The category went in the dialog and the beer, 0801, from the page's menu, which leaves the
    // entry gone.
    EXPECT_EQ(Value("select string_agg(hyjffamx_bh, ' ') from c_hyjffamx"), "gone");

    Grid &types = Open("会员类型设置"); // a type gives up the stopped plan when it is saved
    WhenShown<TF_khlx_add>([](TF_khlx_add &type) { Press(type, Qt::Key_F5); });
    Press(page, Qt::Key_Return);
    EXPECT_EQ(types.Current()->Text("yhfa_mc") + types.Current()->Text("hyjffa_mc"), "会员九折不参与积分");
}

TEST_F(MemberSchemesTest, ABonusAboveThePaymentAsks)
{
    Open("储值折兑设置");
    WhenShown<SchemeDialog>([](SchemeDialog &dialog) {
        Type(dialog, "储值名称：", "充200");
        Type(dialog, "储值金额：", "200");
        Type(dialog, "赠送金额：", "230"); // meant as the total
        ExpectBox("会员交费200.00元，另外赠送230.00元，卡内将存入430.00元。<br>确定这样保存吗？", Answer::No);
        Press(dialog, Qt::Key_F5);
        // After the No the focus is back on the bonus with its text selected, so 30 replaces 230.
        // Being less than the 200 paid, it is saved without a question.
        QTest::keyClicks(dialog.focusWidget(), "30");
        Press(dialog, Qt::Key_F5);
    });
    Click(page, "添加");
    EXPECT_EQ(Value("select hycz_zsje from c_hycz where hycz_mc = '充200'"), "30.0000");
}

TEST_F(MemberSchemesTest, WhatIsInUseStaysAndWhatGoesLeavesNothingBehind)
{
    const auto remove = [this](const QString &tab, const QString &box) {
        Open(tab);
        ExpectBox(box);
        Press(page, Qt::Key_Delete);
    };
    remove("会员类型设置", "该会员类型已经有会员在使用，不能被删除！");
    remove("会员积分设置", "该积分方案已经有会员类型在使用，不能被删除！");
    MemberTypes types(dm.db);
    const MemberType gold = MemberType::From(types.List().front());
    // The rules refuse by themselves, without relying on the page having looked first.
    EXPECT_THROW(types.Remove(gold.row), Error); // also when it came into use while the operator was asked
    EXPECT_THROW(PointsPlanSetup(dm.db).Remove(gold.pointsPlan), Error);
    EXPECT_EQ(types.List().size(), 2u);

    // Nobody has a type now and no type has a plan, so each can be removed. The variable gold
    // still names its old plan, and saving it must fail once that plan is gone.
    dm.db.ExecuteScript("update c_hygl set m_lxbh = ''; update c_hyjb set hyjb_jffabh = ''");
    remove("会员积分设置", "是否要删除该积分方案信息?");
    EXPECT_THROW(types.Save(gold), Error); // from a dialog that stood open meanwhile
    remove("会员类型设置", "确定要删除该会员类型信息吗?");
    remove("储值折兑设置", "是否要删除储值折兑比例?");
    remove("会员计次设置", "是否要删除该计次或计时信息?");
    // Of two types and two bonuses one each is left. The plan and the package are gone together
    // with their entries, hence the four zeros.
    EXPECT_EQ(
        Value("select concat((select count(*) from c_hyjb), (select count(*) from c_hycz), (select count(*) "
              "from c_hyjffa), (select count(*) from c_hyjffamx), (select count(*) from c_hyjc), (select count(*) "
              "from c_hyjcmx))"),
        "110000");
}
