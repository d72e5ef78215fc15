/*
 * Stores a repayment in one transaction. The waiver and the money are first split over the bills;
 * then the debts fall, the member's account moves, and the receipt, its shares, the money of the
 * shift and the log are written. The split and the points rest on figures the caller read earlier,
 * so these are compared with the locked rows before anything is written. The account is booked
 * before the receipt, which records the balance and points that result, and the receipt's number
 * is needed by the steps after it.
 */
#include "rules/accounts/repayment_record.h"

#include "core/document_numbers.h"
#include "core/insert_rows.h"
#include "core/moment_text.h"
#include "core/system_log.h"
#include "rules/chain/head_office.h"
#include "rules/members/member_password.h"
#include "rules/members/points_plans.h"
#include "rules/settlement/waiver_authorisation.h"
#include "rules/setup_row.h"
#include "rules/staff/money_taken.h"

#include <algorithm>

namespace {

// What a repayment does for one settlement.
struct Share {
    // Number of the settlement, bkjz_bh; the updates and c_hyfkmx refer to it by this and not by
    // its id.
    QString settlement;
    Money waived, repaid;
    Quantity points;
};

// The plan is reached through the row of c_hyjb that the member's m_lxbh names. The inner join
// gives no row if either of the two is missing.
PointsPlan PointsPlanOf(Database &db, const QString &member)
{
    return PointsPlans(db).InUse(
        db.Value("select hyjb_jffabh from c_hygl join c_hyjb on hyjb_bh = m_lxbh where m_bh = $1", member));
}

// Paying a debt is no visit.
Quantity RepaymentPoints(const PointsPlan &plan, Money repaid)
{
    return plan.way == PointsPlan::ByVisit ? Quantity{} : plan.PointsFor(repaid);
}

// Serves the bills in their order, each first from the waiver and then from the money. With debts
// of 100, 50 and 80, a waiver of 120 and 60 paid, the first gets 100 waived, the second 20 waived
// and 30 repaid, the third 30 repaid, and 50 of it stays owed.
std::vector<Share> ShareOut(const Repayment &repayment, const PointsPlan &plan)
{
    std::vector<Share> shares;
    Money waiver = repayment.waiver.amount;
    // Paid() is without the change, so it is never more than what is due after the waiver.
    Money money = repayment.Paid();
    for (const ChargedBill &bill : repayment.bills) {
        const Money waived = std::min(bill.owed, waiver);
        const Money repaid = std::min(bill.owed - waived, money);
        // A bill that neither reaches gets no share, and so no update and no row in c_hyfkmx.
        if (waived == Money{} && repaid == Money{}) continue;
        shares.push_back({bill.number, waived, repaid, RepaymentPoints(plan, repaid)});
        waiver -= waived;
        money -= repaid;
    }
    return shares;
}

// Locks the settlements until the transaction ends, so that no one else can alter a debt between
// this check and LowerDebts. Locking in the order of bkjz_bh keeps two repayments of the same
// bills from waiting for each other in a circle.
void HoldDebts(Transaction &change, const std::vector<ChargedBill> &bills)
{
    QStringList ids;
    for (const ChargedBill &bill : bills) ids << QString::number(bill.id);
    std::map<qint64, Money> owed;
    for (const Row &row :
         change.Query("select id, bkjz_gzje from c_bkjz where id = any($1::bigint[]) order by bkjz_bh for update", ids))
        owed[row.Id()] = row.Amount("bkjz_gzje");
    // A settlement that has been deleted is missing from the map. Looking it up then gives
    // Money{}, which differs from any debt other than zero, so this case ends in the same error as
    // a changed amount.
    for (const ChargedBill &bill : bills)
        if (owed[bill.id] != bill.owed)
            throw Error("结账单[" + bill.number +
                        "]已经被其他操作员回款、反结账或删除，本次回款没有入账。请核对后重新回款！");
}

// A waiver lowers what was to be paid and counts as a discount, while a repayment raises what came
// in. With 100 owed, 20 waived and 30 repaid, bkjz_gzje falls to 50, bkjz_ysje falls by 20 and
// bkjz_ssje rises by 30, so that bkjz_ysje less bkjz_ssje less bkjz_gzje stays the same.
void LowerDebts(Transaction &change, const std::vector<Share> &shares)
{
    QJsonArray parts;
    for (const Share &share : shares)
        parts << QJsonObject{
            {"number", share.settlement}, {"waived", Json(share.waived)}, {"repaid", Json(share.repaid)}};
    // Both statements read the shares through this text, with the same $1. The second matches only
    // rows with skjl_je above zero, so that the negative rows it added for earlier repayments
    // aren't matched too: after 100 charged and 30 repaid, a further 20 adds a single row of -20
    // and leaves 50.
    const QString part = "json_to_recordset($1) part (number citext, waived numeric, repaid numeric) ";
    change.Execute(
        "update c_bkjz set bkjz_gzje = bkjz_gzje - waived - repaid, bkjz_ysje = bkjz_ysje - waived, "
        "bkjz_yhzje = bkjz_yhzje + waived, bkjz_mdyhje = bkjz_mdyhje + waived, bkjz_ssje = bkjz_ssje + repaid, "
        "bkjz_hkje = bkjz_hkje + repaid from " +
            part + "where bkjz_bh = part.number",
        parts);
    // Until its shift is handed over, a settlement counts as charged with what is still owed. The row itself stays as
    // it is: its operator may just be counting it.
    change.Execute(
        "insert into c_skjl (skjl_czyid, skjl_czy, skjl_rq, skjl_lx, skjl_djbh, skjl_hybh, skjl_fkfs, skjl_je) "
        "select skjl_czyid, skjl_czy, skjl_rq, skjl_lx, skjl_djbh, skjl_hybh, skjl_fkfs, -waived - repaid "
        "from " +
            part + "join c_skjl on skjl_djbh = part.number and skjl_fkfs = $2 and skjl_jbid is null and skjl_je > 0",
        parts, int(ShiftSum::Charged));
}

// The password matters only if stored value pays, and is compared within the transaction with the
// one the member has now. The result is the account after the booking, which InsertRepayment
// writes into the receipt.
AccountState BookOnMember(Transaction &change, const Repayment &repayment)
{
    if (repayment.By(Tender::StoredValue).amount > Money{} &&
        !PasswordFits(change.Value("select m_mm from c_hygl where m_bh = $1", repayment.member),
                      repayment.password.value_or(QString())))
        throw Error("会员密码不正确，不能用储值卡回款！");
    // Only the stored value part lowers the balance, but the spending rises by all that was paid,
    // whichever way it came.
    const auto after = MemberAccount(change).Change(repayment.member,
                                                    {.balance = -repayment.By(Tender::StoredValue).amount,
                                                     .spending = repayment.Paid(),
                                                     .points = repayment.points,
                                                     .usesCard = repayment.By(Tender::StoredValue).amount > Money{}});
    // No result can mean a short balance or a member who is gone. The second query only finds out
    // which of the two to report.
    if (!after) {
        const auto member = change.First("select m_knje from c_hygl where m_bh = $1", repayment.member);
        throw Error(member ? BalanceIsShort(member->Amount("m_knje")) : "该会员已经不存在，不能回款！");
    }
    // Goes through the same transaction, so a repayment that fails later on leaves no points owed.
    if (repayment.points != Quantity{}) HeadOffice::Owe(change, repayment.member, repayment.points);
    return *after;
}

// Returns the number under which the row was stored; it replaces the one that Begin had put into
// the repayment. The change is taken off the cash, so that the six ways add up to hyfk_fkzje: 100
// in cash and 50 by bank card for 120 due give 30 change, stored as 70 and 50. Needs
// repayment.account, hence BookOnMember first.
QString InsertRepayment(Transaction &change, const Repayment &repayment, const LoginState &login)
{
    const auto paid = [&](Tender tender) { return repayment.By(tender).amount; };
    const auto noteOn = [&](Tender tender) { return repayment.By(tender).note; };
    return DocumentNumbers(change, login.OperatorCode).Store("c_hyfk", "hyfk_bh", [&](const QString &number) {
        return InsertUnlessTaken(change, "c_hyfk",
                                 {{"hyfk_bh", number},
                                  {"hyfk_hybh", repayment.member},
                                  {"hyfk_fkrq", repayment.time},
                                  {"hyfk_fkzje", repayment.Paid()},
                                  {"hyfk_xjfk", paid(Tender::Cash) - repayment.Change()},
                                  {"hyfk_czkfk", paid(Tender::StoredValue)},
                                  {"hyfk_yhkfk", paid(Tender::BankCard)},
                                  {"hyfk_djqfk", paid(Tender::Voucher)},
                                  {"hyfk_qtfk1", paid(Tender::Other1)},
                                  {"hyfk_qtfk2", paid(Tender::Other2)},
                                  {"hyfk_czkfkbz", noteOn(Tender::StoredValue)},
                                  {"hyfk_yhkfkbz", noteOn(Tender::BankCard)},
                                  {"hyfk_djqfkbz", noteOn(Tender::Voucher)},
                                  {"hyfk_qtfk1bz", noteOn(Tender::Other1)},
                                  {"hyfk_qtfk2bz", noteOn(Tender::Other2)},
                                  {"hyfk_fkbz", repayment.note.trimmed()},
                                  {"hyfk_mdje", repayment.waiver.amount},
                                  {"hyfk_mdyy", repayment.waiver.note},
                                  {"hyfk_bcjf", repayment.points},
                                  {"hyfk_hyzjf", repayment.account.points},
                                  {"hyfk_hyknje", repayment.account.balance},
                                  {"hyfk_czy", login.OperatorName}});
    });
}

// The index of a tender is used directly as its ShiftSum, so both enums must list the six ways in
// the same order, with cash first.
void BookPayments(Transaction &change, const Repayment &repayment, const LoginState &login)
{
    MoneyTaken taken{.source = MoneySource::Bill, .document = repayment.number, .member = repayment.member};
    for (size_t tender = 0; tender < repayment.tenders.size(); ++tender)
        taken.parts.push_back({ShiftSum(tender), repayment.tenders[tender].amount, repayment.tenders[tender].note});
    // The drawer keeps the cash less the change, as in hyfk_xjfk. The note of the whole repayment
    // takes the place of the one on the cash, which c_hyfk doesn't store either.
    MoneyTaken::Part &cash = taken.parts.front();
    cash.amount -= repayment.Change();
    cash.note = repayment.note.trimmed();
    BookMoney(change, taken, login);
}

// One row for each share, under the number that InsertRepayment returned. Through hyfkmx_jzdbh
// SettledBills::RepaymentsOf finds the repayments of a settlement.
void InsertShares(Transaction &change, const Repayment &repayment, const std::vector<Share> &shares,
                  const QString &cashier)
{
    QJsonArray rows;
    for (const Share &share : shares)
        rows << QJsonObject{
            {"hyfkmx_bh", repayment.number},
            {"hyfkmx_jzdbh", share.settlement},
            {"hyfkmx_hybh", repayment.member},
            {"hyfkmx_fkrq", repayment.time},
            {"hyfkmx_fkje", Json(share.repaid)},
            {"hyfkmx_mdje", Json(share.waived)},
            {"hyfkmx_hybcjf", Json(share.points)},
            {"hyfkmx_bz", "账单回款：回款金额 " + share.repaid.Shortest() + "免单金额" + share.waived.Shortest() + " "},
            {"hyfkmx_czy", cashier}};
    InsertRows(change, "c_hyfkmx", rows);
}

// Compares the ways loaded by Begin with those offered now, so that no money is booked under a way
// that was withdrawn or altered while the repayment was being filled in.
void WaysMustBeOffered(Transaction &change, const Repayment &repayment)
{
    const PaymentWays offered = PaymentMethods::Offered(change, PaymentScope::Repayment);
    const auto paid = [&](Tender tender) { return repayment.By(tender).amount; };
    if (const auto way = WithdrawnWay(repayment.ways, offered, paid))
        throw Error("付款方式[" + way->name + "]已经被停用或更改，本次回款没有入账。请重新打开回款窗口！");
}

} // namespace

void StoreRepayment(tdm &dm, Repayment &repayment)
{
    const std::vector<Share> shares = ShareOut(repayment, PointsPlanOf(dm.db, repayment.member));
    repayment.time = MinuteText();
    // Starts from zero because a call that threw may have left its points here; a second try with
    // the same repayment would otherwise add to them.
    repayment.points = {};
    // Adding up the rounded points of the shares keeps c_hyfk equal to the sum of its rows in
    // c_hyfkmx.
    for (const Share &share : shares) repayment.points += share.points;

    Transaction change(dm.db);
    HoldDebts(change, repayment.bills);
    WaysMustBeOffered(change, repayment);
    LowerDebts(change, shares);
    repayment.account = BookOnMember(change, repayment);
    repayment.number = InsertRepayment(change, repayment, dm.login);
    InsertShares(change, repayment, shares, dm.login.OperatorName);
    BookPayments(change, repayment, dm.login);
    WriteSystemLog(change, "挂账回款",
                   "会员：" + repayment.name + ",卡号：" + repayment.cardNumber + "进行还款。还款单号：" +
                       repayment.number + "，回款金额：" + repayment.Paid().Text() + "元",
                   "回款管理");
    LogWaiver(change, "会员：" + repayment.name + "，还款单号：" + repayment.number, repayment.waiver,
              dm.login.OperatorCode, "回款管理");
    // Whatever throws before this leaves the database as it was, though the repayment itself may
    // already carry a new time, points, account or number.
    change.Commit();
}
