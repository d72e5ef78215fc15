#pragma once

#include "rules/catalogue/payment_methods.h"

#include <array>

// What guests have paid ahead on their bills, by the ways in which they paid: it goes back in the same ones.
struct Prepayment {
    std::array<Money, 6> ways;

    static Prepayment Of(Sql &sql, const QStringList &bills);
    // All of it, to another open bill of the party. It stays in the shift that took it.
    static void Move(Transaction &change, const QString &from, const QString &to);

    Money &By(Tender way) { return ways[size_t(way)]; }
    Money By(Tender way) const { return ways[size_t(way)]; }
    Money Total() const;
    // "200.00元", or where not all of it is cash, "200.00元（现金150.00元、微信50.00元）".
    QString Text(Sql &sql) const;

    // The ways in which guests may pay ahead; no member pays with his card before he has eaten.
    static PaymentWays Offered(Sql &sql);
};

// "现金150.00元、微信50.00元", without those that are 0. The names are those of PaymentMethods::Names.
QString TextOfWays(const std::array<Money, 6> &ways, const QStringList &names);
