/*
 * Tries the floor plan page, with its tabs for tables, areas and table types, against the
 * demonstration data. The fixture shows the page and Open brings one of its tabs to the front;
 * keys and clicks then open dialogs whose handlers were registered with WhenShown beforehand.
 * Checks read the list, the tables behind it and the log. Other operators are played by a second
 * connection or by SQL run behind the page's back.
 */
#include "screens/tables/tfsys_desk.h"

#include "screens/catalogue/tfsearchfood.h"
#include "screens/discounts/tfagioplan.h"
#include "screens/tables/tfdeskarea.h"
#include "screens/tables/tfdeskedit.h"
#include "screens/tables/tfdesktype.h"
#include "screens/tables/tfdesktype_addfood.h"
#include "tests/support/hands.h"
#include "tests/support/test_database.h"
#include "ui/forms/boxes.h"

#include <QTabWidget>

class FloorPlanTest : public DataModuleTest {
protected:
    // Open passes these values as tab indexes, so their order must be that of the tabs on the
    // page.
    enum Tab { Tables, Areas, Types };

    // page is declared after boxes and built after the base, whose dm.db it needs.
    FloorPlanTest() : DataModuleTest(TestDatabase::Demonstration, &boxes), page(dm.db)
    {
        page.FormShow();
        page.show();
    }

    // Brings a tab to the front and returns its list. The list gets the focus so that keys pressed
    // on the page afterwards act on its current row. The cast is unchecked and relies on the tabs
    // being ListPages.
    Grid &Open(Tab tab)
    {
        auto &tabs = *page.findChild<QTabWidget *>();
        tabs.setCurrentIndex(tab);
        Grid &list = static_cast<ListPage *>(tabs.currentWidget())->GetGrid();
        list.setFocus();
        return list;
    }

    BoxPrompts boxes;
    tfsys_desk page;
};

TEST_F(FloorPlanTest, ATableIsCheckedInItsOrder)
{
    Grid &list = Open(Tables);
    SavePicture(page, "tables");
    WhenShown<tfdeskedit>([](tfdeskedit &dialog) {
        struct Case {
            QString field, typed, refusal;
        };
        // The rows build on each other: what one has typed stays for the next, so their sequence
        // fixes the order of the checks. A blank counts as no number. a1 gets past the first check
        // and is refused as taken only when the other fields are filled, with upper and lower case
        // making no difference.
        for (const Case &c : {
                 Case{"餐台编号：", " ", "请填写本餐台的编号信息！"},
                 Case{"餐台编号：", "1/2", "餐台编号中，不能使用字符[/]！"},
                 Case{"餐台编号：", "a1", "请填写餐台的名称！"},
                 Case{"餐台名称：", "吧台零售", "请选择本餐台的类型信息！"},
                 Case{"餐台类型：", "散台", "请选择本餐台的所属区域信息！"},
                 Case{"餐台区域：", "大厅", "餐台可容纳人数必须大于零！"},
                 Case{"容纳人数：", "4", "该餐台编号已经存在。请检查确认！"},
                 Case{"餐台编号：", "A11", "该餐台名称为内置餐台名称。请设置为其它名称！"},
             }) {
            Type(dialog, c.field, c.typed);
            ExpectBox(c.refusal);
            Press(dialog, Qt::Key_F5);
        }
        Type(dialog, "餐台名称：", "A10");
        const QString question =
            "“大厅”里已有餐台[A10]。<br>同名的餐台不能同时开台，小票上也分不清。<br>确定要保存吗？";
        ExpectBox(question, Answer::No);
        Press(dialog, Qt::Key_F5);
        SavePicture(dialog, "table");
        // This dialog must stay open, as the F5 below has to ask its question once more.
        Press(dialog, Qt::Key_PageUp); // closes other dialogs
        ExpectBox(question);
        Press(dialog, Qt::Key_F5);
    });
    Click(page, "添加");
    EXPECT_EQ(list.Current()->Text("ctxx_bh"), "A11");
}

TEST_F(FloorPlanTest, ANewTableIsLoggedAlsoAfterALookAtTheOtherTab)
{
    WhenShown<tfdeskedit>([](tfdeskedit &dialog) {
        Type(dialog, "餐台编号：", "T1");
        Type(dialog, "餐台名称：", "天台");
        auto &tabs = *dialog.findChild<QTabWidget *>();
        // A look at the tab for a whole series and back must neither lose what was typed nor turn
        // the single table into a series. The log entry shows both.
        for (const int tab : {1, 0}) tabs.setCurrentIndex(tab);
        Type(dialog, "餐台类型：", "散台");
        Type(dialog, "餐台区域：", "大厅");
        Type(dialog, "容纳人数：", "4");
        Press(dialog, Qt::Key_F5);
    });
    Click(page, "添加");
    EXPECT_EQ(Value("select concat(xtrz_lx, '，', xtrz_nr) from c_xtrz order by id desc limit 1").toStdString(),
              "新增餐台信息，餐台编号：T1，餐台名称：天台，餐台类型：散台，餐台区域：大厅，容纳人数：4人");
}

TEST_F(FloorPlanTest, ASeriesOfTablesInAnAreaOfItsOwn)
{
    WhenShown<tfdeskedit>([this](tfdeskedit &dialog) {
        dialog.findChild<QTabWidget *>()->setCurrentIndex(1);
        Type(dialog, "台号前缀：", "T");
        Type(dialog, "起始数字：", "1");
        // The length counts the digits without the prefix, so the number 1 becomes T01.
        Type(dialog, "台号长度：", "2");
        Type(dialog, "跳过数字：", "4,x7");
        Type(dialog, "餐台类型：", "散台");
        WhenShown<tfdeskarea>([](tfdeskarea &area) {
            Type(area, "区域名称：", "天台");
            Press(area, Qt::Key_F5);
        });
        Click(dialog, "newArea"); // none was chosen, so the new one is
        Type(dialog, "容纳人数：", "6");
        // The values just outside the range: 1 to 50 tables are accepted at a time.
        for (const auto &[count, refusal] : {std::pair{"0", "自动添加生成的餐台数量必须大于零！"},
                                             std::pair{"51", "每一次批量添加的餐台数量不能超过50个！"}}) {
            Type(dialog, "餐台个数：", count);
            ExpectBox(refusal);
            Press(dialog, Qt::Key_F5);
        }
        Type(dialog, "餐台个数：", "8");
        SavePicture(dialog, "table_series");
        // Only the name T05 is taken now, by table A1, while the number T05 is free. So the series
        // asks about the name first and then about the many tables, and T05 is still made.
        dm.db.Execute("update c_ctxx set ctxx_mc = 'T05' where ctxx_bh = 'A1'");
        ExpectBox("已有餐台[T05]。<br>同名的餐台不能同时开台，小票上也分不清。<br>确定要保存吗？");
        ExpectBox("[批量添加餐台]操作将会自动产生大量餐台信息。<br>确定要执行本操作吗？");
        Press(dialog, Qt::Key_F5);
    });
    Click(page, "添加");
    // The 8 counts the numbers gone through, not the tables made. T01 to T08 lose T04 and T07 to
    // the skipped digits, which leaves six.
    EXPECT_EQ(
        Value("select string_agg(ctxx_bh, ' ' order by c_ctxx.id) from c_ctxx join c_ctqy on ctqy_bh = ctxx_ctqybh "
              "where ctqy_mc = '天台'"),
        "T01 T02 T03 T05 T06 T08");
}

TEST_F(FloorPlanTest, ATableIsHeldWhileItIsChanged)
{
    Grid &list = Open(Tables);
    list.GoTo("B2");
    // A second connection plays the other operator. As used here, LockTable takes the name with 0,
    // releases it with 1 and tells with 2 whether somebody holds it.
    const auto other = database.Connect();
    const auto isHeld = [&](const char *name) { return other->Value("select LockTable($1, 2)", name) == "1"; };
    WhenShown<tfdeskedit>([&](tfdeskedit &dialog) {
        EXPECT_TRUE(isHeld("荷花"));
        Type(dialog, "餐台名称：", "莲花");
        Press(dialog, Qt::Key_F5);
    });
    Press(page, Qt::Key_Return);
    // The lock was taken under the old name and must be released under it, though the table is
    // called 莲花 by now.
    EXPECT_FALSE(isHeld("荷花"));
    EXPECT_EQ(list.Current()->Text("ctxx_mc") + list.Current()->Text("ctxx_jm"), "莲花LH");

    other->Value("select LockTable('莲花', 0)");
    // Both keys must stop at the lock. Deleting asks for confirmation first, so it meets two
    // boxes, announced in that order.
    for (const int key : {Qt::Key_Return, Qt::Key_Delete}) {
        if (key == Qt::Key_Delete) ExpectBox("确定要删除该餐台信息信息吗？");
        ExpectBox("当前操作终止！<br>其他操作员正在对餐台[莲花]进行操作。");
        Press(page, Qt::Key(key));
    }
    other->Value("select LockTable('莲花', 1)");

    dm.db.Execute("update c_ctxx set ctxx_ctzt = 1 where ctxx_bh = 'B2'"); // guests have come since the list was read
    ExpectBox("餐台[莲花]当前并不处于“可供”状态，不允许修改！");
    // The list still shows the table as free, so the refusal must come from a fresh look at the
    // database.
    Press(page, Qt::Key_Return);
    page.FormShow();
    ExpectBox("餐台[莲花]当前并不处于“可供”状态，不允许删除！");
    Press(page, Qt::Key_Delete);
}

TEST_F(FloorPlanTest, TablesAreFoundByTypeAndText)
{
    Grid &list = Open(Tables);
    Type(page, "餐台类型：", "包厢");
    EXPECT_EQ(list.GetRows().size(), 5);
    // mh matches by initials and 花 by the name itself. Text and type narrow the list together, and
    // both Return and the button start the search.
    Type(page, "输入餐台信息查找：", "mh");
    Press(page, Qt::Key_Return);
    EXPECT_EQ(list.GetRows().size(), 1);
    Type(page, "餐台类型：", "所有类型");
    Type(page, "输入餐台信息查找：", "花");
    Click(page, "查找");
    EXPECT_EQ(list.GetRows().size(), 4);
}

TEST_F(FloorPlanTest, AnAreaWithTablesStays)
{
    Open(Areas);
    SavePicture(page, "areas");
    ExpectBox("确定要删除该餐台区域信息吗？"); // asks first
    ExpectBox("已经存在属于该区域的餐台，不允许删除该餐台区域信息！");
    Press(page, Qt::Key_Delete);
    WhenShown<tfdeskarea>([](tfdeskarea &dialog) {
        Type(dialog, "区域名称：", "吧台POS");
        ExpectBox("该餐台区域名称已经存在！");
        Press(dialog, Qt::Key_F5);
        SavePicture(dialog, "area");
        Press(dialog, Qt::Key_Escape);
    });
    Press(page, Qt::Key_Return);
}

TEST_F(FloorPlanTest, ATypeBringsItsDishes)
{
    Grid &list = Open(Types);
    // Answers the search for a dish. It has to be called before the Space that opens the picker,
    // because it merely registers the handler.
    const auto pick = [](const char *mnemonic) {
        WhenShown<tfsearchfood>([=](tfsearchfood &picker) {
            Type(picker, "输入菜品信息查询：", mnemonic);
            Press(picker, Qt::Key_Return); // the only one
        });
    };
    WhenShown<tfdesktype>([&](tfdesktype &dialog) {
        struct Case {
            QString field, typed, refusal;
        };
        for (const Case &c : {
                 Case{"类型名称：", "包厢", "该餐台类型名称已经存在。请检查确认！"},
                 Case{"类型名称：", "豪华包厢", "当前类型的餐台所适用的菜单尚未选择！"},
                 Case{"适用菜单：", "默认菜单", "当前类型的餐台所适用的服务费收取方案尚未选择！"},
                 Case{"服务费方案：", "包厢服务费", "当前类型的餐台所适用的优惠方案尚未选择！"},
             }) {
            Type(dialog, c.field, c.typed);
            ExpectBox(c.refusal);
            Press(dialog, Qt::Key_F5);
        }
        const QString group = std::exchange(dm.login.OperatorRightsGroup, "2");
        ExpectBox("当前操作员不具备[促销设置]的操作权限！");
        Click(dialog, "newDiscount");
        dm.login.OperatorRightsGroup = group;
        WhenShown<tfagioplan>([](tfagioplan &plan) {
            Type(plan, "方案名称：", "八折");
            Press(plan, Qt::Key_F5);
        });
        // The new plan must be chosen at once. Otherwise the F5 below would complain about a
        // missing plan and not about the missing dishes.
        Click(dialog, "newDiscount");
        Click(dialog, "宾客开台后，自动添加消费菜品");
        ExpectBox("您尚未选择在宾客开台后，将自动加入消费单上的菜品信息。<br>确定要保存当前餐台类型信息吗？",
                  Answer::No);
        Press(dialog, Qt::Key_F5);

        // The second round picks the first dish again to meet the check for duplicates, and then
        // its own.
        for (const char *mnemonic : {"cw", "jhc"}) {
            WhenShown<tfdesktype_addfood>([&](tfdesktype_addfood &item) {
                ExpectBox("请选择要自动添加的菜品！");
                Press(item, Qt::Key_F5);
                pick("cw");
                Press(item, Qt::Key_Space);
                // Compared as a QString, because != between two char pointers would compare
                // addresses.
                if (QString(mnemonic) != "cw") {
                    ExpectBox("该菜品已经添加过了！");
                    Press(item, Qt::Key_F5);
                    pick(mnemonic);
                    Press(item, Qt::Key_Space);
                }
                Type(item, "菜品数量：", "0");
                ExpectBox("菜品数量必须大于零！");
                Press(item, Qt::Key_F5);
                Type(item, "菜品数量：", "0.5");
                SavePicture(item, "automatic_item");
                Press(item, Qt::Key_F5);
            });
            Click(dialog, "选择菜品");
        }
        SavePicture(dialog, "table_type");
        Press(dialog, Qt::Key_F5);
    });
    Click(page, "添加");
    const QString code = list.Current()->Text("ctlx_bh");
    const auto items = [&] {
        return Value("select string_agg(zdjd_cpbh || zdjd_cpsl, ' ' order by id) from c_zdjd where zdjd_ctlxbh = $1",
                     code);
    };
    // Code and amount run together: 0806 with 0.5000, then 0805 with 0.5000, in the order they
    // were added.
    EXPECT_EQ(items(), "08060.5000 08050.5000");

    // The type now refers to a service charge plan that no longer exists. Saving must go through
    // all the same and clear the reference.
    dm.db.Execute("delete from c_fwffa");
    WhenShown<tfdesktype>([](tfdesktype &dialog) {
        ExpectBox("确定要删除自动加单的菜品[茶位]吗？");
        Click(dialog, "删除菜品");
        Press(dialog, Qt::Key_F5);
    });
    Press(page, Qt::Key_Return);
    EXPECT_EQ(items(), "08050.5000");
    EXPECT_EQ(Value("select ctlx_fwfabh from c_ctlx where ctlx_bh = $1", code), "") << "its plan is gone";
}

TEST_F(FloorPlanTest, WhatComesWithATableIsPutOnItsMenu)
{
    // The default menu asks 5 for this dish while its own price is 3. The ROOMS 3 found below
    // shows that the new menu takes the dish's own price.
    dm.db.ExecuteScript("insert into c_cd (cd_bh, cd_mc) values ('ROOMS', '包厢菜单');"
                        "update c_cdmx set cdmx_cpbzdj = 5 where cdmx_cpbh = '0806'");
    Open(Types).GoTo("003");
    // Saves the type with a menu and returns where the dish stands and at what price. Cancel keeps
    // the dialog open for the next answer, so it can't be the last one; No and Yes both save and
    // close. An empty list of answers means that nothing may be asked.
    const auto save = [this](const char *menu, std::initializer_list<Answer> answers) {
        WhenShown<tfdesktype>([=](tfdesktype &dialog) {
            Type(dialog, "适用菜单：", menu);
            for (const Answer answer : answers) {
                ExpectBox("菜单[包厢菜单]上没有这些菜品，不会收费：<br>茶位3.00元<br>按这个价格加入菜单吗？", answer);
                Press(dialog, Qt::Key_F5);
            }
            if (answers.size() == 0) Press(dialog, Qt::Key_F5);
        });
        Press(page, Qt::Key_Return);
        return Value("select string_agg(concat(cdmx_cdbh, ' ', trim_scale(cdmx_cpbzdj)), ', ' order by id) from c_cdmx "
                     "where cdmx_cpbh = '0806'");
    };
    const QString asBefore = "00000000000001 5";
    // No saves the type but leaves the menu as it was.
    EXPECT_EQ(save("包厢菜单", {Answer::Cancel, Answer::No}), asBefore);
    EXPECT_EQ(save("默认菜单", {}), asBefore);
    EXPECT_EQ(save("包厢菜单", {Answer::Yes}), asBefore + ", ROOMS 3");
    EXPECT_EQ(Value("select xtrz_nr from c_xtrz where xtrz_lx = '修改菜单价格'"),
              "菜单：包厢菜单，菜品：茶位，标准价格：原无，现3.00元，会员价格：原无，现3.00元");
    // The dish is on the menu now, so there is no question and no second row.
    EXPECT_EQ(save("包厢菜单", {}), asBefore + ", ROOMS 3");
}

TEST_F(FloorPlanTest, TheBarsTypeOnlyChangesItsMenu)
{
    dm.db.Execute("insert into c_cd (cd_bh, cd_mc) values ('2', '零售')");
    Open(Types).GoTo("001");
    WhenShown<tfdesktype>([](tfdesktype &dialog) {
        EXPECT_EQ(dialog.windowTitle(), "修改餐台类型--吧台零售程序将要使用的菜单");
        // The fields needn't be gone, but none may be both visible and enabled. The choice of the
        // menu is what remains.
        for (QWidget *field : dialog.findChildren<QLineEdit *>())
            EXPECT_FALSE(field->isEnabled() && field->isVisible());
        Type(dialog, "适用菜单：", "零售");
        SavePicture(dialog, "table_type_bar");
        Press(dialog, Qt::Key_F5);
    });
    Press(page, Qt::Key_Return);
    // The name 吧台POS, unchanged, and the 2 of the menu chosen above.
    EXPECT_EQ(Value("select ctlx_mc || ctlx_cdbh from c_ctlx where ctlx_xtnz = 1"), "吧台POS2");
    ExpectBox("该餐台类型是系统内置数据，不允许删除！");
    Press(page, Qt::Key_Delete);
}
