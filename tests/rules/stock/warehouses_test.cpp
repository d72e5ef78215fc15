/*
 * Saves, stops and removes warehouses and checks the rules that tie them to the rest of the data:
 * one default, unique names, and no stopping or removing while something refers to them. The
 * references are written by SQL, one table at a time.
 */
#include "rules/stock/warehouses.h"

#include "tests/support/refusal.h"
#include "tests/support/test_database.h"

using WarehousesTest = DataModuleTest;

TEST_F(WarehousesTest, OneIsTheDefault)
{
    Warehouses warehouses(dm.db);
    const QString cellar = warehouses.Save({.name = "酒窖", .isDefault = true});
    warehouses.Save({.name = "冷库"});
    // A single name in the list shows that the new default took the mark from the earlier one, and
    // that 冷库 did not take it in turn.
    EXPECT_EQ(Value("select string_agg(ckxx_mc, ',') from s_ckxx where ckxx_mr = 1"), "酒窖");
    EXPECT_TRUE(warehouses.IsNameTaken("酒窖", ""));
    // A warehouse's own code is left out of the search, so it can be saved under its old name.
    EXPECT_FALSE(warehouses.IsNameTaken("酒窖", cellar));
}

TEST_F(WarehousesTest, OneThatDishesDrawFromIsNotStopped)
{
    Warehouses warehouses(dm.db);
    const QString code = warehouses.Save({.name = "酒窖"});
    const Warehouse cellar = Warehouse::From(*dm.db.First("select * from s_ckxx where ckxx_bh = $1", code));
    dm.db.Execute("update c_cpfamx set cpfamx_cpckbh = $1 where cpfamx_cpxlbh = '08'", code);
    Warehouse stopped = cellar;
    stopped.isStopped = true;
    EXPECT_EQ(RefusalOf([&] { warehouses.Save(stopped, cellar); }), "该仓库正在被出品方案使用，不允许停止使用！");
    dm.db.Execute("delete from c_cpfamx where cpfamx_cpxlbh = '08'");
    // Once no dish plan draws from it, the very same change goes through.
    warehouses.Save(stopped, cellar);
    EXPECT_EQ(Value("select ckxx_jy from s_ckxx where ckxx_mc = '酒窖'"), "1");
}

TEST_F(WarehousesTest, WhoeverNamesOneKeepsIt)
{
    Warehouses warehouses(dm.db);
    // Each row refers to the new warehouse in a single column, so each reference must be enough by
    // itself to prevent removal. The refused ones remain, and Save() accepts 冷库 again all the
    // same.
    for (const char *use : {
             "insert into c_cpfamx (cpfamx_cpfabh, cpfamx_cpxlbh, cpfamx_cpckbh) values ('1', '02', $1)",
             "insert into c_bkkdwl (bkkdwl_bh, bkkdwl_wlbh, bkkdwl_ckbh) values ('1', '101', $1)",
             "insert into s_djmx (djmx_bh, djmx_ckbh) values ('1', $1)",
             "insert into s_djxx (djxx_bh, djxx_rkckbh) values ('8', $1)",
             "insert into s_djxx (djxx_bh, djxx_ckckbh) values ('9', $1)",
         }) {
        const QString code = warehouses.Save({.name = "冷库"});
        dm.db.Execute(use, code);
        EXPECT_EQ(RefusalOf([&] { warehouses.Remove({code}); }), "该仓库信息已经被使用，不允许删除！") << use;
    }
    const QString free = warehouses.Save({.name = "冰柜"});
    warehouses.Remove({free});
    EXPECT_FALSE(warehouses.IsNameTaken("冰柜", ""));
}
