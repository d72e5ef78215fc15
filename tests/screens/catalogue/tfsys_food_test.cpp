/*
 * Exercises the dish page: the dish dialog with its checks, recipe and prices, the search, and the
 * big and small categories. A test mostly opens a list, goes to a row, scripts the dialog with
 * WhenShown and then triggers it, since the script must be waiting when the dialog appears.
 * Results are read back from c_cpxx, c_cpcf and c_cdmx through the helpers of the fixture. Boxes
 * are announced in the order in which they are to appear, which also fixes the order of the
 * checks.
 */
#include "screens/catalogue/tfsys_food.h"

#include "screens/catalogue/category_edit.h"
#include "screens/catalogue/category_panel.h"
#include "screens/catalogue/tffoodbigtype.h"
#include "screens/catalogue/tffoodcontain.h"
#include "screens/catalogue/tffoodcontainedit.h"
#include "screens/catalogue/tffoodedit.h"
#include "screens/catalogue/tffoodsmalltype.h"
#include "tests/screens/catalogue/setup_page_test.h"
#include "ui/forms/tfinputmsg.h"

#include <QTreeWidget>
#include <QtTest/QTest>

class DishPageTest : public SetupPageTest<tfsys_food> {
protected:
    // The column list is pasted into the SQL, so it must be a literal of the test; the name goes
    // in as a parameter. concat_ws skips nulls, so a null column would vanish from the result
    // along with its separator.
    QString Stored(const QString &name, const QString &columns)
    {
        return Value("select concat_ws('|', " + columns + ") from c_cpxx where cpxx_mc = $1", name);
    }
    // Each component reads as kind, code, x and quantity: 10601x2 is kind 1 (a dish), code 0601,
    // twice, while 0101x0.8 is kind 0 (goods), code 101. Sorting by id means that a component
    // whose quantity is changed in place keeps its position.
    QString Components(const QString &dish)
    {
        return Value(
            "select string_agg(cpcf_cflx || cpcf_cfbh || 'x' || trim_scale(cpcf_cfsl), ' ' order by c_cpcf.id) "
            "from c_cpcf join c_cpxx on cpxx_bh = cpcf_cpbh where cpxx_mc = $1",
            dish);
    }
    // Finds a component, and takes so much of it.
    static void Take(tffoodcontain &form, const QString &search, const QString &name, const QString &quantity)
    {
        Type(form, search, name);
        WhenShown<tffoodcontainedit>([=](tffoodcontainedit &dialog) {
            // The quantity dialog labels its field differently for dishes and goods, so the label
            // follows from the search field that was used.
            Type(dialog, search.contains("菜品") ? "菜品数量：" : "物料数量：", quantity);
            SavePicture(dialog, "component_quantity");
            Press(dialog, Qt::Key_Return);
        });
        Click(form, "增加");
    }
};

TEST_F(DishPageTest, ADishIsCheckedInOrderAndSavedWithItsRecipe)
{
    Grid &dishes = Open("菜品信息管理");
    SavePicture(page, "dishes");
    WhenShown<tffoodedit>([this](tffoodedit &dialog) {
        // The dialog reports one problem at a time. Each step below mends just the field last
        // complained about, so the next message proves which check follows.
        const auto refuses = [&](const QString &text) {
            ExpectBox(text);
            Press(dialog, Qt::Key_F5);
        };
        refuses("菜品类别尚未选择！");
        WhenShown<CategoryPanel>([](CategoryPanel &panel) {
            auto *tree = panel.findChild<QTreeWidget *>();
            Press(panel, Qt::Key_F5);
            EXPECT_TRUE(panel.isVisible()) << "a big category can't be chosen";
            // The name may occur at more than one level. The last match is taken because a big
            // category, which can't be chosen, comes before the small ones beneath it.
            tree->setCurrentItem(tree->findItems("热菜", Qt::MatchExactly | Qt::MatchRecursive).last());
            SavePicture(panel, "category_tree");
            Press(panel, Qt::Key_Return);
        });
        Press(dialog, Qt::Key_Space);
        // A new dish comes with a proposed code, so the field has to be emptied to reach this
        // check.
        Type(dialog, "菜品编号：", "");
        refuses("菜品编号尚未设置！");
        Type(dialog, "菜品编号：", "8/1");
        refuses("菜品编号中，不能使用字符[/]！");
        Type(dialog, "菜品编号：", "0301");
        refuses("该菜品编号已经存在。请检查确认！");
        Type(dialog, "菜品编号：", "801");
        refuses("菜品名称尚未填写！");
        Type(dialog, "菜品名称：", "宫保鸡丁");
        refuses("该菜品名称已经存在。请检查确认！");
        Type(dialog, "菜品名称：", "白切鸡");
        refuses("请为商品选择一个将要使用的计价单位！");
        Type(dialog, "计价单位：", "份");
        // Charging by time needs a plan. Going back to a fixed price lifts that demand, and the
        // dish can be saved without one.
        Type(dialog, "计价方式：", "采用按时计价");
        refuses("商品的计时方案尚未选择！");
        Type(dialog, "计价方式：", "按指定销售价");
        Type(dialog, "标准售价：", "48");

        WhenShown<tffoodcontain>([](tffoodcontain &form) {
            Take(form, "物料查找：", "鸡胸肉", "0.75");
            Take(form, "物料查找：", "鸡蛋", "1");
            Take(form, "物料查找：", "鸡胸肉", "0.8"); // it is there already: its quantity changes
            SavePicture(form, "components");
            Press(form, Qt::Key_Escape);
        });
        Click(dialog, "设置组合成份");
        SavePicture(dialog, "dish");

        // With this ticked, F5 saves the dish and keeps the dialog open for the next one.
        Click(dialog, "继续添加新菜品信息");
        Click(dialog, "需要称重");
        Press(dialog, Qt::Key_F5);
        const auto isNoted = [&](const QString &note) {
            return std::ranges::any_of(dialog.findChildren<QLabel *>(),
                                       [&](const QLabel *label) { return label->text().startsWith(note); });
        };
        // What is carried over to the next dish is spelled out, so that it isn't saved unnoticed.
        // Once weighing is unticked below, the note names the recipe alone.
        EXPECT_TRUE(isNoted("注意：仍保留着[白切鸡]的“需要称重”、组合成份。"));
        SavePicture(dialog, "next_dish");
        Type(dialog, "菜品名称：", "盐水鸡"); // the next one, of the same kind
        Click(dialog, "需要称重");
        EXPECT_TRUE(isNoted("注意：仍保留着[白切鸡]的组合成份。"));
        // The price isn't carried over: it is back at zero, and that raises the question.
        ExpectBox("标准售价是0.00元，顾客点[盐水鸡]不用付款。<br>确定这样保存吗？", Answer::No);
        Press(dialog, Qt::Key_F5);
        // The keys go to whatever has the focus, so this works only if answering No puts the
        // operator back in the standard price field.
        QTest::keyClicks(dialog.focusWidget(), "46");
        Press(dialog, Qt::Key_F5);
        EXPECT_TRUE(isNoted("注意：仍保留着[盐水鸡]的组合成份。"));
        Press(dialog, Qt::Key_Escape);
    });
    Click(page, "添加");
    EXPECT_EQ(dishes.Current()->Text("cpxx_mc"), "盐水鸡");
    EXPECT_FALSE(Value("select string_agg(xtrz_nr, '') from c_xtrz").contains("继续添加")) << "that is no setting";
    // No member price was typed; it took over the standard price of 48. BQJ was derived from the
    // name, as nobody typed that either.
    EXPECT_EQ(Stored("白切鸡", "cpxx_bh, cpxx_jm, cpxx_xlbh, cpxx_dw, cpxx_bzdj, cpxx_hydj"),
              "801|BQJ|03|份|48.0000|48.0000");
    // Chicken was taken twice, 0.75 and then 0.8, and is stored once with the later quantity.
    EXPECT_EQ(Components("白切鸡"), "0101x0.8 0105x1");
    // Just the prefix of the code is compared, as the rest is generated.
    EXPECT_EQ(Stored("盐水鸡", "left(cpxx_bh, 2), cpxx_xlbh, cpxx_bzdj"), "FN|03|46.0000");
    EXPECT_EQ(Components("盐水鸡"), Components("白切鸡"));
}

TEST_F(DishPageTest, WhatAPriceCantMeanIsOneQuestion)
{
    // Goes back to the same dish every time, so that each change starts from what the previous one
    // stored.
    const auto change = [&](std::function<void(tffoodedit &)> act) {
        Open("菜品信息管理").GoTo("0301");
        WhenShown<tffoodedit>(act);
        Press(page, Qt::Key_Return);
    };
    change([](tffoodedit &dialog) {
        WhenShown<tffoodcontain>([](tffoodcontain &form) {
            Take(form, "物料查找：", "鸡胸肉", "150"); // grams, where pounds are meant
            Press(form, Qt::Key_Escape);
        });
        Click(dialog, "设置组合成份");
        Type(dialog, "会员售价：", "0");
        // Two doubts share one box: a member price of zero, and a recipe that costs more than the
        // dish. 150 pounds come to 1800.00, that is 12.00 a pound, against a price of 38.00.
        const QString question =
            "会员售价是0.00元，会员点[宫保鸡丁]不用付款。<br>"
            "[宫保鸡丁]的成份要1800.00元（鸡胸肉150斤），高于标准售价38.00元。<br>确定这样保存吗？";
        ExpectBox(question, Answer::No);
        Press(dialog, Qt::Key_F5);
        // No saved nothing, so the same question returns at the next F5. After the default answer,
        // the question about the menus follows as a box of its own.
        ExpectBox(question);
        ExpectBox("顾客按菜单上的价格付款。<br>菜单[默认菜单]也使用新价格吗？<br>会员价：34.00 → 0.00", Answer::No);
        Press(dialog, Qt::Key_F5);
    });
    EXPECT_EQ(Components("宫保鸡丁"), "0101x150");
    change([](tffoodedit &dialog) { // what was so before isn't asked again
        Type(dialog, "第一别名：", "宫爆");
        Press(dialog, Qt::Key_F5);
    });
    change([](tffoodedit &dialog) { // its price is agreed with the guests
        Click(dialog, "时价菜");
        Type(dialog, "标准售价：", "0");
        // For a dish marked 时价菜 a standard price of zero raises no doubt; what remains is the
        // question about the menu.
        ExpectBox("顾客按菜单上的价格付款。<br>菜单[默认菜单]也使用新价格吗？<br>标准价：38.00 → 0.00");
        Press(dialog, Qt::Key_F5);
    });
    EXPECT_EQ(Stored("宫保鸡丁", "cpxx_mc1, cpxx_bzdj"), "宫爆|0.0000");
}

// No list showed such a dish, and no kitchen got a ticket for it.
TEST_F(DishPageTest, NoDishIsLostInTheBuiltInCategory)
{
    // Puts the dish straight into the built-in category, a state that the dialog itself doesn't
    // offer.
    dm.db.Execute("update c_cpxx set cpxx_xlbh = cpxl_bh from c_cpxl where cpxl_xtnz = 1 and cpxx_bh = '0301'");
    Open("菜品信息管理").GoTo("0301");
    WhenShown<tffoodedit>([](tffoodedit &dialog) {
        // findText gives -1 when nothing matches. As the category isn't on offer, the field counts
        // as not chosen, and saving is refused until a real one is picked.
        EXPECT_EQ(dialog.findChild<CategoryTreeEdit *>()->findText("抛转", Qt::MatchContains), -1);
        ExpectBox("菜品类别尚未选择！");
        Press(dialog, Qt::Key_F5);
        Type(dialog, "菜品类别：", "热菜");
        Press(dialog, Qt::Key_F5);
    });
    Click(page, "修改");
    EXPECT_EQ(Stored("宫保鸡丁", "cpxx_xlbh"), "03");
}

// A menu with prices of its own keeps them.
TEST_F(DishPageTest, MenusThatHadTheOldPriceMayTakeTheNewOne)
{
    // The second menu asks 48 where the dish costs 38, so it has a price of its own. The default
    // menu still has the 38 and is the one the question names.
    dm.db.ExecuteScript(
        "insert into c_cd (cd_bh, cd_mc) values ('ROOMS', '包厢菜单');"
        "insert into c_cdmx (cdmx_cdbh, cdmx_cpbh, cdmx_cpbzdj, cdmx_cphydj) values ('ROOMS', '0301', 48, 34)");
    const auto raise = [&](const char *price, const QString &change, Answer answer) {
        Open("菜品信息管理").GoTo("0301");
        WhenShown<tffoodedit>([&](tffoodedit &dialog) {
            Type(dialog, "标准售价：", price);
            ExpectBox("顾客按菜单上的价格付款。<br>菜单[默认菜单]也使用新价格吗？<br>标准价：" + change, answer);
            Press(dialog, Qt::Key_F5);
            // Cancel returns to the dialog, which must then be closed by hand. Yes and No both
            // save and close it.
            if (answer == Answer::Cancel) Press(dialog, Qt::Key_Escape);
        });
        Click(page, "修改");
        return Value(
                   "select string_agg(concat(trim_scale(cdmx_cpbzdj), '/', trim_scale(cdmx_cphydj)), ' ' order by id) "
                   "from c_cdmx where cdmx_cpbh = '0301'") +
               ", " + Value("select trim_scale(cpxx_bzdj) from c_cpxx where cpxx_bh = '0301'");
    };
    // Reads as standard/member price for each menu, then the price of the dish. Cancel changes
    // nothing; Yes moves the default menu and the dish to 42; No moves just the dish, to 45. The
    // 48 of the other menu stays throughout.
    EXPECT_EQ(raise("42", "38.00 → 42.00", Answer::Cancel), "38/34 48/34, 38");
    EXPECT_EQ(raise("42", "38.00 → 42.00", Answer::Yes), "42/34 48/34, 42");
    EXPECT_EQ(Value("select xtrz_nr from c_xtrz where xtrz_lx = '修改菜单价格'"),
              "菜单：默认菜单，菜品：宫保鸡丁，标准价格：原38.00元，现42.00元");
    EXPECT_EQ(raise("45", "42.00 → 45.00", Answer::No), "42/34 48/34, 45");
}

TEST_F(DishPageTest, MembersPayTheNewPriceWhereTheyHadNoneOfTheirOwn)
{
    // Member and standard price are made equal, in the dish and in its menus; that is how a dish
    // without a member price of its own looks.
    dm.db.ExecuteScript("update c_cpxx set cpxx_hydj = cpxx_bzdj where cpxx_bh = '0301';"
                        "update c_cdmx set cdmx_cphydj = cdmx_cpbzdj where cdmx_cpbh = '0301'");
    Open("菜品信息管理").GoTo("0301");
    WhenShown<tffoodedit>([](tffoodedit &dialog) {
        Type(dialog, "标准售价：", "42");
        // Only the standard price is typed, yet both go from 38 to 42. In the test before this
        // one, a member price of 34 stayed as it was.
        ExpectBox("顾客按菜单上的价格付款。<br>菜单[默认菜单]也使用新价格吗？<br>标准价：38.00 → 42.00<br>"
                  "会员价：38.00 → 42.00");
        Press(dialog, Qt::Key_F5);
    });
    Click(page, "修改");
    EXPECT_EQ(Stored("宫保鸡丁", "cpxx_hydj"), "42.0000");
}

TEST_F(DishPageTest, GoodsAndDishesNeverStandTogether)
{
    Open("菜品信息管理").GoTo("0301");
    const QString toSetMenu =
        "当前菜品项目的组合成份中已包含有物料信息。<br>若设置为套餐项目，这些物料信息将会被清除！<br>确定设置为套餐项目吗？";
    WhenShown<tffoodedit>([&](tffoodedit &dialog) {
        // No leaves the dish as it was, so the F5 that follows saves it with its goods still in
        // the recipe.
        ExpectBox(toSetMenu, Answer::No);
        Click(dialog, "套餐项目");
        Press(dialog, Qt::Key_F5);
    });
    Press(page, Qt::Key_Return);
    EXPECT_EQ(Components("宫保鸡丁"), "0101x0.5");

    WhenShown<tffoodedit>([&](tffoodedit &dialog) {
        ExpectBox(toSetMenu);
        Click(dialog, "套餐项目"); // and the kitchen is to hear of its dishes
        WhenShown<tffoodcontain>([](tffoodcontain &form) {
            EXPECT_EQ(form.findChildren<QLabel *>().size() > 0, true);
            // For a set menu the form searches dishes, not goods. The result is 10601x2 alone: the
            // chicken was cleared when the question was confirmed.
            Take(form, "菜品查找：", "米饭", "2");
            Click(form, "关闭");
        });
        Click(dialog, "设置组合成份");
        SavePicture(dialog, "set_menu");
        Press(dialog, Qt::Key_F5);
    });
    Press(page, Qt::Key_Return);
    EXPECT_EQ(Components("宫保鸡丁"), "10601x2");
    EXPECT_EQ(Stored("宫保鸡丁", "cpxx_sftcxm, cpxx_sfdytcmx"), "1|1");
}

TEST_F(DishPageTest, ARenamedCategoryKeepsItsDishes)
{
    Open("菜品信息管理").GoTo("0301");
    WhenShown<tffoodedit>([&](tffoodedit &dialog) {
        // The rename happens while the dialog still shows the old name. Saving must go by the
        // category's code, since a lookup by name would find nothing.
        dm.db.Execute("update c_cpxl set cpxl_mc = '小炒' where cpxl_bh = '03'"); // at another station
        Press(dialog, Qt::Key_F5);
    });
    Press(page, Qt::Key_Return);
    EXPECT_EQ(Stored("宫保鸡丁", "cpxx_xlbh, cpxx_dlbh"), "03|02");

    ExpectBox("该菜品已经发生过业务或存在以该菜品为成份的套餐，不允许删除！");
    Press(page, Qt::Key_Delete);
    WhenShown<TfInputMsg>([](TfInputMsg &box) {
        Type(box, "菜品[宫保鸡丁]的简码设置为：", "KPC");
        Press(box, Qt::Key_F5);
    });
    ClickInMenu(page, "修改简码");
    // The new short code is stored in capitals but typed in small letters, so the search must
    // ignore case.
    Type(page, "输入菜品信息查找：", "kpc");
    EXPECT_EQ(Open("菜品信息管理").GetRows().size(), 1);
}

TEST_F(DishPageTest, ADishIsFoundByItsWholeCodeFirst)
{
    // 00301 contains 0301, so both dishes match the search. The one whose code is equal has to
    // become the current row.
    dm.db.Execute("update c_cpxx set cpxx_bh = '00301' where cpxx_mc = '红烧肉'");
    Grid &dishes = Open("菜品信息管理");
    Type(page, "输入菜品信息查找：", "0301");
    EXPECT_EQ(dishes.Current()->Text("cpxx_mc"), "宫保鸡丁");
}

TEST_F(DishPageTest, TheBarcodeOfANewPackageReplacesTheOldOne)
{
    const QString old = "6901234567892", now = "6901234567908";
    dm.db.Execute("update c_cpxx set cpxx_txm = $1 where cpxx_mc = '可乐'", {old});
    Open("菜品信息管理");
    Type(page, "输入菜品信息查找：", "可乐");
    WhenShown<tffoodedit>([&](tffoodedit &dialog) {
        const auto fields = dialog.findChildren<QLineEdit *>();
        // The field is found by the old barcode it shows. The result is dereferenced unchecked, so
        // the update above must have given the dish that barcode.
        QLineEdit &barcode = **std::ranges::find(fields, old, &QLineEdit::text);
        ClickAt(barcode, barcode.rect().center());
        // Nothing clears the field first. The click has to select the old barcode, or the new
        // digits would be added to it.
        QTest::keyClicks(&barcode, now);
        Press(dialog, Qt::Key_F5);
    });
    Click(page, "修改");
    EXPECT_EQ(Stored("可乐", "cpxx_txm"), now);
}

TEST_F(DishPageTest, Categories)
{
    Grid &big = Open("菜品大类设置");
    SavePicture(page, "big_categories");
    WhenShown<tffoodbigtype>([](tffoodbigtype &dialog) {
        Type(dialog, "大类名称：", "抛转"); // the built-in one isn't listed, but counts
        ExpectBox("该菜品大类名称已经存在！");
        Press(dialog, Qt::Key_F5);
        Type(dialog, "大类名称：", "外卖");
        SavePicture(dialog, "big_category");
        Press(dialog, Qt::Key_F5);
    });
    Click(page, "添加");
    EXPECT_EQ(big.Current()->Text("cpdl_bh"), "04");
    // Cancel keeps 外卖, which the small category below needs as its parent.
    ExpectBox("确定要删除该菜品大类信息信息吗？", Answer::Cancel);
    Press(page, Qt::Key_Delete);

    Grid &small = Open("菜品小类设置");
    WhenShown<tffoodsmalltype>([](tffoodsmalltype &dialog) {
        Type(dialog, "小类名称：", "凉菜");
        ExpectBox("请选择本菜品小类所属的大类！");
        Press(dialog, Qt::Key_F5);
        Type(dialog, "所属大类：", "外卖");
        // 外卖 is new and has no small categories yet, so the clash is with a 凉菜 under another big
        // one: these names are unique across all big categories.
        ExpectBox("该菜品小类名称已经存在！");
        Press(dialog, Qt::Key_F5);
        Type(dialog, "小类名称：", "便当");
        Click(dialog, "本类菜品不在划菜单上打印");
        SavePicture(dialog, "small_category");
        Press(dialog, Qt::Key_F5);
    });
    Click(page, "添加");
    SavePicture(page, "small_categories");
    // Reads as the big category's name followed by two flags: cpxl_printbackbill is 0 and
    // cpxl_printcheckbill is 1.
    EXPECT_EQ(small.Current()->Text("cpdl_mc") + small.Current()->Text("cpxl_printbackbill") +
                  small.Current()->Text("cpxl_printcheckbill"),
              "外卖01");
}
