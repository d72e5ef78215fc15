/*
 * Pays money back from a member's card, together with the share of the balance that belongs to it.
 * PayOut checks the operator's right and has HeadOffice run Save, which locks the member, checks
 * password and amount, works out the share and passes the movement to SaveTopUp, then writes the
 * log and queues the message. CreditFor tells the same share beforehand, since both go through
 * ShareOfBalance.
 */
#include "rules/members/payout.h"

#include "core/rights.h"
#include "core/system_log.h"
#include "rules/chain/head_office.h"
#include "rules/members/member_account.h"
#include "rules/members/member_password.h"
#include "rules/messages/member_messages.h"

namespace {

const Right payoutRight{Module::Members, 4, "储值交费"};

// What he may have back, in whole fen.
Money MostToPayOut(const Row &member)
{
    constexpr qint64 fen = 100; // units
    // The smaller of his own money and the balance, but not below 0: with 500 of his own and a
    // balance of 300 it is 300.
    const Money own = std::max(std::min(member.Amount("m_sfje"), member.Amount("m_knje")), Money{});
    // Drops what is below a fen: 12.3456 is 123456 units, loses 56 and becomes 12.34.
    return own - Money::FromUnits(own.Units() % fen);
}

// What goes off his card.
struct Share {
    Money credit;
    std::optional<Money> own; // how much of that he had paid in; nothing: as much as it is of the balance
};

// Whether this payment takes back the last one, after which nothing has changed his balance.
bool UndoesLast(const Row &member, Money paid)
{
    const QString kind = member.Text("hycz_lx");
    const Money credited = member.Amount("hycz_sjcrje");
    // The last movement must have the opposite amount, a credit in its own direction and one of
    // the two top-up kinds, and the balance it left must be the present one.
    return paid != Money{} && member.Amount("hycz_czje") == -paid &&
           (paid < Money{} ? credited > Money{} : credited < Money{}) &&
           (kind == MovementKind::TopUp || kind == MovementKind::TouchTopUp) &&
           member.Amount("hycz_dqje") == member.Amount("m_knje");
}

// With all of his own money the whole balance goes, to the last fen.
Share ShareOfBalance(const Row &member, Money money)
{
    // `money` is positive here, while UndoesLast expects it signed as a payment. If 500 had
    // brought 575, the whole 575 goes off, 500 of it as his own.
    if (UndoesLast(member, -money)) {
        const Money credited = member.Amount("hycz_sjcrje");
        return {credited, std::min(money, credited)};
    }
    const Money balance = member.Amount("m_knje"), own = member.Amount("m_sfje");
    if (money == MostToPayOut(member)) return {balance, {}};
    // A balance of 1200 with 1000 of his own gives 300 for 250. Without own money there is no
    // proportion to divide by, and the amount goes off one for one.
    return {own > Money{} ? balance.InProportion(money, own).Rounded(2) : money, {}};
}

// With his last movement of stored value.
const QString memberQuestion =
    "select m_mc, m_mm, m_knje, m_sfje, last.* from c_hygl left join lateral (select hycz_lx, hycz_czje, hycz_sjcrje, "
    "hycz_dqje from c_hyczjl where hycz_hybh = m_bh order by id desc limit 1) last on true where m_bh = $1 ";

TopUp Save(Transaction &change, TopUp payout, const QString &password, const PayoutDesk &desk)
{
    // Only the member's row is locked: PostgreSQL refuses a row lock on the nullable side of an
    // outer join, which `last` is.
    const auto member = change.First(memberQuestion + "for update of c_hygl", payout.member);
    if (!member) throw Error(memberIsGone);
    if (!PasswordFits(member->Text("m_mm"), password)) throw Error("会员密码不正确，不能退款！");
    if (payout.paid > Money{}) throw Error("充值金额和实际存入金额不能一正一负，请重新输入！");

    if (const Money money = -payout.paid; money > Money{}) {
        const Money most = MostToPayOut(*member);
        // Undoing the last top-up is allowed even beyond the limit.
        if (money > most && !UndoesLast(*member, -money))
            throw Error("该会员卡中最多可退" + most.Text() + "元，赠送的金额不能退款！");
        const Share taken = ShareOfBalance(*member, money);
        payout.credited = -taken.credit;
        // Otherwise `own` stays unset, and MemberAccount gets it that way from SaveTopUp.
        if (taken.own) payout.own = -*taken.own;
    }
    const TopUp saved = SaveTopUp(change, payout, desk.branchId);
    WriteSystemLog(change, "会员退款",
                   "会员姓名：[" + member->Text("m_mc") + "]，退款金额：[" + (-saved.paid).Shortest() +
                       "]，从卡中扣除：[" + (-saved.credited).Shortest() + "]" + WayInLog(saved.paymentMethod),
                   desk.module);
    MemberMessages(change).QueueTopUpSms(payout.member, saved.paid);
    return saved;
}

} // namespace

Money CreditFor(Sql &sql, const QString &member, Money paid)
{
    const auto row = sql.First(memberQuestion, member);
    if (paid < Money{}) return row ? -ShareOfBalance(*row, -paid).credit : paid;
    const Money credit = CreditForTopUp(sql, paid);
    // Paying 500 in again after a payout of 500 that took 575 off credits at least 575, even if
    // the present bonus would give less.
    return row && UndoesLast(*row, paid) ? std::max(credit, -row->Amount("hycz_sjcrje")) : credit;
}

TopUp PayOut(Database &db, const TopUp &payout, const QString &password, const PayoutDesk &desk)
{
    if (!ishaveright(payoutRight.module, payoutRight.position))
        throw Error("从会员卡中退款，需要[会员管理]中[" + payoutRight.caption + "]的操作权限！");
    const HeadOffice headOffice;
    TopUp saved;
    const auto save = [&](Transaction &change) {
        saved = Save(change, payout, password, desk);
        if (desk.branchId.isEmpty())
            headOffice.PushValuesToHeadOffice(change, {saved.member}); // its number might be another branch's too
        else headOffice.PushBalanceMoveToHeadOffice(change, saved.member, saved.number);
    };
    headOffice.SaveWithConsent(db, save, {payout.member});
    return saved;
}
