/*
 * Works the main window of the front desk through clicks, keys and typed table numbers, and checks
 * the map of tables, the bill beside it, the search box and the messages. Data goes straight into
 * the test database, often before the first call of Main(), which opens the window. The bill
 * arrives later than the tap that asks for it, so tests wait for labels with Shows() or
 * Eventually(). Where the window must not wait for the server, a second connection locks a table
 * while the test goes on.
 */
#include "frontdesk/map/table_view.h"
#include "frontdesk/settlement/tfsettlement.h"
#include "tests/frontdesk/front_desk_test.h"
#include "tests/support/eventually.h"
#include "ui/lists/grid.h"
#include "ui/lists/grid_view.h"

#include <QElapsedTimer>
#include <QStackedWidget>
#include <QToolButton>
#include <QtTest/QTest>

namespace {

class MainWindowTest : public FrontDeskTest {
protected:
    // An evening: some tables are taken, two of them by one party, one is dirty, one out of use, guests are expected at
    // another.
    void FillTheHouse()
    {
        // A5 becomes 3 (dirty), C2 becomes 4 (out of use), and the other eight become 1 (taken).
        dm.db.Execute("update c_ctxx set ctxx_ctzt = case ctxx_mc when 'A5' then 3 when 'C2' then 4 else 1 end"
                      " where ctxx_mc in ('A1', 'A2', 'A4', 'A5', 'A7', 'A9', '荷花', '梅花', 'C1', 'C2')");
        // Each taken table gets one bill, numbered KD plus the table's name, so the tests can
        // expect KDA2 for A2. A1 and A7 share KDA1 in bkkd_zdbh, which makes them one party.
        dm.db.Execute(
            "insert into c_bkkd (bkkd_bh, bkkd_ctbh, bkkd_zctmc, bkkd_bkrs, bkkd_jdsj, bkkd_fwy, bkkd_sfbd, bkkd_zdbh)"
            " select 'KD' || ctxx_mc, ctxx_bh, ctxx_mc, 2 + id % 5, to_char(localtimestamp - id * interval '7 "
            "minutes', 'YYYY-MM-DD HH24:MI'), '1001', case ctxx_mc when 'A1' then 'M' when 'A7' then 'D' else '*' end, "
            "case when ctxx_mc in ('A1', 'A7') then 'KDA1' else '' end from c_ctxx where ctxx_ctzt = 1");
        // A dish goes on a bill when the two ids add up to a multiple of 5, so neighbouring bills
        // differ. Its state is 2 for an even dish id and 6 for an odd one.
        dm.db.Execute(
            "insert into c_bkkdmx (bkkdmx_bh, bkkdmx_cpmc, bkkdmx_cpdw, bkkdmx_cpsl, bkkdmx_cpdzdj, bkkdmx_cpzje, "
            "bkkdmx_cpzt) select bkkd_bh, cpxx_mc, cpxx_dw, 1, cpxx_bzdj, cpxx_bzdj, 2 + 4 * (c_cpxx.id % 2)"
            " from c_bkkd join c_cpxx on (c_cpxx.id + c_bkkd.id) % 5 = 0 where bkkd_sfzd = 1 and cpxx_bzdj < 100");
        dm.db.Execute("insert into c_ydxx (ydxx_id, ydxx_ctbh, ydxx_ydsj, ydxx_blsc)"
                      " select '1', ctxx_bh, to_char(localtimestamp + interval '20 minutes', 'YYYY-MM-DD HH24:MI'), 60 "
                      "from c_ctxx where ctxx_mc = 'C4'");
    }
    void Tap(const QString &table, Qt::MouseButton button = Qt::LeftButton)
    {
        auto *map = dynamic_cast<CardGrid *>(Main().findChild<QWidget *>("sb_Table"));
        const auto tables = Main().Map().Shown();
        // The place in Shown() is also the card's number in the grid. A name that isn't on the map
        // gets no click.
        for (size_t i = 0; i < tables.size(); ++i)
            if (tables[i].name == table) ClickAt(*map->viewport(), map->PlaceOf(int(i)).center(), button);
    }
    QString Text(const char *label) { return Main().findChild<QLabel *>(label)->text(); }
    bool Shows(const char *label, const QString &text)
    {
        return Eventually([&] { return Text(label) == text; });
    }
};

TEST_F(MainWindowTest, AChosenTableShowsItsBill)
{
    FillTheHouse();
    Main();
    Tap("A2");
    EXPECT_TRUE(Shows("T1", "A2"));
    EXPECT_EQ(Text("T2"), "占用");
    EXPECT_EQ(Text("T6"), "王小梅");
    SavePicture(Main(), "main_window");
    Click(Main(), "本人加单");
    const auto *pages = Main().findChild<QWidget *>("pright")->findChild<QStackedWidget *>();
    const auto &lines = static_cast<GridView &>(dynamic_cast<Grid &>(*pages->currentWidget()).View());
    // The lines from FillTheHouse name no operator, so the bill has dishes but none of his own.
    EXPECT_TRUE(Eventually([&] { return lines.emptyText.startsWith("本人还没有加单"); })) << "others have";
    Main().RefreshTableMap();
    EXPECT_EQ(Main().Map().Current().bill, "KDA2"); // the choice outlives a refresh
    Tap("C2");
    EXPECT_TRUE(Shows("T2", "停用"));
}

TEST_F(MainWindowTest, ABillIsDueInWholeFen)
{
    FillTheHouse();
    dm.db.Execute("delete from c_bkkdmx where bkkdmx_bh = 'KDA2'");
    // 300 + 12.1475 = 312.1475, which is shown as 312.14: the rest below a fen is cut off, where
    // rounding would give 312.15.
    dm.db.Execute(
        "insert into c_bkkdmx (bkkdmx_bh, bkkdmx_cpsl, bkkdmx_cpzje) values ('KDA2', 1, 300), ('KDA2', 1, 12.1475)");
    Main();
    Tap("A2");
    ASSERT_TRUE(Shows("T1", "A2"));
    QStringList texts;
    for (const QLabel *label : Main().findChildren<QLabel *>()) texts << label->text();
    EXPECT_TRUE(texts.contains("消费金额：312.14")) << texts.join('|').toStdString();
}

TEST_F(MainWindowTest, TheBillTellsOnASmallScreenWhenTheTableWasOpened)
{
    FillTheHouse();
    Main().resize(1280, 720);
    const int edge = Main().findChild<QWidget *>("pright")->x();
    Tap("A2");
    ASSERT_TRUE(Shows("T1", "A2"));
    const auto *openedAt = Main().findChild<QLabel *>("T9");
    QApplication::processEvents();
    EXPECT_GE(openedAt->width(), openedAt->fontMetrics().horizontalAdvance(openedAt->text()));
    EXPECT_EQ(Main().findChild<QWidget *>("pright")->x(), edge); // the map stands still
}

TEST_F(MainWindowTest, ATapDoesNotWaitForAServerThatHangs)
{
    FillTheHouse();
    Main();
    Tap("A1");
    ASSERT_TRUE(Shows("T1", "A1"));
    const auto other = database.Connect();
    {
        Transaction slow(*other);
        // Without a mode, PostgreSQL takes the strictest lock, which holds up reads as well, until
        // the transaction ends with this block.
        slow.Execute("lock table c_bkkdmx");
        Tap("A4");
        // A4's bill is still awaited when A2 is chosen, and only A2's may remain once the lock is
        // gone.
        Tap("A2");
        EXPECT_EQ(Text("T1"), ""); // not the bill of the table before
        EXPECT_EQ(Text("problem"), "");
    }
    EXPECT_TRUE(Shows("T1", "A2"));
}

TEST_F(MainWindowTest, ASharedTableOffersItsBillsAndAPlaceForNewGuests)
{
    FillTheHouse();
    Main();
    Tap("A9");
    EXPECT_EQ(Main().Map().Current().bill, "KDA9");
    SavePicture(Main(), "main_window_shared");
    // KDA9 is the only bill here, so the next stop is the free place A9+1. It has no bill, yet
    // must still be chosen after the refresh.
    Press(Main(), Qt::Key_Right);
    EXPECT_EQ(Main().Map().Current().name, "A9+1");
    Main().RefreshTableMap();
    EXPECT_EQ(Main().Map().Current().name, "A9+1");

    // The table's card stands for several places, so a right click on it opens no menu; the card
    // of a single bill does.
    Tap("A9", Qt::RightButton);
    EXPECT_EQ(CloseMenu(), QStringList()) << "of which party?";
    auto &bills = *Main().findChild<QWidget *>("img_Join");
    ClickAt(bills, {20, 20}, Qt::RightButton);
    EXPECT_TRUE(CloseMenu().contains("宾客结账"));
    ClickAt(bills, {5, 5}); // beside them
    EXPECT_EQ(Main().Map().Current().code, "");
}

TEST_F(MainWindowTest, WhatAnOperatorsCrashedScreenHeldIsFreeAtHisNextLogin)
{
    dm.db.Execute(
        "insert into c_tempa (djbh, cpbh, cpsl, czy) values ('KD1', '0503', 1, $1), ('KD2', '0503', 2, '小张')",
        dm.login.OperatorName);
    // Opening the window removes the rows held under the operator's own name and leaves those of
    // 小张.
    Main();
    EXPECT_EQ(Value("select string_agg(czy, ' ') from c_tempa"), "小张");
}

TEST_F(MainWindowTest, AWholeTableNumberMeansNoOther)
{
    dm.db.Execute("update c_ctxx set ctxx_ctzt = 3 where ctxx_bh = 'A10'");
    Click(Main(), "stat_dirty");
    // A1 is a whole table number, so the search must not go on to A10, though that one is dirty.
    // No table is numbered just 10, so that text does find A10.
    Type(Main(), "Edit1", "a1");
    Press(Main(), Qt::Key_Return);
    EXPECT_EQ(Main().Map().Current().code, "");
    Type(Main(), "Edit1", "10");
    Press(Main(), Qt::Key_Return);
    EXPECT_EQ(Main().Map().Current().code, "A10");
}

TEST_F(MainWindowTest, ACommandFindsTheTypedTableBeforeItWorks)
{
    FillTheHouse();
    Main();
    const auto settles = [this](const QString &table) {
        WhenShown<tfsettlement>([&](tfsettlement &form) {
            const auto facts = form.findChildren<QLabel *>();
            EXPECT_GT(std::ranges::count(facts, table, &QLabel::text), 0) << table.toStdString();
            Press(form, Qt::Key_Escape);
        });
        Press(Main(), Qt::Key_F5);
    };
    Tap("A2");
    Type(Main(), "Edit1", "a4");
    // The first F5 only moves the choice to the typed table; the second, in settles(), opens the
    // settlement.
    Press(Main(), Qt::Key_F5);
    EXPECT_EQ(Main().Map().Current().name, "A4");
    settles("A4");

    Type(Main(), "Edit1", "a4");
    Tap("A2"); // that one is meant
    settles("A2");

    Type(Main(), "Edit1", "没有");
    // After the box the typed text is used up: the next F5 settles A2 without a second box.
    for (const Qt::Key key : {Qt::Key_F5, Qt::Key_Return}) {
        ExpectBox("没有找到名称、简码或编号为[没有]的餐台！");
        Press(Main(), key);
        settles("A2");
    }

    Tap("A9");
    Type(Main(), "Edit1", "a4");
    ClickAt(*Main().findChild<QWidget *>("img_Join"), {20, 20}); // of the parties at this table
    settles("A9");
}

TEST_F(MainWindowTest, AmongLinkedBillsTheChoiceStaysWithItsParty)
{
    // Two bills at one table, each linked to itself, so the table's code alone can't tell which is
    // chosen.
    dm.db.Execute("insert into c_bkkd (bkkd_bh, bkkd_ctbh, bkkd_zctmc, bkkd_zctxlh, bkkd_sfbd, bkkd_zdbh)"
                  " values ('KD1', 'A9', 'A9', 0, 'M', 'KD1'), ('KD2', 'A9', 'A9+1', 1, 'M', 'KD2')");
    while (!Main().Map().ShowsLinkedBills()) Press(Main(), Qt::Key_PageDown);
    Tap("A9+1");
    Main().RefreshTableMap();
    EXPECT_EQ(Main().Map().Current().bill, "KD2");
    // With KD2 no longer open, the choice must be dropped and not pass to KD1 at the same table.
    dm.db.Execute("update c_bkkd set bkkd_sfzd = 0 where bkkd_bh = 'KD2'");
    Main().RefreshTableMap();
    EXPECT_EQ(Main().Map().Current().bill, "");
}

TEST_F(MainWindowTest, AFailedRefreshKeepsThePicture)
{
    const size_t tables = Main().Map().Shown().size();
    dm.db.Execute("alter table c_bkkd rename to gone");
    Main().RefreshTableMap();
    EXPECT_EQ(Text("problem"), "餐台刷新失败！");
    EXPECT_EQ(Main().Map().Shown().size(), tables);
    Tap("A3"); // no box for each tap
    EXPECT_EQ(Text("T1"), "");
    dm.db.Execute("alter table gone rename to c_bkkd");
    Main().RefreshTableMap();
    // No new tap: the choice of A3 was kept, and the refresh brings its bill.
    EXPECT_TRUE(Shows("T1", "A3"));
    EXPECT_EQ(Text("problem"), "");
}

TEST_F(MainWindowTest, LeavingIsAskedAndLogged)
{
    ExpectBox("确定要退出[餐饮前台营业系统]吗？", Answer::Cancel);
    EXPECT_FALSE(Main().close());
    EXPECT_EQ(Value("select count(*) from c_xtrz where xtrz_lx = '操作员退出'"), "0");
    ExpectBox("确定要退出[餐饮前台营业系统]吗？");
    EXPECT_TRUE(Main().close());
    EXPECT_EQ(Value("select count(*) from c_xtrz where xtrz_lx = '操作员退出'"), "1");
}

TEST_F(MainWindowTest, ArrowKeysLeadThroughTheTablesAndTheBillsOfASharedOne)
{
    for (const int bill : {1, 2})
        dm.db.Execute("insert into c_bkkd (bkkd_bh, bkkd_ctbh, bkkd_zctmc, bkkd_zctxlh) "
                      "select 'KD' || $1, ctxx_bh, 'A9+' || $1, $1::integer from c_ctxx where ctxx_mc = 'A9'",
                      bill);
    TFmain &main = Main();
    Press(main, Qt::Key_F2); // from the search box
    Press(main, Qt::Key_Down);
    QStringList way;
    // Twelve stops: A1 to A8, the bills A9+1 and A9+2, the free place A9+3, then A10.
    for (int i = 0; i < 12; ++i) {
        way << main.Map().Current().name;
        Press(main, Qt::Key_Right);
    }
    EXPECT_EQ(way.join(' '), "A1 A2 A3 A4 A5 A6 A7 A8 A9+1 A9+2 A9+3 A10");
}

TEST_F(MainWindowTest, TheMapNeedsNeitherTheMainConnectionNorSoundPeriods)
{
    dm.db.Execute("update c_jcsd set jcsd_kssj = 'noon'");
    TFmain &main = Main();
    Press(main, Qt::Key_Down);
    dm.db.Execute("update c_ctxx set ctxx_ctzt = 3 where ctxx_mc = 'A1'");
    database.Cut(dm.db);
    const auto other = database.Connect();
    {
        Transaction slow(*other);
        // The poll can't get its answer while this lock is held, so a state that is still Free
        // shows that the call returned without it.
        slow.Execute("lock table c_ctxx");
        main.PollTableMap(); // no question may come up, and the window doesn't wait
        EXPECT_EQ(main.Map().Current().state, TableState::Free);
    }
    EXPECT_TRUE(Eventually([&] { return main.Map().Current().state == TableState::Dirty; }));

    ExpectBox("与数据库服务器的连接已断开！<br>是否重新连接？");
    EXPECT_EQ(Value("select count(*) from c_xtsz"), "1");
}

TEST_F(MainWindowTest, WhoeverDoesNotReconnectWaitsForNoRefresh)
{
    TFmain &main = Main();
    Press(main, Qt::Key_Down);
    dm.db.Execute("update c_ctxx set ctxx_ctzt = 3 where ctxx_mc = 'A1'");
    dm.db.Disconnect();
    const auto other = database.Connect();
    {
        Transaction slow(*other);
        slow.Execute("lock table c_ctxx");
        QElapsedTimer time;
        time.start();
        // A refresh that waited for its answer here would wait for a lock that is released only
        // after it returns.
        main.RefreshTableMap();
        EXPECT_LT(time.elapsed(), 5000);
    }
    EXPECT_TRUE(Eventually([&] { return main.Map().Current().state == TableState::Dirty; }));
}

TEST_F(MainWindowTest, ARunningTillFollowsItsOutputPlan)
{
    TFmain &main = Main();
    // Category 31 joins the plan after the login, so the poll has to bring it into dm.login.
    dm.db.Execute("insert into c_cpfamx (cpfamx_cpfabh, cpfamx_cpxlbh, cpfamx_cpbmbh, cpfamx_cpckbh) "
                  "values ($1, '31', 'bar', 'cellar')",
                  dm.login.PointMenuPlan);
    main.PollTableMap();
    EXPECT_TRUE(Eventually([&] { return dm.login.MenuPlanCategoryList.contains("31"); }));
}

TEST_F(MainWindowTest, CountsTicketsThatTheKitchenLacks)
{
    TFmain &main = Main();
    const auto shown = [&] {
        main.RefreshTableMap();
        const auto *count = main.findChild<QToolButton *>("unprinted");
        return count->isVisible() ? count->text() : "nothing";
    };
    EXPECT_EQ(shown(), "nothing");
    const auto loseTicket = [&] {
        dm.db.Execute("insert into c_xpdl (xpdl_dyjmc, xpdl_yyzdmc, xpdl_tjsj) "
                      "select '后厨', yyzd_mc, to_char(localtimestamp - interval '1 minute', 'YYYY-MM-DD HH24:MI:SS') "
                      "from c_yyzd limit 1");
    };
    loseTicket();
    loseTicket();
    EXPECT_EQ(shown(), "2张小票未打印");
    SavePicture(main, "main_window_unprinted");
    // Both tickets are for the same printer, which the message names once.
    ExpectBox("有2张后厨小票没有打印出来：[后厨]。<br>请检查打印机，然后在点菜窗口中使用“漏单补打”重新打印。");
    Click(main, "unprinted");
    EXPECT_EQ(shown(), "nothing");
    loseTicket();
    // The two already reported don't count again, so one more gives 1 and not 3.
    EXPECT_EQ(shown(), "1张小票未打印");
}

} // namespace
