#pragma once

#include "rules/catalogue/payment_methods.h"

// An amount with the cashier's note.
struct Payment {
    static constexpr int longestNote = 199;

    Money amount;
    QString note;
};

// Why an amount can't be taken like this; empty when it can. `due` is what is still to be paid.
QString WhyNotPay(Tender tender, Money amount, Money due, Money cardBalance);
QString BalanceIsShort(Money balance);
QString WhyNotCharge(Money amount, Money due);
// `most` is what the bill allows, `limit` what the operator may waive.
QString WhyNotWaive(Money amount, Money most, Money limit);

// A row of "显示付款、开发票明细".
struct PaymentDetail {
    QString item;
    QString kind;
    Money amount;
    QString remark;
};
