#pragma once

#include "core/database.h"

enum class MemberState { Usable, Disabled, Expired, Lost, Cancelled }; // m_zt
inline const QStringList memberStateNames = {"可用", "禁用", "到期", "挂失", "注销"};
inline const QString memberIsGone = "该会员已经不存在，请重新查询！";

// What a member's account gains; below 0 it loses.
struct AccountChange {
    Money balance, spending;
    Quantity points;
    // How much of that is money that was paid in, no bonus; nothing: what the balance loses takes its share along.
    std::optional<Money> own;
    QString lastSpent;     // "yyyy-mm-dd HH:MM"; empty keeps the old time
    bool usesCard = false; // he pays with its stored value or packages, or charges his account, so it must be usable
};

// What he has afterwards.
struct AccountState {
    Money balance;
    Quantity points;
    Money own; // what the change added to the member's own money in the balance; below 0 it took that
};

// The only writer of a member's balance, which is whole fen, his spending, points and state.
class MemberAccount {
public:
    explicit MemberAccount(Transaction &change) : change_(change) {}

    // Nothing when the balance doesn't hold what is taken from it. Throws when he uses a card that is lost, or can't
    // pay for another reason.
    [[nodiscard]] std::optional<AccountState> Change(const QString &member, const AccountChange &by);
    void SetState(const QString &member, MemberState state);

    // Before anything else, where several members or other tables change: all stations lock in one order.
    // Gives their rows as they are now, without photos, by number; throws when one is gone.
    Rows Lock(const QStringList &members);

private:
    Transaction &change_;
};
