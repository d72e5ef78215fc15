/*
 * Follows an order from table A1 to ticket files in a kitchen folder, then prints one of the
 * tickets again from the ordering screen. The bill is written straight into the database, and the
 * order command runs twice with scripted key presses. The outcome is judged by the number of files
 * and by the rows of c_xpdl.
 */
#include "screens/ordering/tfprintlostbill.h"

#include "frontdesk/ordering/tfaddconsume.h"
#include "tests/frontdesk/front_desk_test.h"

#include <QDir>
#include <QTest>
#include <QTimer>

class MissedTicketsTest : public FrontDeskTest {};

// From the order to the paper in the kitchen, twice.
TEST_F(MissedTicketsTest, AreChosenOnTheOrderingScreenAndPrintedAgain)
{
    dm.printer.WriteNumber("two", "printtype", 2);
    dm.db.Execute("insert into c_bkkd (bkkd_bh, bkkd_ctbh, bkkd_zctmc, bkkd_bkrs) select 'KD1', ctxx_bh, ctxx_mc, 4 "
                  "from c_ctxx where ctxx_mc = 'A1'");
    const auto order = [&](std::function<void(tfaddconsume &)> act) {
        // The zero timer puts act off until the event loop turns again, after this callback has
        // returned. The second order needs that, as its act opens a further dialog.
        WhenShown<tfaddconsume>([=](tfaddconsume &form) { QTimer::singleShot(0, &form, [=, &form] { act(form); }); });
        RunAt("A1", TableCommand::Order);
    };
    const auto tickets = [&](int count) {
        const QDir kitchen(folder.filePath("tickets/kitchen"));
        // The count is exact and covers both orders: 2 after the first, 3 after the reprint.
        return QTest::qWaitFor([&] { return kitchen.entryList(QDir::Files).size() == count; });
    };
    order([](tfaddconsume &form) {
        for (const char *code : {"0301", "0402"}) {
            // Digits have the same value as their Qt::Key, so '3' can be cast straight to Key_3.
            for (const char *key = code; *key; ++key) Press(form, Qt::Key(*key));
            Press(form, Qt::Key_Return);
        }
        Press(form, Qt::Key_F5);
    });
    EXPECT_TRUE(tickets(2)) << "hot dishes and fish have a route each";

    order([](tfaddconsume &form) {
        WhenShown<tfprintlostbill>([](tfprintlostbill &dialog) {
            // Nothing is chosen yet, so the first F5 must be turned down with this message.
            ExpectBox("请选择要进行补打单据的菜品！");
            Press(dialog, Qt::Key_F5);
            Click(dialog, "全选/全部取消选择");
            Press(dialog, Qt::Key_Space); // all but the first
            SavePicture(dialog, "tfprintlostbill");
            Press(dialog, Qt::Key_F5);
        });
        Click(form, "漏单补打");
        SavePicture(form, "ordering_reprint");
        Press(form, Qt::Key_Escape);
    });
    EXPECT_TRUE(tickets(3));
    EXPECT_TRUE(QTest::qWaitFor([&] { return Value("select count(*) from c_xpdl where xpdl_dyzt = 0") == "0"; }));
    EXPECT_EQ(Value("select string_agg(xpdl_xpbt, ', ' order by id) from c_xpdl"), "增菜, 增菜, 增菜(补打)");
}
