#pragma once

#include "core/database.h"

// What a member has spent at one settlement.
struct Consumption {
    QString member; // m_bh
    Money storedValue, amount, points;
};

// The SMS that members get.
class MemberMessages {
public:
    explicit MemberMessages(Database &db) : db_(db) {}

    // If the house sends such messages, to members who paid like this.
    void SendMemberConsumeSms(const Consumption &spent);

private:
    Database &db_;
};
