#include "tests/frontdesk/front_desk_test.h"

#include "frontdesk/map/table_view.h"

#include <QToolButton>

namespace {

class MainWindowTest : public FrontDeskTest {};

TEST_F(MainWindowTest, ShowsTheTables)
{
    dm.db.Execute("update c_ctxx set ctxx_ctzt = 3 where ctxx_mc = 'A5'");
    dm.db.Execute("update c_ctxx set ctxx_ctzt = 4 where ctxx_mc = 'A6'");
    for (const char *name : {"A1", "A2", "A7", "A9"}) {
        dm.db.Execute("update c_ctxx set ctxx_ctzt = 1 where ctxx_mc = $1", name);
        dm.db.Execute(
            "insert into c_bkkd (bkkd_bh, bkkd_ctbh, bkkd_zctmc, bkkd_bkrs, bkkd_jdsj, bkkd_fwy, bkkd_sfbd, bkkd_zdbh)"
            " select 'KD' || $1, ctxx_bh, ctxx_mc, 4, to_char(localtimestamp - interval '72 minutes', 'YYYY-MM-DD HH24:MI'), '1001,1002',"
            " case when $1 in ('A1', 'A7') then 'M' else '*' end, case when $1 in ('A1', 'A7') then 'KDA1' else '' end"
            " from c_ctxx where ctxx_mc = $1",
            name);
        dm.db.Execute("insert into c_bkkdmx (bkkdmx_bh, bkkdmx_cpmc, bkkdmx_cpdw, bkkdmx_cpsl, bkkdmx_cpdzdj, bkkdmx_cpzje, bkkdmx_cpzt)"
                      " select 'KD' || $1, cpxx_mc, cpxx_dw, 1, cpxx_bzdj, cpxx_bzdj, 2 from c_cpxx order by id limit 12",
                      name);
    }
    TFmain &main = Main();
    SavePicture(main, "main_window");
    Type(main, "Edit1", "A9");
    Press(main, Qt::Key_Return);
    SavePicture(main, "main_window_shared");
}

TEST_F(MainWindowTest, ArrowKeysLeadThroughTheTablesAndTheBillsOfASharedOne)
{
    for (const int bill : {1, 2})
        dm.db.Execute(
            "insert into c_bkkd (bkkd_bh, bkkd_ctbh, bkkd_zctmc, bkkd_zctxlh) select 'KD' || $1, ctxx_bh, 'A9+' || $1, $1::integer"
            " from c_ctxx where ctxx_mc = 'A9'",
            bill);
    TFmain &main = Main();
    Press(main, Qt::Key_F2); // from the search box
    Press(main, Qt::Key_Down);
    QStringList way;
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
    main.RefreshTableMap(); // a timer does it: no question may come up
    EXPECT_EQ(main.Map().Current().state, 3);

    ExpectBox("与数据库服务器的连接已断开！<br>是否重新连接？");
    EXPECT_EQ(Value("select count(*) from c_xtsz"), "1");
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
        dm.db.Execute(
            "insert into c_xpdl (xpdl_dyjmc, xpdl_yyzdmc, xpdl_tjsj) select '后厨', yyzd_mc, to_char(localtimestamp, 'YYYY-MM-DD 00:00:00') "
            "from c_yyzd limit 1");
    };
    loseTicket();
    loseTicket();
    EXPECT_EQ(shown(), "2张小票未打印");
    SavePicture(main, "main_window_unprinted");
    ExpectBox("有2张后厨小票没有打印出来：[后厨]。<br>请检查打印机，然后在点菜窗口中使用“漏单补打”重新打印。");
    Click(main, "unprinted");
    EXPECT_EQ(shown(), "nothing");
    loseTicket();
    EXPECT_EQ(shown(), "1张小票未打印");
}

} // namespace
