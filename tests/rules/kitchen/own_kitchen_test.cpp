/*
 * Orders dishes in a database that starts empty and checks that a ticket without a usable printer
 * is noticed. Order runs the whole path: it opens bill KD1, adds a dish, and saves, which queues
 * the tickets. The tests then count the missed tickets or read the newest one. Nothing clears the
 * queue between orders, so counts grow within a test.
 */
#include "rules/catalogue/dishes.h"
#include "rules/kitchen/ticket_route.h"
#include "rules/kitchen/unprinted_tickets.h"
#include "rules/ordering/order_commands.h"
#include "rules/ordering/order_on_screen.h"
#include "rules/ordering/order_saver.h"
#include "rules/ordering/ticket_reprint.h"
#include "tests/support/own_house.h"
#include "tests/support/refusal.h"
#include "tests/support/test_database.h"

// The kitchen of a restaurant that its owner sets up from nothing.
class OwnKitchenTest : public DataModuleTest {
protected:
    // The bill must exist before Order can open it. The house member is already constructed when
    // this body runs, so it can supply the table.
    OwnKitchenTest() : DataModuleTest(TestDatabase::Empty)
    {
        dm.db.Execute("insert into c_bkkd (bkkd_bh, bkkd_ctbh, bkkd_bkrs, bkkd_zctmc) values ('KD1', $1, 2, 'A1')",
                      house.AddTable("A1"));
    }

    void Order(const QString &dish)
    {
        PendingOrder order = OpenOrder(dm, "KD1");
        const OrderDialogs dialogs{.setMenu = [](SetMenuChoice &choice) { EXPECT_TRUE(choice.Accept()); }};
        EXPECT_TRUE(OrderCommands(dm, order, dialogs).AddDish({.dish = {dish}, .price = Money("10")}));
        OrderSaver(dm, order).Save();
    }
    // Tickets that no printer got, as the front desk's status bar counts them.
    int Missed() { return UnprintedTickets::Find(dm.db, dm.login, 0, Now().addSecs(11)).count; }

    OwnHouse house{dm.db};
};

TEST_F(OwnKitchenTest, ADishThatNobodyHasGivenAPrinterIsMissed)
{
    const QString dish = house.AddDish(house.AddCategory("热菜"), "宫保鸡丁", "38");
    int orders = 0;
    for (const PrintType type : {PrintType::Driver, PrintType::Network})
        for (const TicketMode mode : {TicketMode::OneRoute, TicketMode::ByCategory}) {
            dm.login.TicketPrintType = int(type);
            dm.login.KitchenTicketPrintMode = int(mode);
            Order(dish);
            // The four combinations of print type and mode add one missed ticket each, so the
            // count runs from 1 to 4.
            EXPECT_EQ(Missed(), ++orders) << int(type) << int(mode);
        }
}

TEST_F(OwnKitchenTest, ASetMenuIsToldByItsDishesOrByItsName)
{
    dm.login.KitchenTicketPrintMode = int(TicketMode::OneRoute);
    const QString category = house.AddCategory("热菜"), fish = house.AddDish(category, "水煮鱼", "58");
    Dish setMenu{.name = "双人套餐", .category = {category}, .isSetMenu = true, .printsParts = true};
    const auto ticket = [&] {
        // Each call stores setMenu as it stands now as a new dish, so changes made between calls
        // show on the next ticket. The pair says whether the fish and whether the menu's own name
        // is printed.
        Order(Dishes(dm.db).Add(setMenu));
        const QString text = Value("select xpdl_dynr from c_xpdl order by id desc limit 1");
        return std::pair(text.contains("水煮鱼"), text.contains(setMenu.name));
    };
    EXPECT_EQ(ticket(), std::pair(false, true)) << "nobody has said yet what is in it";
    setMenu.name = "四人套餐";
    setMenu.components = {{DishComponent::Dish, fish, Quantity("1")}};
    EXPECT_EQ(ticket(), std::pair(true, false));
}

TEST_F(OwnKitchenTest, AReprintThatPrintsNothingLeavesTheTicketMissed)
{
    dm.login.KitchenTicketPrintMode = int(TicketMode::ByCategory);
    const QString category = house.AddCategory("热菜");
    Order(house.AddDish(category, "宫保鸡丁", "38"));
    EXPECT_EQ(Missed(), 1);
    // The route now names a printer but leaves the other print settings at their column defaults,
    // and the reprint is refused with 不出单.
    dm.db.Execute("insert into c_xpfldy (xpfldy_lx, xpfldy_cpxlbh, xpfldy_xpdyj) values (0, $1, './hot/')", category);
    const PendingOrder order = OpenOrder(dm, "KD1");
    EXPECT_TRUE(RefusalOf([&] { ReprintTickets(dm, order, [&] { return order.AllLines(); }); }).contains("不出单"));
    // The refusal must not mark or remove the old ticket, or the dish would be forgotten without
    // ever reaching the kitchen.
    EXPECT_EQ(Missed(), 1);
}
