#pragma once

#include "core/database.h"

#include <QDate>

// What a member has spent at one settlement.
struct Consumption {
    QString member; // m_bh
    Money storedValue, amount;
    Quantity points;
};

// The SMS that members get.
class MemberMessages {
public:
    explicit MemberMessages(Sql &sql) : sql_(sql) {}

    // If the house sends such messages, to members who paid like this.
    void SendMemberConsumeSms(const Consumption &spent);
    void QueueTopUpSms(const QString &member, Money paid); // if the house sends such messages
    // To those whose birthday is near, by the solar or the lunar calendar; once for each birthday.
    static void QueueBirthdaySms(Database &db, QDate today);

private:
    Sql &sql_;
};
