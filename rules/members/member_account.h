#pragma once

#include "core/database.h"

// What a member's account gains; below 0 it loses.
struct AccountChange {
    Money balance, spending, points;
    QString lastSpent; // "yyyy-mm-dd HH:MM"; empty keeps the old time
};

// What he has afterwards.
struct AccountState {
    Money balance, points;
};

// The only writer of a member's balance, spending, points and state.
class MemberAccount {
public:
    explicit MemberAccount(Transaction &change) : change_(change) {}

    // Nothing when the balance doesn't hold what is taken from it.
    [[nodiscard]] std::optional<AccountState> Change(const QString &member, const AccountChange &by);

private:
    Transaction &change_;
};
