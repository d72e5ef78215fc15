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
