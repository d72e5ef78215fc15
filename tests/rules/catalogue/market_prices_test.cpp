/*
 * Checks the list in which prices, names and units of many dishes are edited at once. Dishes
 * delivers for each dish what is stored and what is wanted; the tests alter the wanted part and
 * hand the list to Save, which writes the differences. Menus follow a price only under certain
 * conditions, and a price can also be remembered for one day.
 */
#include "rules/catalogue/market_prices.h"

#include "tests/support/refusal.h"
#include "tests/support/test_database.h"

namespace {

class MarketPricesTest : public DataModuleTest {};

} // namespace

// With several menus each keeps its own prices, but a dish without a fixed price costs the same on all of them.
TEST_F(MarketPricesTest, MenusFollowWhereTheyShould)
{
    struct Case {
        int menus;
        bool marketPrice;
        const char *onTheMenu;
    };
    MarketPrices prices(dm);
    // The cases build on each other. The listed price goes from 38 to 39, which the menu ignores,
    // then by 2 to 41, which it takes over as a market price, and then to 42, which it follows
    // because it is the only menu.
    for (const Case &c : {Case{2, false, "38"}, Case{2, true, "41"}, Case{1, false, "42"}}) {
        if (c.menus == 2) dm.db.Execute("insert into c_cd (cd_bh, cd_mc) values ('2', '夜宵') on conflict do nothing");
        else dm.db.Execute("delete from c_cd where cd_bh = '2'");
        // Read anew in each round, so that stored.price is the result of the round before.
        std::vector<PricedDish> dishes = prices.Dishes();
        for (PricedDish &dish : dishes)
            if (dish.stored.name == "宫保鸡丁") {
                dish.wanted.price = dish.stored.price + Money::Whole(c.marketPrice ? 2 : 1);
                dish.wanted.hasMarketPrice = c.marketPrice;
            }
        prices.Save(dishes);
        EXPECT_EQ(
            Value(
                "select trim_scale(cdmx_cpbzdj) from c_cdmx join c_cpxx on cpxx_bh = cdmx_cpbh where cpxx_mc = '宫保鸡丁'"),
            c.onTheMenu);
    }
}

TEST_F(MarketPricesTest, OnlyWhatWasChangedIsWrittenAndOnlyToTheDishThatWasSeen)
{
    MarketPrices prices(dm);
    std::vector<PricedDish> dishes = prices.Dishes();
    const QString code = dishes[1].row.code;
    const auto stored = [&] {
        return Value("select concat_ws(' ', cpxx_mc, cpxx_jm, cpxx_dw, trim_scale(cpxx_bzdj), trim_scale(cdmx_cpbzdj)) "
                     "from c_cpxx left join c_cdmx on cdmx_cpbh = cpxx_bh where cpxx_bh = $1",
                     code);
    };
    dishes[0].wanted.unit = dishes[1].wanted.unit = "盘";
    dishes[1].wanted.name = "鱼片";
    dm.db.Execute("update c_cpxx set cpxx_bzdj = 99 where cpxx_bh = $1", code); // at another station
    dm.db.Execute("update c_cdmx set cdmx_cpbzdj = 88 where cdmx_cpbh = $1", code);
    prices.Save(dishes);
    // The initials follow the new name. The prices weren't edited here, so 99 and 88 from the
    // other station remain.
    EXPECT_EQ(stored(), "鱼片 YP 盘 99 88");

    dishes = prices.Dishes();
    dishes[1].wanted.memberPrice = Money("77");
    prices.Save(dishes);
    EXPECT_EQ(stored(), "鱼片 YP 盘 99 88") << "the menu's own price holds";

    dishes = prices.Dishes();
    dishes[0].wanted.unit = dishes[1].wanted.unit = "锅";
    // Puts a different dish under the same code. The old row is renamed first so that the new one
    // can copy its category, and deleted afterwards.
    dm.db.Execute("update c_cpxx set cpxx_bh = 'gone' where cpxx_bh = $1", code);
    dm.db.Execute(
        "insert into c_cpxx (cpxx_bh, cpxx_mc, cpxx_xlbh, cpxx_dw) select $1, '龙虾', cpxx_xlbh, '只' from c_cpxx "
        "where cpxx_bh = 'gone'",
        code);
    dm.db.Execute("delete from c_cpxx where cpxx_bh = 'gone'");
    EXPECT_EQ(RefusalOf([&] { prices.Save(dishes); }), "所选的菜品[" + code + "]已被其他操作员删除，请重新选择！");
    // One refused dish stops the whole list, so the first dish wasn't written either.
    EXPECT_EQ(Value("select count(*) from c_cpxx where cpxx_dw = '锅'"), "0");
    // Reading with the old list as argument carries over what was typed for the dish that still
    // exists, while the replaced one shows its own unit.
    dishes = prices.Dishes(dishes);
    EXPECT_EQ(dishes[0].wanted.unit + dishes[1].wanted.unit, "锅只") << "what else was typed isn't lost";
    prices.Save(dishes);
    EXPECT_EQ(Value("select count(*) from c_cpxx where cpxx_dw = '锅'"), "1");
}

TEST_F(MarketPricesTest, APriceIsRememberedForTheDay)
{
    MarketPrices prices(dm);
    const QDate today(2026, 12, 26);
    const Money listed("68");
    EXPECT_EQ(prices.Remembered("清蒸鲈鱼", listed, today), std::nullopt);
    // A remembered price is found again only with the same name, listed price and day.
    prices.Remember("清蒸鲈鱼", Money("72.5"), listed, today);
    EXPECT_EQ(prices.Remembered("清蒸鲈鱼", listed, today), Money("72.5"));
    EXPECT_EQ(prices.Remembered("清蒸鲈鱼", listed, today.addDays(1)), std::nullopt);
    EXPECT_EQ(prices.Remembered("清蒸鲈鱼", Money("95"), today), std::nullopt) << "the house has set another since";
}
