/*
 * Times the log view over a table filled with 300,000 rows, and the notes pad.
 */
#include "core/tdm.h"
#include "frontdesk/tools/tfview_log.h"
#include "screens/front/notes/tfnote.h"
#include "tests/bench/bench.h"

#include <QApplication>

namespace {

void Show(QWidget &&window)
{
    window.show();
    QApplication::processEvents();
}

} // namespace

void MeasureTools(Bench &bench, tdm &dm)
{
    // One row every 3 minutes makes 480 a day and reaches back 625 days.
    dm.db.Execute("insert into c_xtrz (xtrz_rq, xtrz_lx, xtrz_nr, xtrz_czy) select to_char(localtimestamp - n * interval '3 minutes', "
                  "'YYYY-MM-DD HH24:MI'), '宾客开台', '餐台：A' || n % 200 || ',宾客人数：4', 'admin' from generate_series(1, 300000) n");
    // Gives the planner statistics that include the new rows.
    dm.db.Execute("analyze c_xtrz");
    bench.Measure("log of a day among 300,000 rows", 85, [&] { Show(tfview_log(dm)); });
    bench.Measure("notes pad", 85, [] { Show(tfnote()); });
}
