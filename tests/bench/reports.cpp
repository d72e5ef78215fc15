#include "frontdesk/reports/marked_line_screens.h"
#include "frontdesk/reports/period_screens.h"
#include "frontdesk/reports/sales_screens.h"
#include "frontdesk/reports/staff_screens.h"
#include "frontdesk/reports/table_screens.h"
#include "frontdesk/reports/takings_screens.h"
#include "tests/bench/bench.h"

#include <QApplication>
#include <QFile>

void MeasureReports(Bench &bench, tdm &dm)
{
    QFile data(SOURCE_FOLDER "/tests/bench/reports.sql");
    if (!data.open(QFile::ReadOnly)) throw std::runtime_error("reports.sql is missing");
    for (const QString &statement : QString::fromUtf8(data.readAll()).split(";\n")) dm.db.ExecuteScript(statement);

    struct Report {
        QByteArray name;
        ReportScreen::Description description;
        double monthMs = 200, yearMs = 500;
    };
    for (const Report &report : {
             Report{"day analysis", tfconsume_dayinfo(dm.db), 500}, // it always sums its year
             Report{"month analysis", tfconsume_monthinfo(dm.db)},
             Report{"trend", tfconsume_directioninfo(dm.db)},
             Report{"table turnover", tfconsume_deskuserateinfo(dm.db)},
             Report{"consumption lines", tfconsume_detailinfo(dm.db), 400, 2000},
             Report{"consumption by category", tfconsume_typeinfo(dm.db)},
             Report{"sales ranking", tfconsume_sellorderinfo(dm.db)},
             Report{"cost of sales", tfconsume_sellcostinfo(dm.db)},
             Report{"goods used", tfconsume_goodsinfo(dm.db)},
             Report{"returns", tfconsume_givebackinfo(dm.db)},
             Report{"waiters", tfconsume_waiterinfo(dm.db)},
             Report{"commissions", tfconsume_commisioninfo(dm.db)},
             Report{"takings", tfconsume_receivemoneyinfo(dm)},
         }) {
        ReportScreen screen(report.description);
        screen.show();
        const auto measure = [&](const QByteArray &what, int days, double limitMs) {
            screen.SetDays({QDate::currentDate().addDays(-days), QDate::currentDate()});
            const auto query = [&] {
                screen.Query();
                QApplication::processEvents();
            };
            bench.Measure(report.name + what, limitMs, query, {.times = 3});
        };
        measure(" of a month", 30, report.monthMs);
        measure(" of a year", 365, report.yearMs);
    }
}
