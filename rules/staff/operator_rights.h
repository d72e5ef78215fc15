#pragma once

#include "core/database.h"
#include "core/login_state.h"

// What the data allow an operator. One who was stopped or deleted may do nothing.
struct OperatorRights {
    qint64 id = 0; // of the operator
    QString group;
    QString management, frontDesk, members, bookings, stock; // a rights string for each module
    Money freeAmountLimit;
    Rate discountRateLimit;

    static OperatorRights Read(Sql &sql, qint64 id);
    static OperatorRights Of(const Row &who); // with the columns of his rights group
    void GiveTo(LoginState &login) const;
    bool operator==(const OperatorRights &) const = default;
};

// He may be stopped, or get other rights, after his login: a program that goes on running reads them again and again.
class RightsInForce {
public:
    explicit RightsInForce(OperatorRights atLogin = {}) : known_(std::move(atLogin)) {}
    void Follow(const OperatorRights &stored, LoginState &login); // an answer about the operator before him is too late

private:
    OperatorRights known_;
};

// An operator with his rights group, and his last handover: a condition follows.
inline const QString operatorsWithRights =
    "select c_czy.*, c_czyqxnr.*, (select max(id) from c_jbgl where jbgl_jczyid = c_czy.id) as last_handover "
    "from c_czy left join c_czyqxnr on czyqxnr_bh = czy_qxzbh ";
