/*
 * Checks which dishes a reprint sends to the kitchen and when a ticket that was not printed stops
 * being reported. Orders are entered, saved and partly returned through the order fixture, then
 * ReprintTickets is given the positions of the chosen lines. The results are read from the ticket
 * queue, either as text or through UnprintedTickets.
 */
#include "rules/ordering/ticket_reprint.h"

#include "rules/kitchen/unprinted_tickets.h"
#include "tests/rules/ordering/order_test.h"

class TicketReprintTest : public OrderTest {};

TEST_F(TicketReprintTest, WhatTheKitchenStillHasToKnow)
{
    dm.printer.WriteText("two", "billstyle", "80mm大字样式");
    Add("宫保鸡丁", "3");
    Add("水煮鱼");
    Add("双人套餐", "2");
    Add("番茄蛋汤");
    Save();
    for (const auto &[dish, quantity] : {std::pair{"宫保鸡丁", "1"}, {"水煮鱼", "1"}, {"双人套餐", "2"}}) {
        dishReturn = DishReturn{.quantity = Quantity(quantity)};
        // Takes the first line of that name, which is the right one because the second set menu is
        // added after this loop.
        const auto line = std::ranges::find(order.lines, QString(dish), &OrderLine::name);
        EXPECT_TRUE(commands.DeleteOrReturnItem(line->position)) << dish;
    }
    Add("双人套餐");
    order.lines.back().requests = "少辣";
    Save();
    // Switched on after the saves, which therefore queue no tickets; the two counted at the end
    // both come from the reprint.
    dm.login.KitchenTicketPrintMode = 1;
    std::vector<int> lines = order.AllLines();
    // The soup ordered alone is left out, so it may appear only as a part of a set menu.
    std::erase(lines, std::ranges::find(order.lines, QString("番茄蛋汤"), &OrderLine::name)->position);
    ReprintTickets(dm, order, [&] { return lines; });

    const auto dishes = [&](const char *title) { // "name quantity" of each
        const QString ticket = Value("select xpdl_dynr from c_xpdl where xpdl_xpbt = $1", title);
        QStringList found;
        // Dish lines start with @, as does the table heading, which is skipped. After the blanks
        // are collapsed the first two words are name and quantity; a request such as ---少辣 is a
        // single word and stays whole.
        for (const QString &line : ticket.split("\r\n"))
            if (line.startsWith('@') && !line.startsWith("@餐台"))
                found << QString(line).remove('@').simplified().section(' ', 0, 1);
        return found.join(", ");
    };
    const QString parts = "宫保鸡丁 2, 酸辣土豆丝 2, 番茄蛋汤 2, 米饭 4";
    EXPECT_EQ(dishes("增菜(补打)"),
              "宫保鸡丁 2, 宫保鸡丁 1, ---少辣, 酸辣土豆丝 1, ---少辣, 番茄蛋汤 1, ---少辣, 米饭 2, ---少辣")
        << "nothing that was returned is cooked again";
    EXPECT_EQ(dishes("退菜(补打)"), "宫保鸡丁 -1, 水煮鱼 -1, " + parts);
    EXPECT_EQ(Value("select count(*) from c_xpdl"), "2");
}

TEST_F(TicketReprintTest, ALostTicketIsMissingUntilItsDishesArePrintedAnew)
{
    dm.login.KitchenTicketPrintMode = 1;
    Add("宫保鸡丁");
    Add("水煮鱼");
    Save();
    // Looks from 11 seconds ahead, so the test need not wait for the ticket to age.
    const auto missing = [&] { return UnprintedTickets::Find(dm.db, dm.login, 0, Now().addSecs(11)); };
    const auto reprint = [&](const std::vector<int> &lines) {
        ReprintTickets(dm, order, [&] { return lines; });
        // Marks just the reprint as printed. The original ticket keeps its state, so the final 0
        // has to come from its dishes having been reprinted, not from the ticket itself.
        dm.db.Execute("update c_xpdl set xpdl_dyzt = 1 where xpdl_xpbt = '增菜(补打)'");
    };
    EXPECT_EQ(missing().count, 1);
    EXPECT_EQ(missing().tables, QStringList(order.tableName));
    EXPECT_TRUE(missing().Text().startsWith("餐台[" + order.tableName + "]有1张"));

    reprint({order.lines.front().position});
    EXPECT_EQ(missing().count, 1) << "the kitchen still lacks the fish";
    reprint(order.AllLines());
    EXPECT_EQ(missing().count, 0) << "another station would have it cooked twice";
}
