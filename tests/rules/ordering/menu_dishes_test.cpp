/*
 * Tests the lists from which dishes are picked: the whole menu, set menus, specials and the most
 * ordered. MenuDishes reads the menu once and narrows it in memory, while ReadCounts fetches what
 * changes during the day, such as portions left and specials used up. Prices depend on the date,
 * the dining slot of the login and the lines of the order on the screen. A DishRanking, handed in
 * from outside, supplies the numbers for the most ordered list.
 */
#include "rules/ordering/menu_dishes.h"

#include "rules/catalogue/dish_categories.h"
#include "tests/support/refusal.h"
#include "tests/support/test_database.h"

class MenuDishesTest : public DataModuleTest {
protected:
    const QDate friday{2026, 12, 25}, saturday{2026, 12, 26};
    PendingOrder order{.bill = "KD26122500010001", .menu = "00000000000001"};
    DishRanking ranking{dm};
    // Declared last, because members are built in the order of their declaration and this one is
    // given the two above.
    MenuDishes dishes{dm, order, ranking, friday};

    static QString Names(const FoundDishes &found) // the current one in brackets
    {
        QStringList names = TextsOf(found.rows, "cpxx_mc");
        if (!names.isEmpty()) names[found.current] = "[" + names[found.current] + "]";
        return names.join(" ");
    }
};

TEST_F(MenuDishesTest, TextAndCategoryNarrowTheLists)
{
    // No list below may contain 水饺, marked here with cpxx_sfjy, nor 0701, which is taken off the
    // menu.
    dm.db.Execute("update c_cpxx set cpxx_txm = '6901234', cpxx_bz = '招牌' where cpxx_mc = '牛肉面'");
    dm.db.Execute("update c_cpxx set cpxx_sfjy = 1 where cpxx_mc = '水饺'");
    dm.db.Execute("update c_cpxx set cpxx_jm = 'GB' where cpxx_mc = '干煸豆角'");
    dm.db.Execute("delete from c_cdmx where cdmx_cpbh = '0701'");
    struct Case {
        DishView view;
        DishFilter filter;
        const char *found;
    };
    // Text is trimmed, its case is ignored, and a mnemonic may match in the middle, as gb does for
    // 南瓜饼. The current dish is the one whose whole mnemonic was typed: slt lists 酸辣土豆丝 first, yet
    // 酸辣汤 is current. If two share the mnemonic, the first one is.
    for (const Case &c : {
             Case{DishView::WholeMenu, {.smallCategory = "06"}, "[米饭] 扬州炒饭 牛肉面 葱油拌面"},
             Case{DishView::WholeMenu, {.bigCategory = "03"}, "[啤酒] 可乐 酸梅汤 鲜榨橙汁 菊花茶 茶位"},
             Case{DishView::WholeMenu, {.text = " 饭 ", .smallCategory = "06"}, "[米饭] 扬州炒饭"},
             Case{DishView::WholeMenu, {.text = "slt"}, "酸辣土豆丝 [酸辣汤]"}, // the whole mnemonic
             Case{DishView::WholeMenu, {.text = "gb"}, "宫保鸡丁 [干煸豆角] 南瓜饼"},
             Case{DishView::WholeMenu, {.text = "XY"}, ""},
             Case{DishView::WholeMenu, {.text = "6901234"}, "[牛肉面]"},
             Case{DishView::WholeMenu, {.text = "招牌"}, "[牛肉面]"},
             Case{DishView::WholeMenu, {.text = "小笼包"}, ""},
             Case{DishView::SetMenus, {}, "[双人套餐] 四人套餐"},
             Case{DishView::SetMenus, {.text = "SRTC"}, "[双人套餐] 四人套餐"}, // both have it
             Case{DishView::Specials, {}, "[水煮鱼]"},
         })
        EXPECT_EQ(Names(dishes.Find(c.view, c.filter)), c.found) << c.filter.text.toStdString();
}

TEST_F(MenuDishesTest, TypingCostsNoStatement)
{
    // Reads the ranking beforehand, so that its statement isn't counted with that of the first
    // Find.
    ranking.Counts();
    EXPECT_EQ(Statements([&] { dishes.Find(DishView::WholeMenu); }), 1);
    EXPECT_EQ(Statements([&] {
                  dishes.Find(DishView::WholeMenu, {.text = "G"});
                  dishes.Find(DishView::SetMenus, {.text = "G"});
              }),
              0);
}

TEST_F(MenuDishesTest, SpecialsOfTheDayAndPeriod)
{
    const auto specials = [&](const QDate &day) {
        QStringList names;
        for (const Row &row : MenuDishes(dm, order, ranking, day).Find(DishView::Specials).rows)
            names << row.Text("cpxx_mc") + row.Amount("price").Shortest();
        return names.join(' ');
    };
    // '*' stands for any period. On Friday, digit 5, both the seeded special at 58 and the new one
    // at 50 apply to 0402; on Saturday only the new one does.
    dm.db.Execute("insert into c_tjcp (tjcp_cdbh, tjcp_cpbh, tjcp_bzdj, tjcp_sdbh, tjcp_xq) values "
                  "($1, '0402', 50, '*', '56'), ($1, '0301', 30, 'lunch', '1234567')",
                  order.menu);
    EXPECT_EQ(specials(friday), "水煮鱼58") << "of two that apply, the older one";
    EXPECT_EQ(specials(saturday), "水煮鱼50");
    dm.login.DiningSlotCode = "lunch";
    EXPECT_EQ(specials(saturday), "宫保鸡丁30 水煮鱼50");
}

// Ten a day and two a table, wherever they are looked up.
TEST_F(MenuDishesTest, EveryListShowsThePriceOfTheNextPortion)
{
    const auto shown = [&] {
        dishes.ReadCounts();
        QStringList prices;
        for (const DishView view : {DishView::WholeMenu, DishView::Specials})
            prices << dishes.Find(view, {.text = "0402"}).rows.front().Amount("price").Shortest();
        return prices.join(' ');
    };
    const qint64 special = Value("select id from c_tjcp").toLongLong();
    // At 78, the usual price, nullif leaves the special price null and the special's id becomes 0,
    // so such a line takes nothing from the limits.
    const auto sell = [&](const char *bill, const char *quantity, const char *price) {
        dm.db.Execute("insert into c_bkkdmx (bkkdmx_bh, bkkdmx_cpbh, bkkdmx_cpsl, bkkdmx_tjdj, bkkdmx_tjid) "
                      "values ($1, '0402', $2, nullif($3::numeric, 78), case $3::numeric when 78 then 0 else $4 end)",
                      bill, quantity, price, special);
    };
    EXPECT_EQ(shown(), "58 58");
    order.lines = {{.dish = "0402", .quantity = Quantity("2"), .specialPrice = Money("58"), .special = special}};
    EXPECT_EQ(shown(), "78 78") << "this table has had its two";
    order.lines.push_back(
        {.dish = "0402", .quantity = Quantity("-1"), .specialPrice = Money("58"), .special = special});
    EXPECT_EQ(shown(), "58 58") << "one came back";

    sell("KD26122500010002", "9", "78");
    sell("KD26122400010001", "9", "58"); // yesterday
    // 8 today and the 1 left on this table make 9 of 10, so the next portion is still a special.
    // The 9 at 78 and yesterday's 9 don't count.
    sell("KD26122500010002", "8", "58");
    EXPECT_EQ(shown(), "58 58");
    dm.db.Execute(
        "insert into c_tempa (djbh, cpbh, tjid, tjsl, czy) values ('KD26122500010003', '0402', $1, 1, '小张')",
        special);
    EXPECT_EQ(shown(), "78 78") << "another station is ordering the tenth";
    // Without this table's portion the day is at 8 + 1 = 9 again.
    order.lines.clear();
    EXPECT_EQ(shown(), "58 58");
    EXPECT_EQ(Statements([&] { dishes.ReadCounts(); }), 1);
}

TEST_F(MenuDishesTest, AnOrderThatStaysOpenSellsAtThePricesOfTheHour)
{
    dm.db.Execute("insert into c_tjcp (tjcp_cdbh, tjcp_cpbh, tjcp_bzdj, tjcp_sdbh, tjcp_xq) "
                  "values ($1, '0301', 30, 'lunch', '1234567')",
                  order.menu);
    dm.login.DiningSlotCode = "lunch";
    dm.login.DiningSlotStart = "2026-12-25 11:00:00";
    MenuDishes open(dm, order, ranking, friday);
    // Kept across Renew, like a row still selected on the screen when the slot changes. Listed
    // looks the dish up again: it is gone from the specials, but the whole menu has it at its
    // usual 38.
    const Row special = open.Find(DishView::Specials).rows.front();
    EXPECT_EQ(special.Text("cpxx_mc") + special.Amount("price").Shortest(), "宫保鸡丁30");
    EXPECT_FALSE(open.IsOutdated());
    dm.login.DiningSlotCode = "dinner";
    dm.login.DiningSlotStart = "2026-12-25 17:00:00";
    EXPECT_TRUE(open.IsOutdated());
    open.Renew();
    EXPECT_FALSE(open.IsOutdated());
    EXPECT_EQ(RefusalOf([&] { open.Listed(DishView::Specials, special); }),
              "就餐时段已经更换，菜品[宫保鸡丁]现在不在该列表中！");
    EXPECT_EQ(open.Listed(DishView::WholeMenu, special).Amount("price"), Money("38"));
}

TEST_F(MenuDishesTest, WhatIsLeftFollowsTheOrders)
{
    const auto left = [&](const char *dish) {
        return dishes.Find(DishView::WholeMenu, {.text = dish}).rows.front().Text("gqsl");
    };
    // Three texts in a row: 5 left, sold out for now, and nothing for rice, which has no count.
    EXPECT_EQ(left("老鸭汤") + left("春卷") + left("米饭"), "5临时沽清");
    EXPECT_FALSE(dishes.ReadCounts());
    dm.db.Execute("insert into c_tempa (djbh, cpbh, cpsl, czy) values ('KD', '0503', 2, '小张')");
    EXPECT_TRUE(dishes.ReadCounts());
    EXPECT_EQ(left("老鸭汤"), "3");
}

TEST_F(MenuDishesTest, MostOrderedComeFirst)
{
    const auto order = [&](const char *dish, int lines) {
        dm.db.Execute("insert into c_bkkdmx (bkkdmx_cpbh) select $1 from generate_series(1, $2::integer)", dish, lines);
    };
    ranking.Counts();
    EXPECT_EQ(Names(dishes.Find(DishView::MostOrdered)), "");
    order("0601", 3);
    order("0301", 3);
    order("0503", 5);
    order("", 9); // temporary dishes
    EXPECT_EQ(Names(dishes.Find(DishView::MostOrdered)), "[老鸭汤] 宫保鸡丁 米饭");
    // The ranking keeps its numbers and adds only new lines: rice has 3 + 3 = 6 against 5 for the
    // soup. Adding the old lines again would make it 9 against 10 and leave the soup first.
    order("0601", 3);
    EXPECT_EQ(Names(dishes.Find(DishView::MostOrdered)), "[米饭] 老鸭汤 宫保鸡丁") << "lines count once";

    // One more line for each dish gives more dishes than the list takes. The set menus have only
    // this one each and are still found, so the text has to be applied before the cut.
    dm.db.Execute("insert into c_bkkdmx (bkkdmx_cpbh) select cpxx_bh from c_cpxx");
    EXPECT_EQ(dishes.Find(DishView::MostOrdered).rows.size(), 20u);
    EXPECT_EQ(Names(dishes.Find(DishView::MostOrdered, {.text = "套餐"})), "[双人套餐] 四人套餐")
        << "chosen by text, then cut to 20";
}

TEST_F(MenuDishesTest, CategoriesWithTheirBigOnes)
{
    // A big category without small ones must not drop out of the tree; it comes with an empty
    // small name.
    dm.db.Execute("insert into c_cpdl (cpdl_bh, cpdl_mc) values ('04', '礼品')");
    QStringList tree;
    for (const Row &row : DishCategoryTree(dm.db)) tree << row.Text("cpdl_mc") + "/" + row.Text("cpxl_mc");
    EXPECT_EQ(tree.join(" "), "菜品/凉菜 菜品/热菜 菜品/水产 菜品/汤羹 菜品/主食 菜品/点心 菜品/套餐 酒水/酒水 礼品/");
}
