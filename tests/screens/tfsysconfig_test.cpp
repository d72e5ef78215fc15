/*
 * Tests the settings hub, which shows setup pages behind a column of buttons and explains the page
 * on view. Some tests give the hub a short list of two pages, others use its full set. Where the
 * hub is run with exec(), a script set up beforehand does the clicking and ends with Escape, as
 * exec() returns once the hub is closed. The remaining test switches pages directly by tag.
 */
#include "screens/front/tfsysconfig.h"

#include "screens/setup_page.h"
#include "screens/staff/tfuseredit.h"
#include "tests/support/hands.h"
#include "tests/support/test_database.h"
#include "ui/forms/boxes.h"
#include "ui/forms/timgbtn.h"

#include <QTabBar>
#include <QTableView>
#include <QTextEdit>

namespace {

// A page with one list of dishes. The rows function queries the database at each call, so a reload
// sees new dishes; it holds db by reference, so the database must outlive the page.
class DishPage : public SetupPage {
public:
    explicit DishPage(Database &db) : SetupPage("菜品信息设置")
    {
        AddList({.title = "菜品",
                 .what = "菜品",
                 .key = "cpxx_bh",
                 .columns = {{"名称", "cpxx_mc"}},
                 .rows = [&db] { return db.Query("select * from c_cpxx order by cpxx_bh"); },
                 .help = {"[菜品]说明：", "没有提示。"}});
    }
};

} // namespace

class SettingsHubTest : public DataModuleTest {
protected:
    SettingsHubTest() : DataModuleTest(TestDatabase::Demonstration, &boxes)
    {
        pages = {SetupPages().front()};
        // Right positions count from 1: position 15 is the last character of the 15-character
        // string used in the first test. The page is created when the function is called, with the
        // fixture's database.
        pages.push_back({SetupTag::Dishes, "菜品", "", {Module::Management, 15, "菜品设置"}, [this] {
                             return new DishPage(dm.db);
                         }});
    }
    static QString Explained(tfsysconfig &hub) { return hub.findChild<QTextEdit *>()->toPlainText(); }
    static bool IsPressed(tfsysconfig &hub, const QString &caption)
    {
        const auto buttons = hub.findChildren<QAbstractButton *>();
        // Buttons of other kinds fail the cast and are passed over. A caption without a button
        // gives false, the same as one that is not pressed.
        return std::ranges::any_of(buttons, [&](QAbstractButton *button) {
            const auto *page = dynamic_cast<TImgBtn *>(button);
            return page && page->text() == caption && page->Shown() == TImgBtn::Look::Down;
        });
    }

    BoxPrompts boxes;
    std::vector<SetupPageEntry> pages;
};

TEST_F(SettingsHubTest, APageOpensWithItsRight)
{
    dm.login.OperatorRightsGroup = "2";
    WhenShown<tfsysconfig>([this](tfsysconfig &hub) {
        EXPECT_TRUE(IsPressed(hub, "基本数据设置"));
        EXPECT_TRUE(Explained(hub).startsWith("[就餐时段]说明：\n\n    就餐时段是指")) << Explained(hub).toStdString();
        EXPECT_TRUE(Explained(hub).contains("\n\n操作提示：\n\n    若实际"));
        SavePicture(hub, "settings_hub");

        ExpectBox("当前操作员不具备[菜品设置]的操作权限！");
        Click(hub, "菜品");
        // A refused click must leave the former page pressed, not just keep the new one from
        // opening.
        EXPECT_TRUE(IsPressed(hub, "基本数据设置"));
        EXPECT_FALSE(IsPressed(hub, "菜品"));

        // Granted while the hub is open, so the right has to be looked up at the click and not
        // once at the start.
        dm.login.RightsGlsz = "000000000000001";
        Click(hub, "菜品");
        EXPECT_TRUE(IsPressed(hub, "菜品"));
        EXPECT_FALSE(IsPressed(hub, "基本数据设置"));
        EXPECT_EQ(Explained(hub).trimmed(), "[菜品]说明：\n\n没有提示。");
        Press(hub, Qt::Key_Escape);
    });
    tfsysconfig(pages).exec();
}

TEST_F(SettingsHubTest, WhoLosesARightWhileItsPageStandsOpenSavesNothing)
{
    dm.login.OperatorRightsGroup = "2";
    dm.login.RightsGlsz = QString(20, '1');
    dm.login.RightsCyqt = QString(74, '1');
    const QString refusal = "当前操作员不具备[操作员设置]的操作权限！";
    WhenShown<tfsysconfig>([&](tfsysconfig &hub) {
        // Visits every page first, so that the search below finds the lists of them all. Each list
        // must name a right, as position 0 would mean it has none.
        for (const SetupPageEntry &page : SetupPages()) Click(hub, page.caption);
        QPushButton *add = nullptr;
        for (QWidget *widget : hub.findChildren<QWidget *>()) {
            const auto *list = dynamic_cast<ListPage *>(widget);
            if (!list) continue;
            EXPECT_NE(list->GetDescription().right.position, 0) << list->GetDescription().what.toStdString();
            // Takes the first button found in the operator list, which has to be the one for
            // adding.
            if (list->GetDescription().what == "操作员") add = list->findChild<QPushButton *>();
        }
        Click(hub, "操作员及权限设置");
        WhenShown<tfuseredit>([&](tfuseredit &dialog) {
            Type(dialog, "登录编号：", "0021");
            Type(dialog, "操作员名称：", "小孙");
            Type(dialog, "所属权限组：", "系统管理员");
            // Index 10 is position 11. The right is still there when the dialog opens and gone by
            // F5, so saving must check it again.
            dm.login.RightsGlsz[10] = '0'; // by another station
            ExpectBox(refusal);
            Press(dialog, Qt::Key_F5);
            Press(dialog, Qt::Key_Escape);
        });
        ClickAt(*add, add->rect().center());
        // The second click meets the missing right before any dialog opens.
        ExpectBox(refusal);
        ClickAt(*add, add->rect().center());
        Press(hub, Qt::Key_Escape);
    });
    tfsysconfig().exec();
    EXPECT_EQ(Value("select count(*) from c_czy where czy_bh = '0021'"), "0");
}

TEST_F(SettingsHubTest, APageThatComesBackIsReadAnew)
{
    tfsysconfig hub(pages);
    hub.ShowPageByTag(SetupTag::Dishes);
    // The reference is taken once and read again after the switch, so the page must keep the same
    // model and refill it.
    const QAbstractItemModel &dishes = *hub.findChild<QTableView *>()->model();
    const int before = dishes.rowCount();
    dm.db.Execute("insert into c_cpxx (cpxx_bh, cpxx_mc) values ('X', '时蔬')");
    hub.ShowPageByTag(SetupTag::Basics);
    hub.ShowPageByTag(SetupTag::Dishes);
    EXPECT_EQ(dishes.rowCount(), before + 1);
}

TEST_F(SettingsHubTest, ItsPagesStayAsTheyWereLeft)
{
    const auto shownTabs = [](tfsysconfig &hub) {
        const auto bars = hub.findChildren<QTabBar *>();
        // Hidden pages have tab bars too, so the visible one is picked. The result is dereferenced
        // unchecked: call this while the hub is shown on a page with tabs.
        return *std::ranges::find_if(bars, &QWidget::isVisible);
    };
    QWidget mainWindow;
    WhenShown<tfsysconfig>([&](tfsysconfig &hub) {
        EXPECT_LE(shownTabs(hub)->sizeHint().width(), shownTabs(hub)->width()) << "no tab hides behind arrows";
        Click(hub, "餐台信息设置");
        shownTabs(hub)->setCurrentIndex(2);
        Press(hub, Qt::Key_Escape);
    });
    // Both runs ask for the hub of the same window, so the tab chosen in the first must still be
    // current in the second.
    tfsysconfig::Of(mainWindow).exec();
    WhenShown<tfsysconfig>([&](tfsysconfig &hub) {
        Click(hub, "餐台信息设置");
        EXPECT_EQ(shownTabs(hub)->currentIndex(), 2);
        Press(hub, Qt::Key_Escape);
    });
    tfsysconfig::Of(mainWindow).exec();
}
