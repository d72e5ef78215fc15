/*
 * Tests the commands of the order screen, from adding dishes to gifts, returns, notes and
 * weighing. A command checks a change against counts, stock, specials and rights, asks through
 * scripted prompts and dialogs, then changes the order in memory and the reservations in c_tempa
 * and c_tempb; the bill's own tables change only with Save. Answers must be set before a command
 * runs: a return or market price dialog without one counts as cancelled. A refusal is caught by
 * RefusalOf, whereas a cancelled command returns false. Order() and Reserved() then show whether
 * lines and reservations agree.
 */
#include "core/rights.h"
#include "rules/catalogue/sold_out_list.h"
#include "rules/ordering/stock_reservations.h"
#include "tests/rules/ordering/order_test.h"
#include "tests/support/refusal.h"

#include <future>

class OrderCommandsTest : public OrderTest {};

TEST_F(OrderCommandsTest, DishesAreCheckedAndReserved)
{
    struct Case {
        const char *dish, *quantity, *refusal, *order, *reserved;
    };
    // The quantity -3 is taken as 1, so the order gets one portion at 38. A refused dish leaves
    // neither a line nor a reservation, and doesn't mark the order as changed.
    for (const Case &c : {
             Case{"宫保鸡丁", "2", "", "宫保鸡丁 2 76", "宫保鸡丁 2 | 鸡胸肉 1"},
             Case{"宫保鸡丁", "-3", "", "宫保鸡丁 1 38", "宫保鸡丁 1 | 鸡胸肉 0.5"},
             Case{"凉拌黄瓜", "0.5", "", "凉拌黄瓜 0.5 8", "凉拌黄瓜 0.5 | "},
             Case{"春卷", "1", "菜品[春卷]已经临时沽清。不允许再进行消费！", "", " | "},
             Case{"老鸭汤", "6", "菜品[老鸭汤]的消费数量不能大于它的沽清数量[5]！", "", " | "},
             Case{"可乐", "9", "菜品[可乐]包含的成份[可乐]的消费数量大于在仓库[默认仓库]中的库存，该菜品将不能消费！",
                  "", " | "},
         }) {
        EXPECT_EQ(RefusalOf([&] { EXPECT_TRUE(Add(c.dish, c.quantity)); }), c.refusal);
        EXPECT_EQ(Order(), c.order);
        EXPECT_EQ(Reserved(), c.reserved) << c.dish;
        EXPECT_EQ(order.changed, !*c.refusal);
        // Closing gives the reservations back. Otherwise those of one case would show up in the
        // next one's result.
        CloseOrder(dm);
        order = OpenOrder(dm, bill);
    }
    EXPECT_EQ(Reserved(), " | ");
}

TEST_F(OrderCommandsTest, NoWarehouseNoDish)
{
    // Blanks the warehouse at the place that belongs to category 03; the two lists run side by
    // side.
    dm.login.MenuPlanStoreList[dm.login.MenuPlanCategoryList.indexOf("03")] = "";
    EXPECT_EQ(RefusalOf([&] { Add("宫保鸡丁"); }),
              "菜品[宫保鸡丁]的小类[热菜]在出品方案[默认出品方案]中没有设置出品仓库，不能进行消费！");
    EXPECT_TRUE(Add("麻婆豆腐")) << "it needs no goods";
    EXPECT_EQ(Reserved(), "麻婆豆腐 1 | ");
}

// Whatever the list said: two a table at 58.
TEST_F(OrderCommandsTest, BeyondItsLimitASpecialIsSoldAtTheUsualPriceOnceTheGuestsAgree)
{
    dm.db.Execute("update c_tjcp set tjcp_xq = '1234567'");
    EXPECT_TRUE(Add("水煮鱼"));
    const QString question = "菜品[水煮鱼]超出特价限量：1份是特价，其余按标准价78.00元计价。<br>确定继续点菜吗？";
    // Only 1 of the 3 still fits within two a table. Declining must leave out all 3, not just the
    // 2 dear ones.
    prompts.Expect(question, Answer::No);
    EXPECT_FALSE(Add("水煮鱼", "3"));
    EXPECT_EQ(Order(), "水煮鱼 1 58");
    prompts.Expect(question);
    EXPECT_TRUE(Add("水煮鱼", "3"));
    EXPECT_TRUE(Add("水煮鱼")) << "asked once";
    EXPECT_EQ(Order(), "水煮鱼 1 58, 水煮鱼 1 58, 水煮鱼 2 156, 水煮鱼 1 78");
    EXPECT_EQ(Value("select concat(trim_scale(sum(cpsl)), ' ', trim_scale(sum(tjsl))) from c_tempa"), "5 2");

    Save();
    dishReturn = {.quantity = Quantity("1")};
    // The same first line is picked each time, but the return is booked at the highest price still
    // left: three portions at 78 go first, then one at 58. That leaves one special on the table
    // and room for one more.
    for (const char *back : {"-78", "-78", "-78", "-58"}) {
        EXPECT_TRUE(commands.DeleteOrReturnItem(order.lines[0].position));
        EXPECT_EQ(order.lines.back().amount, Money(back)) << "the guests keep their specials to the last";
    }
    EXPECT_TRUE(Add("水煮鱼"));
    EXPECT_EQ(order.lines.back().price, Money("58")) << "the one that came back frees its place";
    const DishPick soup = Pick("番茄蛋汤"), fish = Pick("水煮鱼");
    // The dishes are picked before the counting starts and the agreement is entered by hand, so
    // both numbers cover AddDish alone: once for a plain dish, once for one beyond its limit.
    const int usual = Statements([&] { EXPECT_TRUE(commands.AddDish(soup)); });
    order.atUsualPrice.insert(fish.dish.code);
    EXPECT_EQ(Statements([&] { EXPECT_TRUE(commands.AddDish(fish)); }), usual) << "a limit costs no further trip";
}

// Two a table at 58. Whichever portions go, the first two of the others cost no more.
TEST_F(OrderCommandsTest, ADroppedSpecialIsPassedOn)
{
    dm.db.Execute("update c_tjcp set tjcp_xq = '1234567'");
    const auto drop = [&](const char *question) {
        if (*question) prompts.Expect(question);
        EXPECT_TRUE(commands.DeleteOrReturnItem(order.lines[0].position));
    };
    const auto oneLess = [&] {
        EXPECT_TRUE(commands.ChangeQuantity(order.lines[0].position, QuantityChange::OneLess));
    };
    dishReturn = {.quantity = Quantity("1")};
    struct Case {
        const char *sent, *added;
        std::function<void()> change;
        const char *order, *reserved;
    };
    // The last column gives the portions held, then those held as specials. With 4 added, 2 cost
    // 58 and 2 cost 78; one less on the first line frees a place, and a dear portion moves into
    // it, so 3 are held and 2 are specials. Lines already sent keep their price: with 3 sent, it
    // is the return that is booked at 78, which makes -1 portion and 0 specials.
    for (const Case &c : {
             Case{"", "3", [&] { drop("确定要删除[水煮鱼]吗？"); }, "水煮鱼 1 58", "1 1"},
             Case{"", "4", oneLess, "水煮鱼 1 58, 水煮鱼 1 58, 水煮鱼 1 78", "3 2"},
             Case{"2", "1", [&] { drop(""); }, "水煮鱼 2 116, 水煮鱼 1 58, 水煮鱼 -1 -58", "0 0"},
             Case{"3", "", [&] { drop(""); }, "水煮鱼 2 116, 水煮鱼 1 78, 水煮鱼 -1 -78", "-1 0"},
         }) {
        for (const char *portions : {c.sent, c.added}) {
            if (!*portions) continue;
            order.atUsualPrice.insert(Pick("水煮鱼").dish.code); // the guests have agreed
            EXPECT_TRUE(Add("水煮鱼", portions));
            if (portions == c.sent) Save();
        }
        c.change();
        EXPECT_EQ(Order(), c.order);
        EXPECT_EQ(Value("select concat(trim_scale(sum(cpsl)), ' ', trim_scale(sum(tjsl))) from c_tempa"), c.reserved);
        dm.db.Execute("delete from c_bkkdmx");
        CloseOrder(dm);
        order = OpenOrder(dm, bill);
    }
}

// Two a table at 58, three were sent and two given back. Whichever is taken back, the guests have their specials first;
// beyond two the new ones cost what they usually do, and nothing is refused.
TEST_F(OrderCommandsTest, AReturnThatIsTakenBackCostsTheSpecialPriceWhileThereIsRoom)
{
    dm.db.Execute("update c_tjcp set tjcp_xq = '1234567'");
    const QString fish = Pick("水煮鱼").dish.code;
    dishReturn = {.quantity = Quantity("2")};
    struct Case {
        const char *takenBack, *added, *due, *reserved;
    };
    // The 3 sent cost 116 + 78 = 194, and the two returns take off 78 and 58. If the return at 78
    // is deleted, the other one is booked anew at 78, so the bill is 194 - 78 = 116 either way.
    // With 1 new portion 3 are left, again 194; with 2 new ones 4 are left, 116 + 156 = 272.
    for (const Case &c : {
             Case{"-78", "", "116", "-1 0"},
             Case{"-58", "", "116", "-1 0"},
             Case{"-58", "1", "194", "0 0"},
             Case{"-78", "1", "194", "0 0"},
             Case{"-58", "2", "272", "1 0"},
         }) {
        SCOPED_TRACE(std::string(c.takenBack) + " " + c.added);
        order.atUsualPrice.insert(fish);
        EXPECT_TRUE(Add("水煮鱼", "3"));
        Save();
        EXPECT_TRUE(commands.DeleteOrReturnItem(order.lines[0].position));
        EXPECT_EQ(Order(), "水煮鱼 2 116, 水煮鱼 1 78, 水煮鱼 -1 -78, 水煮鱼 -1 -58");
        order.atUsualPrice.insert(fish);
        EXPECT_TRUE(!*c.added || Add("水煮鱼", c.added));
        // Looked up only after the dish is added, as adding a line can make an iterator into the
        // lines invalid.
        const auto back = std::ranges::find(order.lines, Money(c.takenBack), &OrderLine::amount);
        prompts.Expect("确定要删除[水煮鱼]吗？");
        EXPECT_TRUE(commands.DeleteOrReturnItem(back->position));
        EXPECT_EQ(order.Amount(), Money(c.due)) << Order().toStdString();
        EXPECT_EQ(Value("select concat(trim_scale(sum(cpsl)), ' ', trim_scale(sum(tjsl))) from c_tempa"), c.reserved);
        Save();
        EXPECT_EQ(Value("select trim_scale(sum(bkkdmx_cpzje)) from c_bkkdmx"), c.due);
        dm.db.Execute("delete from c_bkkdmx");
        order = OpenOrder(dm, bill);
    }
}

TEST_F(OrderCommandsTest, QuantityAndMarketPriceAreAskedFor)
{
    DishPick pick = Pick("米饭");
    pick.asksQuantity = true;
    prompts.ExpectTyped("菜品[米饭]的消费数量为：", "7");
    EXPECT_TRUE(commands.AddDish(pick));
    // Zero typed counts as no order, and nothing is added.
    prompts.ExpectTyped("菜品[米饭]的消费数量为：", "0");
    EXPECT_FALSE(commands.AddDish(pick));

    DishPick fish = Pick("清蒸鲈鱼");
    fish.asksQuantity = true; // its own dialog asks for both
    EXPECT_FALSE(commands.AddDish(fish));
    marketPrice = {Money("75.5"), Quantity("1.2")};
    EXPECT_TRUE(commands.AddDish(fish));
    EXPECT_EQ(Order(), "米饭 7 14, 清蒸鲈鱼 1.2 90.6");
    // A dish charged by time goes through the market price dialog too: 2 at 30 make 60. Pick has
    // to come after the update to see it.
    dm.db.Execute("update c_cpxx set cpxx_jjfs = 1, cpxx_bzdj = 0 where cpxx_mc = '米饭'"); // by time
    marketPrice = {Money("30"), Quantity("2")};
    EXPECT_TRUE(commands.AddDish(Pick("米饭")));
    EXPECT_EQ(order.lines.back().amount, Money("60"));
}

TEST_F(OrderCommandsTest, TheLastPortionsGoToOneTable)
{
    // Another station is reserving 3 of 5 just now.
    std::promise<void> reserved;
    // The promise fixes the order of events: the main thread adds its dish only when the other 3
    // portions are written but not yet committed. It then has to wait for the commit, 200 ms
    // later, and finds 2 of 5 left. Without waiting it would see all 5 and take 3 of them.
    const auto other = std::async(std::launch::async, [&] {
        const auto station = database.Connect();
        LoginState login = dm.login;
        login.OperatorName = "小张";
        Transaction change(*station);
        const DishSupply supply(change, login, order.menu, {"0503"}, nullptr, QDate::currentDate());
        StockReservations(change, login).Reserve("KD26122600010002", {{"0503", Quantity("3")}});
        reserved.set_value();
        std::this_thread::sleep_for(std::chrono::milliseconds(200));
        change.Commit();
    });
    reserved.get_future().wait();
    EXPECT_EQ(RefusalOf([&] { Add("老鸭汤", "3"); }),
              "菜品[老鸭汤]的消费数量不能大于它的沽清数量[5]！<br>其它未送的点菜单上已有3份。");
    other.wait();
    EXPECT_TRUE(Add("老鸭汤", "2"));
}

TEST_F(OrderCommandsTest, SetMenuWithItsParts)
{
    EXPECT_TRUE(Add("双人套餐", "2"));
    EXPECT_EQ(Order(), "双人套餐 2 136");
    // Each set menu has two portions of rice, so two of them hold 4. The parts are reserved
    // besides the set menu itself.
    EXPECT_EQ(Reserved(),
              "宫保鸡丁 2, 酸辣土豆丝 2, 番茄蛋汤 2, 米饭 4, 双人套餐 2 | 鸡胸肉 1, 土豆 1.6, 鸡蛋 0.4, 大米 0.8");
    EXPECT_EQ(order.lines[0].cost, Money("27.2")) << "the set menu's own";

    setMenu = [this](SetMenuChoice &choice) {
        EXPECT_EQ(RefusalOf([&] { choice.Swap(choice.Parts()[0], "0601"); }), "菜品[米饭]在当前套餐中已经存在！");
        prompts.Expect("确定要删除菜品[番茄蛋汤]吗？");
        // Removing the soup moves the rice up to index 2, so it is the rice that the next line
        // swaps.
        choice.Remove(choice.Parts()[2]);
        choice.Swap(choice.Parts()[2], "0503");

        // Two set menus need 2 soups: a count of 1 refuses, 2 is just enough. Neither the refusal
        // nor the declined question ends the choice, so Accept can be called again.
        dm.db.Execute("update c_cpxx set cpxx_gqsl = 1 where cpxx_bh = '0503'");
        EXPECT_EQ(RefusalOf([&] { choice.Accept(); }), "菜品[老鸭汤]的消费数量不能大于它的沽清数量[1]！");
        dm.db.Execute("update c_cpxx set cpxx_gqsl = 2 where cpxx_bh = '0503'");
        prompts.Expect("当前套餐内容已经做过修改。确定添加本套餐吗？", Answer::No);
        EXPECT_FALSE(choice.Accept());
        EXPECT_EQ(order.lines.size(), 1u);
        prompts.Expect("当前套餐内容已经做过修改。确定添加本套餐吗？");
        EXPECT_TRUE(choice.Accept());
    };
    EXPECT_TRUE(Add("双人套餐", "2"));
    EXPECT_EQ(order.lines[1].cost, Money("49.6")) << "15.2 + 7.2 + 27.2: its parts'";
    QStringList parts;
    for (const SetMenuPart &part : order.parts)
        if (part.BelongsTo(order.lines[1])) parts << part.name + " " + part.quantity.Shortest();
    EXPECT_EQ(parts.join(", "), "宫保鸡丁 2, 酸辣土豆丝 2, 老鸭汤 2") << "the dish that takes a place comes once";

    setMenu = [](SetMenuChoice &) {};
    EXPECT_FALSE(Add("双人套餐"));
    prompts.Expect("确定要删除[双人套餐]吗？");
    // Takes the parts of the changed set menu and their reservations along; the 4 parts left are
    // those of the first one.
    EXPECT_TRUE(commands.DeleteOrReturnItem(order.lines[1].position));
    EXPECT_EQ(order.parts.size(), 4u);
    EXPECT_EQ(Reserved(),
              "宫保鸡丁 2, 酸辣土豆丝 2, 番茄蛋汤 2, 米饭 4, 双人套餐 2 | 鸡胸肉 1, 土豆 1.6, 鸡蛋 0.4, 大米 0.8");
}

TEST_F(OrderCommandsTest, QuantitiesOfNewDishes)
{
    const int soup = Add("老鸭汤", "4");
    const int beer = Add("啤酒", "2");

    EXPECT_TRUE(commands.ChangeQuantity(soup, QuantityChange::OneMore));
    EXPECT_EQ(RefusalOf([&] { commands.ChangeQuantity(soup, QuantityChange::OneMore); }),
              "菜品[老鸭汤]的消费数量不能大于它的沽清数量[5]！");
    prompts.ExpectTyped("修改菜品[啤酒]的消费数量为：", "0");
    EXPECT_EQ(RefusalOf([&] { commands.ChangeQuantity(beer, QuantityChange::Typed); }),
              "菜品[啤酒]的消费数量只能是大于零的数！");
    dm.db.Execute("update c_cpxx set cpxx_sflsgq = 1 where cpxx_mc = '老鸭汤'"); // less of it is still possible
    prompts.ExpectTyped("修改菜品[老鸭汤]的消费数量为：", "6");
    EXPECT_EQ(RefusalOf([&] { commands.ChangeQuantity(soup, QuantityChange::Typed); }),
              "菜品[老鸭汤]已经临时沽清。不允许再进行消费！");
    // Marked as sold out, the dish can't go up from 5 to 6 but may go down to 1.5.
    prompts.ExpectTyped("修改菜品[老鸭汤]的消费数量为：", "1.5");
    EXPECT_TRUE(commands.ChangeQuantity(soup, QuantityChange::Typed));
    EXPECT_EQ(Order(), "老鸭汤 1.5 102, 啤酒 2 16");
    EXPECT_EQ(Reserved(), "老鸭汤 1.5, 啤酒 2 | 啤酒 2");

    commands.GiftItem(beer);
    EXPECT_TRUE(commands.ChangeQuantity(beer, QuantityChange::OneLess));
    EXPECT_EQ(Order(), "老鸭汤 1.5 102, 啤酒 1 0") << "a gift stays one";
    prompts.Expect("确定要删除菜品[啤酒]吗？", Answer::No);
    EXPECT_FALSE(commands.ChangeQuantity(beer, QuantityChange::OneLess));
    // 1.5 goes down to 0.5 without a question. From there, as from 1, one less would leave
    // nothing, so the command asks whether to delete the line.
    EXPECT_TRUE(commands.ChangeQuantity(soup, QuantityChange::OneLess));
    prompts.Expect("确定要删除菜品[老鸭汤]吗？");
    EXPECT_TRUE(commands.ChangeQuantity(soup, QuantityChange::OneLess));
    EXPECT_EQ(Order(), "啤酒 1 0");
    EXPECT_EQ(Reserved(), "啤酒 1 | 啤酒 1");
}

TEST_F(OrderCommandsTest, SavedDishesAreReturned)
{
    Add("宫保鸡丁", "3");
    Add("米饭", "0.5");
    Save();
    const int chicken = order.lines[0].position, rice = order.lines[1].position;
    EXPECT_FALSE(commands.ChangeQuantity(chicken, QuantityChange::OneMore)) << "only new lines";
    // No answer is set, so this is cancelled, but returnable already shows what the dialog was
    // offered: the most that can come back, then the suggested quantity, which is 1 or, if less is
    // left, all of it.
    EXPECT_FALSE(commands.DeleteOrReturnItem(rice));
    EXPECT_EQ(returnable, "0.5 0.5");

    dishReturn = {.quantity = Quantity("2"), .reason = " 点错了 ", .printTicket = true};
    EXPECT_TRUE(commands.DeleteOrReturnItem(chicken));
    EXPECT_EQ(returnable, "3 1");
    EXPECT_EQ(Order(), "宫保鸡丁 3 114, 米饭 0.5 1, 宫保鸡丁 -2 -76");
    EXPECT_EQ(Line(chicken).remaining, Quantity("1"));
    EXPECT_EQ(Reserved(), "宫保鸡丁 -2 | 鸡胸肉 -1");
    // A copy, because the line itself is deleted below.
    const OrderLine back = order.lines[2];
    EXPECT_EQ(back.reason, "点错了");
    EXPECT_EQ(back.returnedLine, *Line(chicken).id);

    EXPECT_FALSE(commands.ChangeQuantity(back.position, QuantityChange::OneMore)) << "a return can't become an order";
    EXPECT_FALSE(commands.ChangeQuantity(back.position, QuantityChange::OneLess));
    prompts.Expect("确定要删除[宫保鸡丁]吗？");
    EXPECT_TRUE(commands.DeleteOrReturnItem(back.position));
    // Deleting an unsaved return gives its 2 portions back to the line, and its reservation goes
    // too.
    EXPECT_EQ(Line(chicken).remaining, Quantity("3"));
    EXPECT_EQ(Reserved(), " | ");

    commands.GiftItem(rice);
    EXPECT_EQ(RefusalOf([&] { commands.DeleteOrReturnItem(rice); }),
              "菜品[米饭]已经赠送。可以先取消赠送，再进行退菜操作！");
    dishReturn = {.quantity = Quantity("3")};
    EXPECT_TRUE(commands.DeleteOrReturnItem(chicken));
    EXPECT_EQ(RefusalOf([&] { commands.DeleteOrReturnItem(chicken); }), "菜品[宫保鸡丁]在本单上的可退数量已经为零！");
    Save();
    EXPECT_EQ(RefusalOf([&] { commands.DeleteOrReturnItem(order.lines[2].position); }), "菜品[宫保鸡丁]已经退菜！");
}

TEST_F(OrderCommandsTest, AReturnIsTakenBackOnlyWhileItsPortionIsLeft)
{
    // 4 of 5 are saved, so 1 is left. This order may use its own unsaved return as well, which
    // lets 2 more be added. Taking the return back would then need a portion that isn't there, and
    // what can be returned of the first line stays at 3.
    Add("老鸭汤", "4");
    Save();
    const int soup = order.lines[0].position;
    dishReturn = {.quantity = Quantity("1")};
    EXPECT_TRUE(commands.DeleteOrReturnItem(soup));
    const int back = order.lines.back().position;
    const int first = Add("老鸭汤"), second = Add("老鸭汤");
    EXPECT_TRUE(first && second) << "the one that came back, and the last one";
    prompts.Expect("确定要删除[老鸭汤]吗？");
    EXPECT_EQ(RefusalOf([&] { commands.DeleteOrReturnItem(back); }), "菜品[老鸭汤]的消费数量不能大于它的沽清数量[1]！");
    EXPECT_EQ(Line(soup).remaining, Quantity("3"));

    // The order matters: only when the two new portions are gone can the return be taken back.
    for (const int line : {second, first, back}) {
        prompts.Expect("确定要删除[老鸭汤]吗？");
        EXPECT_TRUE(commands.DeleteOrReturnItem(line));
    }
    // A return and taking it back add up to nothing, so a count of 0 doesn't stand in the way.
    dm.db.Execute("update c_cpxx set cpxx_gqsl = 0 where cpxx_mc = '老鸭汤'");
    EXPECT_TRUE(commands.DeleteOrReturnItem(soup));
    prompts.Expect("确定要删除[老鸭汤]吗？");
    EXPECT_TRUE(commands.DeleteOrReturnItem(order.lines.back().position)) << "nobody has taken it meanwhile";
    EXPECT_EQ(Reserved(), " | ");
}

// Of two lines of a dish one comes back, or part of it. It must not become a gift: then the other one could be returned
// too, and the bill would fall below zero.
TEST_F(OrderCommandsTest, WhatWasReturnedIsNeitherFreeNorReturnedAgain)
{
    for (const auto &[dish, portions] : {std::pair{"双人套餐", "1"}, {"麻婆豆腐", "1"}, {"米饭", "2"}}) {
        Add(dish, portions);
        Add(dish);
        Save();
        // The first of the two lines just added. The return adds one more line, so after reloading
        // the same line is third from the end.
        const int first = order.lines.end()[-2].position;
        dishReturn = {.quantity = Quantity("1")};
        EXPECT_TRUE(commands.DeleteOrReturnItem(first));
        // The gift is refused both while the return is only on the screen and after it has been
        // saved and read back.
        for (const bool reloaded : {false, true}) {
            const int line = reloaded ? order.lines.end()[-3].position : first;
            EXPECT_EQ(RefusalOf([&] { commands.GiftItem(line); }),
                      QString("菜品[%1]已经退菜。不能进行赠送！").arg(dish))
                << dish << reloaded;
            if (!reloaded) Save();
        }
    }
    EXPECT_EQ(RefusalOf([&] { commands.DeleteOrReturnItem(order.lines[0].position); }),
              "菜品[双人套餐]在本单上的可退数量已经为零！");
    EXPECT_EQ(RefusalOf([&] { commands.HurryItem({order.lines[0].position}, true); }),
              "菜品[双人套餐]已经退菜。不能进行催菜！");

    // Returns what is left of each line: one set menu, one tofu, and one portion from each of the
    // two rice lines. These 4 returns and the 9 lines from the loop make 13.
    dishReturn = {.reason = "全部", .wholeOrder = true};
    EXPECT_TRUE(commands.DeleteOrReturnItem(order.lines[1].position));
    EXPECT_EQ(order.Amount(), Money()) << Order().toStdString();
    EXPECT_EQ(order.lines.size(), 13u);
    Save();
    EXPECT_EQ(Value("select concat(sum(bkkdmx_cpzje), ' ', sum(bkkdmx_cphcsl)) from c_bkkdmx"), "0.0000 0.0000");
    EXPECT_EQ(Value("select sum(bkkdtc_tccpsl) from c_bkkdtc"), "0.0000");
    // The goods used come to zero, but tlsl still shows that some were returned.
    EXPECT_EQ(Value("select sum(bkkdwl_wlsl) || ' ' || (sum(bkkdwl_tlsl) > 0) from c_bkkdwl"), "0.0000 true");
}

TEST_F(OrderCommandsTest, GiftsAndHurries)
{
    const int rice = Add("米饭", "2"), soup = Add("酸辣汤");
    // The rate stays on the line while it is a gift and counts again afterwards: 2 × 2 × 0.9 =
    // 3.6.
    Line(rice).rate = Rate("0.9");
    EXPECT_TRUE(commands.GiftItem(rice));
    EXPECT_EQ(Line(rice).amount, Money());
    EXPECT_EQ(Line(rice).reason, "老顾客");
    EXPECT_EQ(RefusalOf([&] {
                  commands.HurryItem({rice, soup}, false);
              }),
              "菜品[米饭]已经退菜。不能进行催菜！")
        << "a dish that is only a gift can't be hurried; the other one is";
    prompts.Expect("确定要取消菜品[米饭]的赠送吗？");
    EXPECT_TRUE(commands.GiftItem(rice));
    EXPECT_EQ(Line(rice).amount, Money("3.6"));
    EXPECT_TRUE(commands.HurryItem({rice, soup}, true));
    EXPECT_EQ(Line(soup).hurries, 2);
    EXPECT_TRUE(Line(soup).printsHurry);

    for (const auto &[state, text] :
         std::map<ServingState, QString>{{ServingState::Missing, "菜品[酸辣汤]现在无法制作。不能进行催菜！"},
                                         {ServingState::Served, "菜品[酸辣汤]已经上菜。不能再进行催菜！"}}) {
        EXPECT_TRUE(commands.SetItemState({soup}, state));
        EXPECT_EQ(RefusalOf([&] { commands.HurryItem({soup}, true); }), text);
    }
}

TEST_F(OrderCommandsTest, CookingNotesReachTheTickedDishes)
{
    temporaryDish = {.name = "清炒时蔬",
                     .unit = "份",
                     .category = "热菜",
                     .quantity = Quantity("1"),
                     .price = Money("20"),
                     .note = "少盐"};
    const int soup = Add("酸辣汤");
    EXPECT_TRUE(commands.AddTemporaryDish());
    EXPECT_TRUE(commands.AddTemporaryDish());
    Add("酸辣汤");
    Add("米饭", "2");
    Save();
    dishReturn = {.quantity = Quantity("1")};
    EXPECT_TRUE(commands.DeleteOrReturnItem(order.lines[1].position)); // one of the temporary dishes
    EXPECT_TRUE(commands.DeleteOrReturnItem(order.lines[4].position)); // one portion of rice

    // Lines without any return are offered: both soups and the remaining temporary dish. Rice is
    // missing, as one of its 2 portions came back. Ticked is the line the command was called for,
    // but the answer decides: it names the first two, so the third gets no request.
    cookingNote = [&](const CookingNoteTask &task) {
        QStringList dishes;
        for (const auto &dish : task.dishes) dishes << dish.name + (dish.ticked ? " x" : "");
        EXPECT_EQ(dishes.join(", "), "酸辣汤, 清炒时蔬, 酸辣汤 x")
            << "what was returned has no wishes; other temporary dishes have";
        return CookingNote{{"[多放 醋]", "少辣"}, Money("2"), {task.dishes[0].position, task.dishes[1].position}};
    };
    EXPECT_TRUE(commands.EditCookingNote(order.lines[3].position));
    // The first request is stored in quotes, so that its brackets and its space come back whole in
    // the next dialog.
    EXPECT_EQ(Line(soup).requests, "\"[多放 醋]\",少辣");
    EXPECT_EQ(order.lines[2].otherFee, Money("2"));
    EXPECT_EQ(order.lines[3].requests, "");
    cookingNote = [&](const CookingNoteTask &task) {
        EXPECT_EQ(task.requests, QStringList({"[多放 醋]", "少辣"}));
        return std::nullopt;
    };
    EXPECT_FALSE(commands.EditCookingNote(soup));
}

TEST_F(OrderCommandsTest, WhoGivesBackOneOfTwoSetMenusKeepsTheSpecialPrice)
{
    // One set menu a table costs 50, the next the usual 68. Returning the line at 50 books 68, as
    // the table may still keep one special; the second return then takes 50 and brings the bill to
    // 0.
    dm.db.Execute("update c_tjcp set tjcp_cpbh = (select cpxx_bh from c_cpxx where cpxx_mc = '双人套餐'), "
                  "tjcp_xq = '1234567', tjcp_bzdj = 50, tjcp_zxgsl = 1");
    EXPECT_TRUE(Add("双人套餐"));
    prompts.Expect("菜品[双人套餐]超出特价限量，按标准价68.00元计价。<br>确定继续点菜吗？");
    EXPECT_TRUE(Add("双人套餐"));
    Save();
    dishReturn = {.quantity = Quantity("1")};
    EXPECT_TRUE(commands.DeleteOrReturnItem(order.lines[0].position));
    Save();
    EXPECT_EQ(Order(), "双人套餐 1 50, 双人套餐 1 68, 双人套餐 -1 -68");
    EXPECT_TRUE(commands.DeleteOrReturnItem(order.lines[0].position));
    EXPECT_EQ(order.Amount(), Money{});
}

TEST_F(OrderCommandsTest, AWishBelongsToThePortionItWasSaidFor)
{
    const int sent = Add("皮蛋豆腐", "2");
    Save();
    dishReturn = {.quantity = Quantity("1")};
    EXPECT_TRUE(commands.DeleteOrReturnItem(order.lines[0].position));
    const int second = Add("皮蛋豆腐");
    // Only the line the command was called for is ticked, so the wish must not spread to the saved
    // line of the same dish.
    cookingNote = [&](const CookingNoteTask &task) {
        CookingNote note{.requests = {"少辣"}};
        for (const auto &dish : task.dishes)
            if (dish.ticked) note.dishes.push_back(dish.position);
        return note;
    };
    EXPECT_TRUE(commands.EditCookingNote(second));
    EXPECT_EQ(Line(sent).requests + "|" + Line(second).requests, "|少辣");
    Save();
    EXPECT_EQ(Value("select string_agg(concat(trim_scale(bkkdmx_cpsl), bkkdmx_bz), ' ' order by id) from c_bkkdmx"),
              "2 -1 1少辣");
}

TEST_F(OrderCommandsTest, OneMoreOfADishCostsWhatTheDishCostsNow)
{
    // 9 instead of 18, two a table. The third portion can't join the line at 9, so it starts a
    // line of its own at 18, and the fourth joins that one.
    dm.db.Execute("update c_tjcp set tjcp_cpbh = '0502', tjcp_xq = '1234567', tjcp_bzdj = 9, tjcp_zxgsl = 2");
    const int soup = Add("酸辣汤");
    EXPECT_TRUE(commands.ChangeQuantity(soup, QuantityChange::OneMore));
    prompts.Expect("菜品[酸辣汤]超出特价限量，按标准价18.00元计价。<br>确定继续点菜吗？");
    EXPECT_TRUE(commands.ChangeQuantity(soup, QuantityChange::OneMore));
    const int dear = order.lines.back().position;
    EXPECT_TRUE(commands.ChangeQuantity(dear, QuantityChange::OneMore));
    EXPECT_EQ(Order(), "酸辣汤 2 18, 酸辣汤 2 36");
    // One special less on the table, so one of the 2 dear portions goes down to 9 and becomes a
    // line of its own.
    EXPECT_TRUE(commands.ChangeQuantity(soup, QuantityChange::OneLess));
    EXPECT_EQ(Order(), "酸辣汤 1 9, 酸辣汤 1 9, 酸辣汤 1 18") << "a special is free again";
}

TEST_F(OrderCommandsTest, TemporaryDishesAreDishesOfTheirOwn)
{
    temporaryDish = {.name = "清炒时蔬",
                     .unit = "份",
                     .category = "热菜",
                     .quantity = Quantity("2"),
                     .price = Money("20"),
                     .cost = Money("5"),
                     .fee = Money("1")};
    // Entered twice, the dish gives two lines, each with its own returns and gifts. The category's
    // code is found from its name, and the mnemonic is made from the dish's name.
    EXPECT_TRUE(commands.AddTemporaryDish());
    EXPECT_TRUE(commands.AddTemporaryDish());
    EXPECT_EQ(order.lines[0].category, "03");
    EXPECT_EQ(order.lines[0].mnemonic, "QCSS");
    EXPECT_TRUE(commands.ChangeQuantity(order.lines[0].position, QuantityChange::OneMore));
    prompts.ExpectTyped("修改菜品[清炒时蔬]的消费数量为：", "4");
    EXPECT_TRUE(commands.ChangeQuantity(order.lines[0].position, QuantityChange::Typed));
    EXPECT_EQ(Order(), "清炒时蔬 4 80, 清炒时蔬 2 40");
    Save();
    dishReturn = {.quantity = Quantity("4")};
    EXPECT_TRUE(commands.DeleteOrReturnItem(order.lines[0].position));
    EXPECT_TRUE(commands.GiftItem(order.lines[1].position)) << "the other one is untouched";
    EXPECT_EQ(RefusalOf([&] { commands.DeleteOrReturnItem(order.lines[0].position); }),
              "菜品[清炒时蔬]在本单上的可退数量已经为零！");
}

TEST_F(OrderCommandsTest, AnAmountBeyondWhatCanBeStoredChangesNothing)
{
    // The product of the two is near 10^18 and is refused, whereas 9999 × 9999 = 99980001 still
    // fits. Each refused change must leave the line as it was.
    const Money huge("999999999");
    const auto many = huge.As<Quantity>();
    temporaryDish = {.name = "临时菜", .quantity = many, .price = huge};
    EXPECT_EQ(RefusalOf([&] { commands.AddTemporaryDish(); }), "数量或金额过大！");
    marketPrice = {huge, many};
    EXPECT_EQ(RefusalOf([&] { Add("清蒸鲈鱼"); }), "数量或金额过大！");
    marketPrice = {Money("9999"), Quantity("9999")};
    const int fish = Add("清蒸鲈鱼");
    prompts.ExpectTyped("修改菜品[清蒸鲈鱼]的消费数量为：", huge.Shortest());
    EXPECT_EQ(RefusalOf([&] { commands.ChangeQuantity(fish, QuantityChange::Typed); }), "数量或金额过大！");
    EXPECT_EQ(RefusalOf([&] { commands.ChangeMarketPrice(fish, [&](const OrderLine &) { return huge; }); }),
              "数量或金额过大！");
    EXPECT_EQ(Order(), "清蒸鲈鱼 9999 99980001");
}

// The guest has his list: what the waiter takes off now is a discount.
TEST_F(OrderCommandsTest, ALowerPriceIsADiscountOnceTheLineIsSaved)
{
    const auto priceOfFish = [this](const char *price) {
        return commands.ChangeMarketPrice(order.lines[0].position, [=](const OrderLine &) { return Money(price); });
    };
    marketPrice = {Money("158"), Quantity("1")};
    Add("清蒸鲈鱼");
    EXPECT_TRUE(priceOfFish("150")) << "still being agreed";
    Save();
    // Later prices are measured against the 150 first saved. With a limit of 0.8 nothing below 120
    // goes: 130 passes and 119 doesn't, even after 130 has been saved. A higher price, such as
    // 160, passes.
    dm.login.DiscountRateLimit = Rate("0.8");
    const QString tooLow = "折扣比例不能低于当前操作员的任意折上限[0.8]！";
    EXPECT_EQ(RefusalOf([&] { priceOfFish("1"); }), tooLow);
    EXPECT_TRUE(priceOfFish("130"));
    Save();
    EXPECT_EQ(Value("select round(bkkdmx_scdj) || ' ' || round(bkkdmx_dzxx, 1) from c_bkkdmx"), "150 0.8")
        << "what a plan may take off besides";
    EXPECT_EQ(RefusalOf([&] { priceOfFish("119"); }), tooLow);
    EXPECT_TRUE(priceOfFish("160"));

    // Now the operator has no right to discounts, so 125 is refused although it lies above 120.
    // 130 is what the bill has in the database, so going back to it from 160 is no new discount.
    dm.login.OperatorRightsGroup = "2";
    dm.login.RightsCyqt.clear();
    EXPECT_EQ(RefusalOf([&] { priceOfFish("125"); }), "当前操作员不具备[任意折]的操作权限！");
    EXPECT_EQ(Order(), "清蒸鲈鱼 1 160");
    EXPECT_TRUE(priceOfFish("130")) << "as saved: he has corrected a slip";
    EXPECT_EQ(order.lines[0].lowestRate, Rate("0.8"));
}

TEST_F(OrderCommandsTest, WeightIsConfirmedOnSavedLines)
{
    marketPrice = {Money("68"), Quantity("1")};
    const int fish = Add("清蒸鲈鱼");
    EXPECT_FALSE(commands.ConfirmWeight(fish)) << "not saved yet";
    dm.db.Execute("update c_cpxx set cpxx_sfgq = 1, cpxx_gqsl = 3 where cpxx_mc = '清蒸鲈鱼'");
    Save();
    EXPECT_EQ(Left("清蒸鲈鱼"), Quantity("2"));
    EXPECT_TRUE(order.lines[0].IsToBeWeighed());

    // 1.35 × 68 = 91.8. Only the 0.35 beyond what was saved is reserved, and saving takes it from
    // the count: 2 - 0.35 = 1.65.
    prompts.ExpectTyped("修改菜品[清蒸鲈鱼]的称重数量为：", "1.35");
    EXPECT_TRUE(commands.ConfirmWeight(order.lines[0].position));
    EXPECT_FALSE(order.lines[0].IsToBeWeighed());
    EXPECT_EQ(Order(), "清蒸鲈鱼 1.35 91.8");
    EXPECT_EQ(Reserved(), "清蒸鲈鱼 0.35 | 鲈鱼 0.35");
    Save();
    EXPECT_EQ(Left("清蒸鲈鱼"), Quantity("1.65"));
    dishReturn = {.quantity = Quantity("1")};
    EXPECT_TRUE(commands.DeleteOrReturnItem(order.lines[0].position));
    // The returned 1 is added to the weight typed: 0.5 + 1 = 1.5 on the line, against -1 on the
    // return.
    prompts.ExpectTyped("修改菜品[清蒸鲈鱼]的称重数量为：", "0.5"); // what is left lies on the scale
    EXPECT_TRUE(commands.ConfirmWeight(order.lines[0].position));
    EXPECT_EQ(Order(), "清蒸鲈鱼 1.5 102, 清蒸鲈鱼 -1 -68");
    dishReturn = {.quantity = Quantity("0.5")};
    EXPECT_TRUE(commands.DeleteOrReturnItem(order.lines[0].position));
    Save();
    EXPECT_EQ(Left("清蒸鲈鱼"), Quantity("3")) << "as before the guests came";
}

TEST_F(OrderCommandsTest, TheLastFishIsChargedByItsWeight)
{
    marketPrice = {Money("68"), Quantity("1")};
    dm.db.Execute("update c_cpxx set cpxx_sfgq = 1, cpxx_gqsl = 1 where cpxx_mc = '清蒸鲈鱼'");
    // Only this dish keeps a count, so it is the one at the front of the sold-out list below.
    dm.db.Execute("update c_cpxx set cpxx_sfgq = 0 where cpxx_mc <> '清蒸鲈鱼'");
    Add("清蒸鲈鱼");
    Save();
    // Now everything speaks against selling more: the dish is marked as sold out, its goods are
    // controlled and the stock is 0. Weighing passes all the same, as the fish is already sold.
    dm.db.Execute("update c_cpxx set cpxx_sflsgq = 1 where cpxx_mc = '清蒸鲈鱼'");
    dm.db.Execute("update s_spxx set spxx_fkcck = 1");
    dm.db.Execute("update s_kc set kc_sl = 0");
    prompts.ExpectTyped("修改菜品[清蒸鲈鱼]的称重数量为：", "1.4");
    EXPECT_TRUE(commands.ConfirmWeight(order.lines[0].position));
    dishReturn = {.quantity = Quantity("1")};
    EXPECT_TRUE(commands.DeleteOrReturnItem(order.lines[0].position));
    prompts.Expect("确定要删除[清蒸鲈鱼]吗？");
    EXPECT_TRUE(commands.DeleteOrReturnItem(order.lines.back().position)) << "it never left the table";
    Save();
    EXPECT_EQ(Order(), "清蒸鲈鱼 1.4 95.2");
    // The first save brought the count to 0; the further 0.4 of weight would make it -0.4.
    EXPECT_EQ(SoldOutList(dm.db).List().front().Quantity("cpxx_gqsl"), Quantity()) << "never less than none";

    prompts.ExpectTyped("修改菜品[清蒸鲈鱼]的称重数量为：", "2.4");
    EXPECT_TRUE(commands.ConfirmWeight(order.lines[0].position));
    EXPECT_TRUE(commands.DeleteOrReturnItem(order.lines[0].position));
    Save();
    // 2.4 weighed less the 1 returned leaves 1.4 used, and the 1 is recorded as returned besides.
    EXPECT_EQ(Value("select bkkdwl_wlsl || ' ' || bkkdwl_tlsl from c_bkkdwl"), "1.4000 1.0000")
        << "weighed and returned at once";
}

TEST_F(OrderCommandsTest, LessWeightThanWasSoldIsAReturn)
{
    marketPrice = {Money("68"), Quantity("1")};
    Add("清蒸鲈鱼");
    Save();
    dm.login.OperatorRightsGroup = "2";
    dm.login.RightsCyqt.clear();
    const auto weigh = [&](const char *weight) {
        prompts.ExpectTyped("修改菜品[清蒸鲈鱼]的称重数量为：", weight);
        return commands.ConfirmWeight(order.lines[0].position);
    };
    // The first weighing may go below the 1 ordered without the right to return dishes. Once 0.9
    // is saved, that is the measure: going back to it from an unsaved 1.35 is allowed, but 0.01 is
    // a return and needs the right.
    EXPECT_TRUE(weigh("0.95")) << "one fish was ordered, whatever it weighs";
    EXPECT_TRUE(weigh("0.9")) << "a typing error";
    Save();
    EXPECT_TRUE(weigh("1.35"));
    EXPECT_TRUE(weigh("0.9")) << "as it was saved";
    EXPECT_EQ(RefusalOf([&] { weigh("0.01"); }), "当前操作员不具备[宾客退菜]的操作权限！");
    dm.login.OperatorRightsGroup = superGroup;
    dishReturn.reset();
    EXPECT_FALSE(weigh("0.5")) << "without a reason";
    EXPECT_EQ(Order(), "清蒸鲈鱼 0.9 61.2");
    dishReturn = {.reason = "点错了"};
    // The return that follows is measured from the saved 0.9, not from the 1 typed here: 0.9 - 0.5
    // = 0.4.
    EXPECT_TRUE(weigh("1"));
    EXPECT_TRUE(weigh("0.5"));
    EXPECT_EQ(returnable, "0.4 0.4");
    EXPECT_EQ(Order(), "清蒸鲈鱼 0.9 61.2, 清蒸鲈鱼 -0.4 -27.2");
    // 0.4 is already entered as returned, so 0.6 on the scale means 0.6 + 0.4 = 1 for the line.
    EXPECT_TRUE(weigh("0.6")) << "a slip, corrected";
    EXPECT_EQ(Order(), "清蒸鲈鱼 1 68, 清蒸鲈鱼 -0.4 -27.2");
    Save();
    // 1 - 0.4 leaves 0.6, so 0.1 on the scale makes a further return of 0.5.
    EXPECT_TRUE(weigh("0.1"));
    Save();
    EXPECT_EQ(Order(), "清蒸鲈鱼 1 68, 清蒸鲈鱼 -0.4 -27.2, 清蒸鲈鱼 -0.5 -34");
    EXPECT_EQ(order.lines.back().reason, "点错了");
}

TEST_F(OrderCommandsTest, EmployeesAndStates)
{
    const int rice = Add("米饭"), soup = Add("酸辣汤");
    EXPECT_FALSE(commands.SetOrderingEmployee(rice));
    employee = {"张三"};
    EXPECT_TRUE(commands.SetOrderingEmployee(rice));
    EXPECT_EQ(Line(rice).takenBy + "|" + Line(soup).takenBy, "张三|");
    // With the flag the name goes to the soup as well, not just to the rice.
    employee = {"李四", true};
    EXPECT_TRUE(commands.SetOrderingEmployee(rice));
    EXPECT_EQ(Line(rice).takenBy + "|" + Line(soup).takenBy, "李四|李四");
    Save();
    dishReturn = {.quantity = Quantity("1")};
    commands.DeleteOrReturnItem(order.lines[0].position);
    // AllLines includes the return, which is passed over without a refusal; asked for the return
    // alone, the command gives false.
    EXPECT_TRUE(commands.SetItemState(order.AllLines(), ServingState::Urgent));
    EXPECT_EQ(order.lines[1].serving, ServingState::Urgent);
    EXPECT_EQ(order.lines[2].serving, ServingState::Returned);
    EXPECT_FALSE(commands.SetItemState({order.lines[2].position}, ServingState::Urgent));
}
