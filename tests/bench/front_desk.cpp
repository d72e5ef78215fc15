/*
 * Times the front desk from its table map: choosing and opening tables, ordering, settling and the
 * other windows. Each test gets a new fixture, reads the taken and free tables and walks through
 * them with `next`, so that runs which change a bill do not meet the same one again. ClickTable
 * and PressOn lead to a table and start the clock as late as they can; Finish starts it anew in
 * the window that is to save. Counts of tables, lines and settlements show that the saving runs
 * really saved.
 */
#include "frontdesk/map/table_view.h"
#include "frontdesk/ordering/tfaddconsume.h"
#include "frontdesk/serving/tfcheckfood.h"
#include "frontdesk/settlement/tfsettlement.h"
#include "frontdesk/settlement/tfsettlement_info.h"
#include "frontdesk/tables/tfopentable_one.h"
#include "frontdesk/tools/tfview_log.h"
#include "rules/kitchen/ticket_route.h"
#include "rules/table_service/table_change.h"
#include "screens/front/notes/tfnote.h"
#include "screens/settlement/tfsettlement_unique_pay.h"
#include "screens/table_service/tfselectonedesk.h"
#include "screens/table_service/tfunique_cut_bills.h"
#include "tests/bench/desk.h"
#include "tests/frontdesk/front_desk_test.h"
#include "ui/lists/grid.h"

#include <QLabel>

class FrontDesk : public FrontDeskTest {
protected:
    // Scrolling to the tile and clearing the choice come before the clock, so only the click is
    // timed. The table has to be among the tiles shown, as its place in that list is also its
    // place in the grid.
    void ClickTable(const TableChoice &table)
    {
        const auto &tiles = main.Map().Shown();
        const int tile = int(std::ranges::find(tiles, table.code, &TTableInfo::code) - tiles.begin());
        CardGrid &map = Cards(main, "sb_Table");
        map.Choose(tile, true); // scrolls there
        map.Choose(-1, false);
        StartClockIn(main);
        ClickAt(*map.viewport(), map.PlaceOf(tile).center());
    }
    // The click is only the way to the table: the second start of the clock leaves it out, and the
    // waiting begins with the key.
    void PressOn(const TableChoice &table, Qt::Key key)
    {
        ClickTable(table);
        StartClockIn(main);
        Press(main, key);
    }
    // The operator waits from this key on, until the map is back.
    static void Finish(QWidget &form)
    {
        StartClockIn(form);
        Press(form, Qt::Key_F5);
    }

    TFmain &main = Main();
    // Read once, before a test opens or settles anything, so these lists do not follow later
    // changes.
    const std::vector<TableChoice> taken = TakenTables(dm.db), free = FreeTables(dm.db);
    size_t next = 0;
};

TEST_F(FrontDesk, Map)
{
    Measure("refresh of 200 tables", 15, [&] { main.RefreshTableMap(); });
    const QLabel &name = *main.findChild<QLabel *>("T1");
    // `next` moves on first, so the clicks begin at taken[1], and the label is compared with the
    // very table that was clicked.
    Measure("click on a table until its bill shows", 20, [&] { ClickTable(taken[++next]); },
            {.until = [&] { return name.text() == taken[next].displayName; }});
    Measure("another area", Limit::Key, [&] { Press(main, ++next % 2 ? Qt::Key_PageDown : Qt::Key_PageUp); });

    MeasureOpening("registration of guests", Limit::Screen, [&] { PressOn(free.front(), Qt::Key_F8); });
    dm.system.WriteFlag("opentable", "addfood_one", false);
    // So far `next` has only told the runs apart. From here it picks free tables from the first
    // one on, and in the end it tells how many were opened.
    next = 0;
    MeasureSaving("opening a table", Limit::Saving, DeskTrips::Opening, [&] {
        // Has to be arranged before the key that brings the dialog up.
        WhenShown<tfopentable_one>([](QWidget &form) {
            Keys(form, "4");
            Finish(form);
        });
        PressOn(free[next++], Qt::Key_F8);
    });
    EXPECT_EQ(TakenTables(dm.db).size(), taken.size() + next);
}

TEST_F(FrontDesk, Ordering)
{
    MeasureOpening("ordering screen, 2,000 dishes", 150, [&] { PressOn(taken[next++], Qt::Key_F9); });

    // Ten more lines for each open bill, which had ten, make the "bill of 20" measured below. They
    // are inserted before `lastLine` is read, so the count at the end leaves them out.
    dm.db.Execute(
        "insert into c_bkkdmx (bkkdmx_bh, bkkdmx_cpbh, bkkdmx_cpmc, bkkdmx_cpsl, bkkdmx_cphcsl, bkkdmx_cpzt) "
        "select bkkd_bh, 'P' || n, '菜品', 1, 1, 2 from c_bkkd, generate_series(1, 10) n where bkkd_sfzd = 1");
    const QString lastLine = Value("select max(id) from c_bkkdmx");
    const auto add = [](QWidget &screen, int dish) { Keys(screen, "CP" + QString::number(1001 + dish) + '\n'); };
    WhenShown<tfaddconsume>([&](QWidget &screen) {
        MeasureTyping("key in the dish search", 30, screen, "CP12"); // each still finds a hundred or more
        int dish = 0;
        // The dish is searched for off the clock, CP1001 in the first run, and only the Enter that
        // takes it is timed. Another dish each time gives 20 separate lines, which F5 then saves.
        Measure("adding a dish", Limit::Key, [&] { Press(screen, Qt::Key_Return); },
                {.before = [&] { Keys(screen, "CP" + QString::number(1001 + dish++)); }, .mostTrips = DeskTrips::Dish});
        Press(screen, Qt::Key_F5);
    });
    // The last table, since the runs that use `next` take theirs from the front of the list.
    PressOn(taken.back(), Qt::Key_F9);

    dm.login.KitchenTicketPrintMode = 2;                // a ticket for each category
    dm.login.TicketPrintType = int(PrintType::Network); // nobody waits for the trips of the thread that prints them
    MeasureSaving("saving 8 new lines on a bill of 20", 25, DeskTrips::Order, [&] {
        WhenShown<tfaddconsume>([&](QWidget &screen) {
            for (int dish = 0; dish < 8; ++dish) add(screen, dish);
            Finish(screen);
        });
        PressOn(taken[next++], Qt::Key_F9);
    });
    // 20 dishes added one by one on the last table, and 8 in each of the 20 savings: 180 new
    // lines.
    EXPECT_EQ(Value("select count(*) from c_bkkdmx where id > $1", lastLine).toInt(), 20 + 20 * 8);
}

TEST_F(FrontDesk, Settlement)
{
    const TableChoice &party = taken.back();
    // Joins the ten newest open bills under the bill of `party`, which has to be among them: it
    // gets 'M', the other nine get 'D', and all ten bear its number. With ten lines on each, the
    // settlement screen has 100 to show.
    dm.db.Execute("update c_bkkd set bkkd_sfbd = case when bkkd_bh = $1 then 'M' else 'D' end, bkkd_zdbh = $1 "
                  "where id in (select id from c_bkkd where bkkd_sfzd = 1 order by id desc limit 10)",
                  party.bill);
    // The update went straight to the database, so the map has to read the tables again.
    main.RefreshTableMap();
    MeasureOpening("settlement screen, 10 tables, 100 lines", 150, [&] { PressOn(party, Qt::Key_F5); });

    WhenShown<tfsettlement>([&](QWidget &screen) {
        MeasureTyping("key in the cash box until the change shows", 10, screen, "9876.5");
        Press(screen, Qt::Key_Escape);
    });
    PressOn(party, Qt::Key_F5);

    const QString last = Value("select max(id) from c_bkjz");
    MeasureSaving("settling from a member's card", 50, DeskTrips::Settlement, [&] {
        WhenShown<tfsettlement>([&](QWidget &screen) {
            // The argument of PressOn has moved `next` on by the time this runs: the first run
            // settles taken[0] with n = 1, which is card 1000002.
            ChooseMember(screen, "ImgBtn1", int(next));
            WhenShown<tfsettlement_unique_pay>([](QWidget &payment) { Press(payment, Qt::Key_F5); });
            Press(screen, Qt::Key_F8);
            WhenShown<TFsettlement_info>(Finish);
            StartClockIn(screen); // it is this one that has to close
            Press(screen, Qt::Key_F5);
        });
        PressOn(taken[next++], Qt::Key_F5);
    });
    // One for each of the 20 runs; a run that lost the member's points or discount would be
    // missing.
    EXPECT_EQ(SettlementsOfMembersSince(dm.db, last), 20);
}

TEST_F(FrontDesk, TableService)
{
    MeasureOpening("table picker", Limit::Screen, [] { tfselectonedesk({}, tfselectonedesk::Mode::Table, {}).exec(); });
    MeasureOpening("bills to merge and split", Limit::Screen, [&] { tfunique_cut_bills(dm, {}).exec(); });
    for (const auto &[what, button] : {std::pair{"deposit desk", "物品寄存"},
                                       {"sold-out dishes", "菜品沽清"},
                                       {"serving check", "出品划菜"},
                                       {"board of the reports", "营业查询"}})
        MeasureOpening(what, Limit::Screen, [&, button = button] {
            StartClockIn(main);
            Click(main, button);
        });
    MeasureForm<tfview_log>("log of a day among 300,000 rows", Limit::Screen, dm);
    MeasureForm<tfnote>("notes pad", Limit::Screen);

    TFcheckfood pass(dm);
    pass.show();
    Measure("all 1,000 dishes that wait at the pass", Limit::Screen, [&] {
        StartClockIn(pass);
        Press(pass, Qt::Key_Return);
    });
    // With fewer rows the line above would have timed less than its name says.
    EXPECT_GE(pass.findChild<Grid *>("pending")->GetRows().size(), 1000u);
    pass.hide();

    ServingCheck check(dm);
    // Read once, off the clock. Each run serves the next dish of this list, and `at` throws should
    // it run out.
    const Rows waiting = check.Pending({}, {});
    Measure("serving a dish (rule)", Limit::Saving,
            [&] { check.ServingStep(ServingAction::Serve, waiting.at(next++), Quantity("1")); });

    // The bill moves to and fro between two tables. The free one is given the bill's number
    // beforehand, because after the swap it is the table that the next run moves from.
    TableChoice here = taken.back(), there = free.front();
    there.bill = here.bill;
    Measure("changing tables (rule)", Limit::Saving, [&] {
        MoveBillToTable(dm, here, there, true);
        std::swap(here, there);
    });
}
