/*
 * Sets up a restaurant through the setup screens and then seats guests, so that what was typed
 * there is proved by the bills that come out. One test starts from an empty database, one gives a
 * table type its own menu, and one clears the demonstration with the wizard first. The helpers
 * build on each other: Fill only waits for a dialog, Add also clicks the button that opens it, and
 * AddOn chooses the tab before that. Rows that others refer to are entered first, and the table
 * map is refreshed after the setup, before a table is typed.
 */
#include "frontdesk/ordering/tfaddconsume.h"
#include "frontdesk/settlement/tfsettlement_info.h"
#include "frontdesk/tables/tfopentable_one.h"
#include "frontdesk/wizard/tfsys_guid.h"
#include "screens/catalogue/tffoodbigtype.h"
#include "screens/catalogue/tffoodedit.h"
#include "screens/catalogue/tffoodsmalltype.h"
#include "screens/catalogue/tfgoodsunit.h"
#include "screens/catalogue/tfsearchfood.h"
#include "screens/front/tfsysconfig.h"
#include "screens/setup_page.h"
#include "screens/staff/tfemployee_lx_bm.h"
#include "screens/staff/tfemployeeedit.h"
#include "screens/staff/tfuseredit.h"
#include "screens/staff/tfuserright.h"
#include "screens/tables/tfdeskarea.h"
#include "screens/tables/tfdeskedit.h"
#include "screens/tables/tfdesktype.h"
#include "screens/tables/tfdesktype_addfood.h"
#include "screens/tables/tfoperatingpointedit.h"
#include "tests/frontdesk/settlement/settlement_screen_test.h"
#include "tests/support/own_house.h"

#include <QStackedWidget>
#include <QTabWidget>

namespace {

// What a new owner finds: the rows of an empty database, and the windows.
class NewRestaurantTest : public FrontDeskTest {
protected:
    using Fields = std::vector<std::pair<QString, QString>>; // caption, what is typed

    explicit NewRestaurantTest(TestDatabase::Contents contents = TestDatabase::Empty) : FrontDeskTest(contents) {}

    // Shows a page of the hub and returns its tabs, which belong to the hub. The tab is set on
    // every call, because an earlier call may have left another one in front: the table page is
    // opened with 1, then 2, then 0.
    static QTabWidget &Open(tfsysconfig &hub, const QString &page, int tab = 0)
    {
        Click(hub, page);
        auto &tabs = *hub.findChild<QStackedWidget *>()->currentWidget()->findChild<QTabWidget *>();
        tabs.setCurrentIndex(tab);
        return tabs;
    }
    // Only registers the work, so it must come before the click that opens the dialog. The fields
    // are copied, as the caller's list is gone when the dialog appears. They are typed in the
    // given order, and F5 saves.
    template <class Dialog> static void Fill(const Fields &fields)
    {
        WhenShown<Dialog>([=](Dialog &dialog) {
            for (const auto &[field, text] : fields) Type(dialog, field, text);
            Press(dialog, Qt::Key_F5);
        });
    }
    // The button is looked for on the front tab only, because other tabs have one with the same
    // caption.
    template <class Dialog> static void Add(QTabWidget &page, const Fields &fields)
    {
        Fill<Dialog>(fields);
        Click(*page.currentWidget(), "添加");
    }
};

// He has tried the demonstration first.
class AfterDemonstrationTest : public NewRestaurantTest {
protected:
    AfterDemonstrationTest() : NewRestaurantTest(TestDatabase::Demonstration) {}

    // Opens one page from the wizard, lets the caller work on its tabs and closes it with Escape,
    // which gives the wizard back for the next step.
    static void Step(TFsys_guid &wizard, const QString &caption, std::function<void(QTabWidget &)> act)
    {
        WhenShown<SetupPage>([=](SetupPage &page) {
            act(*page.findChild<QTabWidget *>());
            Press(page, Qt::Key_Escape);
        });
        Click(wizard, caption);
    }
    // The tab comes first, since Add clicks on whichever one is in front.
    template <class Dialog> static void AddOn(QTabWidget &page, int tab, const Fields &fields)
    {
        page.setCurrentIndex(tab);
        Add<Dialog>(page, fields);
    }
    // Runs while the wizard is open. Clearing comes before the steps, because it would take their
    // rows away again.
    static void WalkThrough(TFsys_guid &wizard)
    {
        for (const char *button : {"进入设置向导", "清除所有数据，恢复初始状态"}) Click(wizard, button);
        // Both boxes are announced before the button that goes on, as the clearing starts there
        // and not with the choice above.
        ExpectBox("清除所有数据，恢复初始状态<br>确定要进行数据清理吗？");
        ExpectBox("数据清理已经执行完毕！");
        Click(wizard, "下一步");
        // The unit is needed by the dish of the next step, whose form names it.
        Step(wizard, "(2)物料设置", [](QTabWidget &page) { AddOn<tfgoodsunit>(page, 2, {{"单位名称：", "笼"}}); });
        Step(wizard, "(3)菜品设置", [](QTabWidget &page) {
            // The group, then the category inside it, then the dish that names the category and
            // the unit. That is why the first tab is visited last.
            AddOn<tffoodbigtype>(page, 1, {{"大类名称：", "早茶"}});
            AddOn<tffoodsmalltype>(page, 2, {{"小类名称：", "蒸点"}, {"所属大类：", "早茶"}});
            AddOn<tffoodedit>(
                page, 0, {{"菜品类别：", "蒸点"}, {"菜品名称：", "虾饺"}, {"计价单位：", "笼"}, {"标准售价：", "28"}});
        });
        Step(wizard, "(11)餐台设置", [](QTabWidget &page) {
            // The table names its area and its type, so both are added before it.
            AddOn<tfdeskarea>(page, 1, {{"区域名称：", "一楼"}});
            AddOn<tfdesktype>(page, 2,
                              {{"类型名称：", "圆桌"},
                               {"适用菜单：", "默认菜单"},
                               {"服务费方案：", "无服务费方案"},
                               {"优惠方案：", "无优惠方案"}});
            AddOn<tfdeskedit>(
                page, 0, {{"餐台名称：", "Y1"}, {"餐台类型：", "圆桌"}, {"餐台区域：", "一楼"}, {"容纳人数：", "8"}});
        });
        Press(wizard, Qt::Key_Escape);
    }
};

} // namespace

TEST_F(NewRestaurantTest, ItsOwnerSetsItUpAndServesTheFirstGuests)
{
    // The main window is open before there are any tables, which is why its map has to be
    // refreshed after the setup.
    TFmain &main = Main();
    WhenShown<tfsysconfig>([](tfsysconfig &hub) {
        Add<tfdeskarea>(Open(hub, "餐台信息设置", 1), {{"区域名称：", "大厅"}});
        Add<tfdesktype>(Open(hub, "餐台信息设置", 2), {{"类型名称：", "散台"},
                                                       {"适用菜单：", "默认菜单"},
                                                       {"服务费方案：", "无服务费方案"},
                                                       {"优惠方案：", "无优惠方案"}});
        // Written out instead of using Fill, because the tab for adding many tables has to be
        // chosen first and a question follows F5. Prefix A, first number 1 and a count of 6 give
        // A1 to A6; the guests sit at A2 later.
        WhenShown<tfdeskedit>([](tfdeskedit &tables) {
            tables.findChild<QTabWidget *>()->setCurrentIndex(1);
            for (const auto &[field, text] : Fields{{"台号前缀：", "A"},
                                                    {"起始数字：", "1"},
                                                    {"餐台个数：", "6"},
                                                    {"餐台类型：", "散台"},
                                                    {"餐台区域：", "大厅"},
                                                    {"容纳人数：", "4"}})
                Type(tables, field, text);
            ExpectBox("[批量添加餐台]操作将会自动产生大量餐台信息。<br>确定要执行本操作吗？");
            Press(tables, Qt::Key_F5);
        });
        // The handler above waits for this click. Without a tab number, Open goes back to the
        // first tab, the tables themselves.
        Click(Open(hub, "餐台信息设置"), "添加");

        // The same dialog serves departments and employee types; only the caption of its field
        // differs. Both come before the employee who names them.
        Add<tfemployee_lx_bm>(Open(hub, "员工管理", 2), {{"行政部门：", "餐厅部"}});
        Add<tfemployee_lx_bm>(Open(hub, "员工管理", 1), {{"员工类型：", "服务员"}});
        Add<tfemployeeedit>(
            Open(hub, "员工管理"),
            {{"工　　号：", "101"}, {"姓　　名：", "小梅"}, {"员工类型：", "服务员"}, {"所属部门：", "餐厅部"}});

        // A new database lacks the department; the area is there already.
        Fill<tfoperatingpointedit>({{"所属部门：", "餐厅部"}});
        // The station exists already, so it is changed and not added.
        Click(Open(hub, "营业站点设置"), "修改");

        Fill<tfuserright>({{"权限组名称：", "收银员"}});
        // Two buttons on this page have the same caption, so a click by caption couldn't tell them
        // apart.
        const auto adders = Open(hub, "操作员及权限设置")
                                .findChildren<QPushButton *>(); // those of the operators come first
        const auto isAdder = [](const QPushButton *button) { return button->text() == "添加"; };
        // The last button adds the rights group. It is used first, because the operator added
        // afterwards has to choose that group.
        ClickAt(**std::find_if(adders.rbegin(), adders.rend(), isAdder), {20, 15});
        Fill<tfuseredit>({{"登录编号：", "0002"}, {"操作员名称：", "小张"}, {"所属权限组：", "收银员"}});
        ClickAt(**std::find_if(adders.begin(), adders.end(), isAdder), {20, 15});

        // The dish comes last of the four, since it names the category and the unit.
        Add<tffoodbigtype>(Open(hub, "菜品信息设置", 1), {{"大类名称：", "菜品"}});
        Add<tffoodsmalltype>(Open(hub, "菜品信息设置", 2), {{"小类名称：", "凉菜"}, {"所属大类：", "菜品"}});
        Add<tfgoodsunit>(Open(hub, "物料信息设置", 2), {{"单位名称：", "份"}});
        Add<tffoodedit>(
            Open(hub, "菜品信息设置"),
            {{"菜品类别：", "凉菜"}, {"菜品名称：", "凉拌黄瓜"}, {"计价单位：", "份"}, {"标准售价：", "16"}});
        SavePicture(hub, "new_restaurant_hub");
        // Closes the hub, after which the test goes on in the main window.
        Press(hub, Qt::Key_Escape);
    });
    Click(main, "系统设置");

    main.RefreshTableMap();
    // Waits for the window that Enter on a free table opens.
    Fill<tfopentable_one>({{"宾客人数：", "3"}});
    Type(main, "Edit1", "A2");
    Press(main, Qt::Key_Return);
    SavePicture(main, "new_restaurant");
    // Table, guests and state: the bill is there and the table is marked as taken with 1.
    EXPECT_EQ(
        Value("select concat_ws(' ', bkkd_zctmc, bkkd_bkrs, ctxx_ctzt) from c_bkkd join c_ctxx on ctxx_bh = bkkd_ctbh"),
        "A2 3 1");
    // Nobody put the dish on a menu by hand; saving it did that, with its standard price.
    EXPECT_EQ(Value("select cpxx_mc || cdmx_cpbzdj from c_cdmx join c_cpxx on cpxx_bh = cdmx_cpbh"), "凉拌黄瓜16.0000");
    EXPECT_EQ(Value("select czyqx_mc from c_czy join c_czyqx on czyqx_bh = czy_qxzbh where czy_mc = '小张'"), "收银员");

    Serve<tfaddconsume>("LBHG\n", Qt::Key_F5); // by the initials of its name
    Press(main, Qt::Key_F9);
    EXPECT_EQ(Value("select bkkdmx_cpmc || bkkdmx_cpzje from c_bkkdmx"), "凉拌黄瓜16.0000");

    // A nested window is served before the amount is typed. 20 is handed over for a bill of 16, so
    // 16 is booked as received and 4 as change.
    WhenShown<tfsettlement>([](tfsettlement &screen) {
        Serve<TFsettlement_info>("", Qt::Key_Return);
        Keys(screen, "20\n");
    });
    Press(main, Qt::Key_F5);
    EXPECT_EQ(Value("select concat_ws(' ', bkjz_ctmclb, bkjz_ssje::integer, bkjz_zlje::integer) from c_bkjz"),
              "A2 16 4");
    // Settling frees the table again.
    EXPECT_EQ(Value("select ctxx_ctzt from c_ctxx where ctxx_mc = 'A2'"), "0");
}

// The tea stands on the menu that every new dish comes to; the rooms have another one.
TEST_F(NewRestaurantTest, RoomsWithAMenuOfTheirOwnChargeForTheirTea)
{
    const OwnHouse house(dm.db);
    const QString drinks = house.AddCategory("酒水");
    house.AddDish(drinks, "茶位", "5");
    house.AddTable("V1");
    // The second menu starts without dishes, so the tea that the type is to bring along is missing
    // from it.
    dm.db.Execute("insert into c_cd (cd_bh, cd_mc) values ('ROOMS', '包厢菜单')");
    TFmain &main = Main();
    WhenShown<tfsysconfig>([](tfsysconfig &hub) {
        // Choosing the row decides which type the button further down changes. V1 is of this type,
        // as its bill shows at the end.
        ClickCell(Open(hub, "餐台信息设置", 2), "散台");
        WhenShown<tfdesktype>([](tfdesktype &type) {
            Type(type, "适用菜单：", "包厢菜单");
            Click(type, "宾客开台后，自动添加消费菜品");
            // Each window is opened from the one around it, so its handler is set up inside that
            // one's.
            WhenShown<tfdesktype_addfood>([](tfdesktype_addfood &item) {
                WhenShown<tfsearchfood>([](tfsearchfood &dishes) {
                    Type(dishes, "输入菜品信息查询：", "cw");
                    Press(dishes, Qt::Key_Return);
                });
                Press(item, Qt::Key_Space);
                Press(item, Qt::Key_F5);
            });
            Click(type, "选择菜品");
            // Saving finds the tea on the default menu only. Agreeing puts it on the rooms' menu
            // at 5.00; otherwise it wouldn't be charged.
            ExpectBox("菜单[包厢菜单]上没有这些菜品，不会收费：<br>茶位5.00元<br>按这个价格加入菜单吗？");
            Press(type, Qt::Key_F5);
        });
        Click(Open(hub, "餐台信息设置", 2), "修改");
        Press(hub, Qt::Key_Escape);
    });
    Click(main, "系统设置");

    main.RefreshTableMap();
    Fill<tfopentable_one>({{"宾客人数：", "4"}});
    Type(main, "Edit1", "V1");
    Press(main, Qt::Key_Return);
    // The line amounts to 5 for the table, not to 5 for each of the 4 guests.
    EXPECT_EQ(Value("select bkkdmx_cpmc || bkkdmx_cpzje from c_bkkdmx"), "茶位5.0000");
}

TEST_F(AfterDemonstrationTest, TheWizardLeadsToHisOwnFirstGuests)
{
    TFmain &main = Main();
    WhenShown<tfsysconfig>([](tfsysconfig &hub) {
        // The dish page is opened before the wizard runs, so its list still holds the
        // demonstration's dishes at that point.
        Grid &dishes = static_cast<ListPage *>(Open(hub, "菜品信息设置").currentWidget())->GetGrid();
        WhenShown<TFsys_guid>(WalkThrough);
        Click(hub, "设置向导");
        // The list was loaded before the clearing, so a single row proves that it was read again
        // and shows only the wizard's dish.
        EXPECT_EQ(dishes.GetRows().size(), 1u);
        Press(hub, Qt::Key_Escape);
    });
    Click(main, "系统设置");

    main.RefreshTableMap();
    Fill<tfopentable_one>({{"宾客人数：", "3"}});
    Type(main, "Edit1", "Y1");
    Press(main, Qt::Key_Return);
    Serve<tfaddconsume>("XJ\n", Qt::Key_F5);
    Press(main, Qt::Key_F9);
    WhenShown<tfsettlement>([](tfsettlement &screen) {
        Serve<TFsettlement_info>("", Qt::Key_Return);
        Keys(screen, "30\n");
    });
    Press(main, Qt::Key_F5);
    // All settled bills are joined into one text, so one left over from the demonstration would
    // show up. 30 is handed over and 28 booked.
    EXPECT_EQ(Value("select string_agg(concat_ws(' ', bkjz_ctmclb, bkjz_ssje::integer), ', ') from c_bkjz"), "Y1 28");
}
