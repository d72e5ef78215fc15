/*
 * Times the screens where dishes, menus and packages are set up, with 2,000 dishes to list.
 */
#include "screens/catalogue/tfcookbookedit.h"
#include "screens/catalogue/tfsys_food.h"
#include "screens/members/tf_hyjc_add.h"
#include "tests/bench/bench.h"
#include "tests/frontdesk/front_desk_test.h"

#include <QLineEdit>

using Catalogue = FrontDeskTest;

TEST_F(Catalogue, Dishes)
{
    constexpr int listOfAllDishes = 150;
    std::unique_ptr<tfsys_food> dishes;
    const auto open = [&] {
        dishes = std::make_unique<tfsys_food>(dm.db);
        dishes->resize(940, 640);
        dishes->FormShow();
        dishes->show();
    };
    // The old list is destroyed off the clock. The one from the last run stays open for the typing
    // below.
    Measure("list of 2,000 dishes", listOfAllDishes, open, {.before = [&] { dishes.reset(); }});

    // MeasureTyping types into the field that has the focus, so the search box must get it first.
    dishes->findChild<QLineEdit *>()->setFocus();
    MeasureTyping("key in its search box", 30, *dishes, "CP12");

    const Row menu = *dm.db.First("select * from c_cd");
    MeasureForm<tfcookbookedit>("menu with 2,000 dishes", listOfAllDishes, dm.db, &menu);
    MeasureOpening("package with 2,000 dishes to choose from", listOfAllDishes,
                   [&] { TF_hyjc_add(dm.db, nullptr, {}).exec(); });
}
