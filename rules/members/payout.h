#pragma once

#include "rules/members/top_up.h"

// Money that leaves a member's card over the counter. Whatever the desk, it takes its share of the bonus along, and
// needs the right, the member's password, a log row and a message. The last top-up, as long as nothing else has changed
// his balance, is undone exactly; and so is money that the wrong member got, when it is paid in again.
inline bool IsPayout(Money paid, Money credited) { return paid < Money{} || credited < Money{}; }

// What happens on his card when a member pays so much. Below 0 he gets money back: 500 of 1000 that became 1150 take
// 575 off.
Money CreditFor(Sql &sql, const QString &member, Money paid);

struct PayoutDesk {
    QString module;        // in the log row
    QString branchId = {}; // in the movement's number
};
// `password` is what the member has typed. In a chain the head office must agree. Throws why he can't have the money.
TopUp PayOut(Database &db, const TopUp &payout, const QString &password, const PayoutDesk &desk);
