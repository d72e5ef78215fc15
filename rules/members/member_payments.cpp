/*
 * Books what members pay at the desk. PayIn and BuyPackage each lock the member, save the
 * movement, write the log and pass the change to the head office, all within one SaveWithConsent;
 * money that goes back to the member takes the way of PayOut instead. TopUpOf turns a payment into
 * the movement that is saved, and List and NewestOf read the movements back.
 */
#include "rules/members/member_payments.h"

#include "core/contains_text.h"
#include "core/debug_log.h"
#include "core/system_log.h"
#include "rules/chain/head_office.h"
#include "rules/members/member_account.h"
#include "rules/members/package_sales.h"
#include "rules/members/payout.h"
#include "rules/messages/member_messages.h"

TopUp MemberPayments::PayIn(const QString &member, const MemberPayment &payment)
{
    // Only both at zero are refused; one of them may be zero.
    if (payment.paid == Money{} && payment.credited == Money{}) throw Error("充值金额不能为0！");
    // A payout ends here, so none of the steps below run for it. This is also the only place where
    // the typed password is used.
    if (IsPayout(payment.paid, payment.credited))
        return PayOut(db_, TopUpOf(member, payment), payment.password, {variant_.module, variant_.BranchId()});
    const HeadOffice headOffice(variant_.mirrorsChanges);
    TopUp topUp;
    headOffice.SaveWithConsent(db_, [&](Transaction &change) {
        // The lock comes before any write. It throws when the member is gone, so there is a front
        // row, which also gives the name for the log.
        const QString name = MemberAccount(change).Lock({member}).front().Text("m_mc");
        topUp = SaveTopUp(change, TopUpOf(member, payment), variant_.BranchId());
        LogTopUp(change, "会员充值", name, payment);
        headOffice.PushBalanceMoveToHeadOffice(change, member, topUp.number);
    });

    // Queued only after the top-up is saved, so that a failing message can't undo it.
    try {
        MemberMessages(db_).QueueTopUpSms(member, payment.paid);
    } catch (const Error &error) { // the money is on the card all the same
        DebugLog(error.Text());
    }
    return topUp;
}

TopUp MemberPayments::BuyPackage(const QString &member, const MemberPayment &payment, const PackageItems &items)
{
    const HeadOffice headOffice(variant_.mirrorsChanges);
    TopUp paid;
    headOffice.SaveWithConsent(db_, [&](Transaction &change) {
        const QString name = MemberAccount(change).Lock({member}).front().Text("m_mc");
        // The payment comes first, because the items are stored with the number of its movement.
        paid = PayPackage(change, member, payment);
        PackageSales::Store(change, member, items, paid.number);
        LogPackage(change, name, payment, items);
        headOffice.PushBalanceMoveToHeadOffice(change, member, paid.number);
    });
    return paid;
}

TopUp MemberPayments::TopUpOf(const QString &member, const MemberPayment &payment) const
{
    // The kind isn't set here; PayPackage puts in its own afterwards.
    return {.member = member,
            .paid = payment.paid,
            .credited = payment.credited,
            .paymentMethod = payment.method,
            .remark = payment.remark,
            .branch = variant_.BranchName()};
}

TopUp MemberPayments::PayPackage(Transaction &change, const QString &member, const MemberPayment &payment) const
{
    // The price of the package becomes the paid amount and nothing is credited. What the same
    // payment puts onto the card is left out here and needs its own movement.
    TopUp paid = TopUpOf(member, {.paid = payment.package, .method = payment.method, .remark = payment.remark});
    paid.kind = MovementKind::Package;
    // The result replaces the draft, since the callers need the number that it has after saving.
    paid = SaveTopUp(change, paid, variant_.BranchId());
    // Unlike in PayIn, this is queued within the transaction and an error isn't caught, so it
    // stops the sale.
    MemberMessages(change).QueueTopUpSms(member, payment.package);
    return paid;
}

void MemberPayments::LogPackage(Transaction &change, const QString &name, const MemberPayment &payment,
                                const PackageItems &items) const
{
    QStringList sold;
    for (const PackageItem &item : items) sold << item.name + " " + item.description;
    WriteSystemLog(change, "添加会员时套餐交费",
                   "会员姓名：[" + name + "]，交费金额：[" + payment.package.Shortest() + "]，项目：" + sold.join("、"),
                   variant_.module);
}

void MemberPayments::LogTopUp(Transaction &change, const QString &kind, const QString &name,
                              const MemberPayment &payment) const
{
    WriteSystemLog(change, kind,
                   "会员姓名：[" + name + "]，充值金额：[" + payment.paid.Shortest() + "]，实际存入：[" +
                       payment.credited.Shortest() + "]" + WayInLog(payment.method),
                   variant_.module);
}

Rows MemberPayments::List(const QString &from, const QString &to, const QString &kind, const QString &typed) const
{
    // For these kinds the difference between the two amounts is no gift. A top-up with 120 in
    // hycz_sjcrje and 100 in hycz_czje has a bonus of 20, but a package with 0 and 50 would show
    // -50.
    const QStringList withoutBonus = {MovementKind::Package, MovementKind::Given, MovementKind::Received,
                                      MovementKind::Brought};
    // The end is given to the minute, and ":59" takes in its last seconds. Left joins keep
    // movements whose member or type no longer exists. The line break between card, name and
    // m_mcjm keeps a search from matching across two of them.
    return db_.QueryPeriod("select c_hyczjl.*, m_kh, m_mc, hyjb_mc, "
                           "case when hycz_lx = any($5::citext[]) then 0 else hycz_sjcrje - hycz_czje end as zsje "
                           "from c_hyczjl left join c_hygl on m_bh = hycz_hybh left join c_hyjb on hyjb_bh = m_lxbh "
                           "where hycz_rq between $1 and $2 and $3::citext in ('', hycz_lx) "
                           "and concat_ws(chr(10), m_kh, m_mc, m_mcjm) ilike $4 order by c_hyczjl.id",
                           from, to + ":59", kind, ContainsText(typed), withoutBonus);
}

QString MemberPayments::NewestOf(const QString &member) const
{
    // The newest is the one that was inserted last, by id and not by its time.
    return db_.Value("select hycz_bh from c_hyczjl where hycz_hybh = $1 order by id desc limit 1", member);
}
