/*
 * Drives OrderSaver against a database and checks what it writes: the lines of the bill, the goods
 * used, the stock, the sold-out counts, the reservations and the kitchen's print queue. The tests
 * build an order with Add and commands, save it, and compare one-line summaries that the queries
 * of the fixture make of the tables. The fixture's Save closes and reopens the order, so later
 * indexes refer to freshly loaded lines, while tests with an OrderSaver of their own go on with
 * the order in memory. Several tests change rows directly between opening and saving, to stand for
 * the pass, the kitchen or another station.
 */
#include "rules/catalogue/sold_out_list.h"
#include "rules/ordering/stock_reservations.h"
#include "tests/rules/ordering/order_test.h"
#include "tests/support/refusal.h"

class OrderSaverTest : public OrderTest {
protected:
    OrderSaverTest() { dm.login.KitchenTicketPrintMode = 1; }

    // Lines come in the order of their ids, each as name, quantity and amount. trim_scale drops
    // trailing zeros, so 2.000 reads as 2.
    QString Saved()
    {
        return Value(
            "select string_agg(concat(bkkdmx_cpmc, ' ', trim_scale(bkkdmx_cpsl), ' ', trim_scale(bkkdmx_cpzje)), ', ' "
            "order by id) from c_bkkdmx where bkkdmx_bh = $1",
            bill);
    }
    // Sums per goods code, so goods that were taken and then given back in full stay in the list
    // with 0 instead of vanishing.
    QString Used()
    {
        return Value(
            "select string_agg(concat(name, ' ', quantity), ', ' order by code) from (select bkkdwl_wlbh as code, "
            "bkkdwl_wlmc as name, trim_scale(sum(bkkdwl_wlsl)) as quantity from c_bkkdwl where bkkdwl_bh = $1 "
            "group by 1, 2) used",
            bill);
    }
    // Not limited to a bill or a warehouse: a second s_kc row for one of these goods would show up
    // as an entry of its own.
    QString Stock()
    {
        return Value("select string_agg(concat(spxx_mc, ' ', trim_scale(kc_sl)), ', ' order by kc_spbh) from s_kc "
                     "join s_spxx on spxx_bh = kc_spbh where spxx_mc in ('鸡胸肉', '大米', '可乐')");
    }
    // What the kitchen was told since the last call: "增菜: 米饭 1 碗, …" for each ticket.
    QString Tickets()
    {
        QStringList tickets;
        // Reading and emptying the queue is one statement. A call whose result is dropped
        // therefore serves to discard the tickets so far.
        for (const Row &row : dm.db.Query("delete from c_xpdl returning xpdl_xpbt, xpdl_dynr")) {
            const QString text = row.Text("xpdl_dynr");
            QStringList dishes;
            // Skips the head of the ticket, then keeps the lines that start with '@'. simplified()
            // squeezes the padding between the columns, so the expected texts need not know their
            // widths.
            for (const QString &line : text.mid(text.indexOf("项目名称")).split('\n'))
                if (line.startsWith('@')) dishes << QString(line).remove('@').simplified();
            tickets << row.Text("xpdl_xpbt") + ": " + dishes.join(", ");
        }
        return tickets.join(" | ");
    }
};

TEST_F(OrderSaverTest, EverythingIsWrittenTogether)
{
    // Ten portions each. Two set menus leave 8 of themselves, and they hold 4 bowls of rice, which
    // with the single bowl leave 10 - 5 = 5.
    dm.db.Execute("update c_cpxx set cpxx_sfgq = 1, cpxx_gqsl = 10 where cpxx_mc in ('双人套餐', '米饭')");
    Add("双人套餐", "2");
    Add("米饭");
    Add("可乐", "3");
    Add("老鸭汤");
    // This line was not saved yet, so deleting it must leave no trace: no row on the bill, no
    // goods used, and a sold-out count that stays at 5.
    prompts.Expect("确定要删除[老鸭汤]吗？");
    commands.DeleteOrReturnItem(order.lines.back().position);

    OrderSaver saver(dm, order);
    // The second call has nothing left to write. If it wrote the lines again, the quantities and
    // the stock below would be wrong.
    saver.Save();
    saver.Save(); // a second F5
    EXPECT_TRUE(saver.MayClose());

    EXPECT_EQ(Saved(), "双人套餐 2 136, 米饭 1 2, 可乐 3 18");
    // The parts hang on their line by its id and by the code of the set menu. Their quantities are
    // for the whole line: 2 bowls in each set, times 2 sets, gives 4.
    EXPECT_EQ(
        Value("select string_agg(concat(bkkdtc_tccpmc, ' ', trim_scale(bkkdtc_tccpsl)), ', ' order by c_bkkdtc.id) "
              "from c_bkkdtc join c_bkkdmx on c_bkkdmx.id = bkkdtc_mxid and bkkdmx_cpbh = bkkdtc_tcbh"),
        "宫保鸡丁 2, 酸辣土豆丝 2, 番茄蛋汤 2, 米饭 4");
    // Goods of single dishes and of set menu parts are added up: 5 bowls of rice at 0.2 make 1,
    // and the stock of rice falls from 100 to 99.
    EXPECT_EQ(Used(), "鸡胸肉 1, 土豆 1.6, 鸡蛋 0.4, 大米 1, 可乐 3");
    EXPECT_EQ(Stock(), "鸡胸肉 19, 大米 99, 可乐 5");
    EXPECT_EQ(Left("双人套餐"), Quantity("8"));
    EXPECT_EQ(Left("米饭"), Quantity("5"));
    EXPECT_EQ(Left("老鸭汤"), Quantity("5"));
    EXPECT_EQ(Reserved(), " | ") << "else they would count twice";
    EXPECT_EQ(Value("select concat(xtrz_lx, '|', xtrz_nr) from c_xtrz"),
              "增加消费|餐台：A1，增加消费菜品。宾客开台单号：" + bill);
    EXPECT_EQ(Value("select concat(bkkdmx_yyzdbh, ' ', bkkdmx_xzbmbh, ' ', bkkdmx_czy) from c_bkkdmx limit 1"),
              dm.login.PointCode + " " + dm.login.PointDept + " admin");
}

TEST_F(OrderSaverTest, TheKitchenHearsOfIt)
{
    Add("双人套餐");
    Add("米饭");
    order.lines[0].requests = "少辣";
    // The rice is hurried before it was ever sent. Both tickets come from the same save, the new
    // dishes and the reminder.
    commands.HurryItem({order.lines[1].position}, true);
    Save();
    EXPECT_EQ(
        Tickets(),
        "增菜: 宫保鸡丁 1 份, ---少辣, 酸辣土豆丝 1 份, ---少辣, 番茄蛋汤 1 份, ---少辣, 米饭 2 碗, ---少辣, 米饭 1 碗 | "
        "催菜: (1)米饭 1 碗")
        << "the parts are cooked as the guests want the set menu";

    // Both calls count for the rice, whatever the second argument is. With the one from the first
    // save that makes the (3) below, and the kitchen still gets a single reminder.
    commands.HurryItem({order.lines[0].position, order.lines[1].position}, true);
    commands.HurryItem({order.lines[1].position}, false);
    dishReturn = {.quantity = Quantity("1"), .printTicket = true};
    commands.DeleteOrReturnItem(order.lines[0].position); // nothing left to hurry
    Add("酸辣汤", "2");
    Save();
    EXPECT_EQ(Tickets(),
              "增菜: 酸辣汤 2 份 | 催菜: (3)米饭 1 碗 | "
              "退菜: 宫保鸡丁 -1 份, ---少辣, 酸辣土豆丝 -1 份, ---少辣, 番茄蛋汤 -1 份, ---少辣, 米饭 -2 碗, ---少辣");

    // The quantity of 1 is still set from above; just the flag changes. The rice goes back, and
    // the empty queue shows that the kitchen is not told.
    dishReturn->printTicket = false;
    commands.DeleteOrReturnItem(order.lines[1].position);
    Save();
    EXPECT_EQ(Tickets(), "");
}

TEST_F(OrderSaverTest, TheKitchenHearsWhatItStillHasToCookAndHow)
{
    Add("宫保鸡丁", "5");
    Add("红烧肉");
    Add("双人套餐");
    order.lines[0].requests = "少辣";
    Save();
    Tickets();
    // The order was opened before these updates, so what is still to be cooked has to come from
    // the rows at the time of saving: 5 - 3 = 2 portions, and of the set menu just the rice.
    dm.db.Execute("update c_bkkdmx set bkkdmx_ycphcsl = 3 where bkkdmx_cpmc = '宫保鸡丁'");
    dm.db.Execute("update c_bkkdtc set bkkdtc_ycphcsl = bkkdtc_tccpsl where bkkdtc_tccpmc <> '米饭'");

    commands.HurryItem({order.lines[0].position, order.lines[2].position}, true);
    Save();
    EXPECT_EQ(Tickets(), "催菜: (1)宫保鸡丁 2 份, ---少辣, (1)米饭 2 碗");

    // The second request contains a comma itself and therefore stands in quotes, which the ticket
    // leaves out. The braised pork is not mentioned, as its requests did not change.
    order.lines[0].requests = R"(少辣,"[花生过敏, 不要花生]")";
    order.lines[2].requests = "打包";
    Save();
    EXPECT_EQ(Tickets(), "改做法: 宫保鸡丁 2 份, ---少辣,[花生过敏, 不要花生], 米饭 2 碗, ---打包");
}

TEST_F(OrderSaverTest, AFailureLeavesTheOrderAsItWas)
{
    Add("宫保鸡丁");
    Save();
    Add("可乐");
    Add("双人套餐");
    commands.GiftItem(order.lines[0].position);
    const QString before = Order(), stock = Stock(), reserved = Reserved();

    // With this flag at 0 the saver takes the bill for settled or cancelled and has to refuse.
    dm.db.Execute("update c_bkkd set bkkd_sfzd = 0");
    OrderSaver saver(dm, order);
    EXPECT_EQ(RefusalOf([&] { saver.Save(); }), "餐台[A1]的账单已经结账或取消，点菜内容没有保存！");
    // An expected question without an answer of its own is answered with Yes here, so MayClose
    // tries to save and the refusal comes through. Cancel keeps the screen open. No lets it close,
    // but the order stays in memory, and the test saves it further down.
    prompts.Expect("[本单消费信息已经被更改]。<br>在退出前，是否保存更改结果？");
    EXPECT_EQ(RefusalOf([&] { saver.MayClose(); }), "餐台[A1]的账单已经结账或取消，点菜内容没有保存！")
        << "closing now would lose the order";
    prompts.Expect("[本单消费信息已经被更改]。<br>在退出前，是否保存更改结果？", Answer::Cancel);
    EXPECT_FALSE(saver.MayClose());
    prompts.Expect("[本单消费信息已经被更改]。<br>在退出前，是否保存更改结果？", Answer::No);
    EXPECT_TRUE(saver.MayClose());

    // Now the very last statement fails.
    dm.db.Execute("update c_bkkd set bkkd_sfzd = 1");
    // The trigger rejects the insert into the print queue, when the lines, the goods and the log
    // have already been written. All of that must be rolled back with it.
    dm.db.ExecuteScript(
        "create function refuse() returns trigger language plpgsql as $$ begin raise '打印队列已满'; end $$;"
        "create trigger refuse before insert on c_xpdl execute function refuse()");
    EXPECT_EQ(RefusalOf([&] { saver.Save(); }), "打印队列已满");
    // The order in memory must be untouched as well. If its lines were already marked as saved,
    // the next attempt would leave them out.
    EXPECT_EQ(Order(), before);
    EXPECT_EQ(Reserved(), reserved);
    EXPECT_EQ(Stock(), stock);
    // The gift from above is not in the table either: the first line still costs 38 and turns to 0
    // with the save that succeeds.
    EXPECT_EQ(Saved(), "宫保鸡丁 1 38");
    EXPECT_EQ(Value("select count(*) from c_xtrz"), "1");

    dm.db.Execute("drop trigger refuse on c_xpdl");
    // The same saver is used again, without reopening the order, and now writes the gift and both
    // new lines.
    saver.Save();
    EXPECT_EQ(Saved(), "宫保鸡丁 1 0, 可乐 1 6, 双人套餐 1 68");
}

TEST_F(OrderSaverTest, OnlyWhatThisScreenChangedIsWritten)
{
    Add("宫保鸡丁", "2");
    Add("酸辣汤");
    Save();
    // The pass serves both meanwhile, and takes the note of one.
    dm.db.Execute("update c_bkkdmx set bkkdmx_cpzt = 6, bkkdmx_ycphcsl = 1, bkkdmx_bz = '出菜口'");
    // The screen still holds the lines as they were before the pass changed them. Writing whole
    // rows would put the old state and an empty note back.
    commands.GiftItem(order.lines[1].position);
    dishReturn = {.quantity = Quantity("0.5")};
    commands.DeleteOrReturnItem(order.lines[0].position);
    Save();
    EXPECT_EQ(Saved(), "宫保鸡丁 2 76, 酸辣汤 1 0, 宫保鸡丁 -0.5 -19");
    // The first line drops from 2 to 1.5 by the returned half portion, while state and note from
    // the pass survive on both old rows. The return is a row of its own.
    EXPECT_EQ(
        Value("select string_agg(concat(bkkdmx_cpzt, bkkdmx_bz, ' ', trim_scale(bkkdmx_cphcsl)), ', ' order by id) "
              "from c_bkkdmx"),
        "6出菜口 1.5, 6出菜口 1, 7 0");
    // 1.5 portions remain at 0.5 of chicken each.
    EXPECT_EQ(Used(), "鸡胸肉 0.75");
}

// After a lost connection the table was free for others.
TEST_F(OrderSaverTest, AnOrderFollowsGuestsWhoMovedButNotANumberThatOthersHaveDrawn)
{
    Add("米饭");
    // The bill now stands at A2 with nothing that leads back to A1, so its number could belong to
    // other guests and the saver refuses.
    dm.db.Execute("update c_bkkd set bkkd_ctbh = 'A2', bkkd_zctmc = 'A2'");
    EXPECT_EQ(RefusalOf([&] { OrderSaver(dm, order).Save(); }), "餐台[A1]的账单已经结账或取消，点菜内容没有保存！");
    // Now the bill names A1 as well, which is enough for the saver to accept that the same guests
    // moved.
    dm.db.Execute("update c_bkkd set bkkd_htct = 'A1'");
    Save();
    EXPECT_EQ(Saved(), "米饭 1 2");
}

TEST_F(OrderSaverTest, ALineGivesBackWhatItTookWhereverThatIsNoted)
{
    const auto value = [&] {
        return Value(
            "select concat(trim_scale(kc_sl), ' ', trim_scale(kc_cbj)) from s_kc join s_spxx on spxx_bh = kc_spbh "
            "where spxx_mc = '鸡胸肉' and kc_ckbh = $1",
            dm.login.PointMenuPlan); // the built-in warehouse has the same code
    };
    const auto returnOf = [&](int line, const char *quantity) {
        dishReturn = {.quantity = Quantity(quantity)};
        commands.DeleteOrReturnItem(order.lines[line].position);
        Save();
    };
    dm.db.Execute("update s_kc set kc_cbj = 13 where kc_spbh = (select spxx_bh from s_spxx where spxx_mc = '鸡胸肉')");
    Add("宫保鸡丁", "3");
    Add("宫保鸡丁", "2");
    Save();
    // Five portions at 0.5 take 2.5 of the 20. Selling leaves the cost price alone.
    EXPECT_EQ(value(), "17.5 13");

    // The recipe changes, dearer chicken comes in, and the guests go on at another operating point.
    dm.db.Execute("update c_cpcf set cpcf_cfsl = 9 where cpcf_cpbh = $1", order.lines[0].dish);
    dm.db.Execute("update s_kc set kc_sl = kc_sl + 1, kc_cbj = 15 where kc_spbh = (select spxx_bh from s_spxx "
                  "where spxx_mc = '鸡胸肉')");
    dm.db.Execute("insert into s_ckxx (ckxx_bh, ckxx_mc) values ('2', '酒窖')");
    // From here on the login points to another warehouse, and later to none. A return must still
    // go to the warehouse from which the line took its goods.
    for (QString &store : dm.login.MenuPlanStoreList) store = "2";
    returnOf(0, "1");
    // The cost is averaged by weight: 18.5 at 15 and the returned 0.5 at 13 make 284 / 19 =
    // 14.9474. The new recipe amount of 9 plays no part.
    EXPECT_EQ(value(), "19 14.9474") << "half a kilo, at 13";
    EXPECT_EQ(Used(), "鸡胸肉 2");
    for (QString &store : dm.login.MenuPlanStoreList) store.clear(); // nor has that point a warehouse for it
    returnOf(0, "2");
    returnOf(1, "2");
    // Both returns bring 1 more each at 13, thus (284 + 26) / 21 = 14.7619.
    EXPECT_EQ(value(), "21 14.7619");
    EXPECT_EQ(Used(), "鸡胸肉 0");
    EXPECT_EQ(Value("select count(*) from s_kc where kc_ckbh = '2' and kc_sl <> 0"), "0");
}

TEST_F(OrderSaverTest, GoodsLeaveAtTheirCostForTheDepartmentThatMakesTheDish)
{
    dm.db.Execute("update s_kc set kc_cbj = 5 where kc_spbh = '107'"); // the catalogue says 4
    Add("啤酒", "2");
    Add("米饭");
    Save();
    // The cost is per unit: two beers are booked at 5, not at 10.
    EXPECT_EQ(Value("select string_agg(concat_ws(' ', cpbm_mc, bkkdwl_wlmc, trim_scale(bkkdwl_wlcbj)), ', ' "
                    "order by bkkdwl_wlbh) from c_bkkdwl join c_cpbm on cpbm_bh = bkkdwl_dbh"),
              "默认出品部 大米 3, 吧台 啤酒 5");
}

TEST_F(OrderSaverTest, WhatTheKitchenSoldOutMeanwhileStaysOnTheOrderAndTheRestIsSent)
{
    const auto left = [&](const char *dish, int portions) {
        SoldOutList(dm.db).Put({.id = Value("select id from c_cpxx where cpxx_mc = $1", dish).toLongLong()},
                               Quantity::Whole(portions));
    };
    const QString rest = "<br>以上菜品没有送单，仍保留在点菜单上。其它内容已经保存！";
    // The two lines of duck soup matter: they compete for the same count but differ in quantity
    // and requests.
    Add("双人套餐", "2");
    Add("老鸭汤", "2");
    Add("老鸭汤");
    Add("米饭");
    Line(2).requests = "少盐";
    // With one portion left the line of 2 stays behind, but the later line of 1 still fits, goes
    // out and brings the count to 0. A line that was refused must not use up anything.
    left("老鸭汤", 1);
    left("番茄蛋汤", 0); // a part of the set menu
    OrderSaver saver(dm, order);
    EXPECT_EQ(RefusalOf([&] { saver.Save(); }),
              "菜品[番茄蛋汤]已经沽清。不允许再进行消费！<br>菜品[老鸭汤]的消费数量不能大于它的沽清数量[1]！" + rest);
    EXPECT_EQ(Saved(), "老鸭汤 1 68, 米饭 1 2");
    EXPECT_EQ(Tickets(), "增菜: 老鸭汤 1 份, 米饭 1 碗");
    EXPECT_EQ(Left("老鸭汤"), Quantity());
    // The lines that were sent move to the front and those kept follow. Only the latter still hold
    // reservations.
    EXPECT_EQ(Order(), "老鸭汤 1 68, 米饭 1 2, 双人套餐 2 136, 老鸭汤 2 136");
    EXPECT_EQ(
        Reserved(),
        "宫保鸡丁 2, 酸辣土豆丝 2, 番茄蛋汤 2, 老鸭汤 2, 米饭 4, 双人套餐 2 | 鸡胸肉 1, 土豆 1.6, 鸡蛋 0.4, 大米 0.8");

    dm.db.Execute("update c_cpxx set cpxx_sflsgq = 1 where cpxx_mc = '老鸭汤'");
    // The set menu can go now, but the soup is blocked by a flag of its own. MayClose therefore
    // sends the set menu and yet refuses to close.
    left("番茄蛋汤", 9);
    prompts.Expect("[本单消费信息已经被更改]。<br>在退出前，是否保存更改结果？");
    EXPECT_EQ(RefusalOf([&] { saver.MayClose(); }), "菜品[老鸭汤]已经临时沽清。不允许再进行消费！" + rest);
    EXPECT_EQ(Tickets(), "增菜: 宫保鸡丁 2 份, 酸辣土豆丝 2 份, 番茄蛋汤 2 份, 米饭 4 碗");

    // Two portions are exactly enough. The request on the ticket shows that it is the line of 2
    // that waited.
    dm.db.Execute("update c_cpxx set cpxx_sflsgq = 0, cpxx_gqsl = 2 where cpxx_mc = '老鸭汤'");
    saver.Save();
    EXPECT_EQ(Tickets(), "增菜: 老鸭汤 2 份, ---少盐");
    EXPECT_EQ(Saved(), "老鸭汤 1 68, 米饭 1 2, 双人套餐 2 136, 老鸭汤 2 136");
    EXPECT_EQ(Reserved(), " | ");
}

TEST_F(OrderSaverTest, TheLastPortionGoesToWhoSendsFirst)
{
    Add("老鸭汤", "2");
    Seat("KD26122600010002", "A2");
    PendingOrder other = OpenOrder(dm, "KD26122600010002");
    OrderCommands(dm, other, dialogs).AddDish(Pick("老鸭汤", "3"));
    // The count is lowered after both orders have reserved 2 and 3 portions. A reservation alone
    // gives no right to them: the other order saves first, takes all 3, and this one is refused.
    dm.db.Execute("update c_cpxx set cpxx_gqsl = 3 where cpxx_mc = '老鸭汤'");
    OrderSaver(dm, other).Save();
    EXPECT_EQ(RefusalOf([&] { OrderSaver(dm, order).Save(); }),
              "菜品[老鸭汤]已经沽清。不允许再进行消费！<br>以上菜品没有送单，仍保留在点菜单上。其它内容已经保存！");
    EXPECT_EQ(Left("老鸭汤"), Quantity());
}

TEST_F(OrderSaverTest, WhatOthersSoldWhileTheStationWasCutOffIsNotSoldTwice)
{
    // At most 4 specials a day; the 0 sets no limit for one table.
    dm.db.Execute("update c_tjcp set tjcp_xq = '1234567', tjcp_txgsl = 4, tjcp_zxgsl = 0"); // 水煮鱼
    dm.db.Execute("update c_cpxx set cpxx_gqsl = 4, cpxx_sfgq = 1 where cpxx_mc in ('老鸭汤', '番茄蛋汤')");
    // Acts as another operator after this station was cut off: its reservations are released
    // first, then something is sold in the same transaction. The order on the screen knows nothing
    // of it.
    const auto others = [&](const QString &sold) {
        LoginState login = dm.login;
        login.OperatorName = "小张";
        Transaction change(dm.db);
        StockReservations(change, login).ReleaseOfAbsent();
        change.Execute(sold);
        change.Commit();
    };
    struct Case {
        const char *dish, *sold, *refusal;
    };
    // Each case leaves room for 3 of the 4 that are ordered. The first line of 2 is sent, which
    // leaves 1, and the second line of 2 is refused. The rice is there to show that other dishes
    // go through.
    for (const Case &c : {
             Case{"老鸭汤", "update c_cpxx set cpxx_gqsl = 3 where cpxx_mc = '老鸭汤'",
                  "菜品[老鸭汤]的消费数量不能大于它的沽清数量[1]！"},
             Case{"双人套餐", "update c_cpxx set cpxx_gqsl = 3 where cpxx_mc = '番茄蛋汤'",
                  "菜品[番茄蛋汤]的消费数量不能大于它的沽清数量[1]！"},
             Case{"水煮鱼",
                  "insert into c_bkkdmx (bkkdmx_bh, bkkdmx_cpbh, bkkdmx_cpsl, bkkdmx_tjdj, bkkdmx_tjid) "
                  "select to_char(now(), '\"KD\"YYMMDD') || '00019999', tjcp_cpbh, 1, tjcp_bzdj, id from c_tjcp",
                  "菜品[水煮鱼]每天最多可消费4份。目前剩余1份可以消费。<br>新添加数量不允许大于可消费数量！"},
             Case{"可乐", "update s_kc set kc_sl = 3 where kc_spbh = '108'",
                  "菜品[可乐]包含的成份[可乐]的消费数量大于在仓库[默认仓库]中的库存，该菜品将不能消费！"},
         }) {
        SCOPED_TRACE(c.dish);
        Add("米饭");
        Add(c.dish, "2");
        Add(c.dish, "2");
        others(c.sold);
        ASSERT_EQ(RefusalOf([&] { OrderSaver(dm, order).Save(); }),
                  c.refusal + QString("<br>以上菜品没有送单，仍保留在点菜单上。其它内容已经保存！"));
        EXPECT_EQ(std::ranges::count_if(order.lines, std::not_fn(&OrderLine::IsSaved)), 1) << "the second one";

        prompts.Expect(QString("确定要删除[%1]吗？").arg(c.dish));
        // All cases share one bill. Removing the refused line lets the next case start with
        // nothing but saved lines.
        commands.DeleteOrReturnItem(order.lines.back().position);
        Save();
    }
    EXPECT_EQ(Left("老鸭汤"), Quantity("1"));
}

TEST_F(OrderSaverTest, RowsOfAStationThatDiedAreNotBooked)
{
    Add("可乐", "2"); // and its station dies
    // The order is replaced without CloseOrder, so the reservation of the first 2 is left behind.
    // The save must book just the 1 that is on the new order: 8 - 1 = 7.
    order = OpenOrder(dm, bill);
    Add("可乐", "1");
    Save();
    EXPECT_EQ(Used(), "可乐 1");
    EXPECT_EQ(Stock(), "鸡胸肉 20, 大米 100, 可乐 7");
}

TEST_F(OrderSaverTest, StatementsDontGrowWithTheLines)
{
    const auto save = [&](int lines) {
        for (int i = 0; i < lines; ++i) Add(i % 2 ? "双人套餐" : "宫保鸡丁");
        // Lines from earlier saves are changed too, so that updates are counted along with
        // inserts.
        for (const OrderLine &line : order.lines)
            if (line.IsSaved()) commands.SetItemState({line.position}, ServingState::Urgent);
        OrderSaver saver(dm, order);
        const int statements = Statements([&] { saver.Save(); });
        order = OpenOrder(dm, bill);
        return statements;
    };
    // The first save has no older lines to update and would need other statements, so its count is
    // not used.
    save(2);
    const int few = save(2), many = save(8);
    EXPECT_EQ(few, many);
    EXPECT_LE(many, 9);
    for (const char *dish : {"宫保鸡丁", "可乐"}) {
        // Pick runs a query itself and therefore stays outside the count.
        const DishPick pick = Pick(dish);
        EXPECT_LE(Statements([&] { commands.AddDish(pick); }), 3) << dish;
    }
}
