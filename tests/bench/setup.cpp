#include "core/tdm.h"
#include "screens/catalogue/tfcookbookedit.h"
#include "screens/catalogue/tfsys_food.h"
#include "screens/members/tf_hyjc_add.h"
#include "screens/members/tfsys_member.h"
#include "tests/bench/bench.h"

#include <QApplication>
#include <QtTest/QTest>

void MeasureSetup(Bench &bench, tdm &dm)
{
    tfsys_food dishes(dm.db);
    dishes.resize(940, 640);
    bench.Measure("list of 2,000 dishes", 150, [&] {
        dishes.FormShow();
        dishes.show();
        QApplication::processEvents();
    });
    auto *search = dishes.findChild<QLineEdit *>();
    bench.Measure("key in its search box", 30, [&] {
        QTest::keyClick(search, search->text().size() < 4 ? Qt::Key_1 : Qt::Key_Backspace);
        QApplication::processEvents();
    });
    const Row menu = *dm.db.First("select * from c_cd");
    bench.Measure("menu with 2,000 dishes", 150, [&] {
        tfcookbookedit dialog(dm.db, &menu);
        dialog.show();
        QApplication::processEvents();
    });
    bench.Measure("member settings", 85, [&] {
        tfsys_member page(dm.db);
        page.FormShow();
        page.show();
        QApplication::processEvents();
    });
    bench.Measure("package with 2,000 dishes to choose from", 150, [&] {
        TF_hyjc_add dialog(dm.db, nullptr, {});
        dialog.show();
        QApplication::processEvents();
    });
}
