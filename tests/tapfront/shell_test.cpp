/*
 * Covers the till around the ordering: signing in and out, the table map with its pages and
 * search, opening tables, the long-press menus, the lock screen and the settings. Main gives a
 * test its one main window, made at the first call, so data the map should show from the start is
 * inserted before that. Messages are compared word for word through ExpectBox, arranged ahead of
 * the tap that brings them. Results are read from the windows, from dm.login or with SQL.
 */
#include "core/at_work.h"
#include "core/presence.h"
#include "core/secrets.h"
#include "screens/front/tfdisabledsell.h"
#include "screens/station/tfprint_setup.h"
#include "screens/station/tfprint_style2.h"
#include "screens/table_service/tfdeposit.h"
#include "screens/table_service/tfopentable_group.h"
#include "tapfront/ordering/tfaddconsume.h"
#include "tapfront/shell/table_pages.h"
#include "tapfront/shell/tflockscreen.h"
#include "tapfront/shell/tflogin.h"
#include "tapfront/shell/tfother_operation.h"
#include "tapfront/shell/tfview_billinfo.h"
#include "tapfront/tables/tfopentable_one.h"
#include "tests/tapfront/touch_desk_test.h"
#include "ui/lists/card_grid.h"
#include "ui/lists/grid.h"

#include <QMenu>
#include <QTableView>

using tapfront::tflogin;

namespace {

const QString leaving =
    "确定要退出[餐饮触摸屏系统]吗？<br>点击[是]按钮直接退出系统<br>点击[否]按钮返回登录界面<br>点击[取消]按钮返回主界面";

class TouchShellTest : public TouchDeskTest {
protected:
    QString PageText() { return Main().findChild<QLabel *>("Label30")->text(); }

    // place counts from the corner of the map's viewport, as PlaceOfTable gives it; the finger is
    // held on the window, hence the mapping.
    void HoldFingerOn(const QPoint &place) // of the map
    {
        const QPoint inWindow = Cards(Main(), "sb_Table").viewport()->mapTo(&Main(), place);
        Fingers::HoldUntilAMenuComes(*Main().windowHandle(), inWindow);
    }
};

} // namespace

TEST_F(TouchShellTest, TheLoginRefusesWhatDoesNotProveAnOperatorAtWork)
{
    dm.db.Execute("update c_czy set czy_sfsbkbh = '77', czy_mm = $1 where czy_bh = '0003'", PasswordDigest("12"));
    // With czy_zt at 0 neither the empty password, which is enough for 0002 in the next test, nor
    // the right card may let him in.
    dm.db.Execute("update c_czy set czy_zt = 0, czy_sfsbkbh = '66' where czy_bh = '0002'");
    struct Attempt {
        QString number, password, refusal;
    };
    WhenShown<tflogin>([&](QWidget &login) {
        // The three failures share one text, so it doesn't tell which part was wrong. The first
        // element names its type, from which the list's type is deduced; the others can then be
        // plain braces.
        for (const Attempt &attempt : {Attempt{"", "", "请输入用户[编号（工号）]后，再登录！"},
                                       {"0003", "13", "登录失败！用户密码不正确！"},
                                       {"0002", "", "登录失败！用户密码不正确！"},
                                       {"0099", "", "登录失败！用户密码不正确！"}}) {
            Type(login, "edit2", attempt.number);
            Type(login, "Edit1", attempt.password);
            ExpectBox(attempt.refusal);
            Tap(login, "确定(F5)");
        }
        Tap(login, "刷卡登录");
        LookAt(login, "login-card");
        ExpectBox("请输入用户[身份识别卡号]后，再登录！");
        Press(login, Qt::Key_Return);
        Type(login, "edit3", "66");
        ExpectBox("登录失败！用户[身份识别卡号]不正确！");
        Press(login, Qt::Key_Return);
        // The card alone signs in operator 0003, without his password 12.
        Type(login, "edit3", "77");
        Press(login, Qt::Key_Return);
    });
    // Accepted here also means that no refused attempt has closed the dialog.
    EXPECT_EQ(tflogin(tflogin::Start).exec(), QDialog::Accepted);
    EXPECT_EQ(dm.login.OperatorName, "小刘");
}

TEST_F(TouchShellTest, LeavingOffersTheLoginToTheSameOperatorOrTheNext)
{
    // Makes 0001 present at this till; without it, the check from the other till below would prove
    // nothing.
    ASSERT_TRUE(CheckLoginPresence(dm.db, dm.login.OperatorName, "0001", frontDeskModule));
    ExpectBox(leaving, Answer::Cancel);
    Tap(Main(), "退出");
    // The empty number taps no key, so the operator already filled in signs in again; 0002 is the
    // next one.
    for (const QString number : {"", "0002"}) {
        ExpectBox(leaving, Answer::No);
        WhenShown<tflogin>([&](QWidget &login) {
            const auto otherTill = database.Connect();
            // A second connection plays another till. It can take 0001 only if answering No has
            // given up his presence here.
            EXPECT_TRUE(CheckLoginPresence(*otherTill, "admin", "0001", frontDeskModule)) << "he is out here";
            if (number.isEmpty()) {
                // He is present over there now, so his own login is refused until that till lets
                // him go.
                ExpectBox("登录失败！该用户已经登录系统！<br>登录在这台电脑上。");
                Tap(login, "确定(F5)");
                LeavePresence(*otherTill, "0001", frontDeskModule);
            }
            TapKeys(login, number);
            Tap(login, "确定(F5)");
        });
        Tap(Main(), "退出");
        EXPECT_TRUE(Main().isVisible());
    }
    EXPECT_EQ(dm.login.OperatorName, "小张");
    EXPECT_TRUE(CheckLoginPresence(*database.Connect(), "admin", "0001", frontDeskModule));

    // Cancelling the login after No closes the main window as well.
    ExpectBox(leaving, Answer::No);
    WhenShown<tflogin>([&](QWidget &login) { Tap(login, "取消(Esc)"); });
    Tap(Main(), "退出");
    EXPECT_FALSE(Main().isVisible());
    EXPECT_EQ(Value("select count(*) from c_xtrz where xtrz_lx = '操作员退出'"), "0");
}

TEST_F(TouchShellTest, TheBigButtonsSayWhichTableTheyNeed)
{
    ExpectBox("请先选择空闲餐台，再进行[开台]操作！");
    Tap(Main(), "开台");
    // Two slow taps only choose the table. The opening form is awaited just for the double click
    // after them.
    for (int slowly = 0; slowly < 2; ++slowly) TapTable("A1");
    WhenShown<tapfront::tfopentable_one>([&](QWidget &form) { Tap(form, "取消(Esc)"); });
    DoubleClickAt(*Cards(Main(), "sb_Table").viewport(), PlaceOfTable("A1"));
    // A1 is chosen but still free, so each of these buttons has to refuse in its own words.
    for (const auto &[button, refusal] : {std::pair{"点菜", "请先选择已开台的餐台，再进行[点菜]操作！"},
                                          {"结账", "请先选择已开台消费的餐台，再进行[结账]操作！"},
                                          {"撤销开台", "请先选择已开台的餐台，再进行[撤销开台]操作！"},
                                          {"查看账单", "请选择已[开台消费]的餐台，再进行查看！"}}) {
        ExpectBox(refusal);
        Tap(Main(), button);
    }
    WhenShown<tapfront::tfopentable_one>([&](QWidget &form) { Tap(form, "仅开台"); });
    Tap(Main(), "开台");
    DoubleClick(Main(), "撤销开台"); // once: the second tap would be refused
    EXPECT_EQ(Value("select count(*) from c_xtrz where xtrz_lx = '取消开台'"), "1");
    OpenAndOrder("A1", [&](QWidget &order) {
        TapDish(order, "0201");
        Tap(order, "送单");
    });
    // A chosen table that is in use gets other words than no table at all did at the start.
    ExpectBox("请先选择一个空闲餐台，再进行[开台]操作！");
    Tap(Main(), "开台");
    WhenShown<tapfront::TFview_billinfo>([&](QWidget &view) {
        LookAt(view, "bill");
        EXPECT_EQ(dynamic_cast<Grid *>(view.findChild<QTableView *>()->parent())->GetRows().size(), 1u);
        Tap(view, "关闭(Esc)");
    });
    Tap(Main(), "查看账单");
}

TEST_F(TouchShellTest, TheMapTurnsPagesAndFindsTables)
{
    // 100 to 219 are 120 more tables, enough for three pages. They must be there before the first
    // TapTable, which creates the main window.
    dm.db.Execute("insert into c_ctxx (ctxx_bh, ctxx_mc, ctxx_ctqybh, ctxx_ctlxbh) "
                  "select 'T' || n, '临湖的长名字餐台' || n, '002', '002' from generate_series(100, 219) n");
    TapTable("A1");
    EXPECT_EQ(PageText(), "当前：共-3-页   第-1-页");
    EXPECT_FALSE(Main().findChild<QWidget *>("table_pageup")->isEnabled());
    // A refresh keeps the chosen table, whereas turning the page below drops it.
    Main().RefreshTableMap();
    EXPECT_EQ(Main().Map().Current().name, "A1");
    // Pages must turn on the tables already loaded, without a single SQL statement.
    EXPECT_EQ(Statements([&] {
                  for (int turn = 0; turn < 2; ++turn) Tap(Main(), "下一页");
              }),
              0);
    EXPECT_EQ(PageText(), "当前：共-3-页   第-3-页");
    EXPECT_EQ(Main().Map().Current().name, "");

    Tap(Main(), "餐台状态");
    LookAt(Main(), "map-states");
    Tap(Main(), "查找餐台");
    ExpectBox("没有找到名称、简码或编号为[Q]的餐台！");
    TapKeys(Main(), "Q");
    LookAt(Main(), "map-search");
    Tap(Main(), "查找");
    // Without this the next keys would follow the Q and search for QMD.
    Tap(Main(), "清除");
    TapKeys(Main(), "MD");
    // MD finds 牡丹, a free table, and the search opens its form at once, without a further tap on
    // 开台.
    WhenShown<tapfront::tfopentable_one>([&](QWidget &form) { Tap(form, "仅开台"); });
    Tap(Main(), "查找");
    EXPECT_EQ(Value("select bkkd_zctmc from c_bkkd"), "牡丹");
}

TEST_F(TouchShellTest, NoTableMovesWhenAnAlarmComes)
{
    // Measures a table, the size of the map and the page button together. LookAt comes first
    // because it carries out pending layout requests; without it old positions might be read.
    const auto place = [this] {
        LookAt(Main(), "map-alarms");
        const QWidget *tables = Cards(Main(), "sb_Table").viewport(),
                      *turn = Main().findChild<QWidget *>("table_pageup");
        return std::tuple(tables->mapTo(&Main(), PlaceOfTable("C5")), tables->size(), turn->mapTo(&Main(), QPoint()));
    };
    const auto before = place();
    // Twelve rows for each row of c_yyzd, dated a minute back, make the warning appear.
    dm.db.Execute("insert into c_xpdl (xpdl_yyzdmc, xpdl_tjsj) "
                  "select yyzd_mc, to_char(localtimestamp - interval '1 minute', 'YYYY-MM-DD HH24:MI:SS') "
                  "from c_yyzd, generate_series(1, 12)");
    Main().RefreshTableMap();
    EXPECT_TRUE(Main().findChild<QWidget *>("unprinted")->isVisible());
    EXPECT_EQ(place(), before);
    // Makes the next refresh fail. The tiles loaded before must stay, for PlaceOfTable throws when
    // C5 is no longer on the page.
    dm.db.Execute("alter table c_bkkd rename to gone");
    Main().RefreshTableMap();
    EXPECT_NE(Main().findChild<QLabel *>("problem")->text(), "");
    EXPECT_EQ(place(), before);
}

TEST_F(TouchShellTest, RegistrationTakesWholeGuestsAndKeepsWaitersOfLaterPages)
{
    // Sixty more employees, so that 2060 stands on a later page than 1001.
    dm.db.Execute("insert into c_ygxx (ygxx_bh, ygxx_mc) select n, '员工' || n from generate_series(2001, 2060) n");
    TapTable("A3");
    WhenShown<tapfront::tfopentable_one>([&](QWidget &form) {
        for (const auto &[guests, refusal] :
             {std::pair{"2.5", "宾客人数填写错误，请检查确认！"}, {"0", "宾客人数必须大于零！"}}) {
            Type(form, "宾客人数：", guests);
            ExpectBox(refusal);
            Tap(form, "仅开台");
        }
        TapKeys(form, "3");
        WhenShown<tapfront::TFpub_select>([&](QWidget &picker) {
            ExpectBox("请选择一个员工信息！");
            Tap(picker, "确定(F5)");
            // Return chooses 2060, who must stay chosen while the pages turn back.
            Type(picker, "Edit1", "2060");
            Press(picker, Qt::Key_Return);
            for (int turn = 0; turn < 2; ++turn) Tap(picker, "上一页");
            // Card 2, then twice card 0, which is 1001: the second tap doesn't take him off again.
            // Entry 1 of the chosen list is then the employee of card 2, and removing him leaves
            // 1001 and 2060.
            for (const int card : {2, 0, 0}) TapCard(picker, "sb_Table", card);
            LookAt(picker, "employees");
            TapCard(picker, "sb_Select", 1);
            Tap(picker, "确定(F5)");
        });
        ClickAt(*form.findChildren<QLineEdit *>()[1], {20, 20});
        Tap(form, "仅开台");
    });
    Tap(Main(), "开台");
    EXPECT_EQ(Value("select bkkd_bkrs || '|' || bkkd_fwy from c_bkkd"), "3|1001,2060");

    // Confirming the picker unchanged must give back both waiters, also the one from the later
    // page. The 5 still goes to the guests, although the waiters' field was clicked last.
    WhenShown<tapfront::tfopentable_one>([&](QWidget &form) {
        WhenShown<tapfront::TFpub_select>([&](QWidget &picker) { Tap(picker, "确定(F5)"); });
        ClickAt(*form.findChildren<QLineEdit *>()[1], {20, 20});
        TapKeys(form, "5");
        WhenShown<tapfront::tfaddconsume>([&](QWidget &order) { Tap(order, "关闭"); });
        Tap(form, "修改并点菜");
    });
    Tap(Main(), "修改开台");
    EXPECT_EQ(Value("select bkkd_bkrs || '|' || bkkd_fwy from c_bkkd"), "5|1001,2060");
    EXPECT_TRUE(dm.system.Flag("opentable", "addfood_one"));

    WhenShown<tapfront::tfopentable_one>([&](QWidget &form) {
        // Unlike confirming unchanged, 不选择 empties the waiters; the guests stay at 5.
        WhenShown<tapfront::TFpub_select>([&](QWidget &picker) { Tap(picker, "不选择"); });
        ClickAt(*form.findChildren<QLineEdit *>()[1], {20, 20});
        Tap(form, "仅修改");
    });
    Tap(Main(), "修改开台");
    EXPECT_EQ(Value("select bkkd_bkrs || '|' || bkkd_fwy from c_bkkd"), "5|");
}

TEST_F(TouchShellTest, ALongPressOpensTheMenus)
{
    HoldFingerOn(PlaceOfTable("A4"));
    LookAt(*QApplication::activePopupWidget(), "menu");
    WhenShown<tfopentable_group>([&](QWidget &party) {
        LookAt(party, "party");
        Press(party, Qt::Key_Escape);
    });
    Tap(Main(), "团体开台");

    OpenAndOrder("A4", [&](QWidget &order) { Tap(order, "关闭"); });
    HoldFingerOn(PlaceOfTable("A4"));
    WhenShown<tfdeposit>([&](QWidget &form) {
        TapKeys(form, "200");
        LookAt(form, "prepayment");
        Tap(form, "确定(F5)");
    });
    Tap(Main(), "宾客预付");
    EXPECT_EQ(Value("select trim_scale(bkkd_yjje) from c_bkkd"), "200");

    // A point of the map where no tile lies, counted from the viewport's corner.
    const QPoint besideTheTables(400, 500);
    HoldFingerOn(besideTheTables);
    Tap(Main(), "团体开台"); // does nothing without a table

    // Has no where clause, so it holds for whoever is signed in.
    dm.db.Execute("update c_czy set czy_mm = $1", PasswordDigest("A1"));
    HoldFingerOn(besideTheTables);
    WhenShown<tapfront::TFlockscreen>([&](QWidget &lock) {
        DoubleClickAt(lock, {10, 10});
        ASSERT_TRUE(lock.findChild<QWidget *>("pl_pass")->isVisible());
        // Escape must not unlock: the keys below still need the lock screen.
        Press(lock, Qt::Key_Escape);
        TapKeys(lock, "A2");
        LookAt(lock, "lock");
        // Plays an operator stopped while the screen is locked. A2 is a wrong password too, yet
        // the stop is reported first. exchange hands back the old group, which must be restored
        // before the next attempt can reach the password check.
        const QString group = std::exchange(dm.login.OperatorRightsGroup, stoppedGroup);
        ExpectBox("操作员[" + dm.login.OperatorName +
                      "]已经停用，不能继续操作！<br>是否退出程序，由其他操作员重新登录？",
                  Answer::Cancel);
        Tap(lock, "解锁");
        dm.login.OperatorRightsGroup = group;
        ExpectBox("解锁失败！密码不正确！");
        Tap(lock, "解锁");
        ASSERT_TRUE(lock.isVisible());
        // The failed attempt must have emptied the field, or this would make A2A1.
        TapKeys(lock, "A1");
        Tap(lock, "解锁");
    });
    Tap(Main(), "锁定屏幕");
}

TEST_F(TouchShellTest, OtherOperationsOpenTheirScreens)
{
    WhenShown<tapfront::TFother_operation>([&](QWidget &menu) {
        WhenShown<TFdisabledsell>([&](QWidget &list) {
            Tap(list, "下一页");
            Tap(list, "说明");
            LookAt(list, "sold-out");
            Tap(list, "退出");
        });
        Tap(menu, "菜品沽清管理");
        WhenShown<tfprint_setup>([&](QWidget &settings) {
            // Each caption is both the button to tap and the name of the picture.
            for (const QString page :
                 {"前台账单、寄存票据打印设置", "后厨单打印设置", "外接设备连接设置", "其它营业设置"}) {
                Tap(settings, page);
                LookAt(settings, page);
            }
            Tap(settings, "前台账单、寄存票据打印设置");
            Type(settings, "打印方式设置：", "使用小票打印机打印前台账单、寄存票据");
            LookAt(settings, "receipt-settings");
            WhenShown<tfprint_style2>([&](QWidget &style) { // too large for the screen
                LookAt(style, "receipt-style");
                Press(style, Qt::Key_Escape);
            });
            tfprint_style2(dm, "58mm小票样式", {}).exec();
            Tap(settings, "退出(Esc)");
        });
        Tap(menu, "系统功能设置");

        // Taken away while the menu is already open, so the right has to be checked at the tap;
        // the same button worked above.
        dm.login.OperatorRightsGroup = dm.login.RightsCyqt = "0";
        ExpectBox("当前操作员不具备[前台设置]的操作权限！");
        Tap(menu, "系统功能设置");
        Tap(menu, "返回");
    });
    Tap(Main(), "其它操作");
}
