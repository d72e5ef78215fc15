/*
 * Checks when the dialog for returning a dish shows 后厨不会知道: not while the login's ticket mode is
 * at its default, and with mode 1 just as long as 打印退菜单 has not been clicked.
 */
#include "screens/ordering/tfbackfood.h"

#include "tests/support/hands.h"
#include "tests/support/test_database.h"

class DishReturnTest : public DataModuleTest {
protected:
    DishReturnTest() : DataModuleTest(TestDatabase::Empty) {}
};

// Without a ticket the cook goes on with a dish that nobody wants any more.
TEST_F(DishReturnTest, SaysThatTheKitchenWillNotHearOfIt)
{
    const OrderLine line{.name = "水煮鱼"};
    const auto warns = [&](bool prints) {
        bool shown = false;
        WhenShown<tfbackfood>([&](tfbackfood &dialog) {
            if (prints) Click(dialog, "打印退菜单");
            // A hidden label may carry the text too, so visibility counts as well.
            for (const QLabel *label : dialog.findChildren<QLabel *>())
                shown = shown || (label->isVisible() && label->text() == "后厨不会知道");
            Press(dialog, Qt::Key_Escape);
        });
        tfbackfood({line, Quantity("1"), Quantity("1"), false, true}).Run();
        return shown;
    };
    EXPECT_FALSE(warns(false)) << "this kitchen gets no tickets at all";
    // The dialog is built anew in each call and so meets the changed mode.
    dm.login.KitchenTicketPrintMode = 1;
    EXPECT_TRUE(warns(false));
    EXPECT_FALSE(warns(true));
}
