#pragma once

#include "core/money.h"

// The ways to pay, by the numbers that the dialogs use.
enum class Tender { Cash, StoredValue, BankCard, Voucher, Other1, Other2 };
constexpr Tender nonCashTenders[] = {Tender::StoredValue, Tender::BankCard, Tender::Voucher, Tender::Other1, Tender::Other2};

QString TenderName(Tender tender); // "现金" …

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
    QString xm; // item
    QString lx; // kind
    Money je;
    QString bz;
};
