/*
 * Follows a dish through adding, changing and removing, with other stations interfering in
 * between. Dishes writes the dish together with its recipe and menu entry, and the tests read the
 * tables directly to see what arrived. Change takes the wanted dish and the one that was seen
 * before, so that only the difference is written. Refusals must leave the stored data as it was.
 */
#include "rules/catalogue/dishes.h"

#include "tests/support/refusal.h"
#include "tests/support/test_database.h"

#include <QDate>

class DishesTest : public DataModuleTest {
protected:
    // The columns are pasted into the statement, so expressions such as length(cpxx_dbh) work too.
    // An empty text still shows as nothing between two bars, but a null would vanish together with
    // its bar.
    QString Stored(const QString &code, const QString &columns)
    {
        return Value("select concat_ws('|', " + columns + ") from c_cpxx where cpxx_bh = $1", code);
    }
    QString MenuPrice(const QString &dish)
    {
        return Value("select cdmx_cpbzdj || '/' || cdmx_cphydj from c_cdmx where cdmx_cpbh = $1", dish);
    }

    Dishes dishes{dm.db};
};

TEST_F(DishesTest, ANewDishIsOnTheMenuWithItsRecipe)
{
    const QString code = dishes.Add({.name = "白切鸡",
                                     .alias1 = "白斩鸡",
                                     .category = {"02"},
                                     .unit = "份",
                                     .standardPrice = Money("48"),
                                     .memberPrice = Money("45"),
                                     .hourPlan = {"left over from another way to price it"},
                                     .printsParts = true, // means nothing without a set menu
                                     .components = {{DishComponent::Goods, "101", Quantity("0.75")},
                                                    {DishComponent::Goods, "104", Quantity("1")}}});
    EXPECT_EQ(code, "FN" + QDate::currentDate().toString("yyMMdd") + "00010001");
    // The names yield their pinyin initials. The hour plan is dropped because the dish isn't
    // priced by time, and printsParts becomes 0 because it is no set menu. The 1 says that it has
    // components; it turns to 0 below once they are cleared.
    EXPECT_EQ(Stored(code, "cpxx_jm, cpxx_jm1, cpxx_dlbh, cpxx_jsfabh, cpxx_sfyzhcf, cpxx_sfdytcmx"),
              "BQJ|BZJ|02||1|0");
    // The short code has five characters and begins with the day of the month.
    EXPECT_EQ(Stored(code, "left(cpxx_dbh, 2), length(cpxx_dbh)"), QDate::currentDate().toString("dd") + "|5");
    EXPECT_EQ(MenuPrice(code), "48.0000/45.0000");
    EXPECT_EQ(
        Value("select string_agg(cpcf_cfbh || ':' || cpcf_cfsl, ' ' order by id) from c_cpcf where cpcf_cpbh = $1",
              code),
        "101:0.7500 104:1.0000");

    const Dish before = *dishes.Find(code);
    Dish dish = before;
    EXPECT_EQ(dish.components.front().name + dish.components.front().unit, "鸡胸肉斤");
    dish.standardPrice = Money("58");
    dish.category = {"08"}; // a drink
    dish.components.clear();
    dm.db.Execute("update c_cpxx set cpxx_hydj = 40 where cpxx_bh = $1", code); // by another station
    // The member price is the same in dish and before, so the 40 from the other station survives.
    // The big category isn't given here: 03 follows from category 08.
    dishes.Change(dish, before);
    EXPECT_EQ(Stored(code, "cpxx_bzdj, cpxx_hydj, cpxx_dlbh, cpxx_sfyzhcf"), "58.0000|40.0000|03|0");
    EXPECT_EQ(MenuPrice(code), "48.0000/45.0000"); // menus keep their prices

    dm.db.Execute("insert into c_tempa (djbh, cpbh, cpsl, czy) values ('KD1', $1, 1, 'admin')", code);
    EXPECT_EQ(RefusalOf([&] { dishes.Remove(before.Seen()); }),
              "该菜品已经发生过业务或存在以该菜品为成份的套餐，不允许删除！")
        << "a waiter has just put it on an order";
    dm.db.Execute("delete from c_tempa");
    dishes.Remove(before.Seen());
    EXPECT_FALSE(dishes.Find(code));
    EXPECT_EQ(MenuPrice(code), "");
}

TEST_F(DishesTest, ASavedDishFollowsItsCategoryToAnotherBigOne)
{
    const Dish dish = *dishes.Find("0301");
    dm.db.Execute("update c_cpxl set cpxl_ssdlbh = '77' where cpxl_bh = $1", dish.category.code);
    // Nothing differs between the two arguments, yet the big category is looked up afresh from the
    // dish's category.
    dishes.Change(dish, dish);
    EXPECT_EQ(Stored("0301", "cpxx_dlbh"), "77");
}

TEST_F(DishesTest, TwoStationsNeverGiveItBothGoodsAndDishes)
{
    const QString code = dishes.Add({.name = "双拼", .category = {"02"}});
    const Dish before = *dishes.Find(code);
    Dish set = before, plain = before;
    set.isSetMenu = true;
    set.components = {{DishComponent::Dish, "0301", Quantity("1")}};
    plain.components = {{DishComponent::Goods, "101", Quantity("1")}};
    dishes.Change(set, before);
    // Both changes start from the dish without components. The second one doesn't know of the
    // first, so the check has to look at what is stored now, or goods would join the dish 0301.
    EXPECT_TRUE(RefusalOf([&] { dishes.Change(plain, before); }).contains("组合成份"));
    EXPECT_EQ(Value("select string_agg(cpcf_cfbh, ' ') from c_cpcf where cpcf_cpbh = $1", code), "0301");
}

TEST_F(DishesTest, AFailureLeavesNothingBehind)
{
    // Two counts joined as text, which is enough to notice an additional dish or component.
    const QString before = Value("select count(*) from c_cpxx") + Value("select count(*) from c_cpcf");
    // The plan H exists, but under another row id than this one, so it counts as deleted although
    // the code matches.
    const qint64 replaced = 100; // another row has its code by now
    dm.db.Execute("insert into c_jszd (jszd_bh, jszd_mc) values ('H', '计时')");
    struct Case {
        Dish dish;
        const char *refusal;
    };
    for (const Case &c : {
             Case{{.name = "烤鸭", .category = {"77"}}, "所选的菜品类别已被其他操作员删除，请重新选择！"},
             Case{{.code = "0301", .name = "烤鸭", .category = {"03"}}, "编号[0301]已经存在。请检查确认！"},
             Case{{.name = "棋牌室", .category = {"03"}, .pricing = Dish::ByTime, .hourPlan = {"H", replaced}},
                  "所选的计时方案已被其他操作员删除，请重新选择！"},
         }) {
        try {
            dishes.Add(c.dish);
            ADD_FAILURE() << c.refusal;
        } catch (const Error &error) {
            EXPECT_EQ(error.Text(), c.refusal);
        }
    }
    // Here the database itself fails, on the menu entry: 9999 isn't below 9999. The dish and its
    // components must not remain without it.
    dm.db.Execute("alter table c_cdmx add check (cdmx_cpbzdj < 9999)");
    EXPECT_THROW(dishes.Add({.name = "金箔汤", .category = {"03"}, .standardPrice = Money("9999")}), Error);
    EXPECT_EQ(Value("select count(*) from c_cpxx") + Value("select count(*) from c_cpcf"), before);
}
