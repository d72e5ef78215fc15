/*
 * Checks that goods which are also sold as a dish keep that dish in step. Add writes the goods,
 * the dish, a recipe of one unit of the goods and a menu price; Change carries later edits over,
 * and the helpers read the results straight from the tables. A refused dish must take its goods
 * down with it.
 */
#include "rules/stock/goods.h"

#include "tests/support/seen.h"
#include "tests/support/test_database.h"

class GoodsTest : public DataModuleTest {
protected:
    QString Dish(const QString &code)
    {
        // concat_ws drops a null together with its separator, so the empty fields at the end of
        // the expected text are empty strings, not nulls.
        return Value(
            "select concat_ws('|', cpxx_mc, cpxx_jm, cpxx_xlbh, cpxx_dlbh, cpxx_bzdj, cpxx_dw, cpxx_cbj, cpxx_sfyzhcf, "
            "cpxx_dbh, cpxx_txm) from c_cpxx where cpxx_bh = $1",
            code);
    }
    QString Recipe(const QString &dish)
    {
        return Value("select string_agg(cpcf_cfbh || 'x' || cpcf_cfsl, ' ') from c_cpcf where cpcf_cpbh = $1", dish);
    }
    QString MenuPrice(const QString &dish)
    {
        return Value("select cdmx_cpbzdj from c_cdmx where cdmx_cpbh = $1", dish);
    }

    Goods goods{dm.db};
};

TEST_F(GoodsTest, ItsDishFollowsIt)
{
    GoodsItem cola{
        .name = "苏打水", .unit = "瓶", .cost = Money("3"), .soldAs = SoldAs{"", {"08"}, Money("9"), Money("8")}};
    cola.code = goods.Add(cola);
    cola.id = Seen(dm.db, "s_spxx", cola.code).id;
    // Copied once code and id are filled in, because Change is given the goods as they were before
    // the edit.
    const GoodsItem before = cola;
    const QString dish = Value("select spxx_xsbh from s_spxx where spxx_bh = $1", cola.code);
    EXPECT_EQ(Dish(dish), "苏打水|SDS|08|03|9.0000|瓶|3.0000|1||");
    EXPECT_EQ(Recipe(dish), cola.code + "x1.0000");
    EXPECT_EQ(MenuPrice(dish), "9.0000");

    // The dish editor has given it a barcode and taken its recipe away: that stays.
    dm.db.Execute("update c_cpxx set cpxx_txm = '690', cpxx_sfyzhcf = 0 where cpxx_bh = $1", dish);
    dm.db.Execute("delete from c_cpcf where cpcf_cpbh = $1", dish);
    cola.name = "气泡水";
    cola.soldAs = SoldAs{dish, {"02"}, Money("10"), Money("9")};
    goods.Change(cola, before);
    EXPECT_EQ(Dish(dish), "气泡水|QPS|02|02|10.0000|瓶|3.0000|0||690");
    // The dish now costs 10, yet the menu still reads the 9 it got when the dish was added.
    EXPECT_EQ(MenuPrice(dish), "9.0000");

    dm.db.Execute("delete from c_cpxx where cpxx_bh = $1", dish); // it is made anew
    // The recipe was deleted above, so finding it again shows that a dish made anew gets a recipe
    // of its own.
    goods.Change(cola, before);
    EXPECT_EQ(Recipe(dish), cola.code + "x1.0000");
}

TEST_F(GoodsTest, AFailureLeavesNeitherGoodsNorDish)
{
    // Another dish has the code.
    EXPECT_THROW(goods.Add({.code = "200", .name = "苏打水", .soldAs = SoldAs{"0301", {"08"}}}), Error);
    // Another category has the code by now.
    EXPECT_THROW(goods.Add({.code = "200", .name = "苏打水", .soldAs = SoldAs{"", {"08", 100}}}), Error);
    EXPECT_FALSE(goods.IsCodeTaken("200"));
    EXPECT_EQ(Value("select cpxx_mc from c_cpxx where cpxx_bh = '0301'"), "宫保鸡丁");
}
