#include "screens/discounts/tfsys_agio.h"

#include "rules/catalogue/menus.h"
#include "screens/catalogue/tfsearchfood.h"
#include "screens/discounts/tfagioplan.h"
#include "screens/discounts/tfagioplanedit.h"
#include "screens/discounts/tfspecprice.h"
#include "screens/discounts/tfspecpriceedit.h"
#include "tests/screens/catalogue/setup_page_test.h"

#include <QtTest/QTest>

class DiscountPageTest : public SetupPageTest<tfsys_agio> {
protected:
    QString Rules(const QString &plan)
    {
        return Value("select string_agg(concat_ws('|', yhfamx_yhlx, yhfamx_xmbh, trim_scale(yhfamx_dzbl), "
                     "trim_scale(yhfamx_tjje), yhfamx_tjxmbh), ' ' order by id) from c_yhfamx where yhfamx_fabh = $1",
                     plan);
    }
    static void PickFound(const QString &text)
    {
        WhenShown<tfsearchfood>([=](tfsearchfood &picker) {
            Type(picker, "输入菜品信息查询：", text);
            Press(picker, Qt::Key_Return);
        });
    }
};

TEST_F(DiscountPageTest, APlanHasSpecialRatesWithConditions)
{
    Grid &plans = Open("优惠方案设置");
    SavePicture(page, "discount_plans");
    WhenShown<tfagioplan>([](tfagioplan &dialog) {
        ExpectBox("优惠方案名称尚未填写！");
        Press(dialog, Qt::Key_F5);
        Type(dialog, "方案名称：", "会员九折");
        ExpectBox("优惠方案名称[会员九折]已经存在。不允许保存！");
        Press(dialog, Qt::Key_F5);
        Type(dialog, "方案名称：", "店庆");

        // A dish first: it is written after the categories all the same.
        auto *tabs = dialog.findChild<QTabWidget *>();
        tabs->setCurrentIndex(2);
        WhenShown<tfagioplanedit>([](tfagioplanedit &rule) {
            ExpectBox("打折项目尚未选择！");
            Press(rule, Qt::Key_F5);
            PickFound("GBJD");
            Press(rule, Qt::Key_Space);
            Click(rule, "消费了");
            ExpectBox("执行折扣比例时要满足的指定的消费项目尚未设置！");
            Press(rule, Qt::Key_F5);
            PickFound("啤酒");
            Press(rule, Qt::Key_Space);
            ExpectBox("折扣比例为0，表示打折项目[宫保鸡丁]将会免费。<br>折扣比例确定设置为0吗？", Answer::No);
            Press(rule, Qt::Key_F5);
            Type(rule, "折扣比例：", "1.5");
            ExpectBox("折扣比例的取值范围只能是0~1之间的数值！");
            Press(rule, Qt::Key_F5);
            Type(rule, "折扣比例：", "0.1"); // meant: 10 % off
            ExpectBox("折扣比例为0.1，表示打折项目[宫保鸡丁]原价100元只收10元。<br>折扣比例确定设置为0.1吗？",
                      Answer::No);
            Press(rule, Qt::Key_F5);
            Type(rule, "折扣比例：", "0.5");
            SavePicture(rule, "discount_rule");
            Press(rule, Qt::Key_F5);
        });
        Click(dialog, "添加");
        tabs->setCurrentIndex(0);
        WhenShown<tfagioplanedit>([](tfagioplanedit &rule) {
            Type(rule, "打折项目：", "酒水");
            Type(rule, "折扣比例：", "0.8");
            Press(rule, Qt::Key_F5);
        });
        Click(dialog, "添加");
        SavePicture(dialog, "discount_plan");

        Type(dialog, "整单折扣比例：", "0");
        ExpectBox("折扣比例为0，表示本优惠方案[店庆]所涉及项目将会免费。<br>整单折扣比例确定设置为0吗？", Answer::No);
        Press(dialog, Qt::Key_F5);
        Type(dialog, "整单折扣比例：", "9");
        ExpectBox("折扣比例的取值范围只能是0~1之间的数值！");
        Press(dialog, Qt::Key_F5);
        Type(dialog, "整单折扣比例：", "0.4");
        const QString question = "折扣比例为0.4，表示本优惠方案[店庆]所涉及项目原价100元只收40元。<br>"
                                 "整单折扣比例确定设置为0.4吗？";
        ExpectBox(question, Answer::No);
        Press(dialog, Qt::Key_F5);
        Type(dialog, "整单折扣比例：", "0.9");
        Press(dialog, Qt::Key_F5);
    });
    Click(page, "添加");
    const QString code = plans.Current()->Text("yhfa_bh");
    EXPECT_EQ(Rules(code), "0|03|0.8|0| 2|0301|0.5|0|0801");
    EXPECT_EQ(Value("select concat_ws('|', trim_scale(yhfa_zddzbl), yhfa_jcsdbh, yhfa_sfyxq, yhfa_yxqks) from c_yhfa "
                    "where yhfa_bh = $1",
                    code),
              "0.9|*|0|" + Today().toString(Qt::ISODate));

    // The period belongs to another program, and a category is gone.
    dm.db.Execute("insert into c_jcsd (jcsd_bh, jcsd_mkbh) values ('X', 1)");
    dm.db.Execute("update c_yhfa set yhfa_jcsdbh = 'X' where yhfa_bh = $1", code);
    dm.db.Execute("update c_yhfamx set yhfamx_xmbh = '77' where yhfamx_fabh = $1 and yhfamx_yhlx = 0", code);
    page.FormShow();
    WhenShown<tfagioplan>([](tfagioplan &dialog) {
        WhenShown<tfagioplanedit>([](tfagioplanedit &rule) {
            ExpectBox("打折项目尚未选择！");
            Press(rule, Qt::Key_F5);
            Press(rule, Qt::Key_Escape);
        });
        Click(dialog, "修改");
        Press(dialog, Qt::Key_F5);
    });
    Press(page, Qt::Key_Return);
    EXPECT_EQ(Value("select yhfa_jcsdbh from c_yhfa where yhfa_bh = $1", code), "X");
    EXPECT_EQ(Rules(code), "0|77|0.8|0| 2|0301|0.5|0|0801");

    ExpectBox("确定要删除该优惠方案信息吗？");
    Click(page, "删除");
    EXPECT_THAT(Value("select xtrz_nr from c_xtrz order by id desc").toStdString(),
                testing::HasSubstr("，对单个菜品项目特殊折扣：宫保鸡丁 折扣比例0.5"));
}

// It was proposed as today, and the plan was over the next morning.
TEST_F(DiscountPageTest, APlanForALimitedTimeNeedsItsEnd)
{
    Open("优惠方案设置");
    WhenShown<tfagioplan>([](tfagioplan &dialog) {
        Type(dialog, "方案名称：", "店庆");
        Click(dialog, "本方案有有效期限 ");
        SavePicture(dialog, "plan_without_end");
        ExpectBox("请填写失效时间！");
        Press(dialog, Qt::Key_F5);
        QTest::keyClicks(dialog.focusWidget(), Today().addYears(1).toString("yyyyMMdd"));
        SavePicture(dialog, "plan_with_end");
        Press(dialog, Qt::Key_F5);
    });
    Click(page, "添加");
    EXPECT_EQ(Value("select yhfa_yxqjs from c_yhfa where yhfa_mc = '店庆'"), Today().addYears(1).toString(Qt::ISODate));
}

TEST_F(DiscountPageTest, ASpecialThatIsNoneAsks)
{
    Grid &specials = Open("特价设置");
    ClickCell(page, "水煮鱼"); // 78 on the menu
    const auto change = [&](const char *price, const char *memberPrice, const QString &unlikely) {
        WhenShown<tfspecpriceedit>([=](tfspecpriceedit &special) {
            Type(special, "标准特价：", price);
            Type(special, "会员特价：", memberPrice);
            if (!unlikely.isEmpty()) ExpectBox(unlikely + "确定这样保存吗？");
            Press(special, Qt::Key_F5);
        });
        specials.setFocus();
        Press(page, Qt::Key_Return);
    };
    const QString usual = "元，高于[水煮鱼]在菜单上的价格78.00元。<br>";
    change("580", "520", "标准特价580.00" + usual + "会员特价520.00" + usual);
    change("580", "52", "");
    change("0", "", "标准特价是0.00元，顾客点[水煮鱼]不用付款。<br>");
    change("78", "70", "");
}

TEST_F(DiscountPageTest, SpecialPricesAreFilteredChangedAndClearedByMenu)
{
    dm.db.ExecuteScript("insert into c_cd (cd_bh, cd_mc) values ('M', '包间菜单');"
                        "insert into c_tjcp (tjcp_cdbh, tjcp_cpbh) values ('M', '0301'), ('M', '0302'), ('M', '0303')");
    Grid &specials = Open("特价设置");
    WhenShown<tfspecpriceedit>([](tfspecpriceedit &special) {
        for (const char *day : {"星期三", "星期日"}) Click(special, day);
        Type(special, "适用时段：", "午餐");
        Press(special, Qt::Key_F5);
    });
    DoubleClickCell(page, "鱼香肉丝");
    EXPECT_EQ(specials.Current()->Text("tjcp_xq"), "73");
    ClickCell(page, "日三");
    Type(page, "就餐时段：", "午餐");
    EXPECT_EQ(specials.GetRows().size(), 1u); // without those for all periods
    ExpectBox("确定要删除菜单[包间菜单]中的特价菜品[鱼香肉丝]吗？");
    ClickInMenu(specials, "删除特价菜品");

    Type(page, "就餐时段：", "所有时段");
    Type(page, "特价菜品查询：", "mpdf");
    EXPECT_EQ(specials.GetRows().size(), 3u);
    Click(page, "查询");
    EXPECT_EQ(specials.GetRows().size(), 1u);
    WhenShown<tfspecprice>([](tfspecprice &picker) { // on the menu of the chosen row
        ExpectBox("确定要删除菜单[包间菜单]中的所有特价菜品吗？");
        Click(picker, "清空");
        Press(picker, Qt::Key_Escape);
    });
    Click(page, "添加");
    ASSERT_EQ(specials.AllRows().size(), 1u);
    EXPECT_EQ(specials.AllRows().front().Text("cpxx_mc"), "水煮鱼");
}

// No table may have the built-in menu.
TEST_F(DiscountPageTest, TheFirstSpecialIsForTheDefaultMenu)
{
    dm.db.Execute("delete from c_tjcp");
    Menus(dm.db).Save({.name = "大厅菜单", .isDefault = true});
    Open("特价设置");
    WhenShown<tfspecprice>([](tfspecprice &picker) {
        EXPECT_EQ(picker.findChild<ChoiceEdit *>()->currentText(), "大厅菜单");
        Press(picker, Qt::Key_Escape);
    });
    Click(page, "添加");
}
