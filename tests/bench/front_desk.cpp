#include "frontdesk/map/table_view.h"
#include "frontdesk/settlement/tfsettlement.h"
#include "frontdesk/tflogin.h"
#include "rules/settlement/settlement_commit.h"
#include "rules/settlement/settlement_loader.h"
#include "tests/bench/bench.h"
#include "tests/frontdesk/front_desk_test.h"

#include <QtTest/QTest>

namespace {

class House : public FrontDeskTest {
public:
    House()
    {
        QFile data(SOURCE_FOLDER "/tests/bench/data.sql");
        if (!data.open(QFile::ReadOnly)) throw std::runtime_error("data.sql is missing");
        for (const QString &statement : QString::fromUtf8(data.readAll()).split(";\n")) dm.db.ExecuteScript(statement);
    }
    void TestBody() override {}

    void Measure(Bench &bench)
    {
        bench.Measure("start to login", 1000, [&] {
            const auto connection = dm.SecondConnection();
            tflogin login(Login::Occasion::Start);
            Show(login);
        });
        std::unique_ptr<TFmain> opened;
        bench.Measure("login to map", 500,
                      [&] {
                          opened = std::make_unique<TFmain>(dm);
                          opened->Open();
                          Show(*opened);
                      },
                      {.before = [&] { opened.reset(); }});
        opened.reset();
        TFmain &main = Main();
        Show(main);
        bench.Measure("map refresh, 200 tables", 15, [&] {
            main.RefreshTableMap();
            QApplication::processEvents();
        });
        auto *map = main.findChild<QAbstractScrollArea *>("sb_Table")->viewport();
        int table = 0;
        bench.Measure("tap on a table until its bill shows", 20, [&] {
            QTest::mouseClick(map, Qt::LeftButton, {}, QPoint(50 + 101 * (table++ % 7), 120));
            QApplication::processEvents();
        });
        MeasureOrdering(bench, dm);
        MeasureTouchDesk(bench, dm);
        MeasureTableService(bench, dm);
        MeasureSetup(bench, dm);
        MeasureMembers(bench, dm);
        MeasureBookings(bench, dm);
        MeasureSettlement(bench);
        MeasureAccounts(bench, dm);
        MeasureTools(bench, dm);
        MeasureReports(bench, dm);
    }

private:
    void MeasureSettlement(Bench &bench)
    {
        const Rows bills = dm.db.Query("select bkkd_bh from c_bkkd where bkkd_sfzd = 1 order by id");
        const QString party = bills.back().Text("bkkd_bh");
        dm.db.Execute("update c_bkkd set bkkd_sfbd = 'D', bkkd_zdbh = $1 where id in "
                      "(select id from c_bkkd where bkkd_sfzd = 1 order by id desc limit 10)",
                      party);
        bench.Measure("settlement screen, 10 tables, 100 lines", 150, [&] {
            tfsettlement screen(dm, party);
            Show(screen);
        });
        tfsettlement screen(dm, party);
        Show(screen);
        bench.Measure("key in the cash box until the change shows", 10, [&] {
            QTest::keyClick(screen.focusWidget(), Qt::Key_1);
            QApplication::processEvents();
        });
        size_t bill = 0;
        bench.Measure("commit a settlement", 50,
                      [&] {
                          auto settlement = SettlementLoader(dm).Load(bills[bill++].Text("bkkd_bh"));
                          settlement->Pay(Tender::Cash, {settlement->Sums().due, ""});
                          SettlementCommit(dm).Commit(*settlement);
                      },
                      {.commits = true});
    }

    static void Show(QWidget &window)
    {
        window.show();
        QApplication::processEvents();
    }
};

} // namespace

void MeasureFrontDesk(Bench &bench) { House().Measure(bench); }
