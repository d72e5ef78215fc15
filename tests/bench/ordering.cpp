/*
 * Times taking an order on an open bill, first on the screen and then in the saving behind it. The
 * screen left by the last opening serves for the typing. After that, orders for the same bill are
 * built and saved without a screen.
 */
#include "frontdesk/ordering/tfaddconsume.h"
#include "rules/catalogue/dish_ranking.h"
#include "rules/ordering/order_on_screen.h"
#include "tests/bench/bench.h"

#include <QApplication>
#include <QtTest/QTest>

namespace {

// Dishes as somebody orders them. First come those that take goods from stock.
void Add(tdm &dm, PendingOrder &order, int count)
{
    const OrderDialogs none;
    OrderCommands commands(dm, order, none);
    // The dish code settles ties in the sorting, so each run orders the same dishes.
    for (const Row &dish : dm.db.Query("select cpxx_bh, cpxx_bzdj from c_cpxx where cpxx_sfgq + cpxx_sflsgq + cpxx_sfsjc + cpxx_sftcxm = 0 "
                                       "order by cpxx_sfyzhcf desc, cpxx_bh limit $1",
                                       count))
        commands.AddDish({.dish = dish.Text("cpxx_bh"), .price = dish.Amount("cpxx_bzdj")});
}

} // namespace

void MeasureOrdering(Bench &bench, tdm &dm)
{
    const auto bill = OpenBills(dm.db).Find(dm.db.Value("select min(bkkd_bh) from c_bkkd where bkkd_sfzd = 1"));
    DishRanking ranking(dm);
    ranking.Counts(); // the login began with it
    std::unique_ptr<tfaddconsume> screen;
    bench.Measure("ordering screen ready for typing", 150,
                  [&] {
                      // The screen of the run before is destroyed off the clock; building, showing
                      // and painting the new one is what counts.
                      screen = std::make_unique<tfaddconsume>(dm, *bill, ranking, tfaddconsume::MaySettle);
                      screen->show();
                      QApplication::processEvents();
                  },
                  {.before = [&] { screen.reset(); }});
    int typed = 0;
    bench.Measure("key in the dish search until the list shows", 30, [&] {
        // P and Backspace take turns, so the text does not grow from run to run.
        QTest::keyClick(screen->focusWidget(), typed++ % 2 ? Qt::Key_Backspace : Qt::Key_P);
        QApplication::processEvents();
    });
    screen.reset();

    dm.login.KitchenTicketPrintMode = 2; // a ticket for each category
    PendingOrder order = OpenOrder(dm, bill->bkkd_bh);
    // These ten lines stay on the bill: `last` is read after they are saved, so the deletion
    // between the runs spares them.
    Add(dm, order, 10);
    OrderSaver(dm, order).Save();
    const QString last = dm.db.Value("select max(id) from c_bkkdmx");
    bench.Measure("save 8 new lines on a bill of 20", 25, [&] { OrderSaver(dm, order).Save(); },
                  {.before =
                       [&] {
                           // The lines of the run before go first, then the order is opened anew.
                           // Without this the bill would grow by 8 lines with each run and no
                           // longer be one of 20.
                           dm.db.Execute("delete from c_bkkdmx where id > $1", last);
                           order = OpenOrder(dm, bill->bkkd_bh);
                           Add(dm, order, 8);
                       },
                   .commits = true});
}
