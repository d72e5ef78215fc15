/*
 * Works out what is still owed on each purchase and books payments against it. The debt isn't read
 * from a column: it is djxx_yfje less djxx_sfje, djxx_yhje and djxx_cdje, and Documents gives it
 * as qkje. MustBeOwed tests such a row, Against fits an amount typed in whole fen to the exact
 * debt, and Pay tests the debt again in the database, because the list may be old by then.
 */
#include "rules/stock/supplier_accounts.h"

#include "rules/setup_row.h"
#include "rules/stock/stock_document_type.h"
#include "rules/stock/stock_log.h"

using Type = StockDocumentType;

SupplierPayment SupplierPayment::Against(Money debt) const
{
    // A part payment stays as typed; only one that equals the debt as shown is evened.
    if (Total() != Shown(debt)) return *this;
    SupplierPayment exact = *this;
    // The larger part takes the fraction, so a zero discount stays zero beside a payment. With a
    // debt of 10.004, shown as 10.00, and 10.00 paid, paid becomes 10.004 and nothing is left
    // over.
    Money &evened = paid > discount ? exact.paid : exact.discount;
    evened += debt - Total();
    return exact;
}

Rows SupplierAccounts::Documents(const StockFilter &filter, bool onlyOpen) const
{
    // The sign turns the amounts of returns negative, but the test for open ones uses the unsigned
    // columns, so unsettled returns are listed too. An empty partner lets every supplier through.
    return db_.QueryPeriod(
        "select s_djxx.id, djxx_bh, djxx_lx, djxx_kdrq, djxx_ywdwmc, ckxx_mc, djxx_jbr, djxx_czy, djxx_bz, "
        "sign * djxx_yfje as djxx_yfje, sign * djxx_sfje as djxx_sfje, sign * djxx_yhje as djxx_yhje, "
        "sign * djxx_cdje as djxx_cdje, sign * (djxx_yfje - djxx_sfje - djxx_yhje - djxx_cdje) as qkje "
        "from s_djxx join (values ($1::integer, 1), ($2, -1)) kind (type, sign) on type = djxx_lx "
        "join s_ckxx on ckxx_bh = djxx_rkckbh where djxx_lx in ($1, $2) and djxx_kdrq >= $3 and djxx_kdrq < $4 "
        "and ($5::citext = '' or djxx_ywdwmc = $5 " // the name then, or that of today
        "or djxx_ywdwbh in (select wldw_bh from s_wldw where wldw_lx = 0 and wldw_mc = $5)) "
        "and (not $6 or djxx_yfje - djxx_sfje - djxx_yhje - djxx_cdje > 0) order by s_djxx.id",
        int(Type::Purchase), int(Type::PurchaseReturn), filter.From(), filter.Until(), filter.partner, onlyOpen);
}

// Finds a supplier by today's name only, while Documents also accepts the name written on the
// document.
Rows SupplierAccounts::Payments(const StockFilter &filter) const
{
    return db_.QueryPeriod(
        "select s_ghsfk.*, wldw_mc from s_ghsfk join s_wldw on wldw_bh = ghsfk_ghsbh "
        "where ghsfk_fkrq >= $1 and ghsfk_fkrq < $2 and ($3::citext = '' or wldw_mc = $3) order by s_ghsfk.id",
        filter.From(), filter.Until(), filter.partner);
}

// Needs a row with the columns of Documents. Returns are refused by their type, whatever their
// amounts.
void SupplierAccounts::MustBeOwed(const Row &document)
{
    if (document.Int("djxx_lx") != Type::Purchase || document.Amount("qkje") <= Money{})
        throw Error("该单据没有欠款！");
}

void SupplierAccounts::Pay(const SupplierPayment &payment)
{
    if (payment.paid < Money{} || payment.discount < Money{}) throw Error("还款金额和优惠金额不能小于零！");
    Transaction change(db_);
    // Test and addition are one statement, so the debt is compared with the row that is being
    // written. With 100 owed, 90 paid and 10 discount pass; 90 and 10.01 change no row. An id of 0
    // leaves the code alone to find the purchase.
    const auto purchase = change.First(
        "update s_djxx set djxx_sfje = djxx_sfje + $3, djxx_yhje = djxx_yhje + $4 "
        "where djxx_bh = $1 and $2::bigint in (0, id) and djxx_lx = $5 "
        "and djxx_yfje - djxx_sfje - djxx_yhje - djxx_cdje >= $3::numeric + $4::numeric "
        "returning djxx_ywdwbh, (select wldw_mc from s_wldw where wldw_bh = djxx_ywdwbh)",
        payment.purchase.code, payment.purchase.id, payment.paid, payment.discount, int(Type::Purchase));
    if (!purchase) throw Error(beyondDebt);
    // The supplier comes from the purchase just updated, not from the caller, so payment and
    // purchase can't name different ones.
    SaveSetupRow(change, "s_ghsfk", {},
                 {
                     {"ghsfk_fkrq", payment.date},
                     {"ghsfk_ghsbh", purchase->Text("djxx_ywdwbh")},
                     {"ghsfk_fkje", payment.paid},
                     {"ghsfk_yhje", payment.discount},
                     {"ghsfk_jbr", payment.handler},
                     {"ghsfk_djxxbh", payment.purchase.code},
                     {"ghsfk_bz", payment.remark},
                     {"ghsfk_czy", login_.OperatorName},
                 },
                 {});
    WriteStockLog(change, "供货商还款",
                  "还款金额：[" + payment.paid.Text() + "]，优惠金额：[" + payment.discount.Text() + "]，供货商：" +
                      purchase->Text("wldw_mc") + "，入库单：" + payment.purchase.code);
    change.Commit();
}
