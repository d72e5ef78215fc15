/*
 * Prices top-ups and stores movements of stored value. SaveTopUp changes the balance through
 * MemberAccount first and then calls Store, which numbers the movement, writes it to c_hyczjl and
 * books the money for the shift. SaveOpeningBalances goes to Store directly, because those
 * balances are already on the members' rows.
 */
#include "rules/members/top_up.h"

#include "core/document_numbers.h"
#include "core/insert_rows.h"
#include "core/moment_text.h"
#include "rules/catalogue/payment_methods.h"
#include "rules/members/member_account.h"
#include "rules/staff/money_taken.h"

#include <span>

namespace {

// The number at the tills of the way that was chosen: two may have had one name. Without a choice it is cash.
ShiftSum WayToPay(Sql &sql, const QString &name)
{
    if (name.isEmpty()) return ShiftSum::Cash;
    // Only ways offered for top-ups count, so one that exists but isn't offered there is refused.
    const PaymentWays ways = PaymentMethods::Offered(sql, PaymentScope::TopUp);
    const auto chosen = std::ranges::find(ways, name, &PaymentWay::name);
    if (chosen == ways.end()) throw Error("付款方式[" + name + "]不能用于会员充值，请重新选择！");
    return ShiftSum(chosen->tender);
}

void Store(Transaction &change, std::span<TopUp> topUps, const QString &branchId, const LoginState &login)
{
    DocumentNumbers series(change);
    // One number for each top-up is taken in one go; the loop hands them out in order.
    QStringList numbers = series.TakeNumbers("c_hyczjl", "hycz_bh", series.DayStem(branchId), 4, int(topUps.size()));
    QJsonArray rows;
    for (TopUp &topUp : topUps) {
        // An amount such as 10.005 changes when it is brought to fen and is refused. Bookings of
        // earlier top-ups may already be made by then, so the caller must not commit after an
        // error.
        if (topUp.paid != topUp.paid.InFen() || topUp.credited != topUp.credited.InFen())
            throw Error("金额最多只能有两位小数，请重新输入！");
        const ShiftSum way = WayToPay(change, topUp.paymentMethod);
        topUp.number = numbers.takeFirst();
        if (topUp.time.isEmpty()) topUp.time = MinuteText();
        topUp.operatorName = login.OperatorName;
        rows << QJsonObject{{"hycz_bh", topUp.number},       {"hycz_hybh", topUp.member},
                            {"hycz_czje", Json(topUp.paid)}, {"hycz_sjcrje", Json(topUp.credited)},
                            {"hycz_lx", topUp.kind},         {"hycz_fkfs", topUp.paymentMethod},
                            {"hycz_rq", topUp.time},         {"hycz_czy", topUp.operatorName},
                            {"hycz_bz", topUp.remark},       {"hycz_dqje", Json(topUp.balanceAfter)},
                            {"hycz_fdmc", topUp.branch}};
        // A movement without payment, such as a mere credit, brings no money into the drawer. A
        // payout is booked with its negative amount.
        if (topUp.paid != Money{})
            BookMoney(change,
                      {.source = MoneySource::TopUp,
                       .document = topUp.number,
                       .parts = {{way, topUp.paid, topUp.remark}},
                       .member = topUp.member},
                      login);
    }
    InsertRows(change, "c_hyczjl", rows);
}

} // namespace

Money CreditForTopUp(Sql &sql, Money paid)
{
    // Two subselects without a table always give one row, so there is something to dereference
    // even when both tables are empty.
    const Row rule = *sql.First(
        "select (select hycz_zsje from c_hycz where hycz_czje = $1 order by id limit 1) as bonus, "
        "(select qtsz_zdbl from c_hyczqtsz order by id limit 1) as ratio",
        paid);
    // A preset of 500 with 75 gives 575. One with a bonus of 0 is still found and keeps the ratio
    // from being applied.
    if (!rule.IsNull("bonus")) return paid + rule.Amount("bonus");
    const Rate ratio = rule.Rate("ratio");
    // Without a preset, 200 at a ratio of 1.1 gives 220; a ratio of 0 leaves 200.
    return ratio == Rate{} ? paid : paid.Times(ratio).Rounded(2);
}

bool MayEditCredit(Sql &sql)
{
    return sql.Value("select qtsz_xgzdje from c_hyczqtsz order by id limit 1").toInt() != 0;
}

QString WayInLog(const QString &paymentMethod)
{
    return paymentMethod.isEmpty() ? QString() : "，付款方式：[" + paymentMethod + "]";
}

TopUp SaveTopUp(Transaction &change, TopUp topUp, const QString &branchId, const LoginState &login)
{
    MemberAccount account(change);
    // Of 500 paid and 575 credited 500 are his own, of 500 paid and 400 credited only 400. When
    // money is taken off, it stays unset.
    if (!topUp.own && topUp.credited > Money{}) topUp.own = std::min(topUp.paid, topUp.credited);
    const auto state = account.Change(topUp.member, {.balance = topUp.credited, .own = topUp.own});
    // No state means that he is gone or has too little; Lock throws in the first case, which
    // leaves the second for the error below.
    if (!state) {
        account.Lock({topUp.member}); // says so when he is gone
        throw Error("会员卡内余额不足！");
    }
    // What is left on a card that can no longer be used can still be paid out.
    const bool paysIn = topUp.paid > Money{} || topUp.credited > Money{};
    // The balance is already changed at this point, so the caller must drop the transaction when
    // this throws.
    if (paysIn && MemberState(account.Lock({topUp.member}).front().Int("m_zt")) == MemberState::Cancelled)
        throw Error("该会员卡已注销，不能交费！");
    // Stored as hycz_dqje, which a later payout compares with the balance to see whether anything
    // has happened since.
    topUp.balanceAfter = state->balance;
    topUp.own = state->own;
    // Store works on this very object, so the number, time and operator are in what is returned.
    Store(change, {&topUp, 1}, branchId, login);
    return topUp;
}

void SaveOpeningBalances(Transaction &change, std::vector<TopUp> topUps, const QString &branchId,
                         const LoginState &login)
{
    if (topUps.empty()) return;
    // The account isn't touched here: the credit is taken to be the whole balance.
    for (TopUp &topUp : topUps) topUp.balanceAfter = topUp.credited;
    Store(change, topUps, branchId, login);
}
