/*
 * Lists what members owe and takes a repayment from the choice of bills to its storing. Begin
 * turns chosen rows into a Repayment that exists only in memory; TaskOf and WaiverTaskOf give the
 * limits within which its payments and waiver are filled in. CommitRepayment then checks it, asks
 * the operator and hands it to StoreRepayment. The debts are copied from the list in Begin, and
 * the storing fails if they have changed since.
 */
#include "rules/accounts/repayments.h"

#include "core/contains_text.h"
#include "core/document_numbers.h"
#include "core/quantities.h"
#include "core/station_settings.h"
#include "rules/accounts/repayment_record.h"
#include "rules/front_rights.h"
#include "rules/settlement/waiver_authorisation.h"

namespace {

// A partial repayment gets a question that warns of the shortfall; only one that covers everything
// lists the bills.
QString QuestionOn(const Repayment &repayment)
{
    QString whoPays = "会员[" + repayment.name + "]欠款" + repayment.Owed().Text() + "元，本次回款" +
                      repayment.Paid().Text() + "元";
    if (const Money waived = repayment.waiver.amount; waived != Money{}) whoPays += "、免单" + waived.Text() + "元";
    whoPays += "。<br>";
    if (repayment.Remaining() > Money{})
        return whoPays + "回款总金额少于欠款总金额。<br>确定继续对欠款单据进行部分回款吗？";
    constexpr qsizetype mostLines = 15; // the box has to fit on the screen
    QStringList numbers;
    for (const ChargedBill &bill : repayment.bills) numbers << bill.number;
    // The size is read before the shortened list is assigned, so it is still the full count: 20
    // bills show 15 numbers and then "……共20张".
    if (numbers.size() > mostLines)
        numbers = numbers.first(mostLines) << "……共" + QString::number(numbers.size()) + "张";
    return whoPays + "确定对以下欠款账单:<br>" + numbers.join("<br>") + "<br>进行回款吗？";
}

} // namespace

// Ids of the two tables can coincide, so the key puts djlx before the id: "0 17" and "1 17" are
// different rows. Period and member limit both kinds, the text only the settlements.
Rows Repayments::QueryChargedBills(const BillFilter &filter) const
{
    return dm_.db.QueryPeriod(
        "select djlx || ' ' || listed.id as key, listed.*, m_kh as hykh, m_mc as hymc from ("
        "select 0 as djlx, id, bkjz_bh as bh, bkjz_ctmclb as ctmclb, bkjz_hybh as hybh, bkjz_xfzje as xfje, "
        "bkjz_yhzje as yhje, bkjz_ysje + bkjz_yjje as ysje, bkjz_ssje + bkjz_yjje as ssje, bkjz_gzje as qkje, "
        "bkjz_hkje as hkje, bkjz_czy as czy, bkjz_jzrq as jzrq, bkjz_jzbz as jzbz from c_bkjz "
        "where bkjz_gzje <> 0 and (bkjz_bh like $4 or bkjz_jzbz like $4 or bkjz_ctmclb like $4) "
        "union all select 1, id, hyfkmx_bh, '会员回款单', hyfkmx_hybh, 0, 0, 0, hyfkmx_fkje, 0, hyfkmx_fkje, hyfkmx_czy, "
        "hyfkmx_fkrq, hyfkmx_bz from c_hyfkmx where hyfkmx_jzdbh = '') listed left join c_hygl on m_bh = hybh "
        "where jzrq between $1 and $2 and ($3::citext = '' or hybh = $3) order by bh desc, listed.id",
        filter.from, filter.to, filter.member, ContainsText(filter.text));
}

// The left join keeps repayments whose member no longer exists; m_kh and m_mc are null for them.
Rows Repayments::QueryRepayments(const BillFilter &filter) const
{
    return dm_.db.QueryPeriod(
        "select c_hyfk.*, m_kh, m_mc from c_hyfk left join c_hygl on m_bh = hyfk_hybh "
        "where hyfk_fkrq between $1 and $2 and ($3::citext = '' or hyfk_hybh = $3) and (hyfk_bh like $4 "
        "or hyfk_fkbz like $4 or m_mcjm like $4) order by c_hyfk.id desc",
        filter.from, filter.to, filter.member, ContainsText(filter.text));
}

Rows Repayments::Details(const QString &number) const
{
    return dm_.db.Query(
        "select c_hyfkmx.*, m_kh, m_mc from c_hyfkmx left join c_hygl on m_bh = hyfkmx_hybh where hyfkmx_bh = $1 "
        "order by hyfkmx_fkrq, c_hyfkmx.id",
        number);
}

Repayment Repayments::Begin(const Rows &chosen) const
{
    RequireRight(FrontRight::repay);
    if (chosen.empty()) throw Error("请先选择要进行回款的结账单，再进行回款操作！");
    const Row &first = chosen.front();
    Repayment repayment{
        .member = first.Trimmed("hybh"), .cardNumber = first.Trimmed("hykh"), .name = first.Trimmed("hymc")};
    // The first row decides who pays, and a row of anyone else stops the whole repayment. The
    // order of the rows is kept, and with it the order in which ShareOut serves the bills.
    for (const Row &bill : chosen) {
        if (!SameCode(bill.Trimmed("hybh"), repayment.member))
            throw Error("每次回款只能对同一位会员的账单进行。<br>您选择了多位会员的账单！");
        repayment.bills.push_back({bill.Id(), bill.Text("bh"), bill.Amount("qkje")});
    }
    repayment.ways = PaymentMethods::Offered(dm_.db, PaymentScope::Repayment);
    // Only provisional: StoreRepayment overwrites it with the number under which the row went in.
    repayment.number = DocumentNumbers(dm_.db, dm_.login.OperatorCode).MakeDocNo("c_hyfk", "hyfk_bh");
    return repayment;
}

// The limit leaves out what this way already pays, so that it can be corrected upwards. With 100
// due, 30 in cash and 50 by bank card, the card may go up to 70. The balance is read afresh and is
// zero if the member is gone.
TenderTask Repayments::TaskOf(const Repayment &repayment, const PaymentWay &way) const
{
    const auto member = dm_.db.First("select m_knje from c_hygl where m_bh = $1", repayment.member);
    return {way, repayment.DueBeside(way.tender), member ? member->Amount("m_knje") : Money{},
            repayment.By(way.tender)};
}

// Remaining() already has the present waiver taken off, so it is added back. With 100 owed, 20
// waived and 30 tendered, 50 remain and up to 70 can be waived.
WaiverTask Repayments::WaiverTaskOf(const Repayment &repayment) const
{
    RequireRight(FrontRight::waive);
    const LoginState &login = dm_.login;
    return {.cardNumber = repayment.cardNumber,
            .name = repayment.name,
            .most = repayment.Remaining() + repayment.waiver.amount,
            .preset = repayment.waiver.amount,
            .authoriser = {login.OperatorCode, login.OperatorName, login.FreeAmountLimit},
            .reasonIsOptional = PrinterIni::waiverReasonIsOptional.In(dm_.printer)};
}

// Paying nothing is accepted when the waiver covers the whole debt, as nothing is due then.
void Repayments::MustBePaid(const Repayment &repayment)
{
    if (repayment.Paid() <= Money{} && repayment.Due() > Money{}) throw Error("请填写回款金额后，再进行结账操作！");
}

// False means that the operator declined and nothing was written; failures are thrown.
bool Repayments::CommitRepayment(Repayment &repayment)
{
    MustBePaid(repayment);
    if (!dm_.prompts.Confirm(QuestionOn(repayment))) return false;
    StoreRepayment(dm_, repayment);
    return true;
}
