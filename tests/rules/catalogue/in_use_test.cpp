/*
 * Checks for nine kinds of master data that a row in use can't be removed, and with which words
 * this is refused. Every case gets its own empty database, one row with the code x and one row
 * elsewhere that refers to it. Refusal then asks the setup class twice, once through MustBeUnused
 * and once through Remove, and both answers must be the same.
 */
#include "rules/catalogue/big_categories.h"
#include "rules/catalogue/dish_categories.h"
#include "rules/catalogue/dishes.h"
#include "rules/catalogue/menus.h"
#include "rules/catalogue/output_departments.h"
#include "rules/settlement/discount_plans.h"
#include "rules/settlement/service_fee_plans.h"
#include "rules/stock/goods.h"
#include "rules/stock/goods_types.h"
#include "tests/support/test_database.h"

class InUseTest : public DataModuleTest {
protected:
    InUseTest() : DataModuleTest(TestDatabase::Empty) {}

    // What stands in the way of removing row X: the refusal, or nothing.
    template <class Setup> static QString Refusal(Database &db)
    {
        // Turns the outcome into text: the message of an Error, or an empty string if the action
        // went through. Other exceptions pass on and fail the test.
        const auto textOf = [](auto action) -> QString {
            try {
                action();
            } catch (const Error &error) {
                return error.Text();
            }
            return {};
        };
        // This has to come first. If the row is unused, Remove really deletes it, so a question
        // asked afterwards would no longer concern an existing row.
        const QString asked = textOf([&] { Setup(db).MustBeUnused("x"); });
        // The row may come into use while the operator is asked.
        EXPECT_EQ(textOf([&] { Setup(db).Remove({"x"}); }), asked);
        return asked;
    }
};

TEST_F(InUseTest, WhatIsUsedCannotBeRemoved)
{
    const QString dishUsed = "该菜品已经发生过业务或存在以该菜品为成份的套餐，不允许删除！";
    const QString departmentUsed = "该出品部已经在“出品方案”设置中被引用或者已经做过领料开单，不允许删除！";
    const QString goodsMoved = "该物料已经发生过业务！不允许删除！";
    // The function pointer picks the setup class, since each instance of the template has the same
    // signature. The use is the tail of an insert statement, from the table's name onwards, and an
    // empty expected text means that the removal must succeed.
    struct Case {
        QString (*refusal)(Database &);
        const char *table, *use;
        QString expected;
    };
    // The uses say X while the row is called x, so the checks must ignore letter case. In c_cpcf
    // the code alone isn't enough: type 1 refers to a dish and type 0 to goods, so the same row
    // with type 0 leaves dish x free but blocks goods x.
    for (const Case &c : {
             Case{Refusal<BigCategories>, "c_cpdl", "c_cpxl (cpxl_bh, cpxl_ssdlbh) values ('90', 'X')",
                  "已经存在属于该大类的菜品小类，该菜品大类不允许删除！"},
             Case{Refusal<BigCategories>, "c_cpdl", "c_cpxx (cpxx_bh, cpxx_dlbh) values ('D', 'X')",
                  "已经存在该大类菜品，不允许删除该菜品大类信息！"},
             Case{Refusal<DishCategories>, "c_cpxl", "c_cpxx (cpxx_bh, cpxx_xlbh) values ('D', 'X')",
                  "已经存在该小类菜品，不允许删除该菜品小类信息！"},
             Case{Refusal<Dishes>, "c_cpxx", "c_bkkdmx (bkkdmx_bh, bkkdmx_cpbh) values ('K', 'X')", dishUsed},
             Case{Refusal<Dishes>, "c_cpxx", "c_bkkdtc (bkkdtc_tccpbh) values ('X')", dishUsed},
             Case{Refusal<Dishes>, "c_cpxx", "c_cpcf (cpcf_cpbh, cpcf_cfbh, cpcf_cflx) values ('D', 'X', 1)", dishUsed},
             Case{Refusal<Dishes>, "c_cpxx", "c_cpcf (cpcf_cpbh, cpcf_cfbh, cpcf_cflx) values ('D', 'X', 0)",
                  ""}, // goods of that code
             Case{Refusal<Menus>, "c_cd", "c_ctlx (ctlx_bh, ctlx_cdbh) values ('90', 'X')",
                  "已经存在使用该菜单的餐台类型，该菜单信息不允许删除！"},
             Case{Refusal<ServiceFeePlans>, "c_fwffa", "c_ctlx (ctlx_bh, ctlx_fwfabh) values ('90', 'X')",
                  "该服务费方案已经在“餐台类型”设置中被引用，不允许删除！"},
             Case{Refusal<DiscountPlans>, "c_yhfa", "c_ctlx (ctlx_bh, ctlx_yhfabh) values ('90', 'X')",
                  "已经存在使用该优惠方案的餐台类型，该方案不允许删除！"},
             Case{Refusal<DiscountPlans>, "c_yhfa", "c_hyjb (hyjb_bh, hyjb_yhfabh) values ('90', 'X')",
                  "已经存在使用该优惠方案的会员级别，该方案不允许删除！"},
             Case{Refusal<OutputDepartments>, "c_cpbm",
                  "c_cpfamx (cpfamx_cpfabh, cpfamx_cpxlbh, cpfamx_cpbmbh) values ('P', '90', 'X')", departmentUsed},
             Case{Refusal<OutputDepartments>, "c_cpbm", "s_djxx (djxx_bh, djxx_ywdwbh) values ('RK', 'X')",
                  departmentUsed},
             Case{Refusal<GoodsTypes>, "s_splx", "s_spxx (spxx_bh, spxx_lxbh) values ('G', 'X')",
                  "已经存在该类型的商品，不允许删除该商品类型！"},
             Case{Refusal<Goods>, "s_spxx", "c_bkkdwl (bkkdwl_bh, bkkdwl_ckbh, bkkdwl_wlbh) values ('K', 'W', 'X')",
                  goodsMoved},
             Case{Refusal<Goods>, "s_spxx", "s_djmx (djmx_bh, djmx_spbh) values ('RK', 'X')", goodsMoved},
             Case{Refusal<Goods>, "s_spxx", "c_cpcf (cpcf_cpbh, cpcf_cfbh, cpcf_cflx) values ('D', 'X', 0)",
                  "已经存在以该物料为成份的菜品信息！不允许删除！"},
         }) {
        // A new database for each case keeps the use from one case from blocking the next.
        const TestDatabase fresh(TestDatabase::Empty);
        const auto db = fresh.Connect();
        // The key column is the table's name without its two-letter prefix, followed by _bh:
        // c_cpdl gives cpdl_bh, and s_splx gives splx_bh.
        db->Execute("insert into " + QString(c.table) + " (" + QString(c.table).mid(2) + "_bh) values ('x')");
        db->Execute(QString("insert into ") + c.use);
        EXPECT_EQ(c.refusal(*db), c.expected) << c.use;
    }
}
