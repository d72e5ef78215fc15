/*
 * Edits the dishes of the built-in menu through Menus and compares the stored prices, to pin down
 * what a save may touch when other stations have changed the same tables. A test reads the dishes,
 * alters the tables behind the dialog's back with plain SQL, then saves two states: the one the
 * operator leaves and the one first shown to him. Expected prices are written as code:price pairs,
 * read straight from the tables.
 */
#include "rules/catalogue/menus.h"

#include "tests/support/seen.h"
#include "tests/support/test_database.h"

class MenusTest : public DataModuleTest {
protected:
    static constexpr const char *builtIn = "00000000000001";

    QString Prices(const QString &menu)
    {
        return Value("select string_agg(cdmx_cpbh || ':' || cdmx_cpbzdj::integer, ' ' order by cdmx_cpbh) from c_cdmx "
                     "where cdmx_cdbh = $1",
                     menu);
    }
    // Goes through MenuDish so that the price alone is replaced and the row stays recognisable as
    // the one that was read.
    static Row At(const Row &row, const char *price)
    {
        MenuDish dish = MenuDish::From(row);
        dish.standardPrice = Money(price);
        return dish.AsRow();
    }

    Menus menus{dm.db};
    const SeenRow row = Seen(dm.db, "c_cd", builtIn);
};

TEST_F(MenusTest, OnlyWhatTheOperatorChangedIsWritten)
{
    dm.db.Execute("delete from c_cdmx where cdmx_cpbh not in ('0201', '0202', '0203')");
    const Rows before = menus.Dishes(builtIn);
    // After the erase, 0201 counts as removed by the operator, 0202 gets 20 and 0203 gets 30.
    Rows dishes = {before[0], At(before[1], "20"), At(menus.Dishes(builtIn)[2], "30")};
    dishes.erase(dishes.begin());

    // Meanwhile another station puts a dish on the menu, changes a price and deletes a dish.
    dm.db.Execute("insert into c_cdmx (cdmx_cdbh, cdmx_cpbh, cdmx_cpbzdj) values ($1, '0301', 38)", builtIn);
    dm.db.Execute("delete from c_cdmx where cdmx_cpbh = '0203'");
    dm.db.Execute("delete from c_cpxx where cpxx_bh = '0203'");
    menus.Save({.row = row, .name = "午市菜单", .isDefault = true, .dishes = dishes}, {.row = row, .dishes = before});
    // 0201 is gone as the operator wished, and 0203 isn't revived by his new price. 0301 stays,
    // because it is missing from both states and so was not removed by him.
    EXPECT_EQ(Prices(builtIn), "0202:20 0301:38");

    const int statements = Statements([&] { menus.Save({.row = row, .name = "菜单", .dishes = menus.AllDishes()}); });
    EXPECT_LT(statements, 12) << "one for each dish";
}

TEST_F(MenusTest, TwoStationsChangeTheTwoPricesOfADish)
{
    const Rows before = menus.Dishes(builtIn);
    MenuDish dish = MenuDish::From(before[0]);
    dish.memberPrice = Money("7");
    // Both saves start from the same row. The second one still carries the old member price, so
    // writing whole rows would undo the 7.
    menus.Save({.row = row, .dishes = {dish.AsRow()}}, {.row = row, .dishes = {before[0]}});
    menus.Save({.row = row, .dishes = {At(before[0], "99")}}, {.row = row, .dishes = {before[0]}});
    EXPECT_EQ(Value("select concat_ws(' ', cdmx_cpbzdj::integer, cdmx_cphydj::integer) from c_cdmx "
                    "where cdmx_cdbh = $1 and cdmx_cpbh = $2",
                    builtIn, dish.code),
              "99 7");
}

TEST_F(MenusTest, ADishIsNotSoldAtThePriceOfTheOneThatHadItsCode)
{
    const Rows before = menus.Dishes(builtIn);
    dm.db.Execute("delete from c_cdmx where cdmx_cpbh <> '0202'");
    dm.db.Execute("delete from c_cpxx where cpxx_bh = '0201'");
    dm.db.Execute("insert into c_cpxx (cpxx_bh, cpxx_mc) values ('0201', '龙虾')");
    dm.db.Execute("insert into c_cdmx (cdmx_cdbh, cdmx_cpbh, cdmx_cpbzdj) values ($1, '0201', 388)", builtIn);

    // The old 0201 was shown and changed to 9, but the code now belongs to another dish. Matching
    // by code alone would sell that one at 9 instead of 388.
    menus.Save({.row = row, .dishes = {At(before[0], "9"), At(before[1], "19")}}, {.row = row, .dishes = before});
    EXPECT_EQ(Prices(builtIn), "0201:388 0202:19");
}

TEST_F(MenusTest, AtMostOneIsTheDefault)
{
    const Rows dishes = menus.Dishes(builtIn);
    const QString evening = menus.Save({.name = "夜市菜单", .isDefault = true, .dishes = {dishes[0]}});
    EXPECT_EQ(Value("select string_agg(cd_bh, ' ') from c_cd where cd_mr = 1"), evening);
    const Menu shown{
        .row = row, .name = "默认菜单", .isDefault = true, .dishes = dishes}; // when it still was the default
    // The flag is set in both states, so the operator did not touch it and it must not be taken
    // back from the evening menu.
    menus.Save(shown, shown);
    EXPECT_EQ(Value("select string_agg(cd_bh, ' ') from c_cd where cd_mr = 1"), evening);
    EXPECT_EQ(Prices(evening), "0201:16");
    EXPECT_TRUE(menus.IsNameTaken("夜市菜单", ""));
    // The second argument exempts a menu from the check, so that it can be saved again under its
    // own name.
    EXPECT_FALSE(menus.IsNameTaken("夜市菜单", evening));
    menus.Remove({evening});
    EXPECT_EQ(Prices(evening), "");
}
