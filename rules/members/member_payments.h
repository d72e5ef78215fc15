#pragma once

#include "rules/members/member_variant.h"
#include "rules/members/package_item.h"
#include "rules/members/top_up.h"

// What a member pays at the desk.
struct MemberPayment {
    Money paid, credited; // onto his card
    Money package;        // for a package
    QString method, remark;
    QString password = {}; // typed by the member when he gets money back
};

// Top-ups and packages of members who have their card.
class MemberPayments {
public:
    MemberPayments(Database &db, const MemberVariant &variant) : db_(db), variant_(variant) {}

    TopUp PayIn(const QString &member, const MemberPayment &payment);
    TopUp BuyPackage(const QString &member, const MemberPayment &payment, const PackageItems &items);

    // All movements between two times, with m_kh, m_mc, hyjb_mc and the bonus (zsje). An empty kind stands for all.
    Rows List(const QString &from, const QString &to, const QString &kind, const QString &typed) const;
    QString NewestOf(const QString &member) const; // its number

    // Steps of these, and of a member's first payment.
    TopUp TopUpOf(const QString &member, const MemberPayment &payment) const;
    TopUp PayPackage(Transaction &change, const QString &member, const MemberPayment &payment) const;
    void LogPackage(Transaction &change, const QString &name, const MemberPayment &payment,
                    const PackageItems &items) const;
    void LogTopUp(Transaction &change, const QString &kind, const QString &name, const MemberPayment &payment) const;

private:
    Database &db_;
    const MemberVariant &variant_;
};
