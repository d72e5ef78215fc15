/*
 * Times the table screens and two rules that write to the database. The screens are built, shown
 * and destroyed in each run, while the rules work on rows read beforehand, so that the queries
 * that find them aren't timed.
 */
#include "frontdesk/serving/tfcheckfood.h"
#include "rules/table_service/table_change.h"
#include "screens/front/tfgoodssave.h"
#include "screens/table_service/tfselectonedesk.h"
#include "screens/table_service/tfunique_cut_bills.h"
#include "tests/bench/bench.h"

#include <QApplication>
#include <QtTest/QTest>

namespace {

// The temporary lives until the end of the caller's statement, so building and destroying the
// window are timed as well.
void Show(QWidget &&window)
{
    window.show();
    QApplication::processEvents();
}

} // namespace

void MeasureTableService(Bench &bench, tdm &dm)
{
    bench.Measure("table picker", 85, [] { Show(tfselectonedesk({}, tfselectonedesk::Mode::Table, {})); });
    bench.Measure("bills to merge and split", 85, [&] { Show(tfunique_cut_bills(dm, {})); });
    bench.Measure("deposit desk", 85, [&] { Show(TFgoodssave(dm)); });
    bench.Measure("all dishes that wait at the pass", 85, [&] {
        TFcheckfood form(dm);
        form.show();
        QTest::keyClick(form.focusWidget(), Qt::Key_Return);
        QApplication::processEvents();
    });

    ServingCheck check(dm);
    // Read once; each run serves the next row, and at() throws if there are more runs than waiting
    // dishes.
    const Rows waiting = check.Pending({}, {});
    size_t served = 0;
    bench.Measure("serve a dish", 32, [&] { check.ServingStep(ServingAction::Serve, waiting.at(served++), Money("0.5")); },
                  {.commits = true});

    const Row free = *dm.db.First("select * from c_ctxx where ctxx_ctzt = 0 and ctxx_xtnz = 0 order by id limit 1");
    const QString bill = waiting.front().Text("djh");
    TableChoice here{waiting.front().Text("ctbh"), waiting.front().Text("ctmc"), bill};
    TableChoice there{free.Text("ctxx_bh"), free.Text("ctxx_mc"), bill};
    bench.Measure("change tables", 32,
                  [&] {
                      MoveBillToTable(dm, here, there, true);
                      // The next run moves the bill back, so two tables are enough for any number
                      // of runs.
                      std::swap(here, there);
                  },
                  {.commits = true});
}
