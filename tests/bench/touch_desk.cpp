#include "rules/catalogue/dish_ranking.h"
#include "rules/front_profile.h"
#include "tapfront/ordering/tfaddconsume.h"
#include "tapfront/shell/tfmain.h"
#include "tests/bench/bench.h"
#include "ui/lists/card_grid.h"
#include "ui/touch/touch_screen.h"

#include <QApplication>
#include <QtTest/QTest>

namespace {

void Tap(QWidget &widget, const QPoint &place)
{
    QTest::mouseClick(&widget, Qt::LeftButton, {}, place);
    QApplication::processEvents();
}

void TapButton(QWidget &window, const char *name) { Tap(*window.findChild<QWidget *>(name), {20, 20}); }

void TapCard(QWidget &window, const char *name, int place)
{
    auto &cards = *static_cast<CardGrid *>(window.findChild<QWidget *>(name));
    Tap(*cards.viewport(), cards.PlaceOf(cards.FirstOnPage() + place).center());
}

} // namespace

void MeasureTouchDesk(Bench &bench, tdm &dm)
{
    const TouchScreen fingers;
    const WorkingAs front(touchFront);
    int taps = 0;
    {
        tapfront::TFmain window(dm);
        window.Open();
        QApplication::processEvents();
        bench.Measure("touch: tap on a table", 32, [&] { TapCard(window, "sb_Table", taps++ % 8); });
        bench.Measure("touch: another page of tables", 32, [&] { TapButton(window, taps++ % 2 ? "table_pageup" : "table_pagedown"); });
    }

    const auto bill = OpenBills(dm.db).Find(dm.db.Value("select min(bkkd_bh) from c_bkkd where bkkd_sfzd = 1"));
    DishRanking ranking(dm);
    ranking.Counts(); // the login began with it
    std::unique_ptr<tapfront::tfaddconsume> screen;
    bench.Measure("touch: ordering screen ready for taps", 85,
                  [&] {
                      screen = std::make_unique<tapfront::tfaddconsume>(dm, *bill, ranking);
                      screen->resize(1366, 768);
                      screen->show();
                      QApplication::processEvents();
                  },
                  {.before = [&] { screen.reset(); }});
    bench.Measure("touch: tap on a dish", 32, [&] { TapCard(*screen, "sb_food", 0); });
    bench.Measure("touch: another page of dishes", 32, [&] { TapButton(*screen, "food_pagedown"); });
}
