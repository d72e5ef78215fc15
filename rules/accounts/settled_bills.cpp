/*
 * Lists settlements with their lines and repayments, and takes a settlement back either by
 * reversing or by deleting it. Both ways need the same right and write their log entry in the
 * transaction that makes the change, so neither is kept without the other. The log text comes from
 * data read before the settlement is touched. Reversing runs the checks of MayReverse and asks the
 * operator; deleting asks nothing here, and PaidAndOwed supplies the text that warns of its
 * effects.
 */
#include "rules/accounts/settled_bills.h"

#include "core/clock.h"
#include "core/contains_text.h"
#include "core/system_log.h"
#include "core/table_lock.h"
#include "rules/accounts/settlement_undo.h"
#include "rules/catalogue/meal_periods.h"
#include "rules/front_rights.h"
#include "rules/ordering/order_line.h"
#include "rules/staff/money_taken.h"
#include "rules/tables/prepayment.h"

namespace {

// Lists of settlements show these too. They can't be reversed.
bool IsRepayment(const QString &number) { return number.startsWith("HK"); }
// The text in bkjz_ctmclb is the only mark of a bar sale here, so it has to match what is stored
// there exactly.
bool IsBarSale(const Row &settlement) { return settlement.Trimmed("bkjz_ctmclb") == "吧台零售"; }

// Or of the evening that isn't over yet, while its money still lies in the drawer.
void MustBeOfToday(Sql &sql, const Row &settlement)
{
    // Only the date part counts. A settlement of 23:30 can still be reversed at 01:00 if
    // BusinessDay still gives the day before. A date that can't be read equals neither day and is
    // refused.
    const QDate day = QDate::fromString(settlement.Text("bkjz_jzrq").left(10), Qt::ISODate);
    if (day == Today()) return;
    if (day != BusinessDay(sql)) throw Error("只能对当天的结账单进行反结账。该结账单的结账日期不是今天！");
    // One row with a skjl_jbid is enough to refuse. The empty select list is valid in PostgreSQL;
    // only whether a row exists matters.
    if (sql.First("select from c_skjl where skjl_djbh = $1 and skjl_jbid is not null limit 1",
                  settlement.Text("bkjz_bh")))
        throw Error("该结账单不是今天的，收款也已经交班，不能进行反结账！");
}

// What a list can't tell any more once the settlement is gone.
QString Described(const Row &settlement)
{
    // Adds bkjz_yjje to bkjz_ssje, so that the log shows the same amount as the column ssje of
    // QueryBills.
    return "，餐台：" + settlement.Trimmed("bkjz_ctmclb") + "，实收：" +
           (settlement.Amount("bkjz_ssje") + settlement.Amount("bkjz_yjje")).Text() + "元，收银员：" +
           settlement.Trimmed("bkjz_czy");
}

// What the guests had without paying for it. It can't be seen from what came in.
QString WithoutPayment(Sql &sql, const Row &settlement)
{
    // Sums without a group by give exactly one row even if no line matches, so the result can be
    // dereferenced. The minus makes returned positive where the lines of returns have negative
    // quantities.
    const Row lines = *sql.First("select sum(bkkdmx_cpdj * bkkdmx_cpsl) filter (where bkkdmx_cpywzt = $2) as gifts, "
                                 "-sum(bkkdmx_cpdj * bkkdmx_cpsl) filter (where bkkdmx_cpywzt = $3) as returned "
                                 "from c_bkkdmx join c_bkkd on bkkd_bh = bkkdmx_bh where bkkd_jzdbh = $1",
                                 settlement.Text("bkjz_bh"), int(LineKind::Gift), int(LineKind::Return));
    const Money gifts = lines.Amount("gifts");
    QString text;
    // Gifts are named separately and therefore taken out of bkjz_yhzje: 30 there with gifts of 10
    // is logged as 优惠 20 and 赠菜 10. Amounts of zero are left out.
    for (const auto &[what, amount] : {std::pair("挂账", settlement.Amount("bkjz_gzje")),
                                       {"优惠", settlement.Amount("bkjz_yhzje") - gifts},
                                       {"赠菜", gifts},
                                       {"退菜", lines.Amount("returned")},
                                       {"计次计时卡抵扣", settlement.Amount("bkjz_cskcje")}})
        if (amount != Money{}) text += QString("，") + what + "：" + amount.Text() + "元";
    return text;
}

} // namespace

// $5 and $6 are switches: Owing keeps only settlements with a debt, None only those without, and
// with neither of them set both conditions let everything through.
Rows SettledBills::QueryBills(const BillFilter &filter, Debt debt) const
{
    return dm_.db.QueryPeriod(
        "select c_bkjz.*, bkjz_ysje + bkjz_yjje as ysje, bkjz_ssje + bkjz_yjje as ssje, m_kh, m_mc "
        "from c_bkjz left join c_hygl on m_bh = bkjz_hybh "
        "where bkjz_jzrq between $1 and $2 and ($3::citext = '' or bkjz_hybh = $3) "
        "and (bkjz_bh like $4 or bkjz_jzbz like $4 or bkjz_ctmclb like $4) "
        "and (bkjz_gzje <> 0 or $5 = 0) and (bkjz_gzje = 0 or $6 = 0) order by bkjz_bh desc",
        filter.from, filter.to, filter.member, ContainsText(filter.text), debt == Debt::Owing, debt == Debt::None);
}

// Each bill of the settlement gives its dishes (kind 0), then a service charge (1) and a minimum
// spending difference (2) where these aren't zero. The two charges have no row of their own in
// c_bkkdmx, so the id is a running number over the whole list. Their total is the amount times its
// rate: 20 at 0.8 gives 16.
Rows SettledBills::Details(const QString &number) const
{
    if (number.isEmpty()) return {}; // open bills have this one
    return dm_.db.Query(
        "select row_number() over (order by ctmc, bill, kind, line) as id, * from ("
        "select bkkd_zctmc as ctmc, c_bkkd.id as bill, lines.* from c_bkkd, "
        "lateral (select 0 as kind, c_bkkdmx.id as line, cpxl_mc, bkkdmx_cpbh as cpbh, bkkdmx_cpmc as cpmc, "
        "bkkdmx_bz as bz, bkkdmx_cpdw as cpdw, bkkdmx_cpdj as cpdj, bkkdmx_cpsl as cpsl, bkkdmx_cpdzl as cpdzl, "
        "bkkdmx_cpzje as cpzje, bkkdmx_jdr as jdr from c_bkkdmx left join c_cpxl on cpxl_bh = bkkdmx_cpxlbh "
        "where bkkdmx_bh = bkkd_bh "
        "union all select 1, 0, '', '', '服务费用', '', '项', bkkd_fwf, 1, bkkd_fwfdzl, bkkd_fwf * bkkd_fwfdzl, '' "
        "where bkkd_fwf <> 0 union all select 2, 0, '', '', '最低消费差额', '', '项', bkkd_zdxfbzje, 1, bkkd_zdxfbzdzl, "
        "bkkd_zdxfbzje * bkkd_zdxfbzdzl, '' where bkkd_zdxfbzje <> 0) lines where bkkd_jzdbh = $1) details order by 1",
        number);
}

Rows SettledBills::RepaymentsOf(const QString &number) const
{
    if (number.isEmpty()) return {}; // repayments without a settlement have this one
    return dm_.db.Query(
        "select c_hyfkmx.*, m_kh, m_mc from c_hyfkmx left join c_hygl on m_bh = hyfkmx_hybh where hyfkmx_jzdbh = $1 "
        "order by hyfkmx_fkrq, c_hyfkmx.id",
        number);
}

// False when the operator says no.
bool SettledBills::MayReverse(const Row &settlement) const
{
    const QString number = settlement.Text("bkjz_bh");
    // The checks come before the question, so that the operator isn't asked to confirm what would
    // then be refused.
    RefuseRepaid(dm_.db, number);
    if (IsBarSale(settlement)) throw Error("由[吧台零售]产生的结账单，不能进行[反结账]操作！");
    MustBeOfToday(dm_.db, settlement);
    // Each table that RequireFreeTables returns is also checked for a lock; a single one in use
    // stops the reversal.
    for (const QString &table : RequireFreeTables(dm_.db, number)) TableLock::MustBeFree(table);
    return dm_.prompts.ConfirmIrreversible("餐台[" + settlement.Trimmed("bkjz_ctmclb") + "]，应收金额" +
                                           (settlement.Amount("bkjz_ysje") + settlement.Amount("bkjz_yjje")).Text() +
                                           "元。<br>确定对账单[" + number + "]进行反结账吗？");
}

bool SettledBills::ReverseSettlement(const QString &number, std::optional<qint64> id)
{
    RequireRight(FrontRight::undoSettlement);
    if (IsRepayment(number)) throw Error("只能对宾客结账单进行反结账。该单据是回款单！");
    // The row is read and confirmed before the transaction opens, so nothing stays locked while
    // the question is on the screen. Passing on its Id ties the reopening to the row the operator
    // was shown.
    const Row settlement = RequireSettlement(dm_.db, number, id);
    if (!MayReverse(settlement)) return false;
    Transaction change(dm_.db);
    ReopenSettlement(change, number, settlement.Id());
    WriteSystemLog(change, "反结账", "账单：" + number + "进行反结账操作" + Described(settlement), "账单管理");
    change.Commit();
    return true;
}

// Adds up the money booked under the settlement's own number and under those of its bills. The
// value of skjl_fkfs is used as index, so the values below ShiftSum::Charged must be the six ways,
// from 0 to 5. The text is empty if nothing was paid and nothing is owed.
QString SettledBills::PaidAndOwed(const QString &number) const
{
    std::array<Money, 6> ways;
    for (const Row &row :
         dm_.db.Query("select skjl_fkfs, sum(skjl_je) as amount from c_skjl where skjl_fkfs < $2 and skjl_djbh in "
                      "(select $1::citext union all select bkkd_bh from c_bkkd where bkkd_jzdbh = $1) group by 1",
                      number, int(ShiftSum::Charged)))
        ways[size_t(row.Int("skjl_fkfs"))] = row.Amount("amount");
    const QString paid = TextOfWays(ways, PaymentMethods::Names(dm_.db));
    const auto owing = dm_.db.First("select bkjz_gzje from c_bkjz where bkjz_bh = $1 and bkjz_gzje <> 0", number);
    QString text;
    if (!paid.isEmpty()) text += "该账单已收款：" + paid + "。删除后，将从您当班的收款中扣除。<br>";
    if (owing) text += "该账单还挂账" + owing->Amount("bkjz_gzje").Text() + "元。删除后，不能再收取。<br>";
    return text;
}

// Doesn't go through MayReverse and doesn't ask, so the caller has to get the confirmation first.
void SettledBills::DeleteSettledBill(const QString &number, std::optional<qint64> id)
{
    RequireRight(FrontRight::undoSettlement);
    Transaction change(dm_.db);
    const Row deleted = RequireSettlement(change, number, id);
    // Has to come before EraseSettlement: the gifts and returns are summed from the bills still
    // tied to the settlement by bkkd_jzdbh.
    const QString what = Described(deleted) + WithoutPayment(change, deleted);
    EraseSettlement(change, number, id);
    WriteSystemLog(change, "删除账单", "删除结账单：" + number + what, "账单管理");
    change.Commit();
}
