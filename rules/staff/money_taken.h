#pragma once

#include "core/tdm.h"

// What a handover adds up: the ways to pay, by their numbers at the tills, and three sums that are no money.
enum class ShiftSum { Cash, StoredValue, BankCard, Voucher, Other1, Other2, Charged, Invoiced, VouchersHanded };

namespace MoneySource {
inline const QString Bill = "结账收款", TopUp = "会员充值", Prepayment = "宾客押金";
}

// c_skjl: money that an operator takes, or pays out when it is below 0. It counts in his next handover, whatever the
// clock says.
struct MoneyTaken {
    struct Part {
        ShiftSum sum;
        Money amount;
        QString note = {};
    };

    QString source;
    QString document; // number of the settlement, the repayment or the top-up; of the open bill for a prepayment
    std::vector<Part> parts;
    QString member = {};
};
void BookMoney(Transaction &change, const MoneyTaken &taken, const LoginState &login = DM().login);

// The operator gives back all that came in for these documents, whoever took it.
void PayMoneyBack(Transaction &change, const QStringList &documents, const QString &why,
                  const LoginState &login = DM().login);

// Operators with money that no handover has counted: id, name, the cash that they took, what came in without cash and
// the floats that they were left with since they last handed over. Without an id: all of them.
struct NotHandedOver {
    qint64 operatorId;
    QString name;
    Money cash, others, floats;

    QString Text() const; // "现金312.00元、备用金100.00元"
    static std::vector<NotHandedOver> Find(Sql &sql, std::optional<qint64> operatorId = {});
};

// Throws when another station has taken or paid back money since a window showed this amount.
void MustBeAsShown(const QString &what, Money shown, Money stored);
