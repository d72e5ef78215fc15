#pragma once

#include "core/tdm.h"

// What a movement of stored value is.
namespace MovementKind {
inline const QString TopUp = "充值交费";
inline const QString TouchTopUp = "会员充值交费";
inline const QString Package = "套餐交费";
inline const QString Given = "转账扣除";
inline const QString Received = "转账增加";
inline const QString Brought = "导入余额"; // what a member had on his card elsewhere: nobody paid it here
} // namespace MovementKind

// c_hyczjl: money that a member pays in, and every other movement of stored value but those of bills.
struct TopUp {
    QString member;
    Money paid;
    Money credited; // below 0 it is taken off
    // How much of that a member paid in once; nothing: what he pays now, or the share that goes with what is taken off.
    std::optional<Money> own = {};
    QString kind = MovementKind::TopUp;
    QString paymentMethod;
    QString remark;
    QString branch;

    // Filled in by saving.
    QString number;
    QString time; // unless it is given
    QString operatorName;
    Money balanceAfter;
};

// What a payment is worth, in whole fen: with the bonus of a preset of exactly this amount, else times the house's
// ratio.
Money CreditForTopUp(Sql &sql, Money paid);
bool MayEditCredit(Sql &sql);
// For the log: what came in by card and went out in cash is missing in the drawer.
QString WayInLog(const QString &paymentMethod);

// Changes the balance and stores the movement, in the name of the operator; a branch's id goes into its number.
// Throws when the member is gone, or hasn't got what is taken off.
TopUp SaveTopUp(Transaction &change, TopUp topUp, const QString &branchId = {}, const LoginState &login = DM().login);

// The same for members who are stored in this transaction, with the credit as their balance.
void SaveOpeningBalances(Transaction &change, std::vector<TopUp> topUps, const QString &branchId,
                         const LoginState &login = DM().login);
