/*
 * Tests moving dishes from an open order to another table's bill and copying them to several
 * tables. Move and Copy work on the same order that the commands change, but compare its lines
 * with the saved ones before they write. The tests therefore look at both sides: the order in
 * memory, and the lines, goods used, stock, counts and kitchen tickets in the database. After a
 * refusal the order and the bills have to be as they were.
 */
#include "rules/ordering/dish_transfer.h"

#include "tests/rules/ordering/order_test.h"
#include "tests/support/refusal.h"

class DishTransferTest : public OrderTest {
protected:
    // Opens A2 with the bill in other, since a target without an open bill is refused. transfer is
    // already built by then, around the fixture's order, and has to follow it when a test changes
    // it or assigns a newly opened one to it.
    DishTransferTest()
    {
        dm.login.KitchenTicketPrintMode = 1;
        Seat(other, "A2");
    }

    // Gives name, quantity, amount and, for a set menu, the number of its parts. The having clause
    // makes the inner select return no row when there are no parts; concat leaves out the null, so
    // plain dishes get no +0.
    QString Lines(const QString &number)
    {
        return Value("select coalesce(string_agg(concat(bkkdmx_cpmc, ' ', trim_scale(bkkdmx_cpsl), ' ', "
                     "trim_scale(bkkdmx_cpzje), (select concat(' +', count(*)) from c_bkkdtc "
                     "where bkkdtc_mxid = c_bkkdmx.id and bkkdtc_bh = bkkdmx_bh having count(*) > 0)), "
                     "', ' order by id), '') from c_bkkdmx where bkkdmx_bh = $1",
                     number);
    }
    QString Used(const QString &number)
    {
        return Value("select coalesce(string_agg(concat(name, ' ', quantity), ', ' order by code), '') "
                     "from (select bkkdwl_wlbh as code, bkkdwl_wlmc as name, trim_scale(sum(bkkdwl_wlsl)) as quantity "
                     "from c_bkkdwl where bkkdwl_bh = $1 group by 1, 2) used",
                     number);
    }
    QString Stock(const char *goods)
    {
        return Value("select trim_scale(kc_sl) from s_kc join s_spxx on spxx_bh = kc_spbh where spxx_mc = $1", goods);
    }
    // PostgreSQL's concat writes a boolean as t or f, so t marks a ticket that names both the old
    // table A1 and the new one A2.
    QString Tickets()
    {
        return Value(
            "select string_agg(concat(xpdl_xpbt, ' ', xpdl_ktdbh, ' ', xpdl_dynr like '%(原餐台)A1 (新餐台)A2%'), ', "
            "' order by id) from c_xpdl");
    }

    const QString other = "KD26122600010002";
    const TransferTarget a2{"A2", "A2"};
    DishTransfer transfer{dm, order};
};

TEST_F(DishTransferTest, MovedDishesTakeTheirGoodsAndChangesAlong)
{
    marketPrice = {Money("68"), Quantity("1")};
    dm.db.Execute("update c_cpxx set cpxx_sfgq = 1, cpxx_gqsl = 5 where cpxx_mc = '清蒸鲈鱼'");
    Add("双人套餐");
    Add("清蒸鲈鱼");
    Add("米饭", "2");
    Save();
    dm.db.Execute("delete from c_xpdl");
    const int setMenu = order.lines[0].position, fish = order.lines[1].position;
    // Not saved, so it stays behind with its reservation. The weight, the gift and the hurry below
    // aren't saved either, but go along with the lines they belong to.
    Add("可乐");
    prompts.ExpectTyped("修改菜品[清蒸鲈鱼]的称重数量为：", "1.5");
    commands.ConfirmWeight(fish);
    commands.GiftItem(setMenu);
    commands.HurryItem({fish}, true);

    transfer.Move({setMenu, fish}, a2, true);
    EXPECT_EQ(Order(), "米饭 2 4, 可乐 1 6");
    EXPECT_EQ(Lines(bill), "米饭 2 4");
    EXPECT_EQ(Lines(other), "双人套餐 1 0 +4, 清蒸鲈鱼 1.5 102");
    EXPECT_EQ(Used(other), "鸡胸肉 0.5, 鲈鱼 1.5, 土豆 0.8, 鸡蛋 0.2, 大米 0.4");
    EXPECT_EQ(Used(bill), "大米 0.4");
    EXPECT_EQ(Stock("鲈鱼"), "13.5");
    // 5 less 1 at the first save and 0.5 more for the weight. The later save must not take the
    // half again, so the count is still 3.5 after it.
    EXPECT_EQ(Left("清蒸鲈鱼"), Quantity("3.5"));
    EXPECT_EQ(Reserved(), "可乐 1 | 可乐 1");
    EXPECT_EQ(Tickets(), "转台 " + other + " t, 催菜 " + other + " f");
    Save();
    EXPECT_EQ(Lines(bill), "米饭 2 4, 可乐 1 6");
    EXPECT_EQ(Left("清蒸鲈鱼"), Quantity("3.5"));
}

TEST_F(DishTransferTest, AFailedMoveLeavesTheLinesOnTheScreen)
{
    Add("米饭", "2");
    Save();
    EXPECT_EQ(RefusalOf([&] {
                  transfer.Move(order.AllLines(), {"A3", "A3"}, false);
              }),
              "餐台[A3]没有开台，不能进行操作！");
    // Now the table is open, but with another bill than the one the target names.
    Seat("KD26122600010004", "A3");
    EXPECT_EQ(RefusalOf([&] {
                  transfer.Move(order.AllLines(), {"A3", "A3", "KD26122600010003"}, false);
              }),
              "餐台[A3]的账单已经发生变化，请重新操作！")
        << "those guests have left";
    EXPECT_EQ(Order(), "米饭 2 4");
    EXPECT_EQ(Used(bill), "大米 0.4");
}

TEST_F(DishTransferTest, CopiesAreMadeAgainForEachTable)
{
    Seat("KD26122600010003", "A4");
    Add("双人套餐");
    Add("老鸭汤", "2");
    Add("米饭");
    Save();
    dm.db.Execute("delete from c_xpdl");
    dishReturn = {.quantity = Quantity("1")};
    commands.DeleteOrReturnItem(order.lines[2].position);
    EXPECT_EQ(transfer.Offered().size(), 2u) << "no rice: some of it came back";

    const std::vector<int> all = order.AllLines();
    transfer.MustBeAvailable(all, true);
    prompts.Expect("餐台[A3]没有开台，不能进行操作！");
    // A3 has no open bill: Copy shows the refusal as a message and goes on with A4, whereas Move
    // gives up. The rice and its return are among the lines passed, but aren't copied.
    transfer.Copy(all, {a2, {"A3", "A3"}, {"A4", "A4"}});
    EXPECT_EQ(Lines(other), "双人套餐 1 68 +4, 老鸭汤 2 136");
    EXPECT_EQ(Lines("KD26122600010003"), Lines(other));
    EXPECT_EQ(Used(other), "鸡胸肉 0.5, 土豆 0.8, 鸡蛋 0.2, 大米 0.4");
    EXPECT_EQ(Stock("鸡胸肉"), "18.5");
    EXPECT_EQ(Left("老鸭汤"), Quantity("-1")) << "5 less 2 for each table; only one copy is checked";
    EXPECT_EQ(Tickets(), "增菜 " + other + " f, 增菜 KD26122600010003 f");
    EXPECT_EQ(order.lines.size(), 4u);
}

// Only who may give dishes gives them once more; the list shows what the guests there will pay.
TEST_F(DishTransferTest, CopiedGiftsCostWhatTheListSays)
{
    Add("米饭", "2");
    commands.GiftItem(order.lines[0].position);
    Save();
    // With this group the operator's rights are read from RightsCyqt. A string of ones lets him
    // give dishes, so the copy is a gift at 0; with zeros it costs the full 4.
    dm.login.OperatorRightsGroup = "some";
    for (const char *amount : {"0", "4"}) {
        dm.login.RightsCyqt = QString(200, *amount == '0' ? '1' : '0');
        EXPECT_EQ(transfer.Copies()[0].amount, Money(amount));
        transfer.Copy(order.AllLines(), {a2});
        EXPECT_EQ(Value("select trim_scale(bkkdmx_cpzje) from c_bkkdmx order by id desc limit 1"), amount);
    }
}

// The order itself has used up part of what there is. Of 5 soups 2 are left for another 3, of 8
// colas 3 for another 5. Two set menus need 4 portions of rice, 2 each, when only 3 are left.
TEST_F(DishTransferTest, WhatCantBeMadeAgain)
{
    Add("双人套餐", "2");
    Add("老鸭汤", "3");
    Add("可乐", "5");
    Save();
    struct Case {
        int line;
        const char *prepare, *refusal;
    };
    for (const Case &c : {
             Case{1, "select", "菜品[老鸭汤]的消费数量不能大于它的沽清数量[2]！"},
             Case{2, "select",
                  "菜品[可乐]包含的成份[可乐]的消费数量大于在仓库[默认仓库]中的库存数量，该菜品不允许再进行消费！"},
             Case{0, "update c_cpxx set cpxx_sfgq = 1, cpxx_gqsl = 3 where cpxx_mc = '米饭'",
                  "套餐[双人套餐]中的菜品[米饭]，消费数量不能大于它的沽清数量[3]。<br>不允许再进行消费！"},
             Case{0, "update c_cpxx set cpxx_sflsgq = 1 where cpxx_mc = '番茄蛋汤'",
                  "套餐[双人套餐]中的菜品[番茄蛋汤]已经临时沽清。<br>不允许再进行消费！"},
         }) {
        dm.db.Execute(c.prepare);
        EXPECT_EQ(RefusalOf([&] { transfer.MustBeAvailable({order.lines[c.line].position}, true); }), c.refusal);
    }
}

// After a lost connection the table was free for others.
TEST_F(DishTransferTest, ALineThatAnotherStationHasChangedIsNeitherMovedNorCopiedNorReturned)
{
    // Each entry changes one column of the saved line while the open order still shows the old
    // one; the last puts the line on another bill. Any one of them has to be noticed.
    for (const QString &meanwhile : QStringList{"bkkdmx_cphcsl = 0", "bkkdmx_cpsl = 3", "bkkdmx_cpdj = 1",
                                                "bkkdmx_cpywzt = 2", "bkkdmx_bh = '" + other + "'"}) {
        dm.db.Execute("delete from c_bkkdmx");
        order = OpenOrder(dm, bill);
        Add("米饭", "2");
        Save();
        dm.db.Execute("update c_bkkdmx set " + meanwhile);
        const QString before = Lines(bill) + '|' + Lines(other);

        const QString refusal = "菜品[米饭]已经被其他操作员更改，本次操作没有保存。请退出后重新操作！";
        EXPECT_EQ(RefusalOf([&] { transfer.Move(order.AllLines(), a2, true); }), refusal);
        prompts.Expect(refusal);
        transfer.Copy(order.AllLines(), {a2});
        dishReturn = {.quantity = Quantity("2")};
        commands.DeleteOrReturnItem(order.lines[0].position);
        // A return is entered on the screen first, so the conflict comes up only when it is saved.
        EXPECT_EQ(RefusalOf([&] { OrderSaver(dm, order).Save(); }), refusal);
        EXPECT_EQ(Lines(bill) + '|' + Lines(other), before) << meanwhile.toStdString();
    }
}
