/*
 * Checks typed amounts for paying, charging to an account and waiving, and answers with the first
 * reason against them or an empty text. Nothing is booked here.
 */
#include "rules/settlement/payment.h"

#include <QStringList>

QString WhyNotPay(Tender tender, Money amount, Money due, Money cardBalance)
{
    if (amount < Money{}) return "支付金额不能为负数！";
    // The amount may equal what is due: with 100 due, 100 passes and 100.01 is refused.
    if (amount > due) return "支付金额不能大于还应收取的金额：[" + due.Shortest() + "]元！";
    if (tender == Tender::StoredValue && amount > cardBalance) return BalanceIsShort(cardBalance);
    // InFen drops what is finer than a fen, so 12.345 differs from its result and 12.34 doesn't.
    if (amount != amount.InFen()) return "支付金额最多只能有两位小数！";
    return {};
}

QString BalanceIsShort(Money balance) { return "支付金额不能大于会员储值卡可用余额：[" + balance.Shortest() + "]元！"; }

QString WhyNotCharge(Money amount, Money due)
{
    if (amount < Money{}) return "挂账金额不能为负数！";
    if (amount > due) return "挂账金额不能大于还应收取的金额：[" + due.Shortest() + "]元！";
    if (amount != amount.InFen()) return "挂账金额最多只能有两位小数！";
    return {};
}

QString WhyNotWaive(Money amount, Money most, Money limit)
{
    if (amount < Money{}) return "免单金额不能为负数！";
    if (amount > most) return "免单金额不能大于本单最多可免金额[" + most.Shortest() + "]元！";
    if (amount > limit) return "免单金额不能大于操作员的可免单上限金额[" + limit.Shortest() + "]！";
    return {};
}
