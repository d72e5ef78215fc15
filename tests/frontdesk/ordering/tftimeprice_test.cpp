/*
 * Types a new price for one dish on the tftimeprice form, saves it and reads it back from the
 * database. The steps are handed to WhenShown first, because exec returns only once the form has
 * closed.
 */
#include "frontdesk/ordering/tftimeprice.h"

#include "frontdesk/ordering/priced_dish_list.h"
#include "frontdesk/ordering/tfsettimeprice.h"
#include "tests/support/hands.h"
#include "tests/support/test_database.h"
#include "ui/boxes.h"

namespace {

BoxPrompts boxes;

class MarketPricePageTest : public DataModuleTest {
protected:
    MarketPricePageTest() : DataModuleTest(TestDatabase::Demonstration, &boxes) {}

    std::string Dish(const char *name)
    {
        // concat_ws leaves nulls out, so a missing price shortens the text instead of emptying it.
        return Value("select concat_ws(' ', cpxx_mc, cpxx_dw, trim_scale(cpxx_bzdj), trim_scale(cpxx_hydj), cpxx_sfsjc, "
                     "trim_scale(cdmx_cpbzdj)) from c_cpxx join c_cdmx on cdmx_cpbh = cpxx_bh where cpxx_mc = $1",
                     name)
            .toStdString();
    }
};

} // namespace

TEST_F(MarketPricePageTest, NewPricesReachTheMenu)
{
    WhenShown<tftimeprice>([](tftimeprice &form) {
        SavePicture(form, "tftimeprice_all");
        Type(form, "输入菜品信息查找：", "SZY");
        Press(form, Qt::Key_Return);
        auto &list = *form.findChild<PricedDishList *>();
        list.setFocus();
        list.setCurrentIndex(list.model()->index(0, 9));
        Press(form, Qt::Key_8);
        Press(form, Qt::Key_5);
        SavePicture(form, "tftimeprice");
        Click(form, "保存修改");
        Press(form, Qt::Key_Escape);
    });
    tftimeprice().exec();
    // 85 must turn up twice, in the dish's own row and in its menu row, while the 70 between them
    // stays.
    EXPECT_EQ(Dish("水煮鱼"), "水煮鱼 份 85 70 0 85");
}
