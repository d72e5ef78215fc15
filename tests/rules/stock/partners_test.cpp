/*
 * Checks the list of suppliers and customers, and the debts that hang on it. Partners saves, lists
 * and removes them, while SupplierAccounts works out from posted documents what is still owed and
 * takes payments. The tests post purchases through the stock fixture and then see what a partner
 * with documents may still have changed.
 */
#include "rules/stock/partners.h"

#include "rules/stock/supplier_accounts.h"
#include "tests/rules/stock/stock_test.h"
#include "tests/support/seen.h"

class PartnersTest : public StockTest {
protected:
    // Reads the partner afresh by row id. Save takes this as the state before the edit, so it has
    // to be fetched before the change is stored.
    Partner Now(const QString &code) { return partners.Read(Seen(dm.db, "s_wldw", code).id); }

    Partners partners{dm.db};
    SupplierAccounts accounts{dm.db};
};

TEST_F(PartnersTest, EachKindHasOneDefaultAndDisabledOnesAreNotOffered)
{
    partners.Save({.kind = Partner::Customer, .name = "张三", .isDefault = true});
    partners.Save({.kind = Partner::Customer, .name = "李四", .isDefault = true, .isUsable = false});
    // The new customer takes the mark from the one before, although he is disabled; the supplier
    // keeps his, being of another kind.
    EXPECT_EQ(Listed(partners.List({.withDisabled = true}), {"wldw_mc", "wldw_mr"}),
              "城南粮油批发 1, 幼儿园 0, 张三 0, 李四 1");
    EXPECT_EQ(Listed(partners.List({Partner::Customer}), {"wldw_mc"}), "幼儿园, 张三");
    // The search also goes by the initials of the name, and the percent sign below is an ordinary
    // character, not a wildcard.
    EXPECT_EQ(Listed(partners.List({.text = "zs"}), {"wldw_mc"}), "张三");
    EXPECT_EQ(Listed(partners.List({.text = "%"}), {"wldw_mc"}), "");
}

TEST_F(PartnersTest, OnlyItsOwnDocumentsHoldAPartner)
{
    // This partner shares his code with the kitchen, whose issue below is therefore recorded under
    // the same code. The type of a document has to decide whom it belongs to.
    dm.db.Execute("insert into s_wldw (wldw_bh, wldw_mc, wldw_qcje) values ($1, '同号', 300)", kitchen.code);
    StockEntry loss = Entry(Doc::Issue, {Line("101", "1", "1")});
    PostStockEntry(dm.db, loss);
    loss.type = Doc::Loss;
    PostStockEntry(dm.db, loss);
    partners.Remove(Now(kitchen.code));
    EXPECT_TRUE(Logged().endsWith("单位名称：[同号]，期初欠款：300.00元"));

    Post(Doc::Purchase, {Line("101", "1", "1")});
    EXPECT_EQ(RefusalOf([&] { partners.Remove(Now(supplier.code)); }), "该单位已经有往来账务，不能删除！");
    Partner renamed = Now(supplier.code);
    renamed.name = "新名";
    renamed.openingDebt = Money("500");
    partners.Save(renamed, Now(supplier.code));
    // The name is changed but the opening debt of 500 is not taken over, since a purchase exists
    // by now.
    EXPECT_EQ(Listed(partners.List({Partner::Supplier}), {"wldw_mc", "wldw_qcje"}), "新名 0");
}

TEST_F(PartnersTest, ARenamedSupplierKeepsHisDebts)
{
    Post(Doc::Purchase, {Line("101", "1", "10")});
    Partner renamed = Now(supplier.code);
    renamed.name = "新名";
    partners.Save(renamed, Now(supplier.code));
    // The document was posted under the old name, and either name has to find it.
    for (const QString &name : {QString("新名"), supplier.name}) {
        StockFilter his = today;
        his.partner = name;
        EXPECT_EQ(Listed(accounts.Documents(his, false), {"qkje"}), "10") << name.toStdString();
    }
}

TEST_F(PartnersTest, APurchaseIsNeverPaidBeyondItsDebt)
{
    const QString purchase = Post(Doc::Purchase, {Line("101", "10", "10")});
    const QString back = Post(Doc::PurchaseReturn, {Line("101", "3", "10")});
    EXPECT_EQ(Listed(accounts.Documents(today, true), {"djxx_yfje", "qkje"}), "100 100, -30 -30");

    struct Case {
        QString document;
        const char *paid, *discount, *refusal;
    };
    // The cases build on each other. 60 + 50 exceeds the 100 owed and is refused, 60 + 40 settles
    // it exactly, and the same payment once more finds nothing left to pay.
    for (const Case &c : {
             Case{purchase, "60", "50", SupplierAccounts::beyondDebt},
             Case{purchase, "-10", "0", "还款金额和优惠金额不能小于零！"},
             Case{back, "10", "0", SupplierAccounts::beyondDebt}, Case{purchase, "60", "40", ""},
             Case{purchase, "60", "40", SupplierAccounts::beyondDebt}, // another station, with the debt as it saw it
         })
        EXPECT_EQ(RefusalOf([&] {
                      accounts.Pay({{c.document}, Money(c.paid), Money(c.discount), today.From(), "王小梅"});
                  }),
                  c.refusal);
    // The settled purchase has left the list; the return stays with its -30.
    EXPECT_EQ(Listed(accounts.Documents(today, true), {"qkje"}), "-30");
    EXPECT_EQ(Listed(accounts.Payments(today), {"wldw_mc", "ghsfk_fkje", "ghsfk_yhje"}), "城南粮油批发 60 40");
    EXPECT_TRUE(Logged().endsWith("还款金额：[60.00]，优惠金额：[40.00]，供货商：城南粮油批发，入库单：" + purchase));
}
