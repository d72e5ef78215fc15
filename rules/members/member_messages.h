#pragma once

#include "core/tdm.h"

// What a member has spent.
struct Consumption {
    QString member; // m_bh
    Money storedValue, amount, points;
};

// The SMS that members get.
class MemberMessages {
public:
    explicit MemberMessages(Database &db) : db_(db) {}

    // When the house sends such messages, and to members who paid like this.
    void SendMemberConsumeSms(const Consumption &spent);

private:
    Database &db_;
};
