#pragma once

#include "rules/members/member_account.h"
#include "rules/settlement/payment.h"

#include <array>

// A settlement that was charged to a member's account.
struct ChargedBill {
    qint64 id = 0; // of c_bkjz
    QString number;
    Money owed;
};

// c_hyfk: a member pays off some of his bills. It asks the database nothing.
struct Repayment {
    QString number;
    QString member, cardNumber, name; // m_bh, m_kh, m_mc
    PaymentWays ways;                 // that are offered for it
    std::vector<ChargedBill> bills;   // the waiver, then the money, go to them in this order
    std::array<Payment, 6> tenders;
    Payment waiver; // with its reason
    // What the member has typed before his card pays; nothing while he hasn't been asked.
    std::optional<QString> password;
    QString note;

    QString time; // these three are known once it is stored
    Quantity points;
    AccountState account;

    Payment &By(Tender tender) { return tenders[size_t(tender)]; }
    const Payment &By(Tender tender) const { return tenders[size_t(tender)]; }
    bool IsOfMember() const { return !cardNumber.isEmpty() && cardNumber != "000000"; }

    Money Owed() const;
    Money Due() const { return Owed() - waiver.amount; }
    Money Tendered() const;
    Money Remaining() const { return std::max(Due() - Tendered(), Money{}); }
    Money Change() const { return std::max(Tendered() - Due(), Money{}); }
    Money Paid() const { return Tendered() - Change(); }
    // How high one of the payments could be, the others being as they are.
    Money DueBeside(Tender tender) const { return std::max(Due() - Tendered() + By(tender).amount, Money{}); }
};
