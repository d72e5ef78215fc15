/*
 * Plays an operator at the goods pages with typed text, keys and clicks, then reads the database
 * to see what was stored. A test opens a page by its title, tells WhenShown what to do in the next
 * dialog, and then makes the click or key press that opens it. The boxes a step must raise are
 * announced by ExpectBox beforehand in the same way. Several tests change rows by SQL while a
 * dialog is open, to see what saving does with them.
 */
#include "screens/stock/tfsys_goods.h"

#include "screens/catalogue/tfgoodsunit.h"
#include "screens/stock/tfgoodsedit.h"
#include "screens/stock/tfgoodstype.h"
#include "screens/stock/tfunitconvert.h"
#include "tests/screens/catalogue/setup_page_test.h"

#include <QtTest/QTest>

class GoodsPageTest : public SetupPageTest<tfsys_goods> {};

TEST_F(GoodsPageTest, GoodsAreSoldThroughADish)
{
    Grid &goods = Open("物料信息管理");
    SavePicture(page, "goods");
    WhenShown<tfgoodsedit>([this](tfgoodsedit &dialog) {
        // The box comes up during F5, so its text has to be announced first. The dialog must stay
        // open after a refusal, as the next value goes into the same one.
        const auto refuses = [&](const QString &text) {
            ExpectBox(text);
            Press(dialog, Qt::Key_F5);
        };
        Type(dialog, "物料编号：", "101");
        refuses("该物料编号已经存在。请检查确认！");
        Type(dialog, "物料编号：", "201");
        refuses("物料名称尚未填写！");
        Type(dialog, "物料名称：", "可乐");
        refuses("该物料名称已经存在！");
        Type(dialog, "物料名称：", "雪碧");
        refuses("请选择准备使用的基本计量单位！");
        Type(dialog, "基本单位：", "听");
        // The first click opens the part for the dish and the second closes it, so the old height
        // must be back. The third click leaves it open for the steps below.
        const int height = dialog.height();
        for (int press = 0; press < 2; ++press) Click(dialog, "添加一个以此物料为成份的菜品");
        EXPECT_EQ(dialog.height(), height);
        Click(dialog, "添加一个以此物料为成份的菜品");
        refuses("请选择菜品所属类型！");
        // Group 2 lacks the right to set up dishes. std::exchange hands back the old group, which
        // must return before the test goes on.
        const QString group = std::exchange(dm.login.OperatorRightsGroup, "2");
        ExpectBox("当前操作员不具备[菜品设置]的操作权限！");
        Click(dialog, "newCategory");
        dm.login.OperatorRightsGroup = group;
        Type(dialog, "菜品类型：", "酒水");
        Type(dialog, "菜品编号：", "0802");
        refuses("该菜品编号已经存在。请检查确认！");
        Type(dialog, "菜品编号：", "0810");
        // The 7 also sets the member price until 5 is typed there. The 6 typed last must leave
        // that 5 alone: 5.0000 is read below, and 6.0000 for the standard price after the
        // renaming.
        Type(dialog, "标准售价：", "7");
        Type(dialog, "会员售价：", "5"); // it no longer follows
        Type(dialog, "标准售价：", "6");
        SavePicture(dialog, "goods_item");
        Press(dialog, Qt::Key_F5);
    });
    Click(page, "添加");
    // 201 and 0810 in one string: the goods row carries the code of the dish made along with it.
    EXPECT_EQ(goods.Current()->Text("spxx_bh") + goods.Current()->Text("spxx_xsbh"), "2010810");
    EXPECT_EQ(Value("select cpxx_mc || cpxx_dw || cpxx_xlbh || ' ' || cpxx_hydj from c_cpxx where cpxx_bh = '0810'"),
              "雪碧听08 5.0000");

    WhenShown<tfgoodsedit>([](tfgoodsedit &dialog) {
        Type(dialog, "物料名称：", "雪碧(大)");
        EXPECT_FALSE(std::ranges::any_of(dialog.findChildren<QCheckBox *>(), [](const QCheckBox *box) {
            return box->isEnabled() && box->text() == "添加一个以此物料为成份的菜品";
        }));
        Press(dialog, Qt::Key_F5);
    });
    Press(page, Qt::Key_Return);
    // Renaming the goods renames the dish and makes its short code anew, XB(D) from 雪碧(大).
    EXPECT_EQ(Value("select cpxx_mc || cpxx_jm || cpxx_bzdj from c_cpxx where cpxx_bh = '0810'"),
              "雪碧(大)XB(D)6.0000");
    ExpectBox("已经存在以该物料为成份的菜品信息！不允许删除！");
    Press(page, Qt::Key_Delete);
}

TEST_F(GoodsPageTest, AnotherBaseUnitTellsWhatBecomesOfTheStock)
{
    // Tries another base unit and returns the one stored afterwards. The answer No leaves the
    // dialog open, so Escape has to close it. An empty question means that saving must not ask.
    const auto change = [&](const char *code, const QString &unit, const QString &question) {
        Open("物料信息管理").GoTo(code);
        WhenShown<tfgoodsedit>([=](tfgoodsedit &dialog) {
            Type(dialog, "基本单位：", unit);
            if (!question.isEmpty()) ExpectBox(question + "<br>确定这样保存吗？", Answer::No);
            Press(dialog, Qt::Key_F5);
            if (!question.isEmpty()) Press(dialog, Qt::Key_Escape);
        });
        Press(page, Qt::Key_Return);
        return Value("select spxx_dw from s_spxx where spxx_bh = $1", code);
    };
    // The numbers aren't converted: 120 bottles would become 120 cases, hence the question.
    EXPECT_EQ(change("107", "箱", "[啤酒]的库存120瓶将变为120箱，菜品[啤酒]的用量1瓶将变为1箱。"), "瓶");
    // With these rows gone, nothing is counted in the old unit of 103 and the change needs no
    // question.
    dm.db.ExecuteScript("delete from s_kc where kc_spbh = '103'; delete from c_cpcf where cpcf_cfbh = '103'");
    EXPECT_EQ(change("103", "份", ""), "份");
}

// The price of a case, for each bottle.
TEST_F(GoodsPageTest, TheBarcodeOfANewPackageReplacesTheOldOne)
{
    const QString old = "6901234567892", now = "6901234567908";
    dm.db.Execute("update s_spxx set spxx_txm = $1 where spxx_bh = '107'", {old});
    Open("物料信息管理").GoTo("107");
    WhenShown<tfgoodsedit>([&](tfgoodsedit &dialog) {
        const auto fields = dialog.findChildren<QLineEdit *>();
        // The field is found by the barcode it shows, so the update above must come before the
        // dialog opens.
        QLineEdit &barcode = **std::ranges::find(fields, old, &QLineEdit::text);
        ClickAt(barcode, barcode.rect().center());
        QTest::keyClicks(&barcode, now);
        Press(dialog, Qt::Key_F5);
    });
    Press(page, Qt::Key_Return);
    EXPECT_EQ(Value("select spxx_txm from s_spxx where spxx_bh = '107'"), now);
}

TEST_F(GoodsPageTest, GoodsThatCostMoreThanTheirDishAsk)
{
    Open("物料信息管理").GoTo("107");
    WhenShown<tfgoodsedit>([](tfgoodsedit &dialog) {
        Type(dialog, "单位成本：", "48");
        // 48.00 is more than the price of 8.00. After No the same dialog takes 4.5, which is below
        // it and saved without a box.
        ExpectBox("[啤酒]的单位成本48.00元，高于标准售价8.00元。<br>确定这样保存吗？", Answer::No);
        Press(dialog, Qt::Key_F5);
        Type(dialog, "单位成本：", "4.5");
        Press(dialog, Qt::Key_F5);
    });
    Press(page, Qt::Key_Return);
    EXPECT_EQ(Value("select spxx_dj from s_spxx where spxx_bh = '107'"), "4.5000");
}

TEST_F(GoodsPageTest, AGoodsItemHasThreeDifferentUnits)
{
    Open("物料分类设置");
    WhenShown<tfgoodstype>([](tfgoodstype &dialog) {
        Type(dialog, "分类名称：", "日杂");
        Press(dialog, Qt::Key_F5);
    });
    Click(page, "添加");
    SavePicture(page, "goods_types");
    Open("物料单位设置");
    SavePicture(page, "units");

    Grid &goods = Open("物料单位换算设置");
    Type(page, "物料类型：", "日杂"); // the new one is offered at once
    EXPECT_TRUE(goods.GetRows().empty());
    Type(page, "物料类型：", "酒水");
    EXPECT_EQ(goods.GetRows().size(), 2);
    Type(page, "输入物料信息查询：", "kl");
    WhenShown<tfunitconvert>([](tfunitconvert &dialog) {
        struct Case {
            const char *small, *smallRatio, *big;
            QString refusal;
        };
        const auto ratios = dialog.findChildren<QLineEdit *>();
        const QString alike =
            "一种物料的三个计量单位：<br>[“基本单位”、“小单位”、“大单位”]<br>不允许重复。请检查确认！";
        // The small unit may be missing only together with a ratio of 0. Empty with 6 is refused
        // for the small unit, while empty with 0 gets past that check and is refused for the big
        // one.
        for (const Case &c : {
                 Case{"", "6", "箱", "请选择该物料要使用的小单位！"},
                 Case{"瓶", "0", "箱", "小单位和基本单位的换算比例不允许为零！"},
                 Case{"瓶", "-6", "箱", "小单位和基本单位的换算比例不允许小于零！"},
                 Case{"", "0", "", "请选择该物料要使用的大单位！"},
                 Case{"听", "6", "箱", alike},
                 Case{"箱", "6", "箱", alike},
             }) {
            Type(dialog, "小单位：", c.small);
            Type(dialog, "大单位：", c.big);
            ratios[0]->setText(c.smallRatio);
            ExpectBox(c.refusal);
            Press(dialog, Qt::Key_F5);
        }
        Type(dialog, "小单位：", "");
        ratios[0]->setText("0");
        ratios[1]->clear();
        ratios[1]->setFocus();
        // The period must raise the box and stay out of the field, so that 1 and 2 make 12, stored
        // as 12.0000.
        Press(dialog, Qt::Key_1);
        ExpectBox("这里只能输入整数！");
        Press(dialog, Qt::Key_Period);
        Press(dialog, Qt::Key_2);
        SavePicture(dialog, "unit_conversion");
        Press(dialog, Qt::Key_F5);
    });
    Click(page, "大小单位换算比例");
    SavePicture(page, "unit_conversions");
    EXPECT_EQ(goods.Current()->Text("dwzh_ddw") + goods.Current()->Text("dwzh_ddwzhbl"), "箱12.0000");
    ExpectBox("确定要删除菜品[可乐]的单位换算设置吗？");
    Click(page, "删除大小单位换算比例");
    EXPECT_EQ(goods.Current()->Text("dwzh_ddw"), "");
}

TEST_F(GoodsPageTest, UnitsKeepWhatAnotherStationHasStored)
{
    Grid &units = Open("物料单位设置");
    ClickCell(units, "听");
    WhenShown<tfgoodsunit>([this](tfgoodsunit &dialog) {
        dm.db.Execute("update c_dw set dw_syfw = 1 where dw_mc = '听'"); // at another station
        Type(dialog, "显示顺序：", "7");
        Press(dialog, Qt::Key_F5);
    });
    Click(page, "修改");
    // The 7 was typed here and the 1 stored meanwhile. Writing back the whole row as it was read
    // would lose the 1.
    EXPECT_EQ(Value("select concat(dw_xh, ' ', dw_syfw) from c_dw where dw_mc = '听'"), "7 1");
    ClickCell(units, "听");
    // A new row has the same name, but it isn't the one listed, so the page must not delete it.
    dm.db.ExecuteScript("delete from c_dw where dw_mc = '听'; insert into c_dw (dw_mc) values ('听')");
    ExpectBox("所选的物料单位已被其他操作员删除！");
    Click(page, "删除");

    dm.db.Execute("delete from c_dwzh");
    Grid &goods = Open("物料单位换算设置");
    ClickCell(goods, "可乐");
    WhenShown<tfunitconvert>([this](tfunitconvert &dialog) {
        // The dialog opened without a big unit. 箱 as the small one must still be refused, because
        // the comparison has to include the row stored meanwhile.
        dm.db.Execute("insert into c_dwzh (dwzh_spbh, dwzh_ddw, dwzh_ddwzhbl) values ('108', '箱', 24)");
        const auto ratios = dialog.findChildren<QLineEdit *>();
        ratios[0]->setText("6");
        Type(dialog, "小单位：", "箱");
        ExpectBox(UnitConversions::mustDiffer);
        Press(dialog, Qt::Key_F5);
        Type(dialog, "小单位：", "瓶");
        Press(dialog, Qt::Key_F5);
    });
    Click(page, "大小单位换算比例");
    EXPECT_EQ(Value("select concat(dwzh_xdw, trim_scale(dwzh_xdwzhbl), dwzh_ddw, trim_scale(dwzh_ddwzhbl)) "
                    "from c_dwzh where dwzh_spbh = '108'"),
              "瓶6箱24");
}
