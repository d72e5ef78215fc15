/*
 * Works the touch front as fingers would and times the map, ordering and settlement. The fixture
 * opens the main window on the demonstration data and keeps the lists of taken and free tables; a
 * test walks through them with one shared index, so that each saving gets a table of its own.
 * Handlers for dialogs are set before the tap that opens them. Counts in the database at the end
 * prove that the timed savings took place.
 */
#include "rules/front_profile.h"
#include "screens/front/accounts/tfbillmanage.h"
#include "tapfront/ordering/tfaddconsume.h"
#include "tapfront/settlement/tfsettlement.h"
#include "tapfront/shell/table_pages.h"
#include "tapfront/tables/tfopentable_one.h"
#include "tapfront/tfmain.h"
#include "tests/bench/desk.h"
#include "tests/support/test_database.h"
#include "ui/forms/boxes.h"
#include "ui/touch/touch_screen.h"

class TouchDesk : public DataModuleTest {
protected:
    TouchDesk() : DataModuleTest(TestDatabase::Demonstration, &boxes_)
    {
        dm.printer.WriteNumber("one", "printtype", 1);
        dm.printer.WriteText("one", "printer", folder.path());
        main.Open();
    }

    // The card is counted from the first one on the page shown, not from the start of the grid.
    static void TapCard(QWidget &form, const char *name, int card)
    {
        CardGrid &cards = Cards(form, name);
        StartClockIn(form);
        ClickAt(*cards.viewport(), cards.PlaceOf(cards.FirstOnPage() + card).center());
    }
    static void Tap(QWidget &form, const QString &button)
    {
        StartClockIn(form);
        Click(form, button);
    }
    // Looks through the pages of the map from the first on; the place of the table among the tiles
    // of its page is the card to tap.
    void TapTable(const TableChoice &table)
    {
        CardGrid &map = Cards(main, "sb_Table");
        // Turning is relative and pages count from 1: from page 3 this turns by -2.
        map.TurnPage(1 - map.PageNo());
        for (int page = 0; page < map.PageCount(); ++page, map.TurnPage(1)) {
            const std::vector<TTableInfo> tiles = main.Map().OnPage();
            const auto tile = std::ranges::find(tiles, table.code, &TTableInfo::code);
            if (tile != tiles.end()) return TapCard(main, "sb_Table", int(tile - tiles.begin()));
        }
        ADD_FAILURE() << "not on the map: " << qPrintable(table.code);
    }
    void TapOn(const TableChoice &table, const QString &button)
    {
        TapTable(table);
        Tap(main, button);
    }

    BoxPrompts boxes_;
    const TouchScreen fingers_;
    // Stands before the main window because members are built in the order of their declaration.
    const WorkingAs front_{touchFront};
    tapfront::TFmain main{dm};
    // Read once, so both lists stay as they were while the tests open and settle tables.
    const std::vector<TableChoice> taken = TakenTables(dm.db), free = FreeTables(dm.db);
    size_t next = 0;
};

TEST_F(TouchDesk, Map)
{
    Measure("tap on a table with a bill", Limit::Key, [&] { TapTable(taken[++next]); },
            {.until = [&] { return main.Map().Current().bill == taken[next].bill; }});
    Measure("another page of tables", Limit::Key, [&] { Tap(main, ++next % 2 ? "table_pagedown" : "table_pageup"); });
    MeasureForm<TFbillmanage>("bills of a day among 100,000", Limit::Screen, dm);

    MeasureOpening("registration of guests", Limit::Screen, [&] { TapOn(free.front(), "开台"); });
    // Starts the free tables from the first and lets the index count the openings for the check
    // below.
    next = 0;
    MeasureSaving("opening a table", Limit::Saving, DeskTrips::Opening, [&] {
        WhenShown<tapfront::tfopentable_one>([](QWidget &form) {
            Click(form, "4");
            // Started after the number of guests is in, right before the key that saves.
            StartClockIn(form);
            Press(form, Qt::Key_F5);
        });
        TapOn(free[next++], "开台");
    });
    EXPECT_EQ(TakenTables(dm.db).size(), taken.size() + next);
}

TEST_F(TouchDesk, Ordering)
{
    constexpr int plainPage = 3; // its dishes take goods, and ask nothing
    MeasureOpening("ordering screen, 2,000 dishes", Limit::Screen, [&] { TapOn(taken[next++], "点菜"); });

    // Lines with a higher id are those this test adds.
    const QString lastLine = Value("select max(id) from c_bkkdmx");
    WhenShown<tapfront::tfaddconsume>([&](QWidget &screen) {
        Measure("another page of dishes", Limit::Key, [&] { Tap(screen, "food_pagedown"); });
        int card = 0;
        Measure("tap on a dish", Limit::Key, [&] { TapCard(screen, "sb_food", card++ % 10); },
                {.mostTrips = DeskTrips::Dish});
        Click(screen, "送单");
    });
    // The last table, out of the way of the index that climbs from the front.
    TapOn(taken.back(), "点菜");

    MeasureSaving("saving 8 new lines", Limit::Saving, DeskTrips::Order, [&] {
        WhenShown<tapfront::tfaddconsume>([&](QWidget &screen) {
            Cards(screen, "sb_food").TurnPage(plainPage);
            for (int card = 0; card < 8; ++card) TapCard(screen, "sb_food", card);
            Tap(screen, "送单");
        });
        TapOn(taken[next++], "点菜");
    });
    // 20 single taps sent as one order, and 20 orders of 8 lines: 180 dishes.
    EXPECT_EQ(Value("select sum(bkkdmx_cpsl)::integer from c_bkkdmx where id > $1", lastLine).toInt(), 20 + 20 * 8);
}

TEST_F(TouchDesk, Settlement)
{
    MeasureOpening("settlement screen", Limit::Screen, [&] { TapOn(taken[next++], "结账"); });

    const QString last = Value("select max(id) from c_bkjz");
    const QString cash = "9876";
    ConfirmEveryBox();
    WhenShown<tapfront::tfsettlement>([&](QWidget &screen) {
        MeasureTyping("tap on the cash keys until the change shows", Limit::Key, screen, cash,
                      [&](QChar key) { Tap(screen, key); });
        Click(screen, "ImgBtn7");
    });
    TapOn(taken.back(), "结账");

    MeasureSaving("settling with a member, printed", 50, DeskTrips::Settlement, [&] {
        WhenShown<tapfront::tfsettlement>([&](QWidget &screen) {
            // The index has already moved on when the dialog opens, because the argument of TapOn
            // is worked out first: table 5 of the list goes with member number 6.
            ChooseMember(screen, "ImgBtn1", int(next));
            for (const QChar key : cash) Click(screen, key);
            Tap(screen, "开始结账");
        });
        TapOn(taken[next++], "结账");
    });
    EXPECT_EQ(SettlementsOfMembersSince(dm.db, last), 20);
}
